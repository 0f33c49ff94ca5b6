package maps

import (
	"encoding/json"
	"math/rand"
	"net/http"
	"time"

	"../wire"
)

// Object is a unit or a build: a kind, an id and named fields.
type Object struct {
	Kind       int64
	id         any // a build's is the bytes of its cell
	At         wire.Cell
	fields     map[string]any
	attributes map[string]int64 // the field "attrAbility", by key
	plan       Blueprint

	events    map[int64]boundEvent
	schedules map[string]*schedule
	dying     bool // its Destroy task has been made

	walk     *walk
	chase    *Object // the target of a Force order
	strike   *task   // the last one
	cooledAt time.Time
}

// Map is one map with all that stands on it. Maps stay in memory.
type Map struct {
	channel *Channel
	ID      string
	Terrain int64
	Objects []*Object            // the oldest first
	Awaited map[string]Blueprint // what a Create task is out for, by name
	buried  map[string]bool      // a Create task that is computed twice must not bring these back
	timers  []timer
	Stopped bool // its battle is over: nothing walks or strikes any more, and nobody can switch to it

	// For battles; both may be nil. A deleted object's field "injuryData" names who hit it last.
	OnCreated, OnDeleted func(o *Object)
}

func newGameMap(channel *Channel, id string) *Map {
	return &Map{channel: channel, ID: id, Terrain: 1, Awaited: map[string]Blueprint{}, buried: map[string]bool{}}
}

// IsBase holds for a build with which its owner falls.
func (o *Object) IsBase() bool { return o.Kind == BuildKind && o.Field("key") == "base" }

func (g *Map) tick() {
	g.runTimers()
	living := g.Where(func(o *Object) bool { return !o.dying && !g.Stopped })
	// In no fixed order: where both sides are equal, whoever strikes first wins.
	rand.Shuffle(len(living), func(i, j int) { living[i], living[j] = living[j], living[i] })
	for _, o := range living {
		g.advance(o)
		g.fight(o)
	}
}

func (g *Map) Where(holds func(o *Object) bool) (found []*Object) {
	for _, o := range g.Objects {
		if holds(o) {
			found = append(found, o)
		}
	}
	return found
}

// Object gives nil for one that is not there.
func (g *Map) Object(kind int64, id any) *Object {
	name := objectName(kind, id)
	for _, o := range g.Objects {
		if o.Kind == kind && o.name() == name {
			return o
		}
	}
	return nil
}

// referenced does the same for [kind, id] or nil.
func (g *Map) referenced(reference any) *Object {
	if reference == nil {
		return nil
	}
	r := must(wire.Checked(reference, "a reference", "number any"))
	return g.Object(r.Number(0), r[1])
}

func (g *Map) owned(account int64) []*Object {
	return g.Where(func(o *Object) bool { return o.Number("user") == account })
}

func (g *Map) standingOn(at wire.Cell) []*Object {
	return g.Where(func(o *Object) bool { return o.At == at })
}

// derive sets the fields that follow from others, and returns the names of all that changed.
func (g *Map) derive(o *Object, changed []string) []string {
	set := func(name string, value any) {
		o.fields[name] = value
		changed = append(changed, name)
	}
	if contains(changed, "attrAbility") {
		pairs, _ := o.fields["attrAbility"].([]any)
		o.attributes = g.channel.Tables.values(pairs)
		set("allHealth", o.attributes["allHealth"])
		set("speed", positiveOr(o.attributes["speed"], 1000))
	}
	if members, sum := o.memberHealths(); members != nil && (contains(changed, "healths") || contains(changed, "health_0")) {
		set("healths", wire.Encode(members))
		set("health", sum)
	} else if members == nil {
		delete(o.fields, "healths")
	}
	return changed
}

func contains(names []string, wanted string) bool {
	for _, name := range names {
		if name == wanted {
			return true
		}
	}
	return false
}

func positiveOr(value, otherwise int64) int64 {
	if value > 0 {
		return value
	}
	return otherwise
}

// tellOwner pushes a notice, if the owner has switched to this map.
func (g *Map) tellOwner(o *Object, push byte, record any) {
	a := g.channel.account(o.Number("user"))
	if a == nil || a.hears != g.ID || a.Map != g.ID || record == nil {
		return
	}
	if c := g.channel.Find(a.player); c != nil {
		a.told[o.name()] = push != deletePush
		c.Push(CooperationNamespace, push, a.ID, o.Kind, o.id, record)
	}
}

func (g *Map) add(o *Object) {
	g.Objects = append(g.Objects, o)
	g.tellOwner(o, createPush, o.record())
	g.channel.Blocks.notify(g.ID, o.At, createNotice, o.created(nil))
	if g.OnCreated != nil {
		g.OnCreated(o)
	}
}

// changed reports fields and a message, either of which may be nil, to owner and watchers.
func (g *Map) changed(o *Object, fields []string, message any) {
	g.tellOwner(o, updatePush, o.change(noticeLists[o.Kind], fields, message))
	if change := o.change(chessLists[o.Kind], fields, message); change != nil {
		g.channel.Blocks.notify(g.ID, o.At, updateNotice, []any{allLevels, o.Kind, o.id, change, o.At.Bytes()})
	}
}

func (g *Map) send(o *Object, message []any) {
	g.tellOwner(o, updatePush, o.change(nil, nil, message))
	g.channel.Blocks.notify(g.ID, o.At, messageNotice, []any{o.Kind, o.id, message})
}

// move takes a unit to a cell. Who did not watch the cell that it leaves gets it as a create.
func (g *Map) move(o *Object, to wire.Cell, fields []string, message []any) {
	from := o.At
	o.At, o.fields["position"] = to, to.Bytes()
	g.tellOwner(o, updatePush, o.change(noticeLists[o.Kind], append(fields, "position"), message))
	change := o.change(chessLists[o.Kind], fields, message)
	g.channel.Blocks.notifyMove(g.ID, from, to,
		[]any{allLevels, o.Kind, o.id, change, to.Bytes(), from.Bytes()}, o.created(message))
}

func (g *Map) remove(o *Object) {
	g.Objects = g.Where(func(other *Object) bool { return other != o })
	g.buried[o.name()], o.dying, o.schedules = true, true, map[string]*schedule{}
	message := eventMessage(dieEvent, nil)
	g.tellOwner(o, deletePush, o.change(nil, nil, message))
	g.channel.Blocks.notify(g.ID, o.At, destroyNotice, []any{allLevels, o.Kind, o.id, o.At.Bytes(), message})
	if g.OnDeleted != nil {
		g.OnDeleted(o)
	}
}

// isAtRest holds when nothing on the map will change without an order.
func (g *Map) isAtRest() bool {
	busy := g.Where(func(o *Object) bool { return o.dying || !g.Stopped && (o.walk != nil || g.victim(o) != nil) })
	return len(busy)+len(g.timers)+len(g.Awaited) == 0 && g.channel.tasks.count(g.ID) == 0
}

func (m *Channel) ShowMap(w http.ResponseWriter, r *http.Request) {
	m.Do(func() {
		g, objects := m.MapOf(r.URL.Query().Get("map")), []any{}
		for _, o := range g.Objects {
			objects = append(objects, map[string]any{"kind": kindNames[o.Kind], "id": wire.ToJSON(o.id),
				"cell": []int64{o.At.X, o.At.Y}, "side": o.Field("identity"), "health": o.Field("health"),
				"user": o.Field("user"), "key": o.Field("key"), "level": o.Field("level")})
		}
		json.NewEncoder(w).Encode(map[string]any{"objects": objects, "atRest": g.isAtRest(), "tasks": m.tasks.report()})
	})
}
