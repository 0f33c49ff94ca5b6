package places

import (
	"../server"
	"../wire"
)

const SyncNumber = 2

const (
	syncSwitch = iota
	syncSetting
	syncInstance
	syncDestroy
	syncQueue
	syncBroadcast
	syncApply
	syncAssign
	syncTime
)

// The kinds of settings, and the roles of an Assign.
const (
	dataSetting, gapSetting = 2, 3
	agentRole, observerRole = 1, 2
	syncGap                 = 16
)

// syncMember is one client in an area.
type syncMember struct {
	center *server.CenterSession
	link   *server.Link // all goes over one link, so that nothing overtakes
	player string
	area   *syncArea
	active bool // he has the area's objects, and hears what happens to them
	cut    bool // his client has dropped the objects with a lost link
}

func (m *syncMember) send(event byte, body any) {
	if !m.center.Links[m.link] {
		m.link = m.center.Used[SyncNumber]
	}
	m.center.SendOn(m.link, SyncNumber, event, wire.Encode(body))
}

// syncService is service 2: it relays and keeps the networked objects of rooms and world areas.
type syncService struct {
	*Places
	spaces  map[string]*syncArea
	members map[*server.CenterSession]*syncMember
	lastID  int64
}

func (y *syncService) Service() server.Service {
	return server.Service{Name: "sync", OwnToken: true, Event: y.event, Lost: y.lost}
}

func (y *syncService) event(c *server.CenterSession, event byte, f wire.Frame) error {
	value, err := wire.Decode(f.Body)
	if err != nil {
		return err
	}
	m := y.members[c]
	switch {
	case event == syncSwitch:
		return y.switchArea(c, value)
	case event == syncSetting:
		return y.setting(c, m, value)
	case m == nil || m.cut: // the last words of one who has left
		return nil
	case event == syncBroadcast:
		return m.relay(event, value, "bytes number bytes", m.player)
	case event == syncTime:
		return m.relay(event, value, "number bytes list")
	case event == syncApply:
		return m.area.apply(m, value)
	}
	batch, isList := value.([]any)
	switch {
	case isList && event == syncInstance:
		return y.create(m, batch)
	case isList && event == syncDestroy:
		return m.area.destroy(m, batch)
	case isList && event == syncQueue:
		return m.area.queue(m, batch)
	}
	return wire.Fault("sync has no such event")
}

func (m *syncMember) relay(event byte, value any, kinds string, more ...any) error {
	a, err := wire.Checked(value, "a sync event", kinds)
	if err == nil {
		m.area.sendAll(event, append([]any(a), more...), nil)
	}
	return err
}

// switchArea knows a player by his seat's token, or else by the token that the service accepted.
func (y *syncService) switchArea(c *server.CenterSession, value any) error {
	a, err := wire.Checked(value, "sync Switch", "text number number?")
	if err != nil {
		return err
	}
	key, player, held := a.Text(0), c.Players[SyncNumber], y.Rooms.seats[a.Text(0)]
	if held != nil {
		key, player = held.room.key, held.player
	}
	if player == "" {
		return wire.Fault("a sync Switch without a seat or a token")
	}
	if before := y.members[c]; before != nil {
		y.remove(before)
	}
	y.dismiss(key, player)
	if y.spaces[key] == nil {
		y.spaces[key] = &syncArea{}
	}
	m := &syncMember{center: c, link: c.Used[SyncNumber], player: player, area: y.spaces[key]}
	y.members[c] = m
	m.send(syncSwitch, nil)
	if held == nil || held.loaded {
		m.area.enter(m)
	}
	if held != nil {
		y.Rooms.switched(held)
	}
	return nil
}

func (y *syncService) setting(c *server.CenterSession, m *syncMember, value any) error {
	a, err := wire.Checked(value, "sync Setting", "number number?")
	switch {
	case err != nil:
	case a.Number(0) == gapSetting:
		c.Send(SyncNumber, syncSetting, wire.Encode([]any{gapSetting, syncGap}))
		// A client asks for the gap whenever its link is back.
		if m != nil && m.cut {
			m.cut = false
			m.area.enter(m)
		}
	case a.Number(0) == dataSetting && len(a) == 2 && m != nil:
		if o := m.area.object(a.Number(1)); o != nil {
			m.send(syncQueue, []any{o.whole()})
		}
	}
	return err
}

func (y *syncService) create(m *syncMember, batch []any) error {
	m.area.enter(m)
	for _, record := range batch {
		a, err := wire.Checked(record, "a creation", "number bytes number list list list text number")
		if err != nil {
			return err
		}
		y.lastID++
		m.area.add(m, newSyncObject(y.lastID, m.player, a), a.Number(0))
	}
	return nil
}

func (y *syncService) member(key, player string) *syncMember {
	for _, m := range y.members {
		if m.area == y.spaces[key] && m.player == player {
			return m
		}
	}
	return nil
}

// admit gives a player who has loaded the area's objects.
func (y *syncService) admit(key, player string) {
	if m := y.member(key, player); m != nil && !m.cut {
		m.area.enter(m)
	}
}

func (y *syncService) dismiss(key, player string) {
	if m := y.member(key, player); m != nil {
		y.remove(m)
	}
}

func (y *syncService) remove(m *syncMember) {
	m.area.depart(m)
	delete(y.members, m.center)
}

func (y *syncService) lost(c *server.CenterSession) {
	if m := y.members[c]; m != nil && m.active {
		m.cut = true
		m.area.depart(m)
	}
}
