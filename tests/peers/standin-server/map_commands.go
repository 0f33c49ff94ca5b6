package main

import (
	"errors"
	"fmt"
)

// blueprint says what to make. What it leaves out comes from the row of that key and level.
type blueprint struct {
	Kind       int64
	Key, Name  string
	Level      int64
	Directs    []int64          // the first must be of the mode Main
	Attributes map[string]int64 // over those of the row
}

// shotDirect is what a fighter has unless its blueprint names others. It takes 100 x attack / defense.
const shotDirect = 3

// ability is a blueprint as tasks carry it. The offline rows lack what a standing attack needs, so it is added.
func (t *tables) ability(b blueprint) ([]any, error) {
	values := t.levelAttributes(b.Kind, b.Key, b.Level)
	if values == nil {
		return nil, fmt.Errorf("there is no %s %q of level %d", kindNames[b.Kind], b.Key, b.Level)
	}
	if b.Kind == unitKind && b.Directs == nil {
		values["attack"] /= 10 // offline it is a percentage of the squad's health
	}
	for key, value := range b.Attributes {
		values[key] = value
	}
	fill := func(key string, otherwise int64) { values[key] = positiveOr(values[key], otherwise) }
	fill("allHealth", positiveOr(values["health"], 20))
	fill("health", values["allHealth"])

	directs := b.Directs
	if values["attack"] > 0 {
		fill("attackSpeed", 1000)
		fill("attackDistance", positiveOr(values["view"], 1))
		fill("defendDistance", values["attackDistance"])
		if directs == nil {
			directs = []int64{shotDirect}
		}
	}
	return []any{b.Level, t.pairs(values), []any{}, append([]int64{}, directs...), nil}, nil
}

// order asks the clients to make an object, and returns its id. Waves belong to account 0.
func (g *gameMap) order(b blueprint, at cell, account, identity int64) (any, error) {
	ability, err := g.channel.tables.ability(b)
	if err != nil {
		return nil, err
	}
	var id any = at.bytes()
	if b.Kind == unitKind {
		g.channel.units++
		id = fmt.Sprint("unit-", g.channel.units)
	}
	name := objectName(b.Kind, id)
	if _, isAwaited := g.awaited[name]; isAwaited || g.object(b.Kind, id) != nil {
		return nil, errors.New("the cell is taken")
	}
	g.awaited[name] = b
	delete(g.buried, name)
	g.queue(nil, createTask, encode([]any{b.Kind, id, identity, b.Key, at.bytes(), ability,
		[]any{"user", account}, b.Name, []any{}, []any{}}), nil)
	return id, nil
}

// ask makes a task about an object that stands. Its content begins with kind, id, identity and key.
func (g *gameMap) ask(o *mapObject, kind int64, rest ...any) {
	content := append([]any{o.kind, o.id, o.field("identity"), o.field("key")}, rest...)
	g.queue([]any{o.kind, o.id}, kind, encode(content), nil)
}

func (o *mapObject) ability() []any {
	return []any{o.field("level"), o.field("attrAbility"), o.field("buffAbility"), o.field("directIds"), nil}
}

// destroy asks for the end of an object, once. The client answers with the Delete.
func (g *gameMap) destroy(o *mapObject) {
	if !o.dying {
		g.stop(o)
		o.dying = true
		g.ask(o, destroyTask, o.at.bytes(), o.ability(), []any{"user", o.field("user"), "forceDestroy", true}, "")
	}
}

func (g *gameMap) upgrade(o *mapObject) error {
	next := o.plan
	next.Kind, next.Key, next.Level = o.kind, fmt.Sprint(o.field("key")), o.number("level")+1
	ability, err := g.channel.tables.ability(next)
	if err == nil {
		g.ask(o, updateTask, o.at.bytes(), ability, []any{"user", o.field("user")}, []any{}, []any{}, "upgrade")
	}
	return err
}

// mapCommand is one of a player's commands. Without `run` it gets a sample answer.
type mapCommand struct {
	name, kinds string
	run         func(g *gameMap, player *mapAccount, a arguments) error
}

