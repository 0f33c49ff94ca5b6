package hub

import (
	"errors"
	"fmt"
	"time"

	"../wire"
)

// The store, science and the exchange. A stack of props has the id of its row.

const (
	offersShown = 6
	offerHours  = 4
)

type offer struct {
	Title             string
	Provide, Exchange []Amount
}

func (h *Channel) props(_ string, own *holdings, _ wire.Arguments) any {
	rows := []any{}
	for _, row := range h.book.props {
		if number := own.Props[row.ID]; number > 0 {
			rows = append(rows, []any{row.ID, row.ID, number})
		}
	}
	return rows
}

// exchanged is a change that is answered with its gain.
func (h *Channel) exchanged(player string, cost, gain []Amount, deed string) any {
	if !h.Change(player, cost, gain, deed) {
		return errCannotPay
	}
	return RowsOf(gain)
}

func (h *Channel) useProp(player string, _ *holdings, arguments wire.Arguments) any {
	row := itemOf(h.book.props, arguments.Number(0))
	if len(row.Receive) == 0 {
		return errors.New("refused")
	}
	return h.exchanged(player, []Amount{{"prop", row.ID, 1}}, row.Receive, "use")
}

func (h *Channel) sellProp(player string, _ *holdings, arguments wire.Arguments) any {
	row, number := itemOf(h.book.props, arguments.Number(0)), arguments.Number(1)
	if !row.CanSell || number < 1 {
		return errors.New("refused")
	}
	return h.exchanged(player, []Amount{{"prop", row.ID, number}}, times(row.Sell, number), "sell")
}

func (h *Channel) equips(_ string, own *holdings, _ wire.Arguments) any {
	rows := []any{}
	for _, e := range own.Equips {
		effect := []any{[]any{"gearStrength", "plusPercent", fmt.Sprint(5 * (e.Level + 1))}}
		rows = append(rows, []any{e.ID, e.EquipID, e.Feats, effect, ""})
	}
	return rows
}

func (h *Channel) strengthen(player string, own *holdings, arguments wire.Arguments) any {
	for _, e := range own.Equips {
		if e.ID == arguments.Number(0) && h.Change(player, h.book.strengthenCost, nil, "") {
			e.Level++
			return true
		}
	}
	return false
}

func (h *Channel) dismantle(player string, own *holdings, arguments wire.Arguments) any {
	for i, e := range own.Equips {
		if e.ID == arguments.Number(0) {
			own.Equips = append(own.Equips[:i], own.Equips[i+1:]...)
			return h.exchanged(player, nil, itemOf(h.book.equips, e.EquipID).Sell, "")
		}
	}
	return errors.New("refused")
}

func (h *Channel) raiseScience(player string, own *holdings, arguments wire.Arguments) any {
	for _, row := range h.book.sciences {
		if level := int(own.Sciences[row.ID]); row.ID == arguments.Number(0) && level+1 < len(row.Levels) {
			return own.has(row.Levels[level].Require) &&
				h.Change(player, row.Levels[level].Consume, []Amount{{"science", row.ID, 1}}, "science")
		}
	}
	return false
}

// offerAt gives one of the present offers and its id. Each round moves on by three.
func (h *Channel) offerAt(own *holdings, place int) (string, offer) {
	return fmt.Sprint(own.OfferRound, "-", place), h.book.Offers[(int(own.OfferRound-1)*3+place)%len(h.book.Offers)]
}

func (own *holdings) nextOffers() {
	own.OfferRound++
	own.OffersEnd, own.Traded = time.Now().Unix()+offerHours*3600, map[string]bool{}
}

func (own *holdings) isRefreshFree() bool { return own.Deeds["refresh"] == 0 }

func (h *Channel) offers(_ string, own *holdings, _ wire.Arguments) any {
	if time.Now().Unix() >= own.OffersEnd {
		own.nextOffers()
	}
	rows := []any{}
	for place := 0; place < offersShown; place++ {
		if id, o := h.offerAt(own, place); !own.Traded[id] {
			rows = append(rows, []any{id, o.Title, costRows(o.Provide), RowsOf(o.Exchange)})
		}
	}
	return []any{rows, own.OffersEnd, costRows(h.book.RefreshCost), own.isRefreshFree()}
}

func (h *Channel) trade(player string, own *holdings, arguments wire.Arguments) any {
	for place := 0; place < offersShown && own.OfferRound > 0; place++ {
		if id, o := h.offerAt(own, place); id == arguments.Text(0) && !own.Traded[id] {
			own.Traded[id] = h.Change(player, o.Provide, o.Exchange, "trade")
			return own.Traded[id]
		}
	}
	return false
}

func (h *Channel) newOffers(player string, own *holdings, _ wire.Arguments) any {
	cost := h.book.RefreshCost
	if own.isRefreshFree() {
		cost = nil
	}
	if !h.Change(player, cost, nil, "refresh") {
		return errCannotPay
	}
	own.nextOffers()
	return h.offers(player, own, nil)
}
