// Package hub keeps what players own: props, science, mail, offers, tasks and ranks.
package hub

import (
	"encoding/json"
	"errors"
	"fmt"
	"hash/crc32"
	"net/http"
	"sort"
	"strings"

	"../maps"
	"../places"
	"../server"
	"../wire"
)

const (
	hubNamespace  = 127
	rankNamespace = 126
)

// Channel is namespaces 127 and 126, as far as the hub's pages use them.
type Channel struct {
	*server.Server `json:"-"`
	maps           *maps.Channel
	teams          *places.TeamChannel
	Holdings       map[string]*holdings // by player
	book           *hubRules            // nil without --hub

	InBattle func(player string) bool `json:"-"`
}

// hubEvent is a request of a signed-in player. Its answer is one value, or an error.
type hubEvent func(player string, own *holdings, arguments wire.Arguments) any

func New(s *server.Server, maps *maps.Channel, teams *places.TeamChannel) *Channel {
	h := &Channel{Server: s, maps: maps, teams: teams, Holdings: map[string]*holdings{}}
	s.Kept["Hub"] = h
	return h
}

// Open puts real answers in the place of these samples.
func (h *Channel) Open() error {
	h.book, h.Account.Recount = &hubRules{}, h.recount
	h.replace(hubNamespace, map[byte]hubEvent{
		0: h.self, 1: h.user, 3: h.friends, 4: h.invitations, 54: h.legionInfo,
		10: h.props, 11: h.useProp, 12: h.sellProp, 15: h.equips, 16: h.strengthen, 17: h.dismantle,
		31: h.raiseScience, 81: h.offers, 82: h.trade, 83: h.newOffers,
		68: h.tasks, 71: h.signTasks, 74: h.receiveTask, 84: h.mails, 85: h.handleMail,
		7: h.grantAd, 8: h.countAd, 188: h.takeSupply, 189: h.supply, 190: h.draw, 191: h.raffle,
	})
	h.replace(rankNamespace, map[byte]hubEvent{0: h.ownRank, 1: h.playerRanks, 2: h.legionRanks})
	return h.book.load(h.maps.Tables)
}

func (h *Channel) replace(number byte, handlers map[byte]hubEvent) {
	for key, handler := range handlers {
		key, handler, e := key, handler, h.Namespaces[number].Events[key]
		e.Answer = func(c *server.Session, arguments wire.Arguments) ([]any, error) {
			answer := handler(c.Player, h.holdingsOf(c.Player), arguments)
			if err, failed := answer.(error); failed {
				return nil, err
			}
			return []any{answer}, nil
		}
		h.Namespaces[number].Events[key] = e
	}
}

func (h *Channel) pushTo(player string, event byte, value any) {
	if c := h.Find(player); c != nil {
		c.Push(hubNamespace, event, value)
	}
}

// recount brings the counts of namespace 0 up to date.
func (h *Channel) recount(p *server.Player) {
	p.Counts["friend"], p.Counts["message"] = int64(len(p.Invited)), 0
	for _, m := range h.holdingsOf(p.ID).Mails {
		if !m.Read {
			p.Counts["message"]++
		}
	}
}

func userHead(id string, name, avatar any) []any {
	return []any{id, fmt.Sprint(100000 + crc32.ChecksumIEEE([]byte(id))%900000), name, avatar, ""}
}

func (h *Channel) head(player string) []any {
	record := h.Account.Players[player].Record
	return userHead(player, record["nickName"], record["avatar"])
}

func (h *Channel) identity(player string) int64 {
	if account := h.maps.Accounts[player]; account != nil {
		return maps.SideIdentity(account.Side)
	}
	return 0
}

func (h *Channel) extend(player string) []any {
	own := h.holdingsOf(player)
	return []any{"", "", h.identity(player), byText(own.Sciences), byText(own.Data), byText(nil), byText(own.Props), nil, "", 4, own.Challenges, ""}
}

func (h *Channel) self(player string, _ *holdings, _ wire.Arguments) any {
	return append(h.head(player), h.extend(player))
}

// otherUser is what the viewer sees of a player or of a made-up one; nil for an unknown id.
func (h *Channel) otherUser(viewer, id string) []any {
	p := h.Account.Players[id]
	if p == nil {
		return h.madeUpUser(viewer, id)
	}
	_, team, _ := h.teams.Of(id)
	hasTeam := team != nil && len(team.Members) > 1
	status := []any{h.HasLine(id), h.InBattle(id), hasTeam, p.Friends[viewer]}
	extend := []any{"", "", h.identity(id), byText(h.holdingsOf(id).Data), byText(nil), false, nil}
	return append(h.head(id), status, extend, connectID(viewer, id))
}

// connectID names the talk of two players, the same for both.
func connectID(one, other string) string {
	pair := []string{one, other}
	sort.Strings(pair)
	return strings.Join(pair, "+")
}

func (h *Channel) user(player string, _ *holdings, arguments wire.Arguments) any {
	if other := h.otherUser(player, arguments.Text(0)); other != nil {
		return other
	}
	return errors.New("no such player")
}

func (h *Channel) otherUsers(viewer string, ids map[string]bool) []any {
	users := []any{}
	for _, id := range wire.SortedKeys(ids) {
		users = append(users, h.otherUser(viewer, id))
	}
	return users
}

// WinChallenge counts the next one only.
func (h *Channel) WinChallenge(player string, id int64) {
	if own := h.holdingsOf(player); own.Challenges+1 == id {
		own.Challenges = id
	}
}

// RememberTime keeps how long a player has held out on an endless map if that is his best time, and returns the best
// one before; 0 for none. Without --hub it remembers nothing.
func (h *Channel) RememberTime(player string, id, seconds int64) (before int64) {
	if h.book == nil {
		return 0
	}
	own := h.holdingsOf(player)
	if before = own.BestTimes[id]; seconds > before {
		if own.BestTimes == nil {
			own.BestTimes = map[int64]int64{}
		}
		own.BestTimes[id] = seconds
	}
	return before
}

func (h *Channel) friends(player string, _ *holdings, _ wire.Arguments) any {
	return h.otherUsers(player, h.Account.Players[player].Friends)
}

func (h *Channel) invitations(player string, _ *holdings, _ wire.Arguments) any {
	return h.otherUsers(player, h.Account.Players[player].Invited)
}

func (h *Channel) ShowHoldings(w http.ResponseWriter, r *http.Request) {
	h.Do(func() { json.NewEncoder(w).Encode(h.Holdings[r.URL.Query().Get("player")]) })
}

// SetHoldings does not notify the client.
func (h *Channel) SetHoldings(q *server.Query, body []byte) error {
	own := h.Holdings[q.Get("player")]
	if own == nil {
		return errors.New("no such player in the hub")
	}
	return json.Unmarshal(body, own)
}
