package battles

import (
	"fmt"
	"time"

	"../hub"
	"../maps"
	"../server"
	"../wire"
)

const ScriptNamespace = 50

// The pushes of a battle's script.
const (
	ownValuePush   = 153
	textPush       = 154
	groupValuePush = 155
	endPush        = 156
	infoPush       = 157
	scriptPush     = 158
	targetPush     = 159
	readyPush      = 160
)

// killsValue is the id of the one value that the script counts.
const killsValue = 1

// script is how far a battle has come.
type script struct {
	round    int       // how many have begun
	nextWave time.Time // zero unless a round counts down
	kills    map[int64]int64
}

// ScriptChannel is namespace 50. Its query names the map.
func (b *Channel) ScriptChannel() server.Namespace {
	in := func(act func(f *battle, c *server.Session, a wire.Arguments)) server.Handler {
		return func(c *server.Session, a wire.Arguments) ([]any, error) {
			if f := b.seats[c.Player]; f != nil && f.isHeardBy(c) {
				act(f, c, a)
			}
			return nil, nil
		}
	}
	return server.Namespace{Name: "playbook", Events: map[byte]server.Event{
		11: {"Exit", "", b.exit},
		12: {"RefreshGroup", "", in(func(f *battle, _ *server.Session, _ wire.Arguments) { b.tellKills(f) })},
		13: {"Info", "", in(func(f *battle, c *server.Session, _ wire.Arguments) {
			c.Push(ScriptNamespace, infoPush, f.record())
			if left := time.Until(f.nextWave); left > time.Second {
				c.Push(ScriptNamespace, scriptPush, scriptEvent("timedown", wire.Cell{}, int64(left.Seconds())))
			}
		})},
		14: {"Event", "text", in(func(f *battle, _ *server.Session, a wire.Arguments) {
			b.tell(f, scriptPush, scriptEvent(a.Text(0), wire.Cell{}, ""))
		})},
		15: {"Target", "bytes number", in(func(f *battle, c *server.Session, a wire.Arguments) {
			b.tell(f, targetPush, []any{c.Player, a[0], a[1]})
		})},
		16: {"Ready", "", in(func(f *battle, c *server.Session, _ wire.Arguments) { b.tell(f, readyPush, []any{[]any{c.Player}}) })},
	}}
}

func scriptEvent(text string, at wire.Cell, param any) []any {
	return []any{text, at.Bytes(), fmt.Sprint(param)}
}

func (f *battle) isHeardBy(c *server.Session) bool {
	return c != nil && c.Spaces[ScriptNamespace] == "map="+f.place.ID
}

func (b *Channel) tell(f *battle, push byte, record any) {
	for _, player := range b.seated(f) {
		if c := b.Find(player); f.isHeardBy(c) {
			c.Push(ScriptNamespace, push, record)
		}
	}
}

func (b *Channel) tellKills(f *battle) {
	all := int64(0)
	for _, kills := range f.kills {
		all += kills
	}
	b.tell(f, groupValuePush, []any{0, killsValue, all})
	for _, player := range b.seated(f) {
		if c := b.Find(player); f.isHeardBy(c) {
			c.Push(ScriptNamespace, ownValuePush, []any{killsValue, f.kills[b.maps.Accounts[player].ID]})
		}
	}
}

// limit is the time that a battle may take; 0 for as long as it likes.
func (f *battle) limit() time.Duration {
	return time.Duration(f.row.CountDown+f.row.TimeOut) * time.Second
}

// AllowRounds takes the rounds off the clock, for a test that looks at each at rest.
func (b *Channel) AllowRounds(q *server.Query, _ []byte) error {
	if b.rounds < 0 {
		b.rounds = 0
	}
	b.rounds += q.Number("count", 0)
	return q.Err
}

// SpendTime puts the running battles to the end of their time. Those with a limit are over when it returns.
func (b *Channel) SpendTime(*server.Query, []byte) error {
	for _, f := range b.running {
		f.began = f.began.Add(-f.limit())
	}
	b.Tick()
	return nil
}

func isFallenBase(o *maps.Object) bool { return o.IsBase() && o.Number("health") <= 0 }

func isWave(o *maps.Object) bool { return o.Kind == maps.UnitKind && o.Number("user") == 0 }

// base is that of the first seat; nil once it has fallen.
func (f *battle) base() *maps.Object {
	return f.place.Object(maps.BuildKind, f.Seats[0][0].at.Bytes())
}

