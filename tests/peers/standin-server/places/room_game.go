package places

import (
	"fmt"
	"time"

	"../server"
	"../wire"
)

// The codes of the entries in a room's process messages.
const (
	targetEntry   = 0
	serverEntry   = 1
	waitEntry     = 3
	confirmEntry  = 4
	makeEntry     = 5
	taskEntry     = 9
	progressEntry = 10
	identityEntry = 11
	uiEntry       = 12
	dataEntry     = 13
	openMapEntry  = 14
	masterEntry   = 15
)

// The one game that rooms play: each player has a walker, and all together count data slot 0 up to the goal.
const (
	initWait, startWait = 1, 2
	roomTask            = 1
	roomGoal            = 3
	roomTime            = 10 * time.Minute
	roomBoxes           = 2
	walkerTarget        = 1
	walkerRelation      = 1
)

// The keys of the notices for the interface.
const endTimeNotice, boxesNotice = 0, 1

// walkerRow is the walker's object definition.
var walkerRow = []any{walkerTarget, "Walker", 0, 0, "Walker", walkerBody, 0, []any{}, []any{}, []any{}, nil}

// walkerBody has height, scale, collider, radius, size, centre, four flags, speed and turning speed.
var walkerBody = []any{one, one, 0, one, one, one, one, zero, zero, zero, false, false, false, false, 3 * one, 360 * one}

const zero, one float32 = 0, 1

func entryOf(code int, payload any) any { return []any{code, payload} }

func (r *roomChannel) send(s *seat, entries ...any) { r.tell(s, roomProcess, wire.Encode(entries)) }

// advance begins the game when all are ready, and starts it when all have loaded.
func (r *roomChannel) advance(in *room) {
	if !in.begun && in.all(func(s *seat) bool { return s.ready }) {
		in.begun = true
		r.tellAll(in, roomAllReady)
		for i, s := range in.seats {
			r.sendOpening(s, i == 0)
		}
	}
	if !in.running && in.all(func(s *seat) bool { return s.loaded }) {
		in.running = true
		for _, s := range in.seats {
			r.sendStart(s)
		}
	}
}

func (r *roomChannel) sendOpening(s *seat, isMaster bool) {
	entries := []any{
		entryOf(serverEntry, []any{time.Now().Unix()}),
		entryOf(identityEntry, 1),
		entryOf(targetEntry, walkerRow),
		entryOf(openMapEntry, "Arena"),
		entryOf(taskEntry, []any{[]any{roomTask}, []any{0}}),
		entryOf(uiEntry, []any{0, endTimeNotice, time.Now().Add(roomTime).Unix()}),
		entryOf(uiEntry, []any{0, boxesNotice, roomBoxes}),
	}
	if isMaster {
		entries = append(entries, entryOf(masterEntry, nil))
	}
	r.send(s, append(entries, entryOf(waitEntry, []any{initWait, "init"}))...)
}

func (r *roomChannel) sendStart(s *seat) {
	const isTarget = 0
	r.send(s, entryOf(makeEntry, []any{walkerTarget, isTarget, walkerRelation}),
		entryOf(waitEntry, []any{startWait, "start"}))
}

// switched is called when a seat's client switches its sync service to the room.
func (r *roomChannel) switched(s *seat) {
	if s.returning {
		s.returning = false
		r.sendOpening(s, false)
	}
}

func (r *roomChannel) process(c *server.Session, arguments wire.Arguments) ([]any, error) {
	value, err := wire.Decode(arguments.Bytes(0))
	entries, isList := value.([]any)
	if err != nil || !isList {
		return nil, wire.Fault("a process message is no packed array")
	}
	r.Note(c.Link, "process", map[string]any{"entries": fmt.Sprint(entries)})
	for _, item := range entries {
		a, err := wire.Checked(item, "an entry", "number any")
		if err == nil {
			err = r.takeEntry(r.of(c), a.Number(0), a[1])
		}
		if err != nil {
			return nil, err
		}
	}
	return nil, nil
}

func (r *roomChannel) takeEntry(self *seat, code int64, payload any) error {
	switch code {
	case confirmEntry:
		if wait, _ := wire.Integer(payload); wait == initWait && !self.loaded {
			self.loaded = true
			r.Sync.admit(self.room.key, self.player)
			if self.room.running {
				r.sendStart(self)
			}
			r.advance(self.room)
		}
	case dataEntry:
		a, err := wire.Checked(payload, "a data entry", "number any number")
		if err != nil {
			return err
		}
		self.progress = a.Number(1)
		r.report(self.room)
	default:
		return wire.Fault("an entry that only servers send")
	}
	return nil
}

func (r *roomChannel) report(in *room) {
	const won = 1
	total := int64(0)
	for _, s := range in.seats {
		total += s.progress
	}
	r.tellAll(in, roomProcess, wire.Encode([]any{entryOf(progressEntry, []any{roomTask, total})}))
	if total >= roomGoal && !in.over {
		in.over = true
		r.tellAll(in, roomFinish, won)
	}
}
