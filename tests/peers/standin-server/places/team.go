package places

import (
	"errors"
	"strings"
	"time"

	"../server"
	"../wire"
)

// The events of a team that clients hear of.
const (
	teamState      = 0
	teamJoined     = 2
	teamLeft       = 3
	teamKicked     = 4
	teamEntered    = 5
	teamLeftLobby  = 6
	TeamNamespace  = 3
	invitedIntoOne = 127 // on the lobby's namespace
)

// membersDelay lets a client count itself in before it hears of others: it does so in the frame after
// the connection, and only into an empty team.
const membersDelay = 100 * time.Millisecond

type member struct {
	Player     string
	Ready      bool
	Location   string
	Introduced bool
}

type team struct {
	Size    int // 0 for any
	Master  string
	Members []*member
}

// TeamChannel is namespace 3. A team is joined by its name, which only the invited know.
type TeamChannel struct {
	*Places `json:"-"`
	Teams   map[string]*team
}

func (t *TeamChannel) Namespace() server.Namespace {
	return server.Namespace{Name: "team", Join: t.join, Leave: t.leave, Away: t.away, Events: map[byte]server.Event{
		0: {"ReadyPlayer", "flag text", t.ready},
		1: {"InvitePlayer", "text", t.invite},
		3: {"LeavePlayer", "", t.leavePlayer},
		4: {"KickPlayer", "text", t.kick},
		5: {"JoinLobby", "text map", t.joinLobby},
		6: {"LeaveLobby", "", t.leaveLobby},
	}}
}

func (t *TeamChannel) create(master string, size int) string {
	name := server.Secret()
	t.Teams[name] = &team{Size: size, Master: master}
	return name
}

// Of finds the team that a player is in, with its name.
func (t *TeamChannel) Of(player string) (string, *team, *member) {
	for name, team := range t.Teams {
		for _, m := range team.Members {
			if m.Player == player {
				return name, team, m
			}
		}
	}
	return "", nil, nil
}

func (t *TeamChannel) join(c *server.Session, query string) error {
	name := strings.TrimPrefix(query, "token=")
	joined := t.Teams[name]
	if joined == nil {
		return errors.New("there is no such team")
	}
	before, _, self := t.Of(c.Player)
	if before != name {
		if joined.Size > 0 && len(joined.Members) >= joined.Size {
			return errors.New("the team is full")
		}
		t.leave(c)
		self = &member{Player: c.Player}
		joined.Members = append(joined.Members, self)
	}
	time.AfterFunc(membersDelay, func() { t.Do(func() { t.introduce(joined, self) }) })
	return nil
}

// introduce tells a new member of the others and them of him. So it does when he comes back.
func (t *TeamChannel) introduce(to *team, self *member) {
	if _, _, now := t.Of(self.Player); now != self {
		return
	}
	self.Introduced = true
	for _, m := range to.Members {
		if m != self && m.Introduced {
			t.tell(m, teamJoined, t.describe(to, self)...)
			t.tell(self, teamJoined, t.describe(to, m)...)
		}
	}
}

// describe gives a member's state as clients read it.
func (t *TeamChannel) describe(of *team, m *member) []any {
	return []any{m.Player, m.Ready, t.HasLine(m.Player), m.Location, of.Master == m.Player}
}

func (t *TeamChannel) tell(m *member, event byte, arguments ...any) {
	if c := t.Find(m.Player); c != nil {
		c.Push(TeamNamespace, event, arguments...)
	}
}

func (t *TeamChannel) tellAll(of *team, event byte, arguments ...any) {
	for _, m := range of.Members {
		t.tell(m, event, arguments...)
	}
}

func (t *TeamChannel) away(c *server.Session) {
	if _, of, self := t.Of(c.Player); self != nil {
		t.tellAll(of, teamState, t.describe(of, self)...)
	}
}

func (t *TeamChannel) leave(c *server.Session) {
	name, of, self := t.Of(c.Player)
	if self != nil {
		t.remove(name, of, self)
		t.tellAll(of, teamLeft, c.Player)
	}
}

// remove takes a member out. The longest member becomes master when the master goes.
func (t *TeamChannel) remove(name string, of *team, gone *member) {
	rest := []*member{}
	for _, m := range of.Members {
		if m != gone {
			rest = append(rest, m)
		}
	}
	of.Members = rest
	if len(rest) == 0 {
		delete(t.Teams, name)
	} else if of.Master == gone.Player {
		of.Master = rest[0].Player
		t.tellAll(of, teamState, t.describe(of, rest[0])...)
	}
}

// ready also goes back to the player: his client waits for it.
func (t *TeamChannel) ready(c *server.Session, arguments wire.Arguments) ([]any, error) {
	_, of, self := t.Of(c.Player)
	if self == nil {
		return nil, errors.New("not in a team")
	}
	self.Ready, self.Location = arguments.Flag(0), arguments.Text(1)
	t.tellAll(of, teamState, t.describe(of, self)...)
	return nil, nil
}

func (t *TeamChannel) invite(c *server.Session, arguments wire.Arguments) ([]any, error) {
	name, _, self := t.Of(c.Player)
	guest := t.Find(arguments.Text(0))
	if self == nil || guest == nil {
		return []any{false}, nil
	}
	_, reachable := guest.Spaces[1]
	guest.Push(1, invitedIntoOne, c.Player, name)
	return []any{reachable && guest.Link != nil}, nil
}

// leavePlayer comes from kicked clients too, who are out already.
func (t *TeamChannel) leavePlayer(c *server.Session, _ wire.Arguments) ([]any, error) {
	t.leave(c)
	return nil, nil
}

// led gives the team that the session's player is master of.
func (t *TeamChannel) led(c *server.Session) (string, *team, error) {
	name, of, _ := t.Of(c.Player)
	if of == nil || of.Master != c.Player {
		return "", nil, errors.New("only the master may do this")
	}
	return name, of, nil
}

func (t *TeamChannel) kick(c *server.Session, arguments wire.Arguments) ([]any, error) {
	name, of, err := t.led(c)
	if err != nil {
		return nil, err
	}
	for _, m := range of.Members {
		if m.Player == arguments.Text(0) {
			t.tellAll(of, teamKicked, m.Player)
			t.remove(name, of, m)
			return nil, nil
		}
	}
	return nil, errors.New("no such member")
}

func (t *TeamChannel) joinLobby(c *server.Session, arguments wire.Arguments) ([]any, error) {
	_, of, err := t.led(c)
	if err != nil {
		return nil, err
	}
	for _, m := range of.Members {
		t.Lobby.wait(m.Player, arguments)
	}
	t.tellAll(of, teamEntered, t.Lobby.people(arguments.Text(0)))
	return []any{true}, nil
}

func (t *TeamChannel) leaveLobby(c *server.Session, _ wire.Arguments) ([]any, error) {
	_, of, err := t.led(c)
	if err != nil {
		return nil, err
	}
	for _, m := range of.Members {
		delete(t.Lobby.Waiting, m.Player)
	}
	t.tellAll(of, teamLeftLobby)
	return nil, nil
}
