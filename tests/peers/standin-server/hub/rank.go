package hub

import (
	"errors"
	"fmt"
	"sort"

	"../maps"
	"../wire"
)

// The rankings: all players by their gold, among made-up ones. Only these are in legions.

const madeUpPlayers = 45

type ranked struct {
	id    string
	score int64
}

func madeUpID(place int) string { return fmt.Sprint("npc-", place) }

// All are poorer than a new player, who finds the other real ones on the first page.
func madeUpGold(place int) int64 { return int64(9000 - 190*place) }

func (h *Channel) madeUpHead(place int) []any {
	name := h.book.Names[place%len(h.book.Names)]
	if round := place / len(h.book.Names); round > 0 {
		name = fmt.Sprint(name, " ", round+1)
	}
	return userHead(madeUpID(place), name, fmt.Sprint(place%8+1))
}

func (h *Channel) madeUpUser(viewer, id string) []any {
	for place := 0; place < madeUpPlayers; place++ {
		if id == madeUpID(place) {
			data := map[int64]int64{goldID: madeUpGold(place), levelID: int64(10 - place/5)}
			extend := []any{"", "", maps.SideIdentity(int64(place%3 + 1)), byText(data), byText(nil), true, h.legion(place % 4)}
			return append(h.madeUpHead(place), []any{false, false, false, false}, extend, connectID(viewer, id))
		}
	}
	return nil
}

// legion is nil beyond the last one.
func (h *Channel) legion(place int) any {
	if place >= len(h.book.Legions) {
		return nil
	}
	none := byText(nil)
	return []any{fmt.Sprint(place + 1), h.book.Legions[place], "We hold our borders and keep the roads open.",
		maps.SideIdentity(int64(place%3 + 1)), "banner", h.madeUpHead(place), none, none, none, wire.Cell{}.Bytes(), none, false, false, false}
}

func (h *Channel) legionInfo(_ string, _ *holdings, arguments wire.Arguments) any {
	for place := range h.book.Legions {
		if fmt.Sprint(place+1) == arguments.Text(0) {
			return h.legion(place)
		}
	}
	return errors.New("no such legion")
}

func (h *Channel) ranking() (all []ranked) {
	for _, id := range wire.SortedKeys(h.Account.Players) {
		all = append(all, ranked{id, h.holdingsOf(id).Data[goldID]})
	}
	for place := 0; place < madeUpPlayers; place++ {
		all = append(all, ranked{madeUpID(place), madeUpGold(place)})
	}
	sort.SliceStable(all, func(a, b int) bool { return all[a].score > all[b].score })
	return all
}

// rankRow lets neighbours have swapped places since the last round.
func rankRow(place int, score int64) []any {
	return []any{place + 1, score, place ^ 1 + 1, score * 9 / 10}
}

func pageOf(rows []any, arguments wire.Arguments) any {
	page, size := arguments.Number(0), arguments.Number(1)
	if page < 0 || size < 1 {
		return wire.Fault("a page without rows")
	}
	return rows[least(page*size, int64(len(rows))):least((page+1)*size, int64(len(rows)))]
}

func (h *Channel) ownRank(player string, _ *holdings, _ wire.Arguments) any {
	for place, r := range h.ranking() {
		if r.id == player {
			return []any{rankRow(place, r.score), []any{0, 0, 0, 0}}
		}
	}
	return errors.New("no such player")
}

func (h *Channel) playerRanks(player string, _ *holdings, arguments wire.Arguments) any {
	rows := []any{}
	for place, r := range h.ranking() {
		rows = append(rows, []any{h.otherUser(player, r.id), rankRow(place, r.score)})
	}
	return pageOf(rows, arguments)
}

func (h *Channel) legionRanks(_ string, _ *holdings, arguments wire.Arguments) any {
	rows := []any{}
	for place := range h.book.Legions {
		rows = append(rows, []any{h.legion(place), rankRow(place, 7*madeUpGold(place))})
	}
	return pageOf(rows, arguments)
}
