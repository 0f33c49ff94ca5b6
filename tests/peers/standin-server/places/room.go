package places

import (
	"errors"
	"strings"

	"../server"
	"../wire"
)

const RoomNamespace = 2

// The pushes of a room.
const (
	roomPresence  = 0
	roomLeft      = 1
	roomReady     = 2
	roomAllReady  = 3
	roomBroadcast = 4
	roomProcess   = 6
	roomFinish    = 126
	roomInfo      = 127
)

// seat is one player's place in a room. Its token is all that the sync service knows him by.
type seat struct {
	room      *room
	player    string
	token     string
	entered   bool // ever
	present   bool
	ready     bool
	loaded    bool // since he last entered, he has confirmed the wait "init"
	returning bool // he gets the opening at his sync Switch
	exited    bool
	progress  int64
}

type room struct {
	number  int
	key     string // of its area in the sync service
	seats   []*seat
	begun   bool // all were ready
	running bool // all have loaded
	over    bool
}

// all reports whether the test holds for everyone who has not given up his seat.
func (r *room) all(test func(*seat) bool) bool {
	for _, s := range r.seats {
		if !s.exited && !test(s) {
			return false
		}
	}
	return true
}

// roomChannel is namespace 2.
type roomChannel struct {
	*Places
	seats map[string]*seat // by token
	count int
}

func (r *roomChannel) Namespace() server.Namespace {
	events := map[byte]server.Event{
		1: {"Leave", "", r.leaveGame},
		2: {"Ready", "", r.ready},
		4: {"Broadcast", "number bytes", r.broadcast},
		5: {"Exit", "", r.exit},
		6: {"Process", "bytes", r.process},
	}
	return server.Namespace{Name: "room", Join: r.join, Joined: r.joined, Leave: r.leave, Away: r.leave, Events: events}
}

func (r *roomChannel) open(players []string) *room {
	r.count++
	opened := &room{number: r.count, key: server.Secret()}
	for _, player := range players {
		s := &seat{room: opened, player: player, token: server.Secret()}
		r.seats[s.token] = s
		opened.seats = append(opened.seats, s)
	}
	return opened
}

// heldBy finds a player's seat in a room that is not over.
func (r *roomChannel) heldBy(player string) *seat {
	for _, s := range r.seats {
		if s.player == player && !s.exited && !s.room.over {
			return s
		}
	}
	return nil
}

func (r *roomChannel) named(query string) *seat { return r.seats[strings.TrimPrefix(query, "token=")] }

// of gives the seat of a connected session. A server that was started again has none.
func (r *roomChannel) of(c *server.Session) *seat {
	if s := r.named(c.Spaces[RoomNamespace]); s != nil {
		return s
	}
	return &seat{room: &room{over: true}}
}

func (r *roomChannel) tell(s *seat, event byte, arguments ...any) {
	if c := r.Find(s.player); c != nil && s.present {
		c.Push(RoomNamespace, event, arguments...)
	}
}

func (r *roomChannel) tellAll(in *room, event byte, arguments ...any) {
	for _, s := range in.seats {
		r.tell(s, event, arguments...)
	}
}

func (r *roomChannel) join(c *server.Session, query string) error {
	if s := r.named(query); s == nil || s.player != c.Player || s.exited {
		return errors.New("there is no such seat")
	}
	return nil
}

func (r *roomChannel) joined(c *server.Session) {
	const first, back, over = 0, 1, 2
	self := r.of(c)
	if self.room.over {
		c.Push(RoomNamespace, roomInfo, self.room.number, over)
		return
	}
	kind := first
	if self.room.begun {
		kind = back
	}
	self.entered, self.present, self.loaded = true, true, false
	self.ready, self.returning = self.room.begun, self.room.begun
	r.tell(self, roomInfo, self.room.number, kind)
	for _, s := range self.room.seats {
		if s != self && s.entered && !s.exited {
			r.tell(self, roomPresence, s.player, s.present, s.ready)
		}
	}
	r.tellAll(self.room, roomPresence, self.player, true, self.ready)
}

func (r *roomChannel) leave(c *server.Session) {
	if self := r.of(c); self.present {
		self.present = false
		r.Sync.dismiss(self.room.key, self.player)
		r.tellAll(self.room, roomLeft, self.player)
	}
}

func (r *roomChannel) leaveGame(c *server.Session, _ wire.Arguments) ([]any, error) {
	r.leave(c)
	return []any{true}, nil
}

func (r *roomChannel) exit(c *server.Session, _ wire.Arguments) ([]any, error) {
	r.leave(c)
	r.of(c).exited = true
	r.advance(r.of(c).room)
	return []any{true}, nil
}

func (r *roomChannel) ready(c *server.Session, _ wire.Arguments) ([]any, error) {
	self := r.of(c)
	self.ready = true
	r.tellAll(self.room, roomReady, self.player)
	r.advance(self.room)
	return nil, nil
}

func (r *roomChannel) broadcast(c *server.Session, arguments wire.Arguments) ([]any, error) {
	r.tellAll(r.of(c).room, roomBroadcast, arguments[0], c.Player, arguments[1])
	return []any{true}, nil
}
