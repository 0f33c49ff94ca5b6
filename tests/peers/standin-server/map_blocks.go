package main

import "time"

const blocksNumber = 3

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
	at     cell
	record []any
}

// watcher is one client of the block service.
type watcher struct {
	mapID   string
	block   cell
	level   int64
	centres map[cell]bool
}

// covers reports whether a cell lies in the block around a centre. Blocks grow with the view level, and a cell
// on a border belongs to the block that is further from 0.
func (w *watcher) covers(centre, at cell) bool {
	within := func(n, middle, size int64) bool {
		reach := size * positiveOr(w.level, 1)
		if n < 0 {
			n, middle = -n, -middle
		}
		return middle-reach <= n && n < middle+reach && middle > 0
	}
	return within(at.x, centre.x, w.block.x) && within(at.y, centre.y, w.block.y)
}

func (w *watcher) sees(at cell) bool {
	for centre := range w.centres {
		if w.covers(centre, at) {
			return true
		}
	}
	return false
}

// blockService is service 3: clients register blocks of a map and hear of what stands there.
type blockService struct {
	*server
	placed   map[string][]placedObject // by map
	watchers map[*centerSession]*watcher
}

func (b *blockService) service() service {
	return service{name: "blocks", needsToken: true, ownToken: true, event: b.event}
}

func (b *blockService) event(c *centerSession, event byte, f frame) error {
	kinds, known := map[byte]string{
		blockRegister: "bytes", blockUnregister: "bytes", blockSwitchMap: "text bytes", blockSwitchLevel: "number",
	}[event]
	if !known {
		return fault("blocks has no such event")
	}
	a, err := unpacked(f.body, "a request for blocks", kinds)
	if err != nil {
		return err
	}
	if b.watchers[c] == nil {
		b.watchers[c] = &watcher{centres: map[cell]bool{}}
	}
	switch w := b.watchers[c]; event {
	case blockRegister:
		b.register(c, w, readCell(a.bytes(0)))
	case blockUnregister:
		delete(w.centres, readCell(a.bytes(0)))
	case blockSwitchMap:
		w.mapID, w.block, w.centres = a.text(0), readCell(a.bytes(1)), map[cell]bool{}
		c.send(blocksNumber, blockModeSwitched, []byte{2})
		c.send(blocksNumber, blockMapSwitched, []byte(w.mapID))
	case blockSwitchLevel:
		w.level, w.centres = a.number(0), map[cell]bool{}
		c.send(blocksNumber, blockLevelSwitched, []byte{byte(w.level)})
	}
	return nil
}

func (b *blockService) register(c *centerSession, w *watcher, centre cell) {
	w.centres[centre] = true
	standing := []any{}
	for _, o := range b.placed[w.mapID] {
		if w.covers(centre, o.at) {
			standing = append(standing, o.record)
		}
	}
	for _, o := range b.Cooperation.mapOf(w.mapID).objects {
		if w.covers(centre, o.at) {
			standing = append(standing, o.created(nil))
		}
	}
	sendNotice(c, batchNotice, standing)
}

func sendNotice(c *centerSession, code int, record []any) {
	c.send(blocksNumber, blockNotices, encode([]any{[]any{code, encode(record), time.Now().UnixMilli()}}))
}

// notify brings a notice to all who watch a cell.
func (b *blockService) notify(mapID string, at cell, code int, record []any) {
	for c, w := range b.watchers {
		if w.mapID == mapID && w.sees(at) {
			sendNotice(c, code, record)
		}
	}
}

// notifyMove brings a move to those who watch where it began, and a create to the others who watch its end.
func (b *blockService) notifyMove(mapID string, from, to cell, moved, created []any) {
	for c, w := range b.watchers {
		if w.mapID == mapID && w.sees(from) {
			sendNotice(c, moveNotice, moved)
		} else if w.mapID == mapID && w.sees(to) {
			sendNotice(c, createNotice, created)
		}
	}
}

func (b *blockService) placeByControl(q *query, body []byte) error {
	value, err := fromJSON(body)
	if err != nil {
		return err
	}
	a, err := checked(value, "an object", "number any number number list")
	if err != nil {
		return err
	}
	at := cell{a.number(2), a.number(3)}
	o := placedObject{at, createdRecord(a.number(0), a[1], at, a.list(4), nil)}
	b.placed[q.Get("map")] = append(b.placed[q.Get("map")], o)
	b.notify(q.Get("map"), at, createNotice, o.record)
	return nil
}
