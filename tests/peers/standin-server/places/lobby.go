package places

import (
	"../server"
	"../wire"
)

// lobbyChannel is namespace 1: the waiting for a match, new teams, leaderboards.
type lobbyChannel struct {
	*Places `json:"-"`
	Waiting map[string]string           // player to the lobby he is in
	People  map[string]int              // player to the size of the room he waits for
	Boards  map[string]map[string]int64 // leaderboard to the value of each player
}

func (l *lobbyChannel) Namespace() server.Namespace {
	return server.Namespace{Name: "lobby", Leave: l.leave, Events: map[byte]server.Event{
		0: {"LobbyJoin", "text map", l.joinLobby},
		1: {"LobbyLeave", "", l.leaveLobby},
		2: {"TeamCreate", "number", l.createTeam},
		3: {"LeaderboardUpdate", "text number", l.updateBoard},
		4: {"LeaderboardNumber", "text", l.boardNumber},
	}}
}

func (l *lobbyChannel) leave(c *server.Session) { delete(l.Waiting, c.Player) }

func (l *lobbyChannel) joinLobby(c *server.Session, arguments wire.Arguments) ([]any, error) {
	l.wait(c.Player, arguments)
	return []any{true}, nil
}

// wait takes the arguments of a JoinLobby: the lobby and its options.
func (l *lobbyChannel) wait(player string, arguments wire.Arguments) {
	options, _ := arguments[1].(map[any]any)
	people, _ := wire.Integer(options["people"])
	l.Waiting[player], l.People[player] = arguments.Text(0), int(people)
}

// Match gives a room to those who wait for one of the same size, and his old seat to one who has it.
func (l *lobbyChannel) Match() {
	type wish struct {
		lobby  string
		people int
	}
	groups := map[wish][]string{}
	for _, player := range wire.SortedKeys(l.Waiting) {
		if held := l.Rooms.heldBy(player); held != nil {
			l.call(held)
			continue
		}
		w := wish{l.Waiting[player], l.People[player]}
		if groups[w] = append(groups[w], player); len(groups[w]) == w.people {
			for _, s := range l.Rooms.open(groups[w]).seats {
				l.call(s)
			}
			groups[w] = nil
		}
	}
}

func (l *lobbyChannel) call(s *seat) {
	const roomConnect = 126
	delete(l.Waiting, s.player)
	if c := l.Find(s.player); c != nil {
		c.Push(1, roomConnect, s.token, len(s.room.seats))
	}
}

func (l *lobbyChannel) leaveLobby(c *server.Session, _ wire.Arguments) ([]any, error) {
	_, waited := l.Waiting[c.Player]
	l.leave(c)
	return []any{waited}, nil
}

func (l *lobbyChannel) createTeam(c *server.Session, arguments wire.Arguments) ([]any, error) {
	return []any{l.Team.create(c.Player, int(arguments.Number(0)))}, nil
}

func (l *lobbyChannel) updateBoard(c *server.Session, arguments wire.Arguments) ([]any, error) {
	board := l.Boards[arguments.Text(0)]
	if board == nil {
		board = map[string]int64{}
		l.Boards[arguments.Text(0)] = board
	}
	board[c.Player] = arguments.Number(1)
	return []any{true}, nil
}

// boardNumber gives the player's own value, 0 when he has none.
func (l *lobbyChannel) boardNumber(c *server.Session, arguments wire.Arguments) ([]any, error) {
	return []any{l.Boards[arguments.Text(0)][c.Player]}, nil
}

// people counts those who wait in a lobby.
func (l *lobbyChannel) people(lobby string) int {
	count := 0
	for _, name := range l.Waiting {
		if name == lobby {
			count++
		}
	}
	return count
}
