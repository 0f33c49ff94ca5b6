package main

import "errors"

const cooperationNamespace = 4

// The pushes of the map server.
const (
	accountPush    = 121
	blockTokenPush = 122
)

// blockSize is the side of a block in cells. Below 18 the client's view would have holes.
const blockSize = 24

// mapAccount is a player on the maps.
type mapAccount struct {
	ID   int64
	Side int64
	Map  string
}

// cooperationChannel is namespace 4: accounts on maps, and the way to the block service.
type cooperationChannel struct {
	*server  `json:"-"`
	Accounts map[string]*mapAccount // by player
}

func (m *cooperationChannel) namespace() namespace {
	return namespace{name: "cooperation", joined: m.pushAccount, events: map[byte]event{
		0:  {"RegisterAccount", "number", m.register},
		2:  {"SwitchMap", "text flag", m.switchMap},
		3:  {"OperateData", "text bytes bytes bytes bytes number bytes", m.accept},
		9:  {"AddSchedule", "text bytes bytes text number number bytes list number", m.accept},
		13: {"AddTask", "text bytes number number bytes list text", m.accept},
		17: {"QueryMap", "text number number number list", m.accept},
		18: {"RefreshAuth", "", m.refreshAuth},
	}}
}

// accept takes a request without acting on it. The journal shows what came.
func (m *cooperationChannel) accept(*session, arguments) ([]any, error) {
	return []any{nil}, nil
}

// record is what the channel passes on unread. Nil stands for a player without an account.
func (a *mapAccount) record() any {
	if a == nil {
		return nil
	}
	return []any{a.ID, a.Side, a.Map}
}

func (m *cooperationChannel) pushAccount(c *session) {
	c.push(cooperationNamespace, accountPush, m.Accounts[c.Player].record())
}

func (m *cooperationChannel) register(c *session, arguments arguments) ([]any, error) {
	side := arguments.number(0)
	if side < 1 || side > 3 {
		return nil, errors.New("there is no such side")
	}
	if m.Accounts[c.Player] == nil {
		m.Accounts[c.Player] = &mapAccount{ID: int64(len(m.Accounts) + 1), Side: side, Map: "home"}
	}
	return []any{m.Accounts[c.Player].record()}, nil
}

func (m *cooperationChannel) switchMap(c *session, _ arguments) ([]any, error) {
	const success, terrain = 3, 0
	c.push(cooperationNamespace, blockTokenPush, m.issueToken(blocksNumber, c.Player))
	return []any{success, blockSize, blockSize, terrain, 0}, nil
}

func (m *cooperationChannel) refreshAuth(c *session, _ arguments) ([]any, error) {
	return []any{m.issueToken(blocksNumber, c.Player)}, nil
}
