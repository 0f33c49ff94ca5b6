package server

import (
	"errors"

	"../wire"
)

// ProbeNamespace is this stand-in's own, for tests that need an answer of a known kind.
const ProbeNamespace = 120

func Probe(s *Server) Namespace {
	return Namespace{Name: "probe", Events: map[byte]Event{
		0: {"Echo", "any", func(_ *Session, a wire.Arguments) ([]any, error) { return a, nil }},
		1: {"Refuse", "text", func(_ *Session, a wire.Arguments) ([]any, error) { return nil, errors.New(a.Text(0)) }},
		2: {"Relay", "any", func(_ *Session, a wire.Arguments) ([]any, error) {
			for _, c := range s.Sessions {
				c.Push(ProbeNamespace, 2, a...)
			}
			return nil, nil
		}},
	}}
}
