package server

import (
	"encoding/json"
	"errors"
	"fmt"
	"strings"

	"../wire"
)

// accountChannel is namespace 0: sign-in, the player's own data, friends.
type accountChannel struct {
	*Server `json:"-"`
	Players map[string]*Player
	Guests  int // how many there were, for their names
	Names   int // how many were made up

	Recount func(p *Player) `json:"-"` // brings his counts up to date; may be nil
}

const serverVersion = "1.1"

var errRefused = errors.New("sign-in refused")

func (a *accountChannel) Namespace() Namespace {
	return Namespace{Name: "account", Events: map[byte]Event{
		0:  {"Location", "text number", a.nothing},
		1:  {"Version", "", a.version},
		2:  {"Auth", "text", a.auth},
		3:  {"Login", "text text", a.login},
		4:  {"ChangeNickName", "text text", a.change},
		5:  {"Guest", "", a.guest},
		6:  {"InviteFriend", "text", a.inviteFriend},
		7:  {"ConfirmFriend", "text flag", a.confirmFriend},
		8:  {"Oauth", "text text text", a.oauth},
		9:  {"AppOauth", "text text text", a.appOauth},
		10: {"AppOfflineOauth", "text text", a.appOfflineOauth},
		11: {"Stat", "text", a.nothing},
		12: {"Feedback", "text", a.nothing},
		13: {"OauthList", "", a.oauthList},
		14: {"GetPreference", "", a.preferences},
		15: {"UpdatePreference", "list", a.updatePreference},
		16: {"GetRealStatus", "", a.realStatus},
		17: {"SetRealInfo", "text text", a.setRealInfo},
		18: {"GetCount", "list flag", a.count},
		19: {"GenerateName", "text", a.generateName},
	}}
}

// nothing answers what is only reported: the journal has it.
func (a *accountChannel) nothing(*Session, wire.Arguments) ([]any, error) { return nil, nil }

func (a *accountChannel) version(*Session, wire.Arguments) ([]any, error) {
	return []any{serverVersion}, nil
}

// byToken finds the account of a token: the last one that a player got here, or the test token, alone or with
// ":" and a name, which makes the account at first use.
func (a *accountChannel) byToken(token string) *Player {
	for _, p := range a.Players {
		if p.Token == token {
			return p
		}
	}
	name := strings.TrimPrefix(token, a.token+":")
	if token == a.token {
		name = "player"
	} else if name == token || name == "" {
		return nil
	}
	if p := a.Players[name]; p != nil {
		return p // who has got another token since
	}
	return a.create(name, token, name)
}

func (a *accountChannel) create(id, token, nickName string) *Player {
	p := &Player{
		ID:          id,
		Token:       token,
		Record:      record{"nickName": nickName, "avatar": "1"},
		Preferences: map[string]string{},
		Counts:      map[string]int64{},
		Friends:     map[string]bool{},
		Invited:     map[string]bool{},
	}
	a.Players[id] = p
	return p
}

func (a *accountChannel) auth(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.signIn(c, a.byToken(arguments.Text(0)))
}

// login takes the test token as everyone's password.
func (a *accountChannel) login(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.named(c, arguments.Text(0), arguments.Text(1))
}

func (a *accountChannel) guest(c *Session, _ wire.Arguments) ([]any, error) {
	a.Guests++
	p := a.create(fmt.Sprintf("guest-%d", a.Guests), Secret(), "")
	p.Record["avatar"] = ""
	return a.signIn(c, p)
}

// oauth takes a token as the code that a platform gave.
func (a *accountChannel) oauth(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.signIn(c, a.byToken(arguments.Text(1)))
}

func (a *accountChannel) appOauth(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.named(c, arguments.Text(1), arguments.Text(2))
}

func (a *accountChannel) appOfflineOauth(c *Session, arguments wire.Arguments) ([]any, error) {
	var message struct{ OpenId, AccessToken string }
	if err := json.Unmarshal([]byte(arguments.Text(1)), &message); err != nil {
		return nil, errRefused
	}
	// Some platforms give their token as a document of its own; a plain one stays as it is.
	json.Unmarshal([]byte(message.AccessToken), &message)
	return a.named(c, message.OpenId, message.AccessToken)
}

func (a *accountChannel) named(c *Session, name, password string) ([]any, error) {
	if password != a.token || name == "" {
		return nil, errRefused
	}
	return a.signIn(c, a.byToken(a.token+":"+name))
}

// signIn answers with the user record. A player is signed in once: an earlier client hears of it.
func (a *accountChannel) signIn(c *Session, p *Player) ([]any, error) {
	if p == nil {
		return nil, errRefused
	}
	if c.Player != p.ID {
		a.signOut(c)
	}
	if other := a.Find(p.ID); other != nil && other != c {
		other.Push(0, 124)
		a.signOut(other)
	}
	c.Player = p.ID
	c.Link.Player = p.ID
	if a.Rules.match("renew", c.Link, anyCode) != nil {
		p.Token = Secret()
	}
	record := map[string]any{"userId": p.ID, "token": p.Token}
	for key, value := range p.Record {
		record[key] = value
	}
	return []any{record}, nil
}

