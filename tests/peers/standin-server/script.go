package main

import (
	"fmt"
	"time"
)

const scriptNamespace = 50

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

// scriptChannel is namespace 50. Its query names the map.
func (b *battleChannel) scriptChannel() namespace {
	in := func(act func(f *battle, c *session, a arguments)) func(*session, arguments) ([]any, error) {
		return func(c *session, a arguments) ([]any, error) {
			if f := b.seats[c.Player]; f != nil && f.isHeardBy(c) {
				act(f, c, a)
			}
			return nil, nil
		}
	}
	return namespace{name: "playbook", events: map[byte]event{
		11: {"Exit", "", b.exit},
		12: {"RefreshGroup", "", in(func(f *battle, _ *session, _ arguments) { b.tellKills(f) })},
		13: {"Info", "", in(func(f *battle, c *session, _ arguments) {
			c.push(scriptNamespace, infoPush, f.record())
			if left := time.Until(f.nextWave); left > time.Second {
				c.push(scriptNamespace, scriptPush, scriptEvent("timedown", cell{}, int64(left.Seconds())))
			}
		})},
		14: {"Event", "text", in(func(f *battle, _ *session, a arguments) {
			b.tell(f, scriptPush, scriptEvent(a.text(0), cell{}, ""))
		})},
		15: {"Target", "bytes number", in(func(f *battle, c *session, a arguments) {
			b.tell(f, targetPush, []any{c.Player, a[0], a[1]})
		})},
		16: {"Ready", "", in(func(f *battle, c *session, _ arguments) { b.tell(f, readyPush, []any{[]any{c.Player}}) })},
	}}
}

func scriptEvent(text string, at cell, param any) []any {
	return []any{text, at.bytes(), fmt.Sprint(param)}
}

func (f *battle) isHeardBy(c *session) bool {
	return c != nil && c.Spaces[scriptNamespace] == "map="+f.place.id
}

func (b *battleChannel) tell(f *battle, push byte, record any) {
	for _, player := range b.seated(f) {
		if c := b.find(player); f.isHeardBy(c) {
			c.push(scriptNamespace, push, record)
		}
	}
}

func (b *battleChannel) tellKills(f *battle) {
	all := int64(0)
	for _, kills := range f.kills {
		all += kills
	}
	b.tell(f, groupValuePush, []any{0, killsValue, all})
	for _, player := range b.seated(f) {
		if c := b.find(player); f.isHeardBy(c) {
			c.push(scriptNamespace, ownValuePush, []any{killsValue, f.kills[b.Cooperation.Accounts[player].ID]})
		}
	}
}

// allowRounds takes the rounds off the clock, and time limits too, for a test that looks at each at rest.
func (b *battleChannel) allowRounds(q *query, _ []byte) error {
	if b.rounds < 0 {
		b.rounds = 0
	}
	b.rounds += q.number("count", 0)
	return q.err
}

func isWave(o *mapObject) bool { return o.kind == unitKind && o.number("user") == 0 }

// base is that of the first seat; nil once it has fallen.
func (f *battle) base() *mapObject {
	at := f.Seats[0].Objects[0].At
	return f.place.object(buildKind, cell{at[0], at[1]}.bytes())
}

// play takes a step of the script. The first round waits for a player who listens.
func (b *battleChannel) play(f *battle) {
	limit := time.Duration(f.row.CountDown+f.row.TimeOut) * time.Second
	switch {
	case limit > 0 && b.rounds < 0 && time.Since(f.began) > limit:
		b.end(f, false, cell{})
	case len(f.Waves) == 0 || len(f.place.awaited)+len(f.place.where(isWave)) > 0:
	case f.round == len(f.Waves) && f.Mode != endlessMode:
		b.end(f, true, f.base().at)
	case f.nextWave.IsZero():
		for _, player := range b.seated(f) {
			if f.isHeardBy(b.find(player)) && f.nextWave.IsZero() {
				f.nextWave = time.Now().Add(time.Duration(f.Ready) * time.Second)
				b.tell(f, scriptPush, scriptEvent("timedown", cell{}, f.Ready))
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
func (b *battleChannel) beginRound(f *battle) {
	wave := f.Waves[f.round%len(f.Waves)]
	b.tell(f, scriptPush, scriptEvent("start", cell{}, ""))
	b.tell(f, textPush, []any{wave.Text, "tip"})
	for i := 0; i <= f.round/len(f.Waves); i++ {
		f.deploy(wave, 0, f.Enemy.Side)
	}
	f.round, f.nextWave = f.round+1, time.Time{}
}

func (f *battle) onCreated(o *mapObject) {
	if base := f.base(); isWave(o) && base != nil {
		f.place.pursue(o, base)
	}
}

func (b *battleChannel) onDeleted(f *battle, o *mapObject) {
	switch {
	case f.place.stopped:
	case isWave(o):
		f.kills[f.lastHitter(o)]++
		b.tellKills(f)
	case o.kind == buildKind && o.field("key") == "base":
		b.end(f, f.base() != nil, o.at)
	}
}

// lastHitter is the account whose object hit this one last; 0 when that is gone too.
func (f *battle) lastHitter(o *mapObject) int64 {
	injury := o.field("injuryData")
	if packed, isPacked := injury.([]byte); isPacked {
		injury, _ = decode(packed)
	}
	if hit, err := checked(injury, "an injury", "number any number"); err == nil {
		if by := f.place.object(hit.number(0), hit[1]); by != nil {
			return by.number("user")
		}
	}
	return 0
}

// end sends the result in the form of the map's mode. `won` is for the side of the first seat.
func (b *battleChannel) end(f *battle, won bool, at cell) {
	seconds, rows := int64(time.Since(f.began).Seconds()), []any{}
	stars, reward := int64(0), []amount{}
	if won && f.Mode != pvpMode {
		stars = 1 + 2*f.base().number("health")/f.base().number("allHealth")
		reward = append(f.row.Reward, f.row.WinResult...)
	}
	for _, player := range b.seated(f) {
		profile := b.Account.Players[player].Record
		row := []any{profile["nickName"], profile["avatar"], sideIdentity(f.Seats[0].Side)}
		switch f.Mode {
		case pveMode:
			row = append(row, stars)
		case endlessMode:
			row = append(append([]any{player}, row...), 0, f.round)
		}
		rows = append(rows, append(row, rowsOf(reward)))
		if len(reward) > 0 {
			b.Hub.change(player, nil, reward, "battle")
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
