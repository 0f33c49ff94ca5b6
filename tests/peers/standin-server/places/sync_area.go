package places

import "../wire"

// syncArea is a room or a world area, as the sync service sees it.
type syncArea struct {
	active  []*syncMember // in the order in which they came
	objects []*syncObject
}

func (y *syncArea) object(id int64) *syncObject {
	for _, o := range y.objects {
		if o.id == id {
			return o
		}
	}
	return nil
}

func (y *syncArea) sendAll(event byte, body any, except *syncMember) {
	for _, m := range y.active {
		if m != except {
			m.send(event, body)
		}
	}
}

func without[T comparable](all []T, gone T) (rest []T) {
	for _, item := range all {
		if item != gone {
			rest = append(rest, item)
		}
	}
	return rest
}

func (y *syncArea) enter(m *syncMember) {
	if m.active {
		return
	}
	m.active = true
	y.active = append(y.active, m)
	records := []any{}
	for _, o := range y.objects {
		if o.agent == "" {
			o.agent = m.player
		}
		records = append(records, o.creation(0))
	}
	if len(records) > 0 {
		m.send(syncInstance, records)
	}
}

// depart destroys what goes with a member, and hands the rest of his objects to the next one.
func (y *syncArea) depart(m *syncMember) {
	if !m.active {
		return
	}
	m.active = false
	y.active = without(y.active, m)
	next, handed := "", []any{}
	if len(y.active) > 0 {
		next = y.active[0].player
	}
	for _, o := range y.objects {
		if o.goesWith(m.player) {
			y.remove(o)
		} else if o.agent == m.player {
			o.agent, handed = next, append(handed, o.id)
		}
	}
	if len(handed) > 0 {
		y.sendAll(syncAssign, []any{agentRole, handed, next}, nil)
		y.sendAll(syncAssign, []any{observerRole, handed, next}, nil)
	}
}

// add announces a new object. Only its maker gets his local id back.
func (y *syncArea) add(maker *syncMember, o *syncObject, localID int64) {
	y.objects = append(y.objects, o)
	maker.send(syncInstance, []any{o.creation(localID)})
	y.sendAll(syncInstance, []any{o.creation(0)}, maker)
}

func (y *syncArea) remove(o *syncObject) {
	y.objects = without(y.objects, o)
	y.sendAll(syncDestroy, []any{[]any{o.id}}, nil)
}

func (y *syncArea) destroy(m *syncMember, ids []any) error {
	for _, value := range ids {
		id, ok := wire.Integer(value)
		if !ok {
			return wire.Fault("a destroy record is no id")
		}
		if o := y.object(id); o != nil && (o.agent == m.player || o.owner == m.player) {
			y.remove(o)
		}
	}
	return nil
}

func (y *syncArea) queue(m *syncMember, batch []any) error {
	const mostRecords = 25
	if len(batch) > mostRecords {
		return wire.Fault("a queue batch is too long")
	}
	known := []any{}
	for _, record := range batch {
		a, err := wire.Checked(record, "a queue record", "number number number list list? list?")
		if err != nil {
			return err
		}
		if o := y.object(a.Number(0)); o != nil {
			if err := o.take(a); err != nil {
				return err
			}
			known = append(known, record)
		}
	}
	y.sendAll(syncQueue, known, m)
	return nil
}

func (y *syncArea) apply(m *syncMember, value any) error {
	const ownerChange = 1
	a, err := wire.Checked(value, "sync Apply", "number number any")
	if err != nil {
		return err
	}
	o := y.object(a.Number(0))
	if o == nil || o.agent != m.player {
		return nil
	}
	if a.Number(1) == ownerChange {
		o.owner = a.Text(2)
	} else {
		o.master = a[2]
	}
	y.sendAll(syncApply, value, nil)
	return nil
}
