package server

import (
	"errors"
	"net/url"
	"strconv"
	"time"

	"../wire"
)

const (
	anyCode = -1
	// connecting stands for the number of a request where a client connects a namespace. A rule has to name it.
	connecting = -2
	noRequest  = -3
)

const anyNamespace = -1

// selection names links by what they are; what is left out matches all.
type selection struct {
	link                      int
	server, transport, player string
}

func (s selection) matches(who Identity) bool {
	return (s.link == 0 || s.link == who.Number) &&
		(s.server == "" || s.server == who.Server) &&
		(s.transport == "" || s.transport == who.Transport) &&
		(s.player == "" || s.player == who.Player)
}

// rule disturbs the frames or the requests of present and future links.
type rule struct {
	selection
	action    string
	namespace int // only requests have one
	code      int
	count     int // how often it still acts; below 0 for ever
	skip      int // how many it lets pass first
	delay     time.Duration
	text      string
}

type rules []*rule

// match finds the first rule that acts on a frame, and counts it.
func (r rules) match(action string, l *Link, code int) *rule {
	return r.matchRequest(action, l, anyNamespace, code)
}

func (r rules) matchRequest(action string, l *Link, namespace, code int) *rule {
	for _, rule := range r {
		meant := (rule.namespace == anyNamespace || rule.namespace == namespace) &&
			(rule.code == code || rule.code == anyCode && code > connecting)
		if rule.action == action && rule.count != 0 && meant && rule.matches(l.Identity) {
			if rule.skip > 0 {
				rule.skip--
				continue
			}
			if rule.count > 0 {
				rule.count--
			}
			return rule
		}
	}
	return nil
}

// Confirm tells a client of the center server that what it asked for is done. When a test wants that slow, other
// events overtake it.
func (s *Server) Confirm(c *CenterSession, asked wire.Frame, tell func()) {
	rule := s.Rules.match("slow", c.Used[asked.Code/16], int(asked.Code))
	if rule == nil {
		tell()
		return
	}
	time.AfterFunc(rule.delay, func() { s.Do(tell) })
}

// Query reads the values of a control request and remembers the first that can't be read.
type Query struct {
	url.Values
	Err error
}

func (q *Query) Number(name string, missing int) int {
	text := q.Get(name)
	if text == "" {
		return missing
	}
	number, err := strconv.Atoi(text)
	if err != nil && q.Err == nil {
		q.Err = errors.New(name + " is no number")
	}
	return number
}

func (q *Query) selection() selection {
	return selection{q.Number("link", 0), q.Get("server"), q.Get("transport"), q.Get("player")}
}

func (q *Query) rule(action string) *rule {
	if q.Get("code") == "connect" {
		q.Set("code", strconv.Itoa(connecting))
	}
	return &rule{
		selection: q.selection(),
		action:    action,
		namespace: q.Number("namespace", anyNamespace),
		code:      q.Number("code", anyCode),
		count:     q.Number("count", -1),
		skip:      q.Number("skip", 0),
		delay:     time.Duration(q.Number("ms", 0)) * time.Millisecond,
		text:      q.Get("text"),
	}
}
