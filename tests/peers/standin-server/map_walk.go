package main

import (
	"math"
	"time"
)

// walk is a unit's way: a straight line of cells, with one notice a step. All land counts as open.
type walk struct {
	path  []cell
	index int
	due   time.Time // of the next step
}

// attack is the logic of a Touch schedule.
type attack struct {
	direct int64
}

// cube gives q and r of a cell. Even columns are shifted.
func (c cell) cube() (q, r int64) { return c.x, c.y - (c.x+1)>>1 }

func distance(a, b cell) int64 {
	aq, ar := a.cube()
	bq, br := b.cube()
	return (magnitude(aq-bq) + magnitude(ar-br) + magnitude(aq+ar-bq-br)) / 2
}

// line has both ends.
func line(from, to cell) []cell {
	fromQ, fromR := from.cube()
	toQ, toR := to.cube()
	path, steps := []cell{from}, distance(from, to)
	for i := int64(1); i <= steps; i++ {
		// Nudged, so that a line along an edge keeps to one side of it.
		share := float64(i) / float64(steps)
		q := float64(fromQ) + float64(toQ-fromQ)*share + 1e-6
		r := float64(fromR) + float64(toR-fromR)*share + 2e-6
		wholeQ, wholeR, wholeS := math.Round(q), math.Round(r), math.Round(-q-r)
		if offQ, offR, offS := math.Abs(wholeQ-q), math.Abs(wholeR-r), math.Abs(wholeS+q+r); offQ > offR && offQ > offS {
			wholeQ = -wholeR - wholeS
		} else if offR > offS {
			wholeR = -wholeQ - wholeS
		}
		path = append(path, cell{int64(wholeQ), int64(wholeR) + (int64(wholeQ)+1)>>1})
	}
	return path
}

func (o *mapObject) stepTime() time.Duration {
	return time.Duration(positiveOr(o.number("speed"), 1000)) * time.Millisecond
}

func (o *mapObject) reaches(other *mapObject) bool {
	return distance(o.at, other.at) <= positiveOr(o.attributes["attackDistance"], 1)
}

func (o *mapObject) isEnemyOf(other *mapObject) bool {
	return other != o && !other.dying && o.number("identity")&other.number("identity") == 0
}

// walkTo is a Normal order.
func (g *gameMap) walkTo(o *mapObject, to cell) {
	o.chase = nil
	g.setOut(o, to)
}

// pursue is a Force order: the unit follows its target until it is in reach, and then strikes it.
func (g *gameMap) pursue(o, target *mapObject) {
	o.chase = target
	if o.reaches(target) {
		g.stop(o)
	} else {
		g.setOut(o, target.at)
	}
}

func (g *gameMap) setOut(o *mapObject, to cell) {
	const longestWalk = 1000
	if to == o.at || distance(o.at, to) > longestWalk {
		g.stop(o)
		return
	}
	o.walk = &walk{path: line(o.at, to), due: time.Now().Add(o.stepTime())}
	positions := []any{}
	for _, c := range o.walk.path {
		positions = append(positions, c.bytes())
	}
	o.fields["positions"] = positions
	g.move(o, o.at, []string{"positions"}, eventMessage(moveEvent, nil, 0))
}

func (g *gameMap) stop(o *mapObject) {
	if w := o.walk; w != nil {
		o.walk = nil
		g.move(o, w.path[w.index], nil, eventMessage(waitEvent, nil, w.index, 0))
	}
}

// advance takes the next step, if it is due.
func (g *gameMap) advance(o *mapObject) {
	if o.chase != nil && o.chase.dying {
		o.chase = nil
		g.stop(o)
	}
	w := o.walk
	if w == nil && o.chase != nil {
		g.pursue(o, o.chase)
	}
	if w == nil || w.due.After(time.Now()) {
		return
	}
	w.index, w.due = w.index+1, w.due.Add(o.stepTime())
	next := mapObject{at: w.path[w.index], attributes: o.attributes}
	if w.index == len(w.path)-1 || o.chase != nil && next.reaches(o.chase) {
		g.stop(o)
		return
	}
	g.move(o, next.at, nil, eventMessage(moveEvent, nil, w.index))
	if o.chase != nil && o.chase.at != w.path[len(w.path)-1] {
		g.setOut(o, o.chase.at)
	}
}

// firstDirect reads the first of a list of behaviours; 0 when it is empty.
func firstDirect(behaviours any) int64 {
	for _, item := range listOf(behaviours, "the behaviours") {
		return must(checked(item, "a behaviour", "number flag")).number(0)
	}
	return 0
}

// touch begins a Touch schedule: a standing attack, or a single strike at an object or a cell.
func (g *gameMap) touch(o *mapObject, key string, s *schedule, t arguments) {
	const attackLogic, endless = 1, -1
	if t.number(2) != attackLogic {
		g.unhandled("logic", t.number(2))
		return
	}
	direct := firstDirect(must(unpacked(t.bytes(3), "an attack logic", "flag flag number list list"))[4])
	if packed, isSet := o.fields["behaviors"].([]byte); direct == 0 && isSet {
		direct = firstDirect(must(decode(packed)))
	}
	if t.number(0) == endless {
		s.attack, o.schedules[key] = &attack{direct}, s
	} else if target := g.referenced(t[4]); target != nil {
		g.strike(o, direct, target.at, target)
	} else if at, isAimed := cellOf(t[1]); isAimed {
		g.strike(o, direct, at, g.standingOn(at)...)
	}
}

func (o *mapObject) standingAttack() *attack {
	for _, key := range sortedKeys(o.schedules) {
		if a := o.schedules[key].attack; a != nil && a.direct != 0 {
			return a
		}
	}
	return nil
}

// victim is whom an object's standing attack would strike now: its target, or else the nearest enemy in reach.
func (g *gameMap) victim(o *mapObject) (nearest *mapObject) {
	if o.dying || o.walk != nil || o.standingAttack() == nil {
		return nil
	}
	for _, other := range g.objects {
		if !o.isEnemyOf(other) || !o.reaches(other) {
			continue
		}
		if other == o.chase {
			return other
		}
		if nearest == nil || distance(o.at, other.at) < distance(o.at, nearest.at) {
			nearest = other
		}
	}
	return nearest
}

// fight strikes once in each "attackSpeed", but not while its last strike still waits for a client.
func (g *gameMap) fight(o *mapObject) {
	if o.cooledAt.After(time.Now()) || o.strike != nil && o.strike.attempts == 0 {
		return
	}
	if target := g.victim(o); target != nil {
		o.cooledAt = time.Now().Add(time.Duration(positiveOr(o.attributes["attackSpeed"], 1000)) * time.Millisecond)
		o.strike = g.strike(o, o.standingAttack().direct, target.at, target)
	}
}

func (g *gameMap) strike(o *mapObject, direct int64, at cell, targets ...*mapObject) *task {
	t, snapshots := &g.channel.tables, []any{}
	for _, target := range targets {
		snapshots = append(snapshots, target.snapshot(t))
	}
	params := []any{direct, at.bytes(), o.snapshot(t), snapshots, []any{at.bytes()}}
	return g.queue([]any{o.kind, o.id}, attackTask, encode([]any{}), params)
}
