package main

import "errors"

const areaNamespace = 10

// The pushes of a world area.
const (
	areaToken   = 2
	areaProcess = 5
	areaEntered = 6
)

// worldArea is an open area. It is made when somebody first names it.
type worldArea struct {
	key       string            // of its area in the sync service
	content   map[cell][]byte   // what was edited
	positions map[string][]byte // where each player left
}

// areaChannel is namespace 10.
type areaChannel struct {
	*server
	worlds map[string]*worldArea // by name
	inside map[string]*worldArea // by player
}

func (a *areaChannel) namespace() namespace {
	return namespace{name: "area", leave: a.leave, events: map[byte]event{
		0: {"Join", "text", a.enter},
		1: {"Leave", "bytes", a.within(a.leaveAt)},
		3: {"Load", "bytes", a.within(a.load)},
		4: {"Edit", "bytes bytes", a.within(a.edit)},
		5: {"Process", "bytes", a.within(a.process)},
	}}
}

func (a *areaChannel) within(answer func(*session, *worldArea, arguments) ([]any, error)) func(*session, arguments) ([]any, error) {
	return func(c *session, arguments arguments) ([]any, error) {
		if world := a.inside[c.Player]; world != nil {
			return answer(c, world, arguments)
		}
		return nil, errors.New("not in an area")
	}
}

func (a *areaChannel) enter(c *session, arguments arguments) ([]any, error) {
	const isWorld, areaMode = 1, 1
	world := a.worlds[arguments.text(0)]
	if world == nil {
		world = &worldArea{key: secret(), content: map[cell][]byte{}, positions: map[string][]byte{}}
		a.worlds[arguments.text(0)] = world
	}
	a.inside[c.Player] = world
	position := world.positions[c.Player]
	if position == nil {
		position = cell{}.bytes()
	}
	c.push(areaNamespace, areaToken, a.issueToken(syncNumber, c.Player))
	c.push(areaNamespace, areaEntered, isWorld, true, true, true, encode([]any{world.key, areaMode}), position)
	return nil, nil
}

func (a *areaChannel) leave(c *session) {
	if world := a.inside[c.Player]; world != nil {
		a.sync.dismiss(world.key, c.Player)
		delete(a.inside, c.Player)
	}
}

func (a *areaChannel) leaveAt(c *session, world *worldArea, arguments arguments) ([]any, error) {
	world.positions[c.Player] = arguments.bytes(0)
	a.leave(c)
	return []any{true}, nil
}

func (a *areaChannel) load(_ *session, world *worldArea, arguments arguments) ([]any, error) {
	if content, edited := world.content[readCell(arguments.bytes(0))]; edited {
		return []any{content}, nil
	}
	return []any{encode([]any{})}, nil
}

func (a *areaChannel) edit(_ *session, world *worldArea, arguments arguments) ([]any, error) {
	world.content[readCell(arguments.bytes(0))] = arguments.bytes(1)
	return nil, nil
}

func (a *areaChannel) process(_ *session, world *worldArea, arguments arguments) ([]any, error) {
	value, err := decode(arguments.bytes(0))
	items, isList := value.([]any)
	if err != nil || !isList {
		return nil, fault("a process message is no packed array")
	}
	for player, in := range a.inside {
		if c := a.find(player); in == world && c != nil {
			c.push(areaNamespace, areaProcess, items...)
		}
	}
	return nil, nil
}
