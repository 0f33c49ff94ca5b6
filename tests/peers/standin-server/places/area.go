package places

import (
	"errors"

	"../server"
	"../wire"
)

const AreaNamespace = 10

// The pushes of a world area.
const (
	areaToken   = 2
	areaProcess = 5
	areaEntered = 6
)

// worldArea is an open area. It is made when somebody first names it.
type worldArea struct {
	key       string               // of its area in the sync service
	content   map[wire.Cell][]byte // what was edited
	positions map[string][]byte    // where each player left
}

// areaChannel is namespace 10.
type areaChannel struct {
	*Places
	worlds map[string]*worldArea // by name
	inside map[string]*worldArea // by player
}

func (a *areaChannel) Namespace() server.Namespace {
	return server.Namespace{Name: "area", Leave: a.leave, Events: map[byte]server.Event{
		0: {"Join", "text", a.enter},
		1: {"Leave", "bytes", a.within(a.leaveAt)},
		3: {"Load", "bytes", a.within(a.load)},
		4: {"Edit", "bytes bytes", a.within(a.edit)},
		5: {"Process", "bytes", a.within(a.process)},
	}}
}

func (a *areaChannel) within(answer func(*server.Session, *worldArea, wire.Arguments) ([]any, error)) server.Handler {
	return func(c *server.Session, arguments wire.Arguments) ([]any, error) {
		if world := a.inside[c.Player]; world != nil {
			return answer(c, world, arguments)
		}
		return nil, errors.New("not in an area")
	}
}

func (a *areaChannel) enter(c *server.Session, arguments wire.Arguments) ([]any, error) {
	const isWorld, areaMode = 1, 1
	world := a.worlds[arguments.Text(0)]
	if world == nil {
		world = &worldArea{key: server.Secret(), content: map[wire.Cell][]byte{}, positions: map[string][]byte{}}
		a.worlds[arguments.Text(0)] = world
	}
	a.inside[c.Player] = world
	position := world.positions[c.Player]
	if position == nil {
		position = wire.Cell{}.Bytes()
	}
	c.Push(AreaNamespace, areaToken, a.IssueToken(SyncNumber, c.Player))
	c.Push(AreaNamespace, areaEntered, isWorld, true, true, true, wire.Encode([]any{world.key, areaMode}), position)
	return nil, nil
}

func (a *areaChannel) leave(c *server.Session) {
	if world := a.inside[c.Player]; world != nil {
		a.Sync.dismiss(world.key, c.Player)
		delete(a.inside, c.Player)
	}
}

func (a *areaChannel) leaveAt(c *server.Session, world *worldArea, arguments wire.Arguments) ([]any, error) {
	world.positions[c.Player] = arguments.Bytes(0)
	a.leave(c)
	return []any{true}, nil
}

func (a *areaChannel) load(_ *server.Session, world *worldArea, arguments wire.Arguments) ([]any, error) {
	if content, edited := world.content[wire.ReadCell(arguments.Bytes(0))]; edited {
		return []any{content}, nil
	}
	return []any{wire.Encode([]any{})}, nil
}

func (a *areaChannel) edit(_ *server.Session, world *worldArea, arguments wire.Arguments) ([]any, error) {
	world.content[wire.ReadCell(arguments.Bytes(0))] = arguments.Bytes(1)
	return nil, nil
}

func (a *areaChannel) process(_ *server.Session, world *worldArea, arguments wire.Arguments) ([]any, error) {
	value, err := wire.Decode(arguments.Bytes(0))
	items, isList := value.([]any)
	if err != nil || !isList {
		return nil, wire.Fault("a process message is no packed array")
	}
	for player, in := range a.inside {
		if c := a.Find(player); in == world && c != nil {
			c.Push(AreaNamespace, areaProcess, items...)
		}
	}
	return nil, nil
}
