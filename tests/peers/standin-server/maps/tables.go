package maps

import (
	"encoding/json"
	"fmt"
	"os"
	"path/filepath"
	"strings"

	"../wire"
)

// Tables are the game's own, as authored in content/tables. Without them no object can be made.
type Tables struct {
	folder     string
	attributes map[string]int64 // ids by key
	bodies     map[int64][]bodyRow
	terrains   []terrain
}

// terrain is a map as its author writes it, in content/maps beside the tables: a letter a cell, from the top row
// down.
type terrain struct {
	ID   int64
	Half [2]int64
	Land []string
}

// bodyRow is a row of the table of units or of builds.
type bodyRow struct {
	Key    string
	Levels []struct {
		Level  int64
		Effect [][]any // ["attr", key, value]
	}
}

func (t *Tables) Load(folder string) error {
	*t = Tables{folder: folder, attributes: map[string]int64{}, bodies: map[int64][]bodyRow{}}
	var attributes []struct {
		ID  int64
		Key string
	}
	if err := t.Read("attr", &attributes); err != nil {
		return err
	}
	for _, a := range attributes {
		t.attributes[a.Key] = a.ID
	}
	for kind, name := range kindNames {
		var rows []bodyRow
		if err := t.Read(name, &rows); err != nil {
			return err
		}
		t.bodies[kind] = rows
	}
	for _, file := range []string{"../maps/Campaign", "../maps/Online"} {
		var terrains []terrain
		if err := t.Read(file, &terrains); err != nil {
			return err
		}
		t.terrains = append(t.terrains, terrains...)
	}
	return nil
}

// landOf tells the cells of a map on which one can walk: all of an unknown one.
func (t *Tables) landOf(id int64) func(wire.Cell) bool {
	for _, m := range t.terrains {
		if m.ID == id {
			return func(c wire.Cell) bool {
				row, column := m.Half[1]-c.Y, m.Half[0]+c.X
				return 0 <= row && row < int64(len(m.Land)) && 0 <= column && column < int64(len(m.Land[row])) &&
					!strings.Contains("~=", m.Land[row][column:column+1])
			}
		}
	}
	return func(wire.Cell) bool { return true }
}

// Read fills a list of structs with the rows of any table, such as "science" or "mapChallenge".
func (t *Tables) Read(name string, rows any) error {
	text, err := os.ReadFile(filepath.Join(t.folder, name+".json"))
	if err == nil {
		err = json.Unmarshal(text, rows)
	}
	if err != nil {
		return fmt.Errorf("table %s: %w", name, err)
	}
	return nil
}

// levelAttributes gives the attributes of a unit or build at a level, by key; nil when there is no such row.
func (t *Tables) levelAttributes(kind int64, key string, level int64) map[string]int64 {
	for _, row := range t.bodies[kind] {
		for _, l := range row.Levels {
			if row.Key == key && l.Level == level {
				return effectsOf(l.Effect)
			}
		}
	}
	return nil
}

func effectsOf(list [][]any) map[string]int64 {
	values := map[string]int64{}
	for _, effect := range list {
		if len(effect) == 3 && effect[0] == "attr" {
			key, _ := effect[1].(string)
			amount, _ := effect[2].(float64)
			values[key] = int64(amount)
		}
	}
	return values
}

// pairs is the wire form of attributes: id, value, id, value ...
func (t *Tables) pairs(values map[string]int64) []any {
	list := []any{}
	for _, key := range wire.SortedKeys(values) {
		list = append(list, t.attributes[key], values[key])
	}
	return list
}

// values reads that form.
func (t *Tables) values(pairs []any) map[string]int64 {
	values := map[string]int64{}
	for key, id := range t.attributes {
		for i := 0; i+1 < len(pairs); i += 2 {
			if wire.Arguments(pairs).Number(i) == id {
				values[key] = wire.Arguments(pairs).Number(i + 1)
			}
		}
	}
	return values
}
