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
	createNotice = 4
	batchNotice  = 5
)

// allLevels is the range of what is visible at every view level.
const allLevels = 0xffff

// mapObject is what stands on a map, as the watchers of its block see it.
type mapObject struct {
	kind       int64
	id         any
	at         cell
	properties []any
}

func (o mapObject) created() []any {
	return []any{o.kind, o.id, []any{allLevels, o.at.bytes(), o.properties, nil, nil, nil, nil, nil}}
}

// watcher is one client of the block service.
type watcher struct {
	mapID   string
	block   cell
	level   int64
	centres map[cell]bool
}

// covers reports whether a cell lies in the block around a centre. Blocks grow with the view level.
func (w *watcher) covers(centre, at cell) bool {
	scale := w.level
	if scale == 0 {
		scale = 1
	}
	within := func(offset, size int64) bool { return -size <= 2*offset && 2*offset < size }
	return within(at.x-centre.x, w.block.x*scale) && within(at.y-centre.y, w.block.y*scale)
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
	objects  map[string][]mapObject // by map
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
	for _, o := range b.objects[w.mapID] {
		if w.covers(centre, o.at) {
			standing = append(standing, o.created())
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

func (b *blockService) placeByControl(q *query, body []byte) error {
	value, err := fromJSON(body)
	if err != nil {
		return err
	}
	a, err := checked(value, "an object", "number any number number list")
	if err != nil {
		return err
	}
	o := mapObject{a.number(0), a[1], cell{a.number(2), a.number(3)}, a.list(4)}
	b.objects[q.Get("map")] = append(b.objects[q.Get("map")], o)
	b.notify(q.Get("map"), o.at, createNotice, o.created())
	return nil
}
