package maps

import (
	"errors"
	"fmt"

	"../server"
	"../wire"
)

// Give hands all that stands on a cell to another player, or to nobody. Its owners hear of that on one line and
// those who watch the cell on another, so a test may ask for either alone, in any order.
func (m *Channel) Give(q *server.Query, _ []byte) error {
	g, at := m.MapOf(q.Get("map")), wire.Cell{}
	if _, err := fmt.Sscanf(q.Get("cell"), "%d,%d", &at.X, &at.Y); err != nil {
		return err
	}
	owner := m.Accounts[q.Get("player")]
	if owner == nil {
		owner = &mapAccount{}
	}
	given := g.standingOn(at)
	if len(given) == 0 {
		return errors.New("nothing stands there")
	}
	for _, o := range given {
		o.fields["user"], o.fields["identity"] = owner.ID, owner.Identity
		if how := q.Get("owners"); how != "" {
			g.tellOwners(o, how)
		}
		if how := q.Get("watchers"); how != "" {
			g.tellWatchers(o, how)
		}
	}
	return nil
}

var ownerFields = []string{"user", "identity"}

func (g *Map) tellOwners(o *Object, how string) {
	for player, a := range g.channel.Accounts {
		c := g.channel.Find(player)
		if c == nil || a.hears != g.ID || !a.told[o.name()] || a.ID == o.Number("user") {
			continue
		}
		a.told[o.name()] = false
		if how == "update" {
			c.Push(CooperationNamespace, updatePush, a.ID, o.Kind, o.id, o.change(noticeLists[o.Kind], ownerFields, nil))
		} else {
			c.Push(CooperationNamespace, deletePush, a.ID, o.Kind, o.id, nil)
		}
	}
	g.tellOwner(o, createPush, o.record())
}

func (g *Map) tellWatchers(o *Object, how string) {
	notify := func(code int, record []any) { g.channel.Blocks.notify(g.ID, o.At, code, record) }
	if how == "update" {
		notify(updateNotice, []any{allLevels, o.Kind, o.id, o.change(chessLists[o.Kind], ownerFields, nil), o.At.Bytes()})
		return
	}
	if how == "anew" {
		notify(destroyNotice, []any{allLevels, o.Kind, o.id, o.At.Bytes(), nil})
	}
	notify(createNotice, o.created(nil))
}
