package main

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

func (s selection) matches(who identity) bool {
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

// match finds the first rule that acts on a frame, and counts it.
func (r rules) match(action string, l *link, code int) *rule {
	for _, rule := range r {
		if rule.action == action && rule.count != 0 && rule.matches(l.identity) && (rule.code == anyCode || rule.code == code) {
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

// query reads the values of a control request and remembers the first that can't be read.
type query struct {
	url.Values
	err error
}

func (q *query) number(name string, missing int) int {
	text := q.Get(name)
	if text == "" {
		return missing
	}
	number, err := strconv.Atoi(text)
	if err != nil && q.err == nil {
		q.err = errors.New(name + " is no number")
	}
	return number
}

func (q *query) selection() selection {
	return selection{q.number("link", 0), q.Get("server"), q.Get("transport"), q.Get("player")}
}

func (q *query) rule(action string) *rule {
	return &rule{
		selection: q.selection(),
		action:    action,
		code:      q.number("code", anyCode),
		count:     q.number("count", -1),
		skip:      q.number("skip", 0),
		delay:     time.Duration(q.number("ms", 0)) * time.Millisecond,
	}
}
