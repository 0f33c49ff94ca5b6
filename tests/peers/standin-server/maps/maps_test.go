package maps

import (
	"testing"

	"../server"
	"../wire"
)

func TestALineIsAChainOfNeighbours(t *testing.T) {
	// The client's neighbours of an even and of an odd column.
	for from, diagonal := range map[wire.Cell]wire.Cell{{0, 0}: {1, 1}, {-1, 0}: {0, -1}} {
		if distance(from, diagonal) != 1 {
			t.Errorf("%v is no neighbour of %v", diagonal, from)
		}
	}
	from := wire.Cell{-3, 2}
	for x := int64(-8); x <= 8; x++ {
		for y := int64(-8); y <= 8; y++ {
			path := line(from, wire.Cell{x, y})
			for i := 1; i < len(path); i++ {
				if distance(path[i-1], path[i]) != 1 || path[len(path)-1] != (wire.Cell{x, y}) {
					t.Fatalf("to %d,%d: %v", x, y, path)
				}
			}
		}
	}
}

func TestAWayGoesRoundTheWater(t *testing.T) {
	// A river that is open in the south.
	isLand := func(c wire.Cell) bool {
		return distance(c, wire.Cell{}) < 9 && (c.X < -1 || c.X > 1 || c.Y < -4)
	}
	from := wire.Cell{-4, 0}
	for to, end := range map[wire.Cell]wire.Cell{{4, 0}: {4, 0}, {-1, 0}: {-2, 0}, {-6, 3}: {-6, 3}} {
		path := way(from, to, isLand)
		for i := 1; i < len(path); i++ {
			if distance(path[i-1], path[i]) != 1 || !isLand(path[i]) {
				t.Errorf("to %v: %v", to, path)
			}
		}
		if path[0] != from || path[len(path)-1] != end {
			t.Errorf("to %v: %v", to, path)
		}
	}
}

func TestASavedTaskGoesOutThreeTimesAtMost(t *testing.T) {
	m, client := New(server.New("secret")), &server.Session{}
	m.MapOf(HomeMap).queue(nil, createTask, wire.Encode([]any{}), nil)
	for attempt := int64(1); attempt <= mostAttempts; attempt++ {
		// The report is about the attempt before, so it does not count.
		m.dispatchTasks(client, wire.Arguments{5, []any{attempt - 1}, nil})
		if report := m.tasks.report(); report["out"] != 1 || report["finished"] != 0 {
			t.Fatalf("attempt %d: %v", attempt, report)
		}
		m.away(client)
	}
	if report := m.tasks.report(); report["lost"] != 1 || report["waiting"] != 0 {
		t.Error(report)
	}
}

// hurt is what a client makes of a blow.
func (g *Map) hurt(victim *Object, striker []any) {
	strikerExists := []any{[]any{[]any{striker, []any{[]any{1, "", 0, nil}}}}}
	change := []any{nil, []any{victim.Kind, victim.id}, []any{[]any{"health", 0, -1, 14}}, nil, []any{}}
	g.operate(nil, strikerExists, []any{[]any{2, wire.Encode(change)}}, nil)
}

// Two squads stand beside each other, and the next blow fells either.
func TestAnEvenFightHasOneWinnerAndNoFavourite(t *testing.T) {
	const fights = 400
	wins := map[any]int{}
	for i := 0; i < fights; i++ {
		m := New(server.New("secret"))
		g := m.MapOf("duel")
		for side, id := range []any{"left", "right"} {
			g.Objects = append(g.Objects, &Object{Kind: UnitKind, id: id, At: wire.Cell{int64(side), 0},
				fields:    map[string]any{"health": 1, "identity": side + 1},
				schedules: map[string]*schedule{"attack": {attack: &attack{shotDirect}}}})
		}
		g.tick()
		for _, blow := range m.tasks.open {
			striker := blow.from.([]any)
			for _, victim := range g.Where(func(o *Object) bool { return o.id != striker[1] }) {
				g.hurt(victim, striker)
			}
		}
		living := g.Where(func(o *Object) bool { return !o.dying })
		if len(living) != 1 {
			t.Fatalf("%d are left", len(living))
		}
		wins[living[0].id]++
	}
	if wins["left"] < fights/4 || wins["right"] < fights/4 {
		t.Error(wins)
	}
}

func TestOfTwoKeepsThatAreStormedOneStands(t *testing.T) {
	g := New(server.New("secret")).MapOf("duel")
	for user := int64(1); user <= 2; user++ {
		at := wire.Cell{user, 0}
		g.Objects = append(g.Objects, &Object{Kind: UnitKind, id: user, fields: map[string]any{"user": user}},
			&Object{Kind: BuildKind, id: at.Bytes(), At: at, fields: map[string]any{"user": user, "key": "base", "health": 1}})
	}
	g.hurt(g.Objects[3], []any{UnitKind, 1})
	g.hurt(g.Objects[1], []any{UnitKind, 2})
	g.remove(g.Objects[3])
	g.Stopped = true // as the battle does then
	g.hurt(g.Objects[1], []any{UnitKind, 2})
	if g.Objects[1].dying || len(g.Objects) != 3 {
		t.Error("the keep that was struck first must fall alone")
	}
}
