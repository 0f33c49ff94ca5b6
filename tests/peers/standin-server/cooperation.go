package main

import (
	"errors"
	"fmt"
)

const cooperationNamespace = 4

// The pushes of the map server.
const (
	accountPush    = 121
	blockTokenPush = 122
	createPush     = 126
	updatePush     = 127
	deletePush     = 128
	tasksPush      = 140
)

// blockSize is how far a block reaches to each side of its centre. Below 18 the client's view would have holes.
const blockSize = 24

const homeMap = "home"

// mapAccount is a player on the maps, or a computer player that a client has applied for.
type mapAccount struct {
	ID       int64
	Side     int64
	Identity int64 // the bits of its side on the map where it is
	Map      string

	player string
	hears  string          // the map to which its client has switched over the present link
	told   map[string]bool // the names of the own objects that this client knows of
}

func sideIdentity(side int64) int64 { return 1 << (31 - side) }

// cooperationChannel is namespace 4: accounts on maps, their objects and commands, and the tasks that clients
// compute. It knows no rule of battle: it stores, routes and keeps time.
type cooperationChannel struct {
	*server  `json:"-"`
	Accounts map[string]*mapAccount // by player

	maps  map[string]*gameMap
	tasks taskQueue
	units int // how many there were, for their ids
}

func (m *cooperationChannel) namespace() namespace {
	answer := func(values ...any) func(*session, arguments) ([]any, error) {
		return func(*session, arguments) ([]any, error) { return values, nil }
	}
	return namespace{name: "cooperation", joined: m.joined, away: m.away, leave: m.away, events: map[byte]event{
		0:  {"RegisterAccount", "number", m.register},
		1:  {"ApplyAccount", "text number", m.applyAccount},
		2:  {"SwitchMap", "text flag", m.switchMap},
		3:  {"OperateData", "text bytes bytes bytes bytes number bytes", m.onMap((*gameMap).operateData)},
		4:  {"GetData", "text number any", m.getData},
		5:  {"ListData", "text number list", m.listData},
		6:  {"PartData", "text number any list list?", m.partData},
		7:  {"Register", "list", answer()},
		8:  {"UnRegister", "list", answer()},
		9:  {"AddSchedule", "text bytes bytes text number number bytes list number", m.onMap((*gameMap).addSchedule)},
		10: {"TaskDisp", "number list list", m.dispatchTasks},
		11: {"GetTasks", "number list", answer()},
		12: {"FinishTask", "number bytes flag", answer()},
		13: {"AddTask", "text bytes number number bytes list text", m.onMap((*gameMap).addTask)},
		17: {"QueryMap", "text number number number list", m.command},
		18: {"RefreshAuth", "", m.refreshAuth},
		19: {"ApplyManager", "number", answer(true)},
		21: {"IdleManager", "", answer("node-1")},
	}}
}

// onMap serves a request without an answer whose first argument names a map.
func (m *cooperationChannel) onMap(act func(*gameMap, arguments)) func(*session, arguments) ([]any, error) {
	return func(_ *session, a arguments) ([]any, error) {
		return nil, catchFault(func() { act(m.mapOf(a.text(0)), a) })
	}
}

// mapOf makes a map at its first use.
func (m *cooperationChannel) mapOf(id string) *gameMap {
	if m.maps[id] == nil {
		m.maps[id] = newGameMap(m, id)
	}
	return m.maps[id]
}

func (m *cooperationChannel) tick() {
	m.tasks.expire()
	for _, id := range sortedKeys(m.maps) {
		m.maps[id].tick()
	}
}

// account finds one by its id, or gives nil.
func (m *cooperationChannel) account(id int64) *mapAccount {
	for player, a := range m.Accounts {
		if a.ID == id {
			a.player = player
			return a
		}
	}
	return nil
}

func (m *cooperationChannel) newAccount(player string, side, identity int64, mapID string) *mapAccount {
	m.Accounts[player] = &mapAccount{ID: int64(len(m.Accounts) + 1), Side: side, Identity: identity, Map: mapID}
	return m.account(m.Accounts[player].ID)
}

// moveAccount puts a player on a map, with the identity that he has there, and sends him his account.
func (m *cooperationChannel) moveAccount(player, mapID string, identity int64) {
	a := m.Accounts[player]
	a.Map, a.Identity, a.hears = mapID, identity, ""
	if c := m.find(player); c != nil {
		c.push(cooperationNamespace, accountPush, m.ownRecord(c))
	}
}

func (m *cooperationChannel) accountName(a *mapAccount) string {
	if p := m.Account.Players[a.player]; p != nil && p.Record["nickName"] != "" {
		return fmt.Sprint(p.Record["nickName"])
	}
	return a.player
}

