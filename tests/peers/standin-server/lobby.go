package main

// lobbyChannel is namespace 1: the waiting for a match, new teams, leaderboards.
type lobbyChannel struct {
	*server `json:"-"`
	Waiting map[string]string           // player to the lobby he is in
	People  map[string]int              // player to the size of the room he waits for
	Boards  map[string]map[string]int64 // leaderboard to the value of each player
}

func (l *lobbyChannel) namespace() namespace {
	return namespace{name: "lobby", leave: l.leave, events: map[byte]event{
		0: {"LobbyJoin", "text map", l.joinLobby},
		1: {"LobbyLeave", "", l.leaveLobby},
		2: {"TeamCreate", "number", l.createTeam},
		3: {"LeaderboardUpdate", "text number", l.updateBoard},
		4: {"LeaderboardNumber", "text", l.boardNumber},
	}}
}

func (l *lobbyChannel) leave(c *session) { delete(l.Waiting, c.Player) }

func (l *lobbyChannel) joinLobby(c *session, arguments arguments) ([]any, error) {
	l.wait(c.Player, arguments)
	return []any{true}, nil
}

// wait takes the arguments of a JoinLobby: the lobby and its options.
func (l *lobbyChannel) wait(player string, arguments arguments) {
	options, _ := arguments[1].(map[any]any)
	people, _ := integer(options["people"])
	l.Waiting[player], l.People[player] = arguments.text(0), int(people)
}

// match gives a room to those who wait for one of the same size, and his old seat to one who has it.
func (l *lobbyChannel) match() {
	type wish struct {
		lobby  string
		people int
	}
	groups := map[wish][]string{}
	for _, player := range sortedKeys(l.Waiting) {
		if held := l.rooms.heldBy(player); held != nil {
			l.call(held)
			continue
		}
		w := wish{l.Waiting[player], l.People[player]}
		if groups[w] = append(groups[w], player); len(groups[w]) == w.people {
			for _, s := range l.rooms.open(groups[w]).seats {
				l.call(s)
			}
			groups[w] = nil
		}
	}
}

func (l *lobbyChannel) call(s *seat) {
	const roomConnect = 126
	delete(l.Waiting, s.player)
	if c := l.find(s.player); c != nil {
		c.push(1, roomConnect, s.token, len(s.room.seats))
	}
}

func (l *lobbyChannel) leaveLobby(c *session, _ arguments) ([]any, error) {
	_, waited := l.Waiting[c.Player]
	l.leave(c)
	return []any{waited}, nil
}

func (l *lobbyChannel) createTeam(c *session, arguments arguments) ([]any, error) {
	return []any{l.Team.create(c.Player, int(arguments.number(0)))}, nil
}

func (l *lobbyChannel) updateBoard(c *session, arguments arguments) ([]any, error) {
	board := l.Boards[arguments.text(0)]
	if board == nil {
		board = map[string]int64{}
		l.Boards[arguments.text(0)] = board
	}
	board[c.Player] = arguments.number(1)
	return []any{true}, nil
}

// boardNumber gives the player's own value, 0 when he has none.
func (l *lobbyChannel) boardNumber(c *session, arguments arguments) ([]any, error) {
	return []any{l.Boards[arguments.text(0)][c.Player]}, nil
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
