// Package places has the channels in which players meet: lobby, teams, rooms, world areas, realtime sync and chat.
package places

import "../server"

// Places are the channels in which players meet. They know each other.
type Places struct {
	*server.Server
	Lobby *lobbyChannel
	Team  *TeamChannel
	Rooms *roomChannel
	Areas *areaChannel
	Sync  *syncService
}

func New(s *server.Server) *Places {
	p := &Places{Server: s}
	p.Lobby = &lobbyChannel{Places: p, Waiting: map[string]string{}, People: map[string]int{},
		Boards: map[string]map[string]int64{}}
	p.Team = &TeamChannel{Places: p, Teams: map[string]*team{}}
	p.Rooms = &roomChannel{Places: p, seats: map[string]*seat{}}
	p.Areas = &areaChannel{Places: p, worlds: map[string]*worldArea{}, inside: map[string]*worldArea{}}
	p.Sync = &syncService{Places: p, spaces: map[string]*syncArea{}, members: map[*server.CenterSession]*syncMember{}}
	s.Kept["Lobby"], s.Kept["Team"] = p.Lobby, p.Team
	return p
}
