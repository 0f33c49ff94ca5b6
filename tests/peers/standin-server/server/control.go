package server

import (
	"encoding/json"
	"errors"
	"io"
	"net/http"
	"path"
	"strings"
	"time"

	"../wire"
)

// Action is a request that changes something. Channels may add their own.
type Action func(q *Query, body []byte) error

// Control is the interface for tests. What it offers stands in the help text.
func (s *Server) Control(channelActions map[string]Action, views map[string]http.HandlerFunc) http.Handler {
	mux := http.NewServeMux()
	mux.HandleFunc("/control/links", s.listLinks)
	mux.HandleFunc("/control/log", s.showLog)
	mux.HandleFunc("/control/unasked", s.listUnasked)
	for name, view := range views {
		mux.HandleFunc("/control/"+name, view)
	}
	actions := map[string]Action{
		"forget": s.forget,
		"cut":    s.cut,
		"push":   s.push,
		"raw":    s.raw,
		"flood":  s.startFlood,
		"player": s.changePlayer,
		"clear":  func(*Query, []byte) error { s.Rules = nil; return nil },
	}
	for _, name := range []string{"busy", "delay", "deny", "distrust", "drop", "early", "ignore", "refuse", "renew", "slow"} {
		name := name
		actions[name] = func(q *Query, _ []byte) error {
			if rule := q.rule(name); q.Err == nil {
				s.Rules = append(s.Rules, rule)
			}
			return q.Err
		}
	}
	for name, act := range channelActions {
		actions[name] = act
	}
	for name, act := range actions {
		mux.HandleFunc("/control/"+name, s.post(act))
	}
	return mux
}

func (s *Server) post(act Action) http.HandlerFunc {
	return func(w http.ResponseWriter, r *http.Request) {
		if r.Method != http.MethodPost {
			http.Error(w, path.Base(r.URL.Path)+" needs POST", http.StatusMethodNotAllowed)
			return
		}
		body, err := io.ReadAll(r.Body)
		if err == nil {
			s.Do(func() { err = act(&Query{Values: r.URL.Query()}, body) })
		}
		if err != nil {
			http.Error(w, err.Error(), http.StatusBadRequest)
		}
	}
}

func (s *Server) listLinks(w http.ResponseWriter, r *http.Request) {
	encoder := json.NewEncoder(w)
	s.Do(func() {
		for number := 1; number <= s.lastLink; number++ {
			if l := s.links[number]; l != nil {
				encoder.Encode(l.Identity)
			}
		}
	})
}

func (s *Server) showLog(w http.ResponseWriter, r *http.Request) {
	q := Query{Values: r.URL.Query()}
	selection, kind := q.selection(), q.Get("kind")
	after, wait := q.Number("after", 0), q.Number("wait", 0)
	if q.Err != nil {
		http.Error(w, q.Err.Error(), http.StatusBadRequest)
		return
	}
	// A client may have its answer before the frame that asked for it is noted.
	s.Do(func() {})
	found := s.Journal.find(after, time.Duration(wait)*time.Millisecond, func(e entry) bool {
		return (kind == "" || kind == e.Kind) && selection.matches(e.Identity)
	})
	encoder := json.NewEncoder(w)
	for _, e := range found {
		encoder.Encode(e)
	}
}

