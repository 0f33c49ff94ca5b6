package server

import (
	"errors"
	"net/url"
	"strconv"
	"time"
)

const anyCode = -1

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

// rule disturbs the frames of present and future links.
type rule struct {
	selection
	action string
	code   int
	count  int // how often it still acts; below 0 for ever
	skip   int // how many it lets pass first
	delay  time.Duration
}

type rules []*rule

// Match finds the first rule that acts on a frame, and counts it.
func (r rules) Match(action string, l *Link, code int) *rule {
	for _, rule := range r {
		if rule.action == action && rule.count != 0 && rule.matches(l.Identity) && (rule.code == anyCode || rule.code == code) {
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
	return &rule{
		selection: q.selection(),
		action:    action,
		code:      q.Number("code", anyCode),
		count:     q.Number("count", -1),
		skip:      q.Number("skip", 0),
		delay:     time.Duration(q.Number("ms", 0)) * time.Millisecond,
	}
}
