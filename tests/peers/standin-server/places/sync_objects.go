package places

import "../wire"

// The parts of a queue record.
const (
	infoPart = 1 << iota
	callPart
	dataPart
)

// syncObject is what a late comer needs to know of a networked object.
type syncObject struct {
	id              int64
	location, level any
	meta, info      []any
	slots           map[int64]any
	length          int64 // of its data; the slots beyond are extensions
	owner           string
	master, version any
	agent           string // he is its observer too; "" while nobody is there
}

func newSyncObject(id int64, maker string, a wire.Arguments) *syncObject {
	o := &syncObject{id: id, location: a[1], level: a[2], meta: a.List(3), info: a.List(4), slots: map[int64]any{},
		length: int64(len(a.List(5))), owner: a.Text(6), master: a[7], version: 0, agent: maker}
	for i, value := range a.List(5) {
		o.slots[int64(i)] = value
	}
	return o
}

// slotsFrom lists the indexes and values from an index on.
func (o *syncObject) slotsFrom(first int64) (indexes, values []any) {
	indexes, values = []any{}, []any{}
	for index, value := range o.slots {
		if index >= first {
			indexes, values = append(indexes, index), append(values, value)
		}
	}
	return indexes, values
}

func (o *syncObject) creation(localID int64) []any {
	data := make([]any, o.length)
	for i := range data {
		data[i] = o.slots[int64(i)]
	}
	indexes, values := o.slotsFrom(o.length)
	return []any{o.id, o.location, o.level, o.meta, o.info, data, o.owner, o.master, o.version, o.agent, o.agent,
		localID, indexes, values}
}

// whole is one queue record with all its info and data.
func (o *syncObject) whole() []any {
	indexes, values := o.slotsFrom(0)
	return []any{o.id, infoPart | dataPart, o.version, []any{o.location, o.level, o.info}, []any{indexes, values}}
}

// goesWith reports whether it is the player's own, or his walker.
func (o *syncObject) goesWith(player string) bool {
	relation := int64(0)
	if len(o.meta) > 1 {
		relation, _ = wire.Integer(o.meta[1])
	}
	return o.owner == player || o.agent == player && relation == walkerRelation
}

// take checks the parts of a queue record and keeps what they change.
func (o *syncObject) take(record wire.Arguments) error {
	parts := record[3:]
	for i, kinds := range []string{"bytes number list", "number list number", "list list"} {
		bit := int64(1) << i
		if record.Number(1)&bit == 0 {
			continue
		}
		if len(parts) == 0 {
			return wire.Fault("a queue record lacks a part")
		}
		part, err := wire.Checked(parts[0], "a part of a queue record", kinds)
		if err != nil {
			return err
		}
		parts = parts[1:]
		if bit == infoPart {
			o.takeInfo(part)
		} else if bit == dataPart {
			return o.takeData(part, record[2])
		}
	}
	return nil
}

func (o *syncObject) takeInfo(part wire.Arguments) {
	o.location, o.level = part[0], part[1]
	if len(o.info) != len(part.List(2)) {
		o.info = make([]any, len(part.List(2)))
	}
	for i, value := range part.List(2) {
		if value != nil {
			o.info[i] = value
		}
	}
}

func (o *syncObject) takeData(part wire.Arguments, version any) error {
	if len(part.List(0)) != len(part.List(1)) {
		return wire.Fault("data slots and their values are not equally many")
	}
	o.version = version
	for i, value := range part.List(1) {
		o.slots[wire.Arguments(part.List(0)).Number(i)] = value
	}
	return nil
}
