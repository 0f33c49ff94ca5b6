package main

import "errors"

// probeNamespace is this stand-in's own, for tests that need an answer of a known kind.
const probeNamespace = 120

func probe(s *server) namespace {
	return namespace{name: "probe", events: map[byte]event{
		0: {"Echo", "any", func(_ *session, a arguments) ([]any, error) { return a, nil }},
		1: {"Refuse", "text", func(_ *session, a arguments) ([]any, error) { return nil, errors.New(a.text(0)) }},
		2: {"Relay", "any", func(_ *session, a arguments) ([]any, error) {
			for _, c := range s.Sessions {
				c.push(probeNamespace, 2, a...)
			}
			return nil, nil
		}},
	}}
}
