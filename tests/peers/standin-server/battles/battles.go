// Package battles leads players into battles and plays their scripts.
package battles

import (
	_ "embed"
	"encoding/json"
	"fmt"
	"log"
	"os"
	"time"

	"../hub"
	"../maps"
	"../places"
	"../server"
	"../wire"
)

const MapsNamespace = 100

// The modes of a map.
const (
	pveMode       = 3
	pvpMode       = 4
	challengeMode = 5
	endlessMode   = 6
)

var modes = map[int64]struct {
	table      string
	joinedPush byte
}{
	pveMode:       {"mapPve", 254},
	pvpMode:       {"mapPvp", 253},
	challengeMode: {"mapChallenge", 252},
	endlessMode:   {"mapEndless", 251},
}

const enemy = ""

// The battles that people play. Who gives no order loses "Hold the Fields", and two who play well need three to six
// minutes for each, or two to five for a duel. But squads that meet are done within some twenty seconds, so that a test
// can wait until all is at rest. So in a duel fresh squads come, lest somebody only watches while his castle falls. The
// scenarios bring quicker battles.
//
//go:embed battles.json
var ownBattles []byte

// placed is an object of a battle; in the file an array of its role, x and y.
type placed struct {
	role string
	at   wire.Cell
}

func (p *placed) UnmarshalJSON(text []byte) error {
	return json.Unmarshal(text, &[]any{&p.role, &p.at.X, &p.at.Y})
}

// battlePlan is one entry of battles.json. Terrain, neutral buildings, time and reward stand in the game's row of
// that mode and id.
type battlePlan struct {
	Mode, ID int64
	Ready    int64 // seconds before each round
	Relief   int64 // seconds until a fresh squad comes for one that has fallen; 0 for never
	Seats    [][]placed
	Enemy    []placed
	Waves    []struct {
		Text    string // announces it
		Objects []placed
	}
}

type mapRow struct {
	ID, MapID, CountDown, TimeOut int64
	Reward, WinResult             []hub.Amount
	InitConfig                    []struct {
		Position string
		Identity int64 // 0 for a building that nobody owns yet
	}
}

// battle is one that is being made or runs.
type battle struct {
	battlePlan
	roles   map[string]maps.Blueprint
	row     mapRow
	place   *maps.Map
	players []string         // by seat
	side    map[string]int64 // by player; the enemy has no name
	began   time.Time
	waits   bool // it tells no start before its first round
	script
}

// Channel is namespace 100: the ways into a battle and out of it. Battles stay in memory.
type Channel struct {
	*server.Server
	maps    *maps.Channel
	teams   *places.TeamChannel
	hub     *hub.Channel
	roles   map[string]maps.Blueprint // what battles place
	plans   []battlePlan
	running []*battle
	seats   map[string]*battle // by player
	seeking map[int64]string   // who waits for an opponent, by map
	rounds  int                // that may still begin; below 0 they begin by the clock
	habits
}

func New(s *server.Server, maps *maps.Channel, teams *places.TeamChannel, hub *hub.Channel) *Channel {
	b := &Channel{Server: s, maps: maps, teams: teams, hub: hub,
		seats: map[string]*battle{}, seeking: map[int64]string{}, rounds: -1}
	hub.InBattle = func(player string) bool { return b.seats[player] != nil && !b.seats[player].began.IsZero() }
	if err := b.read(ownBattles); err != nil {
		log.Fatal("battles.json: ", err)
	}
	return b
}

// Load puts other battles in the place of the own ones.
func (b *Channel) Load(file string) error {
	text, err := os.ReadFile(file)
	if err == nil {
		err = b.read(text)
	}
	return err
}

// read takes the form of battles.json. A side falls with its build of the key "base".
func (b *Channel) read(text []byte) error {
	var file struct {
		Builds, Units map[string]maps.Blueprint
		Battles       []battlePlan
	}
	err := json.Unmarshal(text, &file)
	b.roles, b.plans = map[string]maps.Blueprint{}, file.Battles
	for kind, roles := range map[int64]map[string]maps.Blueprint{maps.BuildKind: file.Builds, maps.UnitKind: file.Units} {
		for name, role := range roles {
			role.Kind = kind
			b.roles[name] = role
		}
	}
	return err
}

