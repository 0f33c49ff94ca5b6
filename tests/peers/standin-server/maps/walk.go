package maps

import (
	"math"
	"time"

	"../wire"
)

// walk is a unit's way over land, with one notice a step.
type walk struct {
	to    wire.Cell // where it was sent, which may lie in the water
	path  []wire.Cell
	index int
	due   time.Time // of the next step
}

// attack is the logic of a Touch schedule.
type attack struct {
	direct int64
}

// cube gives q and r of a cell. Even columns are shifted.
func cube(c wire.Cell) (q, r int64) { return c.X, c.Y - (c.X+1)>>1 }

func distance(a, b wire.Cell) int64 {
	aq, ar := cube(a)
	bq, br := cube(b)
	return (wire.Magnitude(aq-bq) + wire.Magnitude(ar-br) + wire.Magnitude(aq+ar-bq-br)) / 2
}

// line has both ends.
func line(from, to wire.Cell) []wire.Cell {
	fromQ, fromR := cube(from)
	toQ, toR := cube(to)
	path, steps := []wire.Cell{from}, distance(from, to)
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
		path = append(path, wire.Cell{int64(wholeQ), int64(wholeR) + (int64(wholeQ)+1)>>1})
	}
	return path
}

func neighbours(c wire.Cell) (cells []wire.Cell) {
	q, r := cube(c)
	for _, step := range [][2]int64{{1, 0}, {0, 1}, {-1, 1}, {-1, 0}, {0, -1}, {1, -1}} {
		x := q + step[0]
		cells = append(cells, wire.Cell{x, r + step[1] + (x+1)>>1})
	}
	return cells
}

// way is a straight line, or the shortest way round the water. It ends as near to the goal as land goes.
func way(from, to wire.Cell, isLand func(wire.Cell) bool) []wire.Cell {
	straight := line(from, to)
	isDry := true
	for _, c := range straight[1:] {
		isDry = isDry && isLand(c)
	}
	if isDry {
		return straight
	}
	before, reached, end := map[wire.Cell]wire.Cell{from: from}, []wire.Cell{from}, from
	for i := 0; i < len(reached) && end != to; i++ {
		for _, c := range neighbours(reached[i]) {
			if _, isKnown := before[c]; isKnown || !isLand(c) {
				continue
			}
			before[c], reached = reached[i], append(reached, c)
			if distance(c, to) < distance(end, to) {
				end = c
			}
		}
	}
	path := []wire.Cell{end}
	for path[0] != from {
		path = append([]wire.Cell{before[path[0]]}, path...)
	}
	return path
}

func (o *Object) stepTime() time.Duration {
	return time.Duration(positiveOr(o.Number("speed"), 1000)) * time.Millisecond
}

func (o *Object) reaches(other *Object) bool {
	return distance(o.At, other.At) <= positiveOr(o.attributes["attackDistance"], 1)
}

func (o *Object) isEnemyOf(other *Object) bool {
	return other != o && !other.dying && o.Number("identity")&other.Number("identity") == 0
}

// walkTo is a Normal order.
func (g *Map) walkTo(o *Object, to wire.Cell) {
	o.chase = nil
	g.setOut(o, to)
}

// Pursue is a Force order: the unit follows its target until it is in reach, and then strikes it.
func (g *Map) Pursue(o, target *Object) {
	o.chase = target
	if o.reaches(target) {
		g.Stop(o)
	} else {
		g.setOut(o, target.At)
	}
}

func (g *Map) setOut(o *Object, to wire.Cell) {
	const longestWalk = 1000
	path := []wire.Cell{o.At}
	if distance(o.At, to) <= longestWalk {
		path = way(o.At, to, g.channel.Tables.landOf(g.Terrain))
	}
	if len(path) == 1 {
		g.Stop(o)
		return
	}
	o.walk = &walk{to: to, path: path, due: time.Now().Add(o.stepTime())}
	positions := []any{}
	for _, c := range o.walk.path {
		positions = append(positions, c.Bytes())
	}
	o.fields["positions"] = positions
	g.move(o, o.At, []string{"positions"}, eventMessage(moveEvent, nil, 0))
}

