package main

import (
	"encoding/binary"
	"fmt"
	"time"
)

// The codes of the game server's frames.
const (
	gameOpen        = 0 * 8
	gameReopen      = 1 * 8
	gameClose       = 2 * 8
	gamePing        = 3 * 8
	gamePong        = 4 * 8
	gameApplication = 5 * 8
	gameNamespace   = 6 * 8
)

var gameNames = map[byte]string{gameOpen: "Open", gameReopen: "Reopen", gameClose: "Close", gamePing: "Ping",
	gamePong: "Pong", gameApplication: "Application", gameNamespace: "Namespace"}

// gameHasLength tells which frames a client sends with a length: those that carry something.
func gameHasLength(code byte) bool {
	switch code {
	case gameOpen, gameClose, gamePing, gamePong:
		return false
	}
	return true
}

// serveGame handles one WebSocket to the game server.
func (s *server) serveGame(w wire) {
	l := &link{identity: identity{Server: "game", Transport: "websocket"}}
	handle := func(f frame) error { return s.gameFrame(l, f) }
	s.serve(l, w, gameHasLength, handle, func() {
		if c := s.sessionOf(l); c != nil {
			c.link = nil
			for number := range c.Spaces {
				if away := s.namespaces[number].away; away != nil {
					away(c)
				}
			}
		}
	})
}

func (s *server) gameFrame(l *link, f frame) error {
	details := map[string]any{"code": f.code, "name": gameNames[f.code], "packed": f.pack, "bytes": len(f.body)}
	defer s.note(l, "frame", details)
	c := s.sessionOf(l)
	switch f.code {
	case gameOpen:
		s.open(l, "")
	case gameReopen:
		s.open(l, string(f.body))
	case gamePing:
		l.send(frame{code: gamePong, body: clock()})
	case gamePong:
	case gameClose:
		if c != nil {
			s.signOut(c)
			delete(s.Sessions, c.ID)
		}
		l.later(func() { l.wire.Close() })
	case gameApplication:
		application, err := readApplication(f.body)
		if err != nil {
			return err
		}
		if c == nil {
			return fault("an application without a session")
		}
		details["data"] = application
		c.ready = true
	case gameNamespace:
		packets, err := decodePackets(f.body)
		if err != nil {
			return err
		}
		list := make([]any, len(packets))
		for i, p := range packets {
			list[i] = p.describe()
		}
		details["packets"] = list
		if c == nil || !c.ready {
			return fault("packets before the application")
		}
		for _, p := range packets {
			if err := s.dispatch(c, p); err != nil {
				return err
			}
		}
	default:
		return fault("an unknown code")
	}
	return nil
}

// open starts a session or goes on with one. An id that nobody knows any more gets a new session,
// which the client takes just as well.
func (s *server) open(l *link, id string) {
	code := byte(gameReopen)
	c := s.Sessions[id]
	if c == nil {
		code = gameOpen
		c = &session{ID: secret(), Spaces: map[byte]string{}}
		s.Sessions[c.ID] = c
	}
	if c.link != nil {
		c.link.wire.Close()
	}
	c.link, c.ready, c.out = l, false, nil
	l.Player = c.Player
	l.send(frame{code: code, body: []byte(c.ID)})
	s.note(l, "session", map[string]any{"resumed": code == gameReopen})
}

func (s *server) sessionOf(l *link) *session {
	for _, c := range s.Sessions {
		if c.link == l {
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
	value, err := decode(body)
	if err != nil {
		return nil, err
	}
	fields, ok := value.([]any)
	if !ok || len(fields) != 3 {
		return nil, fault("the application is no array of three")
	}
	for i, field := range fields {
		if _, ok := field.(string); !ok && field != nil {
			return nil, fault(fmt.Sprintf("field %d of the application is no text", i))
		}
	}
	return fields, nil
}
