// Package maps is the map server: what stands on the maps, who hears of it, and the tasks that clients compute.
package maps

import (
	"errors"
	"fmt"

	"../server"
	"../wire"
)

const CooperationNamespace = 4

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

const HomeMap = "home"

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

func SideIdentity(side int64) int64 { return 1 << (31 - side) }

// Channel is namespace 4: accounts on maps, their objects and commands, and the tasks that clients
// compute. It knows no rule of battle: it stores, routes and keeps time.
type Channel struct {
	*server.Server `json:"-"`
	Tables         *Tables                `json:"-"`
	Blocks         *blockService          `json:"-"`
	Accounts       map[string]*mapAccount // by player

	maps  map[string]*Map
	tasks taskQueue
	units int // how many there were, for their ids
}

func New(s *server.Server) *Channel {
	m := &Channel{Server: s, Tables: &Tables{}, Accounts: map[string]*mapAccount{}, maps: map[string]*Map{}}
	m.Blocks = &blockService{Server: s, cooperation: m, placed: map[string][]placedObject{},
		watchers: map[*server.CenterSession]*watcher{}}
	s.Kept["Cooperation"] = m
	return m
}

func (m *Channel) Namespace() server.Namespace {
	answer := func(values ...any) server.Handler {
		return func(*server.Session, wire.Arguments) ([]any, error) { return values, nil }
	}
	events := map[byte]server.Event{
		0:  {"RegisterAccount", "number", m.register},
		1:  {"ApplyAccount", "text number", m.applyAccount},
		2:  {"SwitchMap", "text flag", m.switchMap},
		3:  {"OperateData", "text bytes bytes bytes bytes number bytes", m.onMap((*Map).operateData)},
		4:  {"GetData", "text number any", m.getData},
		5:  {"ListData", "text number list", m.listData},
		6:  {"PartData", "text number any list list?", m.partData},
		7:  {"Register", "list", answer()},
		8:  {"UnRegister", "list", answer()},
		9:  {"AddSchedule", "text bytes bytes text number number bytes list number", m.onMap((*Map).addSchedule)},
		10: {"TaskDisp", "number list list", m.dispatchTasks},
		11: {"GetTasks", "number list", answer()},
		12: {"FinishTask", "number bytes flag", answer()},
		13: {"AddTask", "text bytes number number bytes list text", m.onMap((*Map).addTask)},
		17: {"QueryMap", "text number number number list", m.command},
		18: {"RefreshAuth", "", m.refreshAuth},
		19: {"ApplyManager", "number", answer(true)},
		21: {"IdleManager", "", answer("node-1")},
	}
	return server.Namespace{Name: "cooperation", Joined: m.joined, Away: m.away, Leave: m.away, Events: events}
}

// onMap serves a request without an answer whose first argument names a map.
func (m *Channel) onMap(act func(*Map, wire.Arguments)) server.Handler {
	return func(_ *server.Session, a wire.Arguments) ([]any, error) {
		return nil, catchFault(func() { act(m.MapOf(a.Text(0)), a) })
	}
}

// MapOf makes a map at its first use.
func (m *Channel) MapOf(id string) *Map {
	if m.maps[id] == nil {
		m.maps[id] = newGameMap(m, id)
	}
	return m.maps[id]
}

func (m *Channel) Tick() {
	m.tasks.expire()
	for _, id := range wire.SortedKeys(m.maps) {
		m.maps[id].tick()
	}
}

// account finds one by its id, or gives nil.
func (m *Channel) account(id int64) *mapAccount {
	for player, a := range m.Accounts {
		if a.ID == id {
			a.player = player
			return a
		}
	}
	return nil
}

func (m *Channel) newAccount(player string, side, identity int64, mapID string) *mapAccount {
	m.Accounts[player] = &mapAccount{ID: int64(len(m.Accounts) + 1), Side: side, Identity: identity, Map: mapID}
	return m.account(m.Accounts[player].ID)
}

// MoveAccount puts a player on a map, with the identity that he has there, and sends him his account.
func (m *Channel) MoveAccount(player, mapID string, identity int64) {
	a := m.Accounts[player]
	a.Map, a.Identity, a.hears = mapID, identity, ""
	if c := m.Find(player); c != nil {
		c.Push(CooperationNamespace, accountPush, m.ownRecord(c))
	}
}

// PushAccount sends a player his account again.
func (m *Channel) PushAccount(q *server.Query, _ []byte) error {
	c := m.Find(q.Get("player"))
	if c == nil {
		return errors.New("no such player")
	}
	c.Push(CooperationNamespace, accountPush, m.ownRecord(c))
	return nil
}

// BeginAnew forgets all accounts and what they own.
func (m *Channel) BeginAnew() {
	m.Accounts, m.maps = map[string]*mapAccount{}, map[string]*Map{}
	for _, c := range m.Sessions {
		c.Push(CooperationNamespace, accountPush, nil)
	}
}

