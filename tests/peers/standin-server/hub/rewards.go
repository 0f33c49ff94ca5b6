package hub

import (
	"encoding/json"
	"errors"
	"fmt"
	"strconv"
	"time"

	"../server"
	"../wire"
)

// Tasks, mail, the daily sign-in, the raffle and supplies.

const (
	signTask    = "sign"
	rafflePlane = 1
	supplyPlane = 2
)

type hubTask struct {
	Key, Deed string // the key is also that of its texts
	Total     int64
	Reward    []Amount
}

type mail struct {
	ID, Time       int64
	Title, Content string
	Gift           []Amount
	Read, Claimed  bool
}

func today() int64 { return time.Now().Unix() / 86400 }

func least(a, b int64) int64 {
	if a < b {
		return a
	}
	return b
}

func (h *Channel) tasks(_ string, own *holdings, _ wire.Arguments) any {
	rows := []any{}
	for place, t := range h.book.Tasks {
		done := least(own.Deeds[t.Deed], t.Total)
		rows = append(rows, []any{t.Key, t.Key, t.Key, t.Key + "Desc", 1, done, t.Total, 0, 0, "", "", done == t.Total,
			RowsOf(t.Reward), 0, nil, nil, "", !own.Received[t.Key], place})
	}
	return rows
}

// reward pays and tells the client what it got.
func (h *Channel) reward(player string, gain []Amount) bool {
	h.pushTo(player, 240, RowsOf(gain))
	return h.Change(player, nil, gain, "")
}

func (h *Channel) receiveTask(player string, own *holdings, arguments wire.Arguments) any {
	if arguments.Text(0) == signTask && own.SignDay != today() {
		place := h.signPlace(own)
		own.SignDays, own.SignDay = own.SignDays+1, today()
		return h.reward(player, h.book.SignDays[place:place+1])
	}
	for _, t := range h.book.Tasks {
		if t.Key == arguments.Text(0) && own.Deeds[t.Deed] >= t.Total && !own.Received[t.Key] {
			own.Received[t.Key] = true
			return h.reward(player, t.Reward)
		}
	}
	return false
}

// signPlace is today's place in the week.
func (h *Channel) signPlace(own *holdings) int {
	days := int(own.SignDays)
	if own.SignDay == today() {
		days--
	}
	return days % len(h.book.SignDays)
}

func (h *Channel) signTasks(_ string, own *holdings, _ wire.Arguments) any {
	days, now := []any{}, h.signPlace(own)
	for i := range h.book.SignDays {
		taken := i < now || i == now && own.SignDay == today()
		days = append(days, []any{fmt.Sprint(i), i + 1, i <= now, taken, RowsOf(h.book.SignDays[i : i+1])})
	}
	return []any{signTask, days, own.SignDays}
}

func (h *Channel) mails(_ string, own *holdings, arguments wire.Arguments) any {
	rows, after := []any{}, arguments.Number(0)
	for _, m := range own.Mails {
		if (after == 0 || m.ID < after) && int64(len(rows)) < arguments.Number(1) {
			rows = append(rows, []any{fmt.Sprint(m.ID), m.Title, m.Content, RowsOf(m.Gift), m.Read, m.Claimed, m.Time})
		}
	}
	return rows
}

func (h *Channel) handleMail(player string, own *holdings, arguments wire.Arguments) any {
	const read, claim, remove = 1, 2, 3
	for i, m := range own.Mails {
		if fmt.Sprint(m.ID) != arguments.Text(0) {
			continue
		}
		switch arguments.Number(1) {
		case read:
		case claim:
			if m.Claimed {
				return false
			}
			m.Claimed = h.Change(player, nil, m.Gift, "")
		case remove:
			own.Mails = append(own.Mails[:i], own.Mails[i+1:]...)
		default:
			return wire.Fault("an unknown operation on a mail")
		}
		m.Read = true
		return true
	}
	return false
}

func (h *Channel) SendMail(q *server.Query, body []byte) error {
	own, c := h.Holdings[q.Get("player")], h.Find(q.Get("player"))
	if own == nil || c == nil {
		return errors.New("no such player in the hub")
	}
	own.LastID++
	m := &mail{ID: own.LastID, Time: time.Now().Unix()}
	own.Mails = append([]*mail{m}, own.Mails...)
	c.Push(0, 125, "message", m.ID)
	return json.Unmarshal(body, m)
}

func (h *Channel) grantAd(_ string, _ *holdings, arguments wire.Arguments) any {
	return []any{arguments.Number(0), "google_mobile"}
}

func (h *Channel) countAd(_ string, own *holdings, arguments wire.Arguments) any {
	own.Ads[arguments.Number(0)] = true
	return true
}

func (own *holdings) spendAd(plane int64) bool {
	defer delete(own.Ads, plane)
	return own.Ads[plane]
}

func (h *Channel) raffle(_ string, own *holdings, arguments wire.Arguments) any {
	round := int64(len(h.book.Prizes))
	activity := []any{1, arguments.Text(0), round, costRows(h.book.DrawCost), []any{RowsOf(h.book.Prizes)}}
	return []any{activity, own.Draws % round, own.FreeDrawDay != today()}
}

// draw gives the prizes in turn.
func (h *Channel) draw(player string, own *holdings, arguments wire.Arguments) any {
	cost := h.book.DrawCost
	if arguments.Flag(1) {
		if own.FreeDrawDay == today() {
			return errors.New("refused")
		}
		own.FreeDrawDay, cost = today(), nil
	} else if own.spendAd(rafflePlane) {
		cost = nil
	}
	prize := []Amount{h.book.Prizes[int(own.Draws)%len(h.book.Prizes)]}
	if !h.Change(player, cost, prize, "draw") {
		return errCannotPay
	}
	own.Draws++
	for _, c := range h.Sessions {
		c.Push(hubNamespace, 215, []any{[]any{"raffleNotice", []any{h.Account.Players[player].Record["nickName"]}}})
	}
	return RowsOf(prize)
}

// supplies are gold by the hour and crystals by the day.
func (h *Channel) supplies(own *holdings) (hourly, daily []Amount) {
	for _, row := range h.book.levels {
		for _, effect := range row.Effect {
			number, _ := strconv.ParseInt(effect[2], 10, 64)
			if row.Level != own.Data[levelID] {
				continue
			} else if effect[0] == "language:goldSupplyHourly" {
				hourly = []Amount{{"user", 1, number}}
			} else {
				daily = []Amount{{"user", 6, number}}
			}
		}
	}
	return hourly, daily
}

// gathered counts whole hours, of two days at most.
func (h *Channel) gathered(own *holdings) (gain []Amount) {
	hours := least((time.Now().Unix()-own.SupplyTime)/3600, 48)
	hourly, daily := h.supplies(own)
	gain = times(hourly, hours)
	for _, a := range times(daily, hours) {
		gain = append(gain, Amount{a.Type, a.ID, a.Number / 24})
	}
	return gain
}

func (h *Channel) supply(_ string, own *holdings, _ wire.Arguments) any {
	hourly, daily := h.supplies(own)
	return []any{RowsOf(hourly, "", ""), RowsOf(daily, "", ""), RowsOf(h.gathered(own), "", "")}
}

func (h *Channel) takeSupply(player string, own *holdings, arguments wire.Arguments) any {
	gain := h.gathered(own)
	if gain[0].Number == 0 || arguments.Flag(0) && !own.spendAd(supplyPlane) {
		return errors.New("refused")
	} else if arguments.Flag(0) {
		gain = times(gain, 2)
	}
	own.SupplyTime = time.Now().Unix()
	return h.exchanged(player, nil, gain, "")
}