func (g *Map) Stop(o *Object) {
	if w := o.walk; w != nil {
		o.walk = nil
		g.move(o, w.path[w.index], nil, eventMessage(waitEvent, nil, w.index, 0))
	}
}

// advance takes the next step, if it is due.
func (g *Map) advance(o *Object) {
	if o.chase != nil && o.chase.dying {
		o.chase = nil
		g.Stop(o)
	}
	w := o.walk
	if w == nil && o.chase != nil {
		g.Pursue(o, o.chase)
	}
	if w == nil || w.due.After(time.Now()) {
		return
	}
	w.index, w.due = w.index+1, w.due.Add(o.stepTime())
	next := Object{At: w.path[w.index], attributes: o.attributes}
	if w.index == len(w.path)-1 || o.chase != nil && next.reaches(o.chase) {
		g.Stop(o)
		return
	}
	g.move(o, next.At, nil, eventMessage(moveEvent, nil, w.index))
	if o.chase != nil && o.chase.At != w.to {
		g.setOut(o, o.chase.At)
	}
}

// firstDirect reads the first of a list of behaviours; 0 when it is empty.
func firstDirect(behaviours any) int64 {
	for _, item := range listOf(behaviours, "the behaviours") {
		return must(wire.Checked(item, "a behaviour", "number flag")).Number(0)
	}
	return 0
}

// touch begins a Touch schedule: a standing attack, or a single strike at an object or a cell.
func (g *Map) touch(o *Object, key string, s *schedule, t wire.Arguments) {
	const attackLogic, endless = 1, -1
	if t.Number(2) != attackLogic {
		g.unhandled("logic", t.Number(2))
		return
	}
	direct := firstDirect(must(wire.Unpacked(t.Bytes(3), "an attack logic", "flag flag number list list"))[4])
	if packed, isSet := o.fields["behaviors"].([]byte); direct == 0 && isSet {
		direct = firstDirect(must(wire.Decode(packed)))
	}
	if t.Number(0) == endless {
		s.attack, o.schedules[key] = &attack{direct}, s
	} else if target := g.referenced(t[4]); target != nil {
		g.strike(o, direct, target.At, target)
	} else if at, isAimed := cellOf(t[1]); isAimed {
		g.strike(o, direct, at, g.standingOn(at)...)
	}
}

func (o *Object) standingAttack() *attack {
	for _, key := range wire.SortedKeys(o.schedules) {
		if a := o.schedules[key].attack; a != nil && a.direct != 0 {
			return a
		}
	}
	return nil
}

// victim is whom an object's standing attack would strike now: its target, or else the nearest enemy in reach.
func (g *Map) victim(o *Object) (nearest *Object) {
	if o.dying || o.walk != nil || o.standingAttack() == nil {
		return nil
	}
	for _, other := range g.Objects {
		if !o.isEnemyOf(other) || !o.reaches(other) {
			continue
		}
		if other == o.chase {
			return other
		}
		if nearest == nil || distance(o.At, other.At) < distance(o.At, nearest.At) {
			nearest = other
		}
	}
	return nearest
}

// fight strikes once in each "attackSpeed", but not while its last strike still waits for a client.
func (g *Map) fight(o *Object) {
	if o.cooledAt.After(time.Now()) || o.strike != nil && o.strike.attempts == 0 {
		return
	}
	if target := g.victim(o); target != nil {
		o.cooledAt = time.Now().Add(time.Duration(positiveOr(o.attributes["attackSpeed"], 1000)) * time.Millisecond)
		o.strike = g.strike(o, o.standingAttack().direct, target.At, target)
	}
}

func (g *Map) strike(o *Object, direct int64, at wire.Cell, targets ...*Object) *task {
	t, snapshots := g.channel.Tables, []any{}
	for _, target := range targets {
		snapshots = append(snapshots, target.snapshot(t))
	}
	params := []any{direct, at.Bytes(), o.snapshot(t), snapshots, []any{at.Bytes()}}
	return g.queue([]any{o.Kind, o.id}, attackTask, wire.Encode([]any{}), params)
}