func (m *Channel) accountName(a *mapAccount) string {
	if p := m.Server.Account.Players[a.player]; p != nil && p.Record["nickName"] != "" {
		return fmt.Sprint(p.Record["nickName"])
	}
	return a.player
}

func (a *mapAccount) groups() (open, place []any) {
	o := Object{fields: map[string]any{"identity": a.Identity, "mapNoId": a.Map}}
	return []any{a.ID, true}, o.group(mapGroup)
}

func (m *Channel) accountRecord(a *mapAccount) []any {
	units, builds := []any{}, []any{}
	for _, o := range m.MapOf(a.Map).owned(a.ID) {
		if o.Kind == UnitKind {
			units = append(units, o.id)
		} else {
			builds = append(builds, []any{a.Map, o.id})
		}
	}
	open, place := a.groups()
	return []any{open, place, new(Object).group(abilityGroup), units, builds, []any{}, []any{}, 0, m.accountName(a)}
}

// ownRecord is the account for its own client, or nil for a player without one.
func (m *Channel) ownRecord(c *server.Session) any {
	a := m.Accounts[c.Player]
	if a == nil {
		return nil
	}
	a.player, a.told = c.Player, map[string]bool{}
	for _, o := range m.MapOf(a.Map).owned(a.ID) {
		a.told[o.name()] = true
	}
	return m.accountRecord(a)
}

func (m *Channel) joined(c *server.Session) {
	m.away(c)
	c.Push(CooperationNamespace, accountPush, m.ownRecord(c))
}

func (m *Channel) away(c *server.Session) {
	m.tasks.takeBack(c)
	if a := m.Accounts[c.Player]; a != nil {
		a.hears = ""
	}
}

func (m *Channel) register(c *server.Session, arguments wire.Arguments) ([]any, error) {
	side := arguments.Number(0)
	if side < 1 || side > 3 {
		return nil, errors.New("there is no such side")
	}
	if m.Accounts[c.Player] == nil {
		m.newAccount(c.Player, side, SideIdentity(side), HomeMap)
	}
	return []any{m.ownRecord(c)}, nil
}

// applyAccount answers 0 for a map that nobody has used yet.
func (m *Channel) applyAccount(_ *server.Session, a wire.Arguments) ([]any, error) {
	if m.maps[a.Text(0)] == nil {
		return []any{0}, nil
	}
	return []any{m.newAccount(fmt.Sprintf("computer-%d", len(m.Accounts)+1), 0, a.Number(1), a.Text(0)).ID}, nil
}

func (m *Channel) switchMap(c *server.Session, arguments wire.Arguments) ([]any, error) {
	const stop, wait, success = 1, 2, 3
	g := m.MapOf(arguments.Text(0))
	if g.Stopped {
		return []any{stop}, nil
	}
	if m.IsBusy(c) {
		return []any{wait}, nil
	}
	c.Push(CooperationNamespace, blockTokenPush, m.IssueToken(BlocksNumber, c.Player))
	if a := m.Accounts[c.Player]; a != nil {
		a.hears = g.ID
		// What was made since he got his account is in none of its lists.
		for _, o := range g.owned(a.ID) {
			if !a.told[o.name()] {
				g.tellOwner(o, createPush, o.record())
			}
		}
	}
	return []any{success, blockSize, blockSize, g.Terrain, 0}, nil
}

func (m *Channel) refreshAuth(c *server.Session, _ wire.Arguments) ([]any, error) {
	return []any{m.IssueToken(BlocksNumber, c.Player)}, nil
}

// recordOf is nil for what is not there. A node is there where an object stands.
func (m *Channel) recordOf(mapID string, kind int64, id any) any {
	g := m.MapOf(mapID)
	if number, _ := wire.Integer(id); kind == accountKind && m.account(number) != nil {
		return m.accountRecord(m.account(number))
	}
	if at, isCell := cellOf(id); kind == nodeKind && isCell && len(g.standingOn(at)) > 0 {
		node := Object{fields: map[string]any{"id": at.Bytes(), "position": at.Bytes(), "mapNoId": mapID}}
		return []any{node.group(ownerGroup), node.group(mapGroup), nil}
	}
	if o := g.Object(kind, id); o != nil {
		return o.record()
	}
	return nil
}

func (m *Channel) getData(_ *server.Session, a wire.Arguments) ([]any, error) {
	return []any{m.recordOf(a.Text(0), a.Number(1), a[2])}, nil
}

func (m *Channel) listData(_ *server.Session, a wire.Arguments) ([]any, error) {
	records := []any{}
	for _, id := range a.List(2) {
		records = append(records, m.recordOf(a.Text(0), a.Number(1), id))
	}
	return []any{records}, nil
}

// partData knows the short record of an account. There are no legions.
func (m *Channel) partData(_ *server.Session, a wire.Arguments) ([]any, error) {
	owner := m.account(a.Number(2))
	if a.Number(1) != accountKind || owner == nil {
		return []any{nil}, nil
	}
	open, place := owner.groups()
	return []any{[]any{open, place, 0, m.accountName(owner), ""}}, nil
}
