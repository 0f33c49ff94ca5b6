package server

import (
	"encoding/binary"
	"fmt"
	"time"

	"../wire"
)

// The codes of the game server's frames.
const (
	GameOpen        = 0 * 8
	GameReopen      = 1 * 8
	GameClose       = 2 * 8
	gamePing        = 3 * 8
	gamePong        = 4 * 8
	GameApplication = 5 * 8
	GameNamespace   = 6 * 8
)

var gameNames = map[byte]string{GameOpen: "Open", GameReopen: "Reopen", GameClose: "Close", gamePing: "Ping",
	gamePong: "Pong", GameApplication: "Application", GameNamespace: "Namespace"}

// gameHasLength tells which frames a client sends with a length: those that carry something.
func gameHasLength(code byte) bool {
	switch code {
	case GameOpen, GameClose, gamePing, gamePong:
		return false
	}
	return true
}

// ServeGame handles one WebSocket to the game server.
func (s *Server) ServeGame(w wire.Connection) {
	l := &Link{Identity: Identity{Server: "game", Transport: "websocket"}}
	handle := func(f wire.Frame) error { return s.gameFrame(l, f) }
	s.serve(l, w, gameHasLength, handle, func() {
		if c := s.sessionOf(l); c != nil {
			c.Link = nil
			for number := range c.Spaces {
				if away := s.Namespaces[number].Away; away != nil {
					away(c)
				}
			}
		}
	})
}

func (s *Server) gameFrame(l *Link, f wire.Frame) error {
	details := map[string]any{"code": f.Code, "name": gameNames[f.Code], "packed": f.Pack, "bytes": len(f.Body)}
	defer s.Note(l, "frame", details)
	c := s.sessionOf(l)
	if l.dismissed {
		return nil // it was under way when the session ended
	}
	switch f.Code {
	case GameOpen:
		s.open(l, "")
	case GameReopen:
		s.open(l, string(f.Body))
	case gamePing:
		l.send(wire.Frame{Code: gamePong, Body: clock()})
	case gamePong:
	case GameClose:
		if c != nil {
			s.signOut(c)
			delete(s.Sessions, c.ID)
		}
		l.later(func() { l.wire.Close() })
	case GameApplication:
		application, err := readApplication(f.Body)
		if err != nil {
			return err
		}
		if c == nil {
			return wire.Fault("an application without a session")
		}
		details["data"] = application
		c.ready = true
	case GameNamespace:
		packets, err := wire.DecodePackets(f.Body)
		if err != nil {
			return err
		}
		list := make([]any, len(packets))
		for i, p := range packets {
			list[i] = p.Describe()
		}
		details["packets"] = list
		if c == nil || !c.ready {
			return wire.Fault("packets before the application")
		}
		for _, p := range packets {
			if err := s.receive(c, p); err != nil {
				return err
			}
		}
	default:
		return wire.Fault("an unknown code")
	}
	return nil
}

// open starts a session or goes on with one. An id that nobody knows any more gets a new session,
// which the client takes just as well.
func (s *Server) open(l *Link, id string) {
	code := byte(GameReopen)
	c := s.Sessions[id]
	if c == nil {
		code = GameOpen
		c = &Session{ID: Secret(), Spaces: map[byte]string{}}
		s.Sessions[c.ID] = c
	}
	if c.Link != nil {
		c.Link.wire.Close()
	}
	c.Link, c.ready, c.out, c.late = l, false, nil, nil
	l.Player = c.Player
	l.send(wire.Frame{Code: code, Body: []byte(c.ID)})
	s.Note(l, "session", map[string]any{"resumed": code == GameReopen})
}

func (s *Server) sessionOf(l *Link) *Session {
	for _, c := range s.Sessions {
		if c.Link == l {
			return c
		}
	}
	return nil
}

// clock is the server's time as pongs carry it.
func clock() []byte {
	return binary.LittleEndian.AppendUint64(nil, uint64(time.Now().UnixMilli()))
}

// readApplication reads the application's id, version and token.
func readApplication(body []byte) (any, error) {
	value, err := wire.Decode(body)
	if err != nil {
		return nil, err
	}
	fields, ok := value.([]any)
	if !ok || len(fields) != 3 {
		return nil, wire.Fault("the application is no array of three")
	}
	for i, field := range fields {
		if _, ok := field.(string); !ok && field != nil {
			return nil, wire.Fault(fmt.Sprintf("field %d of the application is no text", i))
		}
	}
	return fields, nil
}