func (b *Channel) Namespace() server.Namespace {
	join := func(mode int64) server.Handler {
		return func(c *server.Session, a wire.Arguments) ([]any, error) {
			return []any{b.join(c.Player, mode, a.Number(0))}, nil
		}
	}
	return server.Namespace{Name: "map", Away: b.stopSeeking, Leave: b.stopSeeking, Events: map[byte]server.Event{
		4:  {"MapCurrent", "", b.current},
		5:  {"MapExit", "", b.exit},
		7:  {"MapPVEJoin", "number", join(pveMode)},
		8:  {"MapPVPJoin", "number flag", join(pvpMode)},
		9:  {"MapChallengeJoin", "number", join(challengeMode)},
		10: {"MapEndlessJoin", "number", join(endlessMode)},
	}}
}

func (b *Channel) current(c *server.Session, _ wire.Arguments) ([]any, error) {
	sub := []any{"", 0, 0}
	if b.silences > 0 {
		b.silences--
	} else if f := b.seats[c.Player]; f != nil && !f.began.IsZero() {
		sub = []any{f.place.ID, f.row.MapID, f.Mode}
	}
	return []any{[]any{[]any{"", 0, 0}, sub}}, nil
}

func (b *Channel) stopSeeking(c *server.Session) { b.forgetSeeker(c.Player) }

func (b *Channel) forgetSeeker(player string) {
	for id, seeker := range b.seeking {
		if seeker == player {
			delete(b.seeking, id)
		}
	}
}

// prepare gives nil for a map that lacks its plan or its row.
func (b *Channel) prepare(mode, id int64) *battle {
	var rows []mapRow
	if b.maps.Tables.Read(modes[mode].table, &rows) != nil {
		return nil
	}
	for _, plan := range b.plans {
		for _, row := range rows {
			if plan.Mode == mode && plan.ID == id && row.ID == id {
				return &battle{battlePlan: plan, roles: b.roles, row: row}
			}
		}
	}
	return nil
}

// join sends a player who has a seat back to it. A captain takes his team along; PVP waits for a second player.
func (b *Channel) join(player string, mode, id int64) bool {
	if f := b.seats[player]; f != nil {
		if !f.began.IsZero() {
			b.announce(f, player)
		}
		return true
	}
	f := b.prepare(mode, id)
	if f == nil || b.maps.Accounts[player] == nil {
		return false
	}
	b.forgetSeeker(player)
	f.players = []string{player}
	if mode == pvpMode {
		if b.seeking[id] == "" {
			b.seeking[id] = player
			return true
		}
		f.players = []string{b.seeking[id], player}
	} else if _, t, _ := b.teams.Of(player); t != nil && t.Master == player {
		for _, m := range t.Members {
			if m.Player != player && !m.Ready {
				return false
			}
			isFree := b.seats[m.Player] == nil && b.maps.Accounts[m.Player] != nil
			if m.Player != player && isFree && len(f.players) < len(f.Seats) {
				f.players = append(f.players, m.Player)
			}
		}
	}
	b.open(f)
	return true
}

// open orders the objects, which the clients compute while they are still in the hub.
func (b *Channel) open(f *battle) {
	f.place = b.maps.MapOf("battle-" + server.Secret()[:8])
	f.place.Terrain = f.row.MapID
	f.place.OnCreated = f.onCreated
	f.place.OnDeleted = func(o *maps.Object) { b.onDeleted(f, o) }
	f.kills, f.waits = map[int64]int64{}, b.isLate
	b.chooseSides(f)
	for seat, player := range f.players {
		b.forgetSeeker(player)
		b.seats[player] = f
		f.deploy(f.Seats[seat], player, b.maps.Accounts[player].ID)
	}
	f.deploy(f.Enemy, enemy, 0)
	f.placeNeutral()
	b.running = append(b.running, f)
}