var mapCommands = map[int64]mapCommand{
	1: {"Create", "number any text list", nil},
	2: {"Update", "number any text", nil},
	3: {"Upgrade", "number any", onOwn(func(g *gameMap, o *mapObject, _ arguments) error { return g.upgrade(o) })},
	4: {"Destroy", "number any", onOwn(func(g *gameMap, o *mapObject, _ arguments) error {
		g.destroy(o)
		return nil
	})},
	5:   {"UseDirect", "number any number number any any list", onOwn(useDirect)},
	6:   {"CreateUnit", "text bytes text number text", createUnit},
	7:   {"MoveUnit", "list number number any number", moveUnits},
	8:   {"FlyUnit", "text bytes", nil},
	9:   {"CreateBuild", "text bytes", createBuild},
	10:  {"RobotUnit", "text bytes flag", nil},
	11:  {"ResetNode", "text bytes", nil},
	12:  {"PutUnit", "list bytes", nil},
	13:  {"DownUnit", "list", nil},
	14:  {"DependUpdate", "number any bytes list text", nil},
	15:  {"ChangeTargetMode", "text number", nil},
	16:  {"ChangeAi", "text number", nil},
	17:  {"ChangeBehaviorPattern", "text number", nil},
	18:  {"TrainUnit", "text flag flag", nil},
	19:  {"RepairUnit", "text flag flag", nil},
	199: {"ValidPosition", "list number flag flag", nil},
	200: {"RandomPosition", "number flag flag number", nil},
	201: {"RandomPositionWithNode", "bytes number number flag flag number", nil},
	202: {"TriggerEvent", "number any number number number any", nil},
	203: {"CreateUnitGroupToTarget", "number bytes bytes", nil},
}

// command answers nil for done, and a text for a refusal. The account in the request is ignored: the player who
// has signed in counts.
func (m *cooperationChannel) command(c *session, request arguments) ([]any, error) {
	code := request.number(3)
	command, known := mapCommands[code]
	if !known {
		return nil, fault(fmt.Sprint("there is no command ", code))
	}
	a, err := checked(request[4], command.name, command.kinds)
	player := m.Accounts[c.Player]
	switch {
	case err != nil:
		return nil, err
	case code >= 199 && code <= 201:
		return []any{[]any{cell{1, 2}.bytes(), cell{-3, 4}.bytes()}}, nil
	case command.run == nil:
		return []any{nil}, nil
	case player == nil || player.Map != request.text(0):
		return []any{"you are not on this map"}, nil
	}
	if refusal := command.run(m.mapOf(player.Map), player, a); refusal != nil {
		return []any{refusal.Error()}, nil
	}
	return []any{nil}, nil
}

func (g *gameMap) own(player *mapAccount, kind int64, id any) (*mapObject, error) {
	o := g.object(kind, id)
	if o == nil || o.dying || o.number("user") != player.ID {
		return nil, errors.New("you have no such object")
	}
	return o, nil
}

// onOwn is for the commands that begin with the kind and id of one of the player's objects.
func onOwn(run func(*gameMap, *mapObject, arguments) error) func(*gameMap, *mapAccount, arguments) error {
	return func(g *gameMap, player *mapAccount, a arguments) error {
		o, err := g.own(player, a.number(0), a[1])
		if err != nil {
			return err
		}
		return run(g, o, a)
	}
}

func useDirect(g *gameMap, o *mapObject, a arguments) error {
	kind, id := o.kind, o.id
	if at, isAimed := cellOf(a[5]); isAimed {
		kind, id = nodeKind, at.bytes()
	}
	g.ask(o, directTask, kind, id, o.ability(), []any{"user", o.field("user")}, a[3])
	return nil
}

func orderFor(g *gameMap, player *mapAccount, b blueprint, position any) error {
	at, isPlaced := cellOf(position)
	if !isPlaced {
		return errors.New("it needs a cell")
	}
	_, err := g.order(b, at, player.ID, player.Identity)
	return err
}

func createUnit(g *gameMap, player *mapAccount, a arguments) error {
	return orderFor(g, player, blueprint{Kind: unitKind, Key: a.text(0), Name: a.text(2), Level: a.number(3)}, a[1])
}

func createBuild(g *gameMap, player *mapAccount, a arguments) error {
	return orderFor(g, player, blueprint{Kind: buildKind, Key: a.text(0), Level: 1}, a[1])
}

// moveUnits passes over the units that the player does not have, and refuses only when he has none of them.
func moveUnits(g *gameMap, player *mapAccount, a arguments) error {
	const force = 2
	to, isCell := cellOf(a[3])
	target := g.object(a.number(2), a[3])
	if target != nil {
		to = target.at
	} else if !isCell || a.number(2) != nodeKind {
		return errors.New("there is no such target")
	}
	refusal := errors.New("you have no such unit")
	for _, id := range a.list(0) {
		o, err := g.own(player, unitKind, id)
		if err != nil {
			continue
		}
		refusal = nil
		if a.number(1) == force && target != nil && target != o {
			g.pursue(o, target)
		} else {
			g.walkTo(o, to)
		}
	}
	return refusal
}
