package maps

import (
	"sort"
	"time"

	"../server"
	"../wire"
)

// The events of an object that this server fires by itself.
const (
	hitEvent    = 4
	listenEvent = 7
)

// boundEvent is what an object does at one of its events: packed content of one mode.
type boundEvent struct {
	mode    int64
	content []byte
}

// schedule is timed logic on one object, under a key.
type schedule struct {
	attack *attack // from its time on, for one that goes on attacking
}

type timer struct {
	due   time.Time
	run   func()
	owner *schedule // nil for a delayed batch or task
}

// moment reads a time: tasks send Unix milliseconds, all others a delay.
func moment(milliseconds int64) time.Time {
	if milliseconds > 1e12 {
		return time.UnixMilli(milliseconds)
	}
	return time.Now().Add(time.Duration(milliseconds) * time.Millisecond)
}

// at runs a step at a time of the wire; the past is now.
func (g *Map) at(milliseconds int64, step func()) {
	g.start(timer{moment(milliseconds), step, nil})
}

func (g *Map) start(t timer) {
	if !t.due.After(time.Now()) {
		t.run()
		return
	}
	g.timers = append(g.timers, t)
	sort.SliceStable(g.timers, func(i, j int) bool { return g.timers[i].due.Before(g.timers[j].due) })
}

func (g *Map) runTimers() {
	for now := time.Now(); len(g.timers) > 0 && !g.timers[0].due.After(now); {
		t := g.timers[0]
		g.timers = g.timers[1:]
		if err := catchFault(t.run); err != nil {
			g.channel.Journal.Add("fault", server.Identity{Server: "game"}, map[string]any{"map": g.ID, "text": err.Error()})
		}
	}
}

func (g *Map) addSchedule(a wire.Arguments) {
	g.schedule(must(wire.Decode(a.Bytes(2))), a.Text(3), a.Number(4), a.Number(5), a.Bytes(6))
}

// schedule replaces the one with the same key. One for an object that is not there is dropped.
func (g *Map) schedule(target any, key string, logic, when int64, content []byte) {
	const once, touch = 1, 5
	o, s := g.referenced(target), &schedule{}
	if o == nil {
		return
	}
	var run func()
	switch logic {
	case once:
		event := must(wire.Checked(must(wire.Unpacked(content, "a schedule for once", "list"))[0], "its event", "number bytes number"))
		run = func() { g.runEvent(o, boundEvent{event.Number(0), event.Bytes(1)}) }
	case touch:
		t := must(wire.Unpacked(content, "a touch", "number bytes number bytes list list"))
		run = func() { g.touch(o, key, s, t) }
	default:
		g.unhandled("schedule", logic)
		return
	}
	g.dropSchedule(o, key)
	o.schedules[key] = s
	g.start(timer{moment(when), func() {
		if o.schedules[key] == s {
			delete(o.schedules, key)
			run()
		}
	}, s})
}

func (g *Map) dropSchedule(o *Object, key string) {
	var kept []timer
	for _, t := range g.timers {
		if t.owner == nil || t.owner != o.schedules[key] {
			kept = append(kept, t)
		}
	}
	g.timers = kept
	delete(o.schedules, key)
}

// removeSchedule also knows the walk, which clients call "move".
func (g *Map) removeSchedule(o *Object, key string) {
	g.dropSchedule(o, key)
	if key == "move" {
		o.chase = nil
		g.Stop(o)
	}
}

// bind takes the events of a create or reset. The one to listen fires at once.
func (g *Map) bind(o *Object, items []any) {
	for _, item := range items {
		e := must(wire.Checked(item, "an event", "number number bytes"))
		o.events[e.Number(0)] = boundEvent{e.Number(1), e.Bytes(2)}
		if e.Number(0) == listenEvent {
			g.fire(o, listenEvent)
		}
	}
}

func (g *Map) fire(o *Object, events ...byte) {
	for _, number := range events {
		if e, isBound := o.events[int64(number)]; isBound {
			g.runEvent(o, e)
		}
	}
}

func (g *Map) runEvent(o *Object, e boundEvent) {
	const operation, task, schedule, events = 1, 2, 3, 4
	switch e.mode {
	case operation:
		b := must(wire.Unpacked(e.content, "a batch", "text text list list list list list"))
		g.operate(b[4], b[2], b[5], b[6])
	case task:
		if t := must(wire.Unpacked(e.content, "a task", "list list number bytes")); g.passes(t[0]) {
			g.queue(t[1], t.Number(2), t.Bytes(3), nil)
		}
	case schedule:
		if s := must(wire.Unpacked(e.content, "a schedule", "list list list number text number bytes number")); g.passes(s[0]) {
			g.schedule(s[2], s.Text(4), s.Number(3), s.Number(5), s.Bytes(6))
		}
	case events:
		if list := must(wire.Unpacked(e.content, "a list of events", "list bytes list")); g.passes(list[0]) {
			g.fire(o, list.Bytes(1)...)
			for _, item := range list.List(2) {
				body := must(wire.Checked(item, "the events of another object", "list bytes"))
				if other := g.referenced(body[0]); other != nil {
					g.fire(other, body.Bytes(1)...)
				}
			}
		}
	default:
		g.unhandled("event mode", e.mode)
	}
}