// play takes a step of the script. The first round waits for a player who listens.
func (b *Channel) play(f *battle) {
	limit := f.limit()
	switch {
	case b.isHasty && f.Mode == pvpMode && len(f.place.Where(isFallenBase)) > 0:
		b.end(f, false, wire.Cell{})
	case limit > 0 && time.Since(f.began) > limit:
		b.end(f, false, wire.Cell{})
	case len(f.Waves) == 0 || len(f.place.Awaited)+len(f.place.Where(isWave)) > 0:
	case f.round == len(f.Waves) && f.Mode != endlessMode:
		b.end(f, true, f.base().At)
	case f.nextWave.IsZero():
		for _, player := range b.seated(f) {
			if f.isHeardBy(b.Find(player)) && f.nextWave.IsZero() {
				f.nextWave = time.Now().Add(time.Duration(f.Ready) * time.Second)
				b.tell(f, scriptPush, scriptEvent("timedown", wire.Cell{}, f.Ready))
			}
		}
	case b.rounds > 0:
		b.rounds--
		b.beginRound(f)
	case b.rounds < 0 && time.Now().After(f.nextWave):
		b.beginRound(f)
	}
}

// beginRound sends a wave. On an endless map the waves come again, and each time once more often.
func (b *Channel) beginRound(f *battle) {
	wave := f.Waves[f.round%len(f.Waves)]
	if f.waits {
		f.began, f.waits = time.Now(), false
	}
	b.tell(f, scriptPush, scriptEvent("start", wire.Cell{}, ""))
	b.tell(f, textPush, []any{wave.Text, "tip"})
	for i := 0; i <= f.round/len(f.Waves); i++ {
		f.deploy(wave.Objects, enemy, 0)
	}
	f.round, f.nextWave = f.round+1, time.Time{}
}

func (f *battle) onCreated(o *maps.Object) {
	if base := f.base(); isWave(o) && base != nil {
		f.place.Pursue(o, base)
	}
}

func (b *Channel) onDeleted(f *battle, o *maps.Object) {
	switch {
	case f.place.Stopped:
	case isWave(o):
		f.kills[f.lastHitter(o)]++
		b.tellKills(f)
	case o.IsBase():
		b.end(f, f.base() != nil, o.At)
	case o.Kind == maps.UnitKind && f.Relief > 0 && b.rounds < 0:
		time.AfterFunc(time.Duration(f.Relief)*time.Second, func() { b.Do(func() { b.relieve(f, o) }) })
	}
}

// relieve sends the first squad of the owner's seat once more.
func (b *Channel) relieve(f *battle, fallen *maps.Object) {
	for seat, player := range f.players {
		if b.seats[player] == f && b.maps.Accounts[player].ID == fallen.Number("user") {
			f.deploy(f.Seats[seat][1:2], player, fallen.Number("user"))
		}
	}
}

// lastHitter is the account whose object hit this one last; 0 when that is gone too.
func (f *battle) lastHitter(o *maps.Object) int64 {
	injury := o.Field("injuryData")
	if packed, isPacked := injury.([]byte); isPacked {
		injury, _ = wire.Decode(packed)
	}
	if hit, err := wire.Checked(injury, "an injury", "number any number"); err == nil {
		if by := f.place.Object(hit.Number(0), hit[1]); by != nil {
			return by.Number("user")
		}
	}
	return 0
}

// end sends the result in the form of the map's mode. `won` is for the side of the first seat.
func (b *Channel) end(f *battle, won bool, at wire.Cell) {
	seconds, rows := int64(time.Since(f.began).Seconds()), []any{}
	stars, reward := int64(0), []hub.Amount{}
	if won && f.Mode != pvpMode {
		stars = 1 + 2*f.base().Number("health")/f.base().Number("allHealth")
		reward = append(f.row.Reward, f.row.WinResult...)
	}
	for _, player := range b.seated(f) {
		profile := b.Account.Players[player].Record
		row := []any{profile["nickName"], profile["avatar"], maps.SideIdentity(f.side[player])}
		switch f.Mode {
		case pveMode:
			row = append(row, stars)
		case endlessMode:
			row = append(append([]any{player}, row...), b.hub.RememberTime(player, f.ID, seconds), f.round)
		}
		rows = append(rows, append(row, hub.RowsOf(reward)))
		// Never the last one, so that there is always a next.
		if won && f.Mode == challengeMode && b.prepare(f.Mode, f.ID+1) != nil {
			b.hub.WinChallenge(player, f.ID)
		}
		if len(reward) > 0 {
			b.hub.Change(player, nil, reward, "battle")
		}
	}
	result := []any{won, len(rows), seconds, rows}
	if f.Mode == pvpMode {
		result = []any{0, f.ID}
	} else if f.Mode == endlessMode {
		result = []any{len(rows), seconds, f.round, rows}
	}
	b.tell(f, scriptPush, scriptEvent("end", at, ""))
	b.tell(f, endPush, result)
	b.close(f)
}