// each runs a step for the links that a request names; none is an error.
func (s *Server) each(q *Query, step func(l *Link) error) error {
	selection := q.selection()
	if q.Err != nil {
		return q.Err
	}
	found := false
	for number := 1; number <= s.lastLink; number++ {
		if l := s.links[number]; l != nil && selection.matches(l.Identity) {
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

func (s *Server) cut(q *Query, _ []byte) error {
	return s.each(q, func(l *Link) error { return l.cut(q.Get("how")) })
}

func (l *Link) cut(how string) error {
	closing := wire.Frame{Code: GameClose}
	if l.Server == "center" {
		closing.Code = CenterClose
	}
	switch how {
	case "":
		l.wire.Close()
	case "close":
		l.recalled = true
		l.send(closing)
		l.later(func() { l.wire.Close() })
	case "middle":
		whole := l.wire.Wrap(floodFrame(l.Server, 200, 1, 1).Bytes())
		l.later(func() {
			l.wire.Write(whole[:len(whole)/2])
			l.wire.Close()
		})
	default:
		return errors.New("how is close or middle")
	}
	return nil
}

// forget does to the clients what a new process without a file would do.
func (s *Server) forget(q *Query, _ []byte) error {
	server := q.Get("server")
	if server != "center" {
		for id, c := range s.Sessions {
			s.signOut(c)
			delete(s.Sessions, id)
		}
	}
	if server != "game" {
		for id, c := range s.centers {
			for l := range c.Links {
				s.loseLink(c, l)
			}
			delete(s.centers, id)
		}
	}
	for _, l := range s.links {
		if server != "" && server != l.Server {
			continue
		}
		l.dismissed = true
		if err := l.cut(q.Get("how")); err != nil {
			return err
		}
	}
	return nil
}

func (s *Server) push(q *Query, body []byte) error {
	var data any
	if len(body) > 0 {
		var err error
		if data, err = wire.FromJSON(body); err == nil && q.Number("records", 0) != 0 {
			data, err = s.samples.withRecords(data)
		}
		if err != nil {
			return err
		}
	}
	f := wire.Frame{Code: GameNamespace}
	if q.Get("server") == "center" {
		f.Code = byte(q.Number("service", RelayService)*16 + q.Number("event", 0))
		f.Body = wire.Encode(data)
	} else {
		p, err := q.packet(data)
		if err != nil {
			return err
		}
		q.Set("server", "game")
		f.Body = wire.EncodePackets([]wire.Packet{p})
	}
	f.Pack = q.Number("packed", 0) != 0
	return s.each(q, func(l *Link) error { l.send(f); return nil })
}

// packet makes the packet that a push asks for: an event unless its type says otherwise.
func (q *Query) packet(data any) (wire.Packet, error) {
	p := wire.Packet{Kind: wire.EventPacket, ID: q.Number("id", 0), Path: wire.PathOf(byte(q.Number("namespace", 0))), Data: data}
	if kind := q.Get("type"); kind != "" {
		for p.Kind = 0; p.Kind < len(wire.PacketKinds) && wire.PacketKinds[p.Kind] != kind; p.Kind++ {
		}
		if p.Kind == len(wire.PacketKinds) {
			return p, errors.New("type is one of " + strings.Join(wire.PacketKinds, ", "))
		}
	}
	if p.Kind == wire.EventPacket {
		arguments, ok := data.([]any)
		if !ok && data != nil {
			return p, errors.New("an event needs an array of arguments")
		}
		p.Data = append([]any{q.Number("event", 0)}, arguments...)
	}
	return p, nil
}

func (s *Server) raw(q *Query, body []byte) error {
	return s.each(q, func(l *Link) error {
		l.later(func() { l.wire.Write(l.wire.Wrap(body)) })
		return nil
	})
}

func (s *Server) startFlood(q *Query, _ []byte) error {
	size, count := q.Number("size", 200), q.Number("count", 1)
	number, event := byte(q.Number("namespace", ProbeNamespace)), byte(q.Number("event", 0))
	return s.each(q, func(l *Link) error {
		if l.Server == "center" {
			number = byte(q.Number("service", RelayService))
		}
		f := floodFrame(l.Server, size, number, event)
		l.later(func() { flood(l.wire, f, count) })
		return nil
	})
}

func (s *Server) changePlayer(q *Query, body []byte) error {
	p := s.Account.Players[q.Get("player")]
	if p == nil {
		return errors.New("no such player")
	}
	return json.Unmarshal(body, p)
}
