package main

import (
	"errors"
	"time"
)

// identity is what tests and the journal know a link by.
type identity struct {
	Number    int    `json:"link"`
	Server    string `json:"server"`
	Transport string `json:"transport"`
	Player    string `json:"player,omitempty"`
}

// link is one connection of a client to one of the two servers. Its fields are guarded by the
// server's lock; only its writer works beside that.
type link struct {
	identity
	wire    wire
	owner   *server
	waiting chan func()
	closed  bool
	// The server has told the client to open it anew, which its services do not notice.
	recalled bool
	// Its center session has let it go.
	dismissed bool
}

// longestQueue is what a client that does not read may leave waiting.
const longestQueue = 1 << 14

// serve handles the frames of a connection until it ends.
func (s *server) serve(l *link, w wire, hasLength func(byte) bool, handle func(frame) error, ended func()) {
	defer w.Close()
	l.wire, l.owner, l.waiting = w, s, make(chan func(), longestQueue)
	refused := false
	s.do(func() {
		s.lastLink++
		l.Number = s.lastLink
		refused = s.rules.match("refuse", l, anyCode) != nil
		if !refused {
			s.links[l.Number] = l
			s.note(l, "open", nil)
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
		f, err := w.next(hasLength)
		var known fault
		if err != nil && !errors.As(err, &known) {
			break
		}
		s.do(func() {
			if err == nil && s.rules.match("ignore", l, int(f.code)) != nil {
				s.note(l, "ignored", map[string]any{"code": f.code})
				return
			}
			if err == nil {
				err = handle(f)
			}
			if err != nil {
				s.note(l, "fault", map[string]any{"code": f.code, "text": err.Error()})
			}
		})
	}
	s.do(func() {
		l.closed = true
		close(l.waiting)
		delete(s.links, l.Number)
		s.note(l, "close", nil)
		ended()
	})
}

// later queues a step behind all that waits to be sent.
func (l *link) later(step func()) {
	if l.closed {
		return
	}
	select {
	case l.waiting <- step:
	default:
		l.owner.note(l, "fault", map[string]any{"text": "the client does not read"})
		l.wire.Close()
	}
}

func (l *link) send(f frame) {
	if l.owner.rules.match("drop", l, int(f.code)) != nil {
		l.owner.note(l, "dropped", map[string]any{"code": f.code})
		return
	}
	due := time.Now()
	if rule := l.owner.rules.match("delay", l, int(f.code)); rule != nil {
		due = due.Add(rule.delay)
	}
	l.later(func() {
		time.Sleep(time.Until(due))
		l.wire.Write(l.wire.wrap(f.bytes()))
	})
}
