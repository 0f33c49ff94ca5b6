package server

import "../wire"

// Namespace is one channel of the game server. Each has a file of its own.
type Namespace struct {
	Name   string
	Join   func(c *Session, query string) error // may refuse; none lets everyone in who signed in
	Joined func(c *Session)                     // after the answer to a connect: what join pushes is dropped
	Leave  func(c *Session)
	Away   func(c *Session) // the connection was lost; the client may come back
	Events map[byte]Event
}

// Event is one request that clients send to a namespace.
type Event struct {
	Name string
	// Kinds names the arguments: text, number, flag, list, map, bytes or any. Those at the end that
	// may be left out have a "?".
	Kinds  string
	Answer Handler
}

// Handler answers one request, with an error where the player may not do this now.
type Handler func(c *Session, arguments wire.Arguments) ([]any, error)