// chooseSides lets each march under his own flag. But a team has that of its captain, and no two rivals share one.
func (b *Channel) chooseSides(f *battle) {
	first := b.maps.Accounts[f.players[0]].Side
	f.side = map[string]int64{enemy: first%3 + 1}
	for _, player := range f.players {
		f.side[player] = first
	}
	if f.Mode == pvpMode {
		rival := f.players[1]
		if f.side[rival] = b.maps.Accounts[rival].Side; f.side[rival] == first {
			f.side[rival] = f.side[enemy]
		}
	}
}

func (f *battle) deploy(objects []placed, player string, account int64) {
	side := f.side[player]
	for _, o := range objects {
		if _, err := f.place.Order(f.roles[o.role], o.at, account, maps.SideIdentity(side)); err != nil {
			log.Fatal(fmt.Errorf("battles.json: %s: %w", o.role, err))
		}
	}
}

// placeNeutral puts barracks where the roads of the campaign's land lead.
func (f *battle) placeNeutral() {
	for _, site := range f.row.InitConfig {
		var at wire.Cell
		if _, err := fmt.Sscanf(site.Position, "%d,%d", &at.X, &at.Y); err != nil {
			log.Fatal(fmt.Errorf("the place %q: %w", site.Position, err))
		}
		if site.Identity == 0 {
			if _, err := f.place.Order(f.roles["camp"], at, 0, 0); err != nil {
				log.Fatal(fmt.Errorf("the barracks at %s: %w", site.Position, err))
			}
		}
	}
}

func (b *Channel) Tick() {
	for _, f := range b.running {
		if !f.began.IsZero() {
			b.play(f)
		} else if len(f.place.Awaited) == 0 {
			f.began = time.Now()
			for _, player := range b.seated(f) {
				b.announce(f, player)
			}
		}
	}
}

// announce sends the account first: the client's lists and commands carry the account's map, not the joined one.
func (b *Channel) announce(f *battle, player string) {
	b.maps.MoveAccount(player, f.place.ID, maps.SideIdentity(f.side[player]))
	if c := b.Find(player); c != nil {
		c.Push(MapsNamespace, modes[f.Mode].joinedPush, f.record())
	}
}

func (f *battle) record() []any {
	start := f.began.UnixMilli()
	if f.waits {
		start = 0
	}
	return []any{f.Mode, f.ID, f.row.MapID, f.place.ID, 0, false, start}
}

// seated are those who have not left.
func (b *Channel) seated(f *battle) (players []string) {
	for _, player := range f.players {
		if b.seats[player] == f {
			players = append(players, player)
		}
	}
	return players
}

// exit gives up the seat. The player's objects stay, and an opponent has won. Before the duel has begun he goes on
// waiting for another.
func (b *Channel) exit(c *server.Session, _ wire.Arguments) ([]any, error) {
	b.stopSeeking(c)
	if f := b.seats[c.Player]; f != nil {
		delete(b.seats, c.Player)
		left := b.seated(f)
		if f.Mode == pvpMode || len(left) == 0 {
			b.end(f, false, wire.Cell{})
		}
		if f.Mode == pvpMode && f.began.IsZero() {
			for _, player := range left {
				b.join(player, f.Mode, f.ID)
			}
		}
	}
	return []any{true}, nil
}

// BeginAnew ends all battles without a word, as a new season does.
func (b *Channel) BeginAnew(*server.Query, []byte) error {
	for len(b.running) > 0 {
		b.close(b.running[0])
	}
	b.maps.BeginAnew()
	return nil
}

// close stops the map, which can still be looked at by control.
func (b *Channel) close(f *battle) {
	f.place.Stopped = true
	for _, o := range f.place.Objects {
		f.place.Stop(o)
	}
	for _, player := range b.seated(f) {
		delete(b.seats, player)
	}
	var others []*battle
	for _, other := range b.running {
		if other != f {
			others = append(others, other)
		}
	}
	b.running = others
}
