package maps

import (
	"time"

	"../server"
	"../wire"
)

const BlocksNumber = 3

const (
	blockRegister = iota + 1
	blockUnregister
	blockSwitchMap
	blockSwitchLevel
	blockNotices
	blockMapSwitched
	blockLevelSwitched
	blockModeSwitched
)

// The codes of the notices.
const (
	messageNotice = iota
	moveNotice
	updateNotice
	destroyNotice
	createNotice
	batchNotice
)

// placedObject is one that a test has put on a map, with any properties. Only watchers know of it.
type placedObject struct {
	at     wire.Cell
	record []any
}

// watcher is one client of the block service.
type watcher struct {
	mapID   string
	block   wire.Cell
	level   int64
	centres map[wire.Cell]bool
}

// covers reports whether a cell lies in the block around a centre. Blocks grow with the view level, and a cell
// on a border belongs to the block that is further from 0.
func (w *watcher) covers(centre, at wire.Cell) bool {
	within := func(n, middle, size int64) bool {
		reach := size * positiveOr(w.level, 1)
		if n < 0 {
			n, middle = -n, -middle
		}
		return middle-reach <= n && n < middle+reach && middle > 0
	}
	return within(at.X, centre.X, w.block.X) && within(at.Y, centre.Y, w.block.Y)
}

func (w *watcher) sees(at wire.Cell) bool {
	for centre := range w.centres {
		if w.covers(centre, at) {
			return true
		}
	}
	return false
}

// blockService is service 3: clients register blocks of a map and hear of what stands there.
type blockService struct {
	*server.Server
	cooperation *Channel
	placed      map[string][]placedObject // by map
	watchers    map[*server.CenterSession]*watcher
}

func (b *blockService) Service() server.Service {
	return server.Service{Name: "blocks", NeedsToken: true, OwnToken: true, Event: b.event}
}

func (b *blockService) event(c *server.CenterSession, event byte, f wire.Frame) error {
	kinds, known := map[byte]string{
		blockRegister: "bytes", blockUnregister: "bytes", blockSwitchMap: "text bytes", blockSwitchLevel: "number",
	}[event]
	if !known {
		return wire.Fault("blocks has no such event")
	}
	a, err := wire.Unpacked(f.Body, "a request for blocks", kinds)
	if err != nil {
		return err
	}
	if b.watchers[c] == nil {
		b.watchers[c] = &watcher{centres: map[wire.Cell]bool{}}
	}
	switch w := b.watchers[c]; event {
	case blockRegister:
		b.register(c, w, wire.ReadCell(a.Bytes(0)))
	case blockUnregister:
		delete(w.centres, wire.ReadCell(a.Bytes(0)))
	case blockSwitchMap:
		w.mapID, w.block, w.centres = a.Text(0), wire.ReadCell(a.Bytes(1)), map[wire.Cell]bool{}
		b.Confirm(c, f, func() {
			c.Send(BlocksNumber, blockModeSwitched, []byte{2})
			c.Send(BlocksNumber, blockMapSwitched, []byte(a.Text(0)))
		})
	case blockSwitchLevel:
		w.level, w.centres = a.Number(0), map[wire.Cell]bool{}
		b.Confirm(c, f, func() { c.Send(BlocksNumber, blockLevelSwitched, []byte{byte(a.Number(0))}) })
	}
	return nil
}

func (b *blockService) register(c *server.CenterSession, w *watcher, centre wire.Cell) {
	w.centres[centre] = true
	standing := []any{}
	for _, o := range b.placed[w.mapID] {
		if w.covers(centre, o.at) {
			standing = append(standing, o.record)
		}
	}
	for _, o := range b.cooperation.MapOf(w.mapID).Objects {
		if w.covers(centre, o.At) {
			standing = append(standing, o.created(nil))
		}
	}
	sendNotice(c, batchNotice, standing)
}

func sendNotice(c *server.CenterSession, code int, record []any) {
	c.Send(BlocksNumber, blockNotices, wire.Encode([]any{[]any{code, wire.Encode(record), time.Now().UnixMilli()}}))
}

// notify brings a notice to all who watch a cell.
func (b *blockService) notify(mapID string, at wire.Cell, code int, record []any) {
	for c, w := range b.watchers {
		if w.mapID == mapID && w.sees(at) {
			sendNotice(c, code, record)
		}
	}
}

// notifyMove brings a move to those who watch where it began, and a create to the others who watch its end.
func (b *blockService) notifyMove(mapID string, from, to wire.Cell, moved, created []any) {
	for c, w := range b.watchers {
		if w.mapID == mapID && w.sees(from) {
			sendNotice(c, moveNotice, moved)
		} else if w.mapID == mapID && w.sees(to) {
			sendNotice(c, createNotice, created)
		}
	}
}

func (b *blockService) PlaceByControl(q *server.Query, body []byte) error {
	value, err := wire.FromJSON(body)
	if err != nil {
		return err
	}
	a, err := wire.Checked(value, "an object", "number any number number list")
	if err != nil {
		return err
	}
	at := wire.Cell{a.Number(2), a.Number(3)}
	o := placedObject{at, createdRecord(a.Number(0), a[1], at, a.List(4), nil)}
	b.placed[q.Get("map")] = append(b.placed[q.Get("map")], o)
	b.notify(q.Get("map"), at, createNotice, o.record)
	return nil
}
