package maps

import (
	"errors"
	"fmt"

	"../server"
	"../wire"
)

// Blueprint says what to make. What it leaves out comes from the row of that key and level.
type Blueprint struct {
	Kind       int64
	Key, Name  string
	Level      int64
	Directs    []int64          // the first must be of the mode Main
	Attributes map[string]int64 // over those of the row
}

// shotDirect is what a fighter has unless its blueprint names others. It takes 100 x attack / defense.
const shotDirect = 3

// ability is a blueprint as tasks carry it. The offline rows lack what a standing attack needs, so it is added.
func (t *Tables) ability(b Blueprint) ([]any, error) {
	values := t.levelAttributes(b.Kind, b.Key, b.Level)
	if values == nil {
		return nil, fmt.Errorf("there is no %s %q of level %d", kindNames[b.Kind], b.Key, b.Level)
	}
	if b.Kind == UnitKind && b.Directs == nil {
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

// Order asks the clients to make an object, and returns its id. Waves belong to account 0.
func (g *Map) Order(b Blueprint, at wire.Cell, account, identity int64) (any, error) {
	ability, err := g.channel.Tables.ability(b)
	if err != nil {
		return nil, err
	}
	var id any = at.Bytes()
	if b.Kind == UnitKind {
		g.channel.units++
		id = fmt.Sprint("unit-", g.channel.units)
	}
	name := objectName(b.Kind, id)
	if _, isAwaited := g.Awaited[name]; isAwaited || g.Object(b.Kind, id) != nil {
		return nil, errors.New("the cell is taken")
	}
	g.Awaited[name] = b
	delete(g.buried, name)
	g.queue(nil, createTask, wire.Encode([]any{b.Kind, id, identity, b.Key, at.Bytes(), ability,
		[]any{"user", account}, b.Name, []any{}, []any{}}), nil)
	return id, nil
}

// ask makes a task about an object that stands. Its content begins with kind, id, identity and key.
func (g *Map) ask(o *Object, kind int64, rest ...any) {
	content := append([]any{o.Kind, o.id, o.Field("identity"), o.Field("key")}, rest...)
	g.queue([]any{o.Kind, o.id}, kind, wire.Encode(content), nil)
}

func (o *Object) ability() []any {
	return []any{o.Field("level"), o.Field("attrAbility"), o.Field("buffAbility"), o.Field("directIds"), nil}
}

// destroy asks for the end of an object, once. The client answers with the Delete.
func (g *Map) destroy(o *Object) {
	if !o.dying {
		g.Stop(o)
		o.dying = true
		g.ask(o, destroyTask, o.At.Bytes(), o.ability(), []any{"user", o.Field("user"), "forceDestroy", true}, "")
	}
}

func (g *Map) upgrade(o *Object) error {
	next := o.plan
	next.Kind, next.Key, next.Level = o.Kind, fmt.Sprint(o.Field("key")), o.Number("level")+1
	ability, err := g.channel.Tables.ability(next)
	if err == nil {
		g.ask(o, updateTask, o.At.Bytes(), ability, []any{"user", o.Field("user")}, []any{}, []any{}, "upgrade")
	}
	return err
}

// mapCommand is one of a player's commands. Without `run` it gets a sample answer.
type mapCommand struct {
	name, kinds string
	run         func(g *Map, player *mapAccount, a wire.Arguments) error
}

var mapCommands = map[int64]mapCommand{
	1: {"Create", "number any text list", nil},
	2: {"Update", "number any text", nil},
	3: {"Upgrade", "number any", onOwn(func(g *Map, o *Object, _ wire.Arguments) error { return g.upgrade(o) })},
	4: {"Destroy", "number any", onOwn(func(g *Map, o *Object, _ wire.Arguments) error {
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
func (m *Channel) command(c *server.Session, request wire.Arguments) ([]any, error) {
	code := request.Number(3)
	command, known := mapCommands[code]
	if !known {
		return nil, wire.Fault(fmt.Sprint("there is no command ", code))
	}
	a, err := wire.Checked(request[4], command.name, command.kinds)
	player := m.Accounts[c.Player]
	switch {
	case err != nil:
		return nil, err
	case code >= 199 && code <= 201:
		return []any{[]any{wire.Cell{1, 2}.Bytes(), wire.Cell{-3, 4}.Bytes()}}, nil
	case command.run == nil:
		return []any{nil}, nil
	case player == nil || player.Map != request.Text(0):
		return []any{"you are not on this map"}, nil
	}
	if refusal := command.run(m.MapOf(player.Map), player, a); refusal != nil {
		return []any{refusal.Error()}, nil
	}
	return []any{nil}, nil
}

func (g *Map) own(player *mapAccount, kind int64, id any) (*Object, error) {
	o := g.Object(kind, id)
	if o == nil || o.dying || o.Number("user") != player.ID {
		return nil, errors.New("you have no such object")
	}
	return o, nil
}

// onOwn is for the commands that begin with the kind and id of one of the player's objects.
func onOwn(run func(*Map, *Object, wire.Arguments) error) func(*Map, *mapAccount, wire.Arguments) error {
	return func(g *Map, player *mapAccount, a wire.Arguments) error {
		o, err := g.own(player, a.Number(0), a[1])
		if err != nil {
			return err
		}
		return run(g, o, a)
	}
}

func useDirect(g *Map, o *Object, a wire.Arguments) error {
	kind, id := o.Kind, o.id
	if at, isAimed := cellOf(a[5]); isAimed {
		kind, id = nodeKind, at.Bytes()
	}
	g.ask(o, directTask, kind, id, o.ability(), []any{"user", o.Field("user")}, a[3])
	return nil
}

func orderFor(g *Map, player *mapAccount, b Blueprint, position any) error {
	at, isPlaced := cellOf(position)
	if !isPlaced {
		return errors.New("it needs a cell")
	}
	_, err := g.Order(b, at, player.ID, player.Identity)
	return err
}

func createUnit(g *Map, player *mapAccount, a wire.Arguments) error {
	return orderFor(g, player, Blueprint{Kind: UnitKind, Key: a.Text(0), Name: a.Text(2), Level: a.Number(3)}, a[1])
}

func createBuild(g *Map, player *mapAccount, a wire.Arguments) error {
	return orderFor(g, player, Blueprint{Kind: BuildKind, Key: a.Text(0), Level: 1}, a[1])
}

// moveUnits passes over the units that are gone, and refuses the whole order when all are or one is somebody else's.
func moveUnits(g *Map, player *mapAccount, a wire.Arguments) error {
	const force = 2
	to, isCell := cellOf(a[3])
	target := g.Object(a.Number(2), a[3])
	if target != nil {
		to = target.At
	} else if !isCell || a.Number(2) != nodeKind {
		return errors.New("there is no such target")
	}
	for _, id := range a.List(0) {
		if o := g.Object(UnitKind, id); o != nil && o.Number("user") != player.ID {
			return errors.New("one of these is not yours")
		}
	}
	refusal := errors.New("you have no such unit")
	for _, id := range a.List(0) {
		o, err := g.own(player, UnitKind, id)
		if err != nil {
			continue
		}
		refusal = nil
		if a.Number(1) == force && target != nil && target != o {
			g.Pursue(o, target)
		} else {
			g.walkTo(o, to)
		}
	}
	return refusal
}
