package main

import (
	"encoding/json"
	"net/http"
	"time"
)

// mapObject is a unit or a build: a kind, an id and named fields.
type mapObject struct {
	kind       int64
	id         any // a build's is the bytes of its cell
	at         cell
	fields     map[string]any
	attributes map[string]int64 // the field "attrAbility", by key
	plan       blueprint

	events    map[int64]boundEvent
	schedules map[string]*schedule
	dying     bool // its Destroy task has been made

	walk     *walk
	chase    *mapObject // the target of a Force order
	strike   *task      // the last one
	cooledAt time.Time
}

// gameMap is one map with all that stands on it. Maps stay in memory.
type gameMap struct {
	channel *cooperationChannel
	id      string
	terrain int64
	objects []*mapObject         // the oldest first
	awaited map[string]blueprint // what a Create task is out for, by name
	buried  map[string]bool      // a Create task that is computed twice must not bring these back
	timers  []timer
	stopped bool // its battle is over: nothing walks or strikes any more, and nobody can switch to it

	// For battles; both may be nil. A deleted object's field "injuryData" names who hit it last.
	onCreated, onDeleted func(o *mapObject)
}

func newGameMap(channel *cooperationChannel, id string) *gameMap {
	return &gameMap{channel: channel, id: id, terrain: 1, awaited: map[string]blueprint{}, buried: map[string]bool{}}
}

func (g *gameMap) tick() {
	g.runTimers()
	for _, o := range g.where(func(o *mapObject) bool { return !o.dying && !g.stopped }) {
		g.advance(o)
		g.fight(o)
	}
}

func (g *gameMap) where(holds func(o *mapObject) bool) (found []*mapObject) {
	for _, o := range g.objects {
		if holds(o) {
			found = append(found, o)
		}
	}
	return found
}

// object gives nil for one that is not there.
func (g *gameMap) object(kind int64, id any) *mapObject {
	name := objectName(kind, id)
	for _, o := range g.objects {
		if o.kind == kind && o.name() == name {
			return o
		}
	}
	return nil
}

// referenced does the same for [kind, id] or nil.
func (g *gameMap) referenced(reference any) *mapObject {
	if reference == nil {
		return nil
	}
	r := must(checked(reference, "a reference", "number any"))
	return g.object(r.number(0), r[1])
}

func (g *gameMap) owned(account int64) []*mapObject {
	return g.where(func(o *mapObject) bool { return o.number("user") == account })
}

func (g *gameMap) standingOn(at cell) []*mapObject {
	return g.where(func(o *mapObject) bool { return o.at == at })
}

// derive sets the fields that follow from others, and returns the names of all that changed.
func (g *gameMap) derive(o *mapObject, changed []string) []string {
	set := func(name string, value any) {
		o.fields[name] = value
		changed = append(changed, name)
	}
	if contains(changed, "attrAbility") {
		pairs, _ := o.fields["attrAbility"].([]any)
		o.attributes = g.channel.tables.values(pairs)
		set("allHealth", o.attributes["allHealth"])
		set("speed", positiveOr(o.attributes["speed"], 1000))
	}
	if members, sum := o.memberHealths(); members != nil && (contains(changed, "healths") || contains(changed, "health_0")) {
		set("healths", encode(members))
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
func (g *gameMap) tellOwner(o *mapObject, push byte, record any) {
	a := g.channel.account(o.number("user"))
	if a == nil || a.hears != g.id || a.Map != g.id || record == nil {
		return
	}
	if c := g.channel.find(a.player); c != nil {
		a.told[o.name()] = push != deletePush
		c.push(cooperationNamespace, push, a.ID, o.kind, o.id, record)
	}
}

func (g *gameMap) add(o *mapObject) {
	g.objects = append(g.objects, o)
	g.tellOwner(o, createPush, o.record())
	g.channel.blocks.notify(g.id, o.at, createNotice, o.created(nil))
	if g.onCreated != nil {
		g.onCreated(o)
	}
}

// changed reports fields and a message, either of which may be nil, to owner and watchers.
func (g *gameMap) changed(o *mapObject, fields []string, message any) {
	g.tellOwner(o, updatePush, o.change(noticeLists[o.kind], fields, message))
	if change := o.change(chessLists[o.kind], fields, message); change != nil {
		g.channel.blocks.notify(g.id, o.at, updateNotice, []any{allLevels, o.kind, o.id, change, o.at.bytes()})
	}
}

func (g *gameMap) send(o *mapObject, message []any) {
	g.tellOwner(o, updatePush, o.change(nil, nil, message))
	g.channel.blocks.notify(g.id, o.at, messageNotice, []any{o.kind, o.id, message})
}

// move takes a unit to a cell. Who did not watch the cell that it leaves gets it as a create.
func (g *gameMap) move(o *mapObject, to cell, fields []string, message []any) {
	from := o.at
	o.at, o.fields["position"] = to, to.bytes()
	g.tellOwner(o, updatePush, o.change(noticeLists[o.kind], append(fields, "position"), message))
	change := o.change(chessLists[o.kind], fields, message)
	g.channel.blocks.notifyMove(g.id, from, to,
		[]any{allLevels, o.kind, o.id, change, to.bytes(), from.bytes()}, o.created(message))
}

func (g *gameMap) remove(o *mapObject) {
	g.objects = g.where(func(other *mapObject) bool { return other != o })
	g.buried[o.name()], o.dying, o.schedules = true, true, map[string]*schedule{}
	message := eventMessage(dieEvent, nil)
	g.tellOwner(o, deletePush, o.change(nil, nil, message))
	g.channel.blocks.notify(g.id, o.at, destroyNotice, []any{allLevels, o.kind, o.id, o.at.bytes(), message})
	if g.onDeleted != nil {
		g.onDeleted(o)
	}
}

// isAtRest holds when nothing on the map will change without an order.
func (g *gameMap) isAtRest() bool {
	busy := g.where(func(o *mapObject) bool { return o.dying || !g.stopped && (o.walk != nil || g.victim(o) != nil) })
	return len(busy)+len(g.timers)+len(g.awaited) == 0 && g.channel.tasks.count(g.id) == 0
}

func (s *server) showMap(w http.ResponseWriter, r *http.Request) {
	s.do(func() {
		m := &s.Cooperation
		g, objects := m.mapOf(r.URL.Query().Get("map")), []any{}
		for _, o := range g.objects {
			objects = append(objects, map[string]any{"kind": kindNames[o.kind], "id": toJSON(o.id),
				"cell": []int64{o.at.x, o.at.y}, "side": o.field("identity"), "health": o.field("health"),
				"user": o.field("user"), "key": o.field("key"), "level": o.field("level")})
		}
		json.NewEncoder(w).Encode(map[string]any{"objects": objects, "atRest": g.isAtRest(), "tasks": m.tasks.report()})
	})
}
