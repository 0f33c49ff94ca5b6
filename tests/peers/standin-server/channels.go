package main

import (
	"net/http"

	"./battles"
	"./hub"
	"./maps"
	"./places"
	"./server"
)

// channels are all that the two servers offer.
type channels struct {
	*server.Server
	places  *places.Places
	maps    *maps.Channel
	hub     *hub.Channel
	battles *battles.Channel
}

func newChannels(token string) *channels {
	c := &channels{Server: server.New(token)}
	c.places = places.New(c.Server)
	c.maps = maps.New(c.Server)
	c.hub = hub.New(c.Server, c.maps, c.places.Team)
	c.battles = battles.New(c.Server, c.maps, c.places.Team, c.hub)
	c.Register(map[byte]server.Namespace{
		0:                         c.Account.Namespace(),
		1:                         c.places.Lobby.Namespace(),
		places.RoomNamespace:      c.places.Rooms.Namespace(),
		places.TeamNamespace:      c.places.Team.Namespace(),
		maps.CooperationNamespace: c.maps.Namespace(),
		places.AreaNamespace:      c.places.Areas.Namespace(),
		battles.ScriptNamespace:   c.battles.ScriptChannel(),
		battles.MapsNamespace:     c.battles.Namespace(),
		server.ProbeNamespace:     server.Probe(c.Server),
	}, map[byte]server.Service{
		places.ChatNumber:   places.Chat(),
		places.SyncNumber:   c.places.Sync.Service(),
		maps.BlocksNumber:   c.maps.Blocks.Service(),
		server.RelayService: server.Relay(c.Server),
	})
	return c
}

func (c *channels) keepTime() {
	c.Server.KeepTime(c.places.Lobby.Match, c.maps.Tick, c.battles.Tick)
}

func (c *channels) control() http.Handler {
	return c.Server.Control(map[string]server.Action{
		"account": c.maps.PushAccount,
		"give":    c.maps.Give,
		"hold":    c.hub.SetHoldings,
		"mail":    c.hub.SendMail,
		"place":   c.maps.Blocks.PlaceByControl,
		"rounds":  c.battles.AllowRounds,
		"season":  c.battles.BeginAnew,
		"late":    c.battles.SpendTime,
		"behave":  c.battles.Behave,
		"abandon": c.battles.Abandon,
	}, map[string]http.HandlerFunc{
		"map":      c.maps.ShowMap,
		"holdings": c.hub.ShowHoldings,
	})
}
