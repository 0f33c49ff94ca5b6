package main

import (
	"encoding/json"
	"errors"
	"io"
	"net/http"
	"path"
	"strings"
	"time"
)

// control is the interface for tests. What it offers stands in the help text.
func (s *server) control() http.Handler {
	mux := http.NewServeMux()
	mux.HandleFunc("/control/links", s.listLinks)
	mux.HandleFunc("/control/log", s.showLog)
	mux.HandleFunc("/control/unasked", s.listUnasked)
	mux.HandleFunc("/control/map", s.showMap)
	mux.HandleFunc("/control/holdings", s.Hub.showHoldings)
	actions := map[string]func(*query, []byte) error{
		"hold":   s.Hub.setHoldings,
		"mail":   s.Hub.sendMail,
		"cut":    s.cut,
		"push":   s.push,
		"raw":    s.raw,
		"flood":  s.startFlood,
		"player": s.changePlayer,
		"place":  s.blocks.placeByControl,
		"rounds": s.battles.allowRounds,
		"clear":  func(*query, []byte) error { s.rules = nil; return nil },
	}
	for _, name := range []string{"delay", "deny", "drop", "ignore", "refuse"} {
		name := name
		actions[name] = func(q *query, _ []byte) error {
			if rule := q.rule(name); q.err == nil {
				s.rules = append(s.rules, rule)
			}
			return q.err
		}
	}
	for name, action := range actions {
		mux.HandleFunc("/control/"+name, s.post(action))
	}
	return mux
}

func (s *server) post(action func(*query, []byte) error) http.HandlerFunc {
	return func(w http.ResponseWriter, r *http.Request) {
		if r.Method != http.MethodPost {
			http.Error(w, path.Base(r.URL.Path)+" needs POST", http.StatusMethodNotAllowed)
			return
		}
		body, err := io.ReadAll(r.Body)
		if err == nil {
			s.do(func() { err = action(&query{Values: r.URL.Query()}, body) })
		}
		if err != nil {
			http.Error(w, err.Error(), http.StatusBadRequest)
		}
	}
}

func (s *server) listLinks(w http.ResponseWriter, r *http.Request) {
	encoder := json.NewEncoder(w)
	s.do(func() {
		for number := 1; number <= s.lastLink; number++ {
			if l := s.links[number]; l != nil {
				encoder.Encode(l.identity)
			}
		}
	})
}

func (s *server) showLog(w http.ResponseWriter, r *http.Request) {
	q := query{Values: r.URL.Query()}
	selection, kind := q.selection(), q.Get("kind")
	after, wait := q.number("after", 0), q.number("wait", 0)
	if q.err != nil {
		http.Error(w, q.err.Error(), http.StatusBadRequest)
		return
	}
	found := s.journal.find(after, time.Duration(wait)*time.Millisecond, func(e entry) bool {
		return (kind == "" || kind == e.Kind) && selection.matches(e.identity)
	})
	encoder := json.NewEncoder(w)
	for _, e := range found {
		encoder.Encode(e)
	}
}

// each runs a step for the links that a request names; none is an error.
func (s *server) each(q *query, step func(l *link) error) error {
	selection := q.selection()
	if q.err != nil {
		return q.err
	}
	found := false
	for number := 1; number <= s.lastLink; number++ {
		if l := s.links[number]; l != nil && selection.matches(l.identity) {
			found = true
			if err := step(l); err != nil {
				return err
			}
		}
	}
	if !found {
		return errors.New("no such link")
	}
	return nil
}

func (s *server) cut(q *query, _ []byte) error {
	return s.each(q, func(l *link) error {
		closing := frame{code: gameClose}
		if l.Server == "center" {
			closing.code = centerClose
		}
		switch q.Get("how") {
		case "":
			l.wire.Close()
		case "close":
			l.recalled = true
			l.send(closing)
			l.later(func() { l.wire.Close() })
		case "middle":
			whole := l.wire.wrap(floodFrame(l.Server, 200, 1, 1).bytes())
			l.later(func() {
				l.wire.Write(whole[:len(whole)/2])
				l.wire.Close()
			})
		default:
			return errors.New("how is close or middle")
		}
		return nil
	})
}

func (s *server) push(q *query, body []byte) error {
	var data any
	if len(body) > 0 {
		var err error
		if data, err = fromJSON(body); err == nil && q.number("records", 0) != 0 {
			data, err = s.samples.withRecords(data)
		}
		if err != nil {
			return err
		}
	}
	f := frame{code: gameNamespace}
	if q.Get("server") == "center" {
		f.code = byte(q.number("service", relayService)*16 + q.number("event", 0))
		f.body = encode(data)
	} else {
		p, err := q.packet(data)
		if err != nil {
			return err
		}
		q.Set("server", "game")
		f.body = encodePackets([]packet{p})
	}
	f.pack = q.number("packed", 0) != 0
	return s.each(q, func(l *link) error { l.send(f); return nil })
}

// packet makes the packet that a push asks for: an event unless its type says otherwise.
func (q *query) packet(data any) (packet, error) {
	p := packet{kind: eventPacket, id: q.number("id", 0), path: pathOf(byte(q.number("namespace", 0))), data: data}
	if kind := q.Get("type"); kind != "" {
		for p.kind = 0; p.kind < len(packetKinds) && packetKinds[p.kind] != kind; p.kind++ {
		}
		if p.kind == len(packetKinds) {
			return p, errors.New("type is one of " + strings.Join(packetKinds, ", "))
		}
	}
	if p.kind == eventPacket {
		arguments, ok := data.([]any)
		if !ok && data != nil {
			return p, errors.New("an event needs an array of arguments")
		}
		p.data = append([]any{q.number("event", 0)}, arguments...)
	}
	return p, nil
}

func (s *server) raw(q *query, body []byte) error {
	return s.each(q, func(l *link) error {
		l.later(func() { l.wire.Write(l.wire.wrap(body)) })
		return nil
	})
}

func (s *server) startFlood(q *query, _ []byte) error {
	size, count := q.number("size", 200), q.number("count", 1)
	number, event := byte(q.number("namespace", probeNamespace)), byte(q.number("event", 0))
	return s.each(q, func(l *link) error {
		if l.Server == "center" {
			number = byte(q.number("service", relayService))
		}
		f := floodFrame(l.Server, size, number, event)
		l.later(func() { flood(l.wire, f, count) })
		return nil
	})
}

func (s *server) changePlayer(q *query, body []byte) error {
	p := s.Account.Players[q.Get("player")]
	if p == nil {
		return errors.New("no such player")
	}
	return json.Unmarshal(body, p)
}
