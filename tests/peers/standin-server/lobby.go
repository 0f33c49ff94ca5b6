package main

// lobbyChannel is namespace 1: the waiting for a match, new teams, leaderboards.
type lobbyChannel struct {
	*server `json:"-"`
	Waiting map[string]string           // player to the lobby he is in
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
	l.Waiting[c.Player] = arguments.text(0)
	return []any{true}, nil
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
