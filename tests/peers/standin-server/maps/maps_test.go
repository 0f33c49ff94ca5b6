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
