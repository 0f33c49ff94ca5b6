package hub

import (
	_ "embed"
	"encoding/json"
	"errors"
	"fmt"
	"time"

	"../maps"
)

//go:embed hub.json
var hubFile []byte

// The ids of the table relationGroup.
const (
	goldID  = 1
	xpID    = 2
	levelID = 3
)

var errCannotPay = errors.New("cannotPay")

// Amount is so much of an attribute ("user"), a prop or a piece of equipment. In a file it is an array that
// starts with these three.
type Amount struct {
	Type       string
	ID, Number int64
}

func (a *Amount) UnmarshalJSON(text []byte) error {
	return json.Unmarshal(text, &[]any{&a.Type, &a.ID, &a.Number})
}

func (a Amount) MarshalJSON() ([]byte, error) { return json.Marshal([]any{a.Type, a.ID, a.Number}) }

func times(amounts []Amount, factor int64) (result []Amount) {
	for _, a := range amounts {
		result = append(result, Amount{a.Type, a.ID, a.Number * factor})
	}
	return result
}

// RowsOf is the wire form of amounts. A cost and a text line have more slots than a reward.
func RowsOf(amounts []Amount, more ...any) []any {
	rows := []any{}
	for _, a := range amounts {
		rows = append(rows, append([]any{a.Type, fmt.Sprint(a.ID), a.Number}, more...))
	}
	return rows
}

func costRows(amounts []Amount) []any { return RowsOf(amounts, "", "", "", "cannotPay") }

// holdings are all that a player has in the hub.
type holdings struct {
	Data, Sciences, Props map[int64]int64
	Equips                []*equip
	Mails                 []*mail // the newest first
	LastID                int64   // of mails and equipment
	Deeds                 map[string]int64
	Received              map[string]bool // tasks
	Ads                   map[int64]bool  // planes whose advertisement was watched and not yet spent
	OfferRound, OffersEnd int64
	Traded                map[string]bool
	Draws, FreeDrawDay    int64
	SignDays, SignDay     int64
	SupplyTime            int64
	Challenges            int64           // won, one after the other
	BestTimes             map[int64]int64 // in seconds, by endless map
}

type equip struct {
	ID, EquipID, Level int64
	Feats              []int64
}

// hubRules are hub.json and the rows of the game's tables that the hub needs.
type hubRules struct {
	Start                 json.RawMessage
	Tasks                 []hubTask
	Offers                []offer
	RefreshCost, DrawCost []Amount
	Prizes, SignDays      []Amount
	Names, Legions        []string
	props, equips         []itemRow
	sciences              []scienceRow
	levelXP               []int64
	levels                []levelRow
	strengthenCost        []Amount
}

// levelRow tells by its effects what a player of that level gathers: each is a key, a format and a number.
type levelRow struct {
	Level  int64
	Effect [][3]string
}

type itemRow struct {
	ID      int64
	CanSell bool
	Receive []Amount
	Sell    []Amount `json:"sell_receive"`
}

type scienceRow struct {
	ID     int64
	Levels []struct{ Require, Consume []Amount }
}

func (r *hubRules) load(t *maps.Tables) error {
	var config []struct {
		Key    string
		Values json.RawMessage
	}
	for name, rows := range map[string]any{"prop": &r.props, "equip": &r.equips, "science": &r.sciences, "accountLevel": &r.levels, "config": &config} {
		if err := t.Read(name, rows); err != nil {
			return err
		}
	}
	for _, row := range config {
		into := map[string]any{"account_xp": &r.levelXP, "strengthen_equip_consume": &r.strengthenCost}[row.Key]
		if into == nil {
			continue
		}
		if err := json.Unmarshal(row.Values, into); err != nil {
			return err
		}
	}
	return json.Unmarshal(hubFile, r)
}

func itemOf(rows []itemRow, id int64) itemRow {
	for _, row := range rows {
		if row.ID == id {
			return row
		}
	}
	return itemRow{}
}

// holdingsOf makes a player's holdings at first use.
func (h *Channel) holdingsOf(player string) *holdings {
	if h.Holdings[player] == nil {
		now := time.Now().Unix()
		own := &holdings{Deeds: map[string]int64{}, Received: map[string]bool{}, Ads: map[int64]bool{}, SupplyTime: now - 3*3600}
		if err := json.Unmarshal(h.book.Start, own); err != nil {
			panic(err) // the file is part of this program
		}
		for i, m := range own.Mails {
			m.ID, m.Time = own.LastID-int64(i), now-int64(i+1)*20000
		}
		h.Holdings[player] = own
	}
	return h.Holdings[player]
}

// stock gives the numbers among which an amount counts. A cost calls a prop "item".
func (own *holdings) stock(kind string) map[int64]int64 {
	return map[string]map[int64]int64{"user": own.Data, "science": own.Sciences, "prop": own.Props, "item": own.Props}[kind]
}

func (own *holdings) has(amounts []Amount) bool {
	for _, a := range amounts {
		if own.stock(a.Type)[a.ID] < a.Number {
			return false
		}
	}
	return true
}

// Change refuses what the player can't pay. Otherwise it takes the cost, gives the gain, counts the deed (if
// any) for his tasks, and notifies his client. Without --hub it does nothing.
func (h *Channel) Change(player string, cost, gain []Amount, deed string) bool {
	if h.book == nil {
		return false
	}
	own := h.holdingsOf(player)
	if !own.has(cost) {
		return false
	}
	for _, a := range append(times(cost, -1), gain...) {
		if a.Type == "equip" {
			own.LastID++
			own.Equips = append(own.Equips, &equip{ID: own.LastID, EquipID: a.ID, Feats: []int64{1}})
		} else {
			own.stock(a.Type)[a.ID] += a.Number
		}
	}
	for level := own.Data[levelID]; level < int64(len(h.book.levelXP)) && own.Data[xpID] >= h.book.levelXP[level-1]; level++ {
		own.Data[levelID]++
	}
	h.pushTo(player, 248, h.extend(player))
	if deed != "" {
		own.Deeds[deed]++
		h.pushTo(player, 247, []any{0, deed, own.Deeds[deed]})
	}
	return true
}

// byText is the wire form of numbers by id.
func byText(numbers map[int64]int64) map[string]int64 {
	texts := map[string]int64{}
	for id, number := range numbers {
		texts[fmt.Sprint(id)] = number
	}
	return texts
}