func (a *mapAccount) groups() (open, place []any) {
	o := mapObject{fields: map[string]any{"identity": a.Identity, "mapNoId": a.Map}}
	return []any{a.ID, true}, o.group(mapGroup)
}

func (m *cooperationChannel) accountRecord(a *mapAccount) []any {
	units, builds := []any{}, []any{}
	for _, o := range m.mapOf(a.Map).owned(a.ID) {
		if o.kind == unitKind {
			units = append(units, o.id)
		} else {
			builds = append(builds, []any{a.Map, o.id})
		}
	}
	open, place := a.groups()
	return []any{open, place, nil, units, builds, []any{}, []any{}, 0, m.accountName(a)}
}

// ownRecord is the account for its own client, or nil for a player without one.
func (m *cooperationChannel) ownRecord(c *session) any {
	a := m.Accounts[c.Player]
	if a == nil {
		return nil
	}
	a.player, a.told = c.Player, map[string]bool{}
	for _, o := range m.mapOf(a.Map).owned(a.ID) {
		a.told[o.name()] = true
	}
	return m.accountRecord(a)
}

func (m *cooperationChannel) joined(c *session) {
	m.away(c)
	c.push(cooperationNamespace, accountPush, m.ownRecord(c))
}

func (m *cooperationChannel) away(c *session) {
	m.tasks.takeBack(c)
	if a := m.Accounts[c.Player]; a != nil {
		a.hears = ""
	}
}

func (m *cooperationChannel) register(c *session, arguments arguments) ([]any, error) {
	side := arguments.number(0)
	if side < 1 || side > 3 {
		return nil, errors.New("there is no such side")
	}
	if m.Accounts[c.Player] == nil {
		m.newAccount(c.Player, side, sideIdentity(side), homeMap)
	}
	return []any{m.ownRecord(c)}, nil
}

// applyAccount answers 0 for a map that nobody has used yet.
func (m *cooperationChannel) applyAccount(_ *session, a arguments) ([]any, error) {
	if m.maps[a.text(0)] == nil {
		return []any{0}, nil
	}
	return []any{m.newAccount(fmt.Sprintf("computer-%d", len(m.Accounts)+1), 0, a.number(1), a.text(0)).ID}, nil
}

func (m *cooperationChannel) switchMap(c *session, arguments arguments) ([]any, error) {
	const stop, success = 1, 3
	g := m.mapOf(arguments.text(0))
	if g.stopped {
		return []any{stop}, nil
	}
	c.push(cooperationNamespace, blockTokenPush, m.issueToken(blocksNumber, c.Player))
	if a := m.Accounts[c.Player]; a != nil {
		a.hears = g.id
		// What was made since he got his account is in none of its lists.
		for _, o := range g.owned(a.ID) {
			if !a.told[o.name()] {
				g.tellOwner(o, createPush, o.record())
			}
		}
	}
	return []any{success, blockSize, blockSize, g.terrain, 0}, nil
}

func (m *cooperationChannel) refreshAuth(c *session, _ arguments) ([]any, error) {
	return []any{m.issueToken(blocksNumber, c.Player)}, nil
}

// recordOf is nil for what is not there. A node is there where an object stands.
func (m *cooperationChannel) recordOf(mapID string, kind int64, id any) any {
	g := m.mapOf(mapID)
	if number, _ := integer(id); kind == accountKind && m.account(number) != nil {
		return m.accountRecord(m.account(number))
	}
	if at, isCell := cellOf(id); kind == nodeKind && isCell && len(g.standingOn(at)) > 0 {
		node := mapObject{fields: map[string]any{"id": at.bytes(), "position": at.bytes(), "mapNoId": mapID}}
		return []any{node.group(ownerGroup), node.group(mapGroup), nil}
	}
	if o := g.object(kind, id); o != nil {
		return o.record()
	}
	return nil
}

func (m *cooperationChannel) getData(_ *session, a arguments) ([]any, error) {
	return []any{m.recordOf(a.text(0), a.number(1), a[2])}, nil
}

func (m *cooperationChannel) listData(_ *session, a arguments) ([]any, error) {
	records := []any{}
	for _, id := range a.list(2) {
		records = append(records, m.recordOf(a.text(0), a.number(1), id))
	}
	return []any{records}, nil
}

// partData knows the short record of an account. There are no legions.
func (m *cooperationChannel) partData(_ *session, a arguments) ([]any, error) {
	owner := m.account(a.number(2))
	if a.number(1) != accountKind || owner == nil {
		return []any{nil}, nil
	}
	open, place := owner.groups()
	return []any{[]any{open, place, 0, m.accountName(owner), ""}}, nil
}