// Find gives the session that a player is signed in with, if any.
func (s *Server) Find(player string) *Session {
	for _, c := range s.Sessions {
		if c.Player == player && player != "" {
			return c
		}
	}
	return nil
}

// HasLine tells whether a player is there: whoever has lost his line is still signed in.
func (s *Server) HasLine(player string) bool {
	c := s.Find(player)
	return c != nil && c.Link != nil
}

// signOut also ends the namespaces that need a player.
func (s *Server) signOut(c *Session) {
	for number := range c.Spaces {
		if number != 0 {
			s.disconnect(c, number)
			c.reply(wire.DisconnectPacket, 0, wire.PathOf(number), nil)
		}
	}
	c.Player = ""
	if c.Link != nil {
		c.Link.Player = ""
	}
}

func (a *accountChannel) inviteFriend(c *Session, arguments wire.Arguments) ([]any, error) {
	if other := a.Players[arguments.Text(0)]; other != nil && c.Player != "" && !other.Friends[c.Player] {
		other.Invited[c.Player] = true
	}
	if friend := a.Find(arguments.Text(0)); friend != nil {
		friend.Push(0, 126, c.Player)
	}
	return nil, nil
}

func (a *accountChannel) confirmFriend(c *Session, arguments wire.Arguments) ([]any, error) {
	self, other := a.Players[c.Player], a.Players[arguments.Text(0)]
	if self != nil && other != nil && self.Invited[other.ID] {
		delete(self.Invited, other.ID)
		if arguments.Flag(1) {
			self.Friends[other.ID], other.Friends[self.ID] = true, true
			delete(other.Invited, self.ID) // each may have asked the other
		}
	}
	if friend := a.Find(arguments.Text(0)); friend != nil {
		friend.Push(0, 127, c.Player, arguments.Flag(1))
	}
	return nil, nil
}

// own gives the account of a session for the requests that need one.
func (a *accountChannel) own(c *Session, answer func(p *Player) []any) ([]any, error) {
	p := a.Players[c.Player]
	if p == nil {
		return nil, errors.New("sign in first")
	}
	return answer(p), nil
}

// change leaves what comes empty as it is.
func (a *accountChannel) change(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any {
		for i, key := range []string{"nickName", "avatar"} {
			if arguments.Text(i) != "" {
				p.Record[key] = arguments.Text(i)
			}
		}
		return []any{true}
	})
}

// oauthList names the platforms that an account is bound to: those of a control request.
func (a *accountChannel) oauthList(c *Session, _ wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any {
		names := []any{}
		for _, name := range p.Platforms {
			names = append(names, name)
		}
		return []any{names}
	})
}

func (a *accountChannel) preferences(c *Session, _ wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any {
		pairs := []any{}
		for _, key := range wire.SortedKeys(p.Preferences) {
			pairs = append(pairs, key, p.Preferences[key])
		}
		return []any{pairs}
	})
}

func (a *accountChannel) updatePreference(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any {
		pairs := arguments.List(0)
		for i := 0; i+1 < len(pairs); i += 2 {
			p.Preferences[fmt.Sprint(pairs[i])] = fmt.Sprint(pairs[i+1])
		}
		return nil
	})
}

func (a *accountChannel) realStatus(c *Session, _ wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any { return []any{p.NeedReal, p.UnderAge, p.Duration} })
}

// setRealInfo takes any name and number, and keeps neither.
func (a *accountChannel) setRealInfo(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any {
		known := arguments.Text(0) != "" && arguments.Text(1) != ""
		p.NeedReal = p.NeedReal && !known
		return []any{known}
	})
}

func (a *accountChannel) count(c *Session, arguments wire.Arguments) ([]any, error) {
	return a.own(c, func(p *Player) []any {
		if a.Recount != nil {
			a.Recount(p)
		}
		counts := []any{}
		for _, target := range arguments.List(0) {
			name := fmt.Sprint(target)
			counts = append(counts, p.Counts[name])
			if arguments.Flag(1) {
				delete(p.Counts, name)
			}
		}
		return []any{counts}
	})
}

var nameParts = map[bool][2][]string{
	false: {{"Bold", "Calm", "Swift", "Wise"}, {"Fox", "Heron", "Lynx", "Otter"}},
	true:  {{"勇敢的", "安静的", "敏捷的", "聪明的"}, {"狐狸", "苍鹭", "山猫", "水獭"}},
}

func (a *accountChannel) generateName(_ *Session, arguments wire.Arguments) ([]any, error) {
	a.Names++
	parts := nameParts[arguments.Text(0) == "zh"]
	return []any{parts[0][a.Names%4] + parts[1][a.Names/4%4]}, nil
}
