package server

import (
	"errors"
	"time"

	"../wire"
)

// Identity is what tests and the journal know a link by.
type Identity struct {
	Number    int    `json:"link"`
	Server    string `json:"server"`
	Transport string `json:"transport"`
	Player    string `json:"player,omitempty"`
}

// Link is one connection of a client to one of the two servers. Its fields are guarded by the
// server's lock; only its writer works beside that.
type Link struct {
	Identity
	wire    wire.Connection
	owner   *Server
	waiting chan func()
	closed  bool
	// The server has told the client to open it anew, which its services do not notice.
	recalled bool
	// Its session has let it go.
	dismissed bool
}

// longestQueue is what a client that does not read may leave waiting.
const longestQueue = 1 << 14

// serve handles the frames of a connection until it ends.
func (s *Server) serve(l *Link, w wire.Connection, hasLength func(byte) bool, handle func(wire.Frame) error, ended func()) {
	defer w.Close()
	l.wire, l.owner, l.waiting = w, s, make(chan func(), longestQueue)
	refused := false
	s.Do(func() {
		s.lastLink++
		l.Number = s.lastLink
		refused = s.Rules.match("refuse", l, anyCode) != nil
		if !refused {
			s.links[l.Number] = l
			s.Note(l, "open", nil)
		}
	})
	if refused {
		return
	}
	go func() {
		for send := range l.waiting {
			send()
		}
	}()
	for {
		f, err := w.Next(hasLength)
		var known wire.Fault
		if err != nil && !errors.As(err, &known) {
			break
		}
		s.Do(func() {
			if err == nil && s.Rules.match("ignore", l, int(f.Code)) != nil {
				s.Note(l, "ignored", map[string]any{"code": f.Code})
				return
			}
			if err == nil {
				err = handle(f)
			}
			if err != nil {
				s.Note(l, "fault", map[string]any{"code": f.Code, "text": err.Error()})
			}
		})
	}
	s.Do(func() {
		l.closed = true
		close(l.waiting)
		delete(s.links, l.Number)
		s.Note(l, "close", nil)
		ended()
	})
}

// later queues a step behind all that waits to be sent.
func (l *Link) later(step func()) {
	if l.closed {
		return
	}
	select {
	case l.waiting <- step:
	default:
		l.owner.Note(l, "fault", map[string]any{"text": "the client does not read"})
		l.wire.Close()
	}
}

func (l *Link) send(f wire.Frame) {
	if l.owner.Rules.match("drop", l, int(f.Code)) != nil {
		l.owner.Note(l, "dropped", map[string]any{"code": f.Code})
		return
	}
	due := time.Now()
	if rule := l.owner.Rules.match("delay", l, int(f.Code)); rule != nil {
		due = due.Add(rule.delay)
	}
	l.later(func() {
		time.Sleep(time.Until(due))
		l.wire.Write(l.wire.Wrap(f.Bytes()))
	})
}
