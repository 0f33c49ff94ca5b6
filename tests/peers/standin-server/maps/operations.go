package maps

import (
	"../server"
	"../wire"
)

// What clients send back: batches of operations. They are nested deeply and partly read long after they came, so
// a wrong shape panics with its fault, which catchFault turns into an error again.

func must[T any](value T, err error) T {
	if err != nil {
		panic(wire.Fault(err.Error()))
	}
	return value
}

func catchFault(step func()) (err error) {
	defer func() {
		problem := recover()
		if known, isFault := problem.(wire.Fault); isFault {
			err = known
		} else if problem != nil {
			panic(problem)
		}
	}()
	step()
	return nil
}

// unhandled notes a code of the protocol on which this server does not act.
func (g *Map) unhandled(what string, code int64) {
	g.channel.Journal.Add("unhandled", server.Identity{Server: "game"}, map[string]any{"map": g.ID, "what": what, "code": code})
}

func listOf(value any, name string) []any {
	return must(wire.Checked([]any{value}, name, "list")).List(0)
}

func (g *Map) operateData(a wire.Arguments) {
	target, checks := must(wire.Decode(a.Bytes(2))), must(wire.Decode(a.Bytes(3)))
	operations, message := must(wire.Decode(a.Bytes(4))), must(wire.Decode(a.Bytes(6)))
	g.at(a.Number(5), func() { g.operate(target, checks, operations, message) })
}

// operate applies a batch, or drops it whole when its check fails.
func (g *Map) operate(target, checks, operations, message any) {
	if !g.passes(checks) {
		return
	}
	for _, item := range listOf(operations, "the operations") {
		operation := must(wire.Checked(item, "an operation", "number bytes"))
		switch code, body := operation.Number(0), operation.Bytes(1); code {
		case 1:
			g.create(must(wire.Unpacked(body, "a create", "list list bytes list list list list list list list")))
		case 2:
			g.update(must(wire.Unpacked(body, "an update", "list list list list list")))
		case 3:
			d := must(wire.Unpacked(body, "a delete", "list number any list"))
			if o := g.Object(d.Number(1), d[2]); o != nil && g.passes(d[3]) {
				g.remove(o)
			}
		case 4:
			g.reset(must(wire.Unpacked(body, "a reset", "list list list list list list list text")))
		case 5:
			e := must(wire.Unpacked(body, "an event to bind", "list number number bytes"))
			if o := g.referenced(e[0]); o != nil {
				o.events[e.Number(1)] = boundEvent{e.Number(2), e.Bytes(3)}
			}
		default:
			g.unhandled("operation", code)
		}
	}
	if o := g.referenced(target); o != nil && message != nil {
		g.send(o, readMessage(must(wire.Checked(message, "a batch's message", "list list bytes"))[1]))
	}
}

func readMessage(form any) []any {
	m := must(wire.Checked(form, "a message", "number bytes list"))
	return eventMessage(m.Number(0), m.Bytes(1), m.List(2)...)
}

// passes holds when there is no group of checks, or when all objects of one group pass their tests. Who has fallen
// exists no more, so that his last blow is lost: two squads never fell each other, nor do they each other's keep.
func (g *Map) passes(checks any) bool {
	const exist, noExist = 1, 2
	groups := listOf(checks, "the checks")
	for _, group := range groups {
		holds := true
		for _, item := range listOf(group, "a group of checks") {
			check := must(wire.Checked(item, "a check", "list list"))
			for _, form := range check.List(1) {
				if test := must(wire.Checked(form, "a test", "number text number any")).Number(0); test == exist || test == noExist {
					o := g.referenced(check[0])
					holds = holds && (o != nil && !o.dying && !g.hasLost(o.Number("user"))) == (test == exist)
				} else {
					g.unhandled("check", test)
				}
			}
		}
		if holds {
			return true
		}
	}
	return len(groups) == 0
}

// hasLost holds from the blow that fells a player's keep until the keep is gone, and for everybody once the battle is
// over.
func (g *Map) hasLost(account int64) bool {
	fallen := g.Where(func(o *Object) bool { return o.dying && o.IsBase() && o.Number("user") == account })
	return g.Stopped || len(fallen) > 0
}

// fill sets fields by a list of keys, and returns the names of all that changed.
func (g *Map) fill(o *Object, keys, values []any) (changed []string) {
	if len(keys) != len(values) {
		panic(wire.Fault("the keys of an object do not match its values"))
	}
	for i := range keys {
		key := must(wire.Checked(keys[i:i+1], "a field's key", "text")).Text(0)
		o.fields[key], changed = values[i], append(changed, key)
	}
	o.fields["id"] = o.id
	return g.derive(o, changed)
}

func (g *Map) create(c wire.Arguments) {
	reference := must(wire.Checked(c[1], "what is created", "number any"))
	kind, id := reference.Number(0), reference[1]
	if kindNames[kind] == "" {
		g.unhandled("kind to create", kind)
		return
	}
	name := objectName(kind, id)
	if g.Object(kind, id) != nil || g.buried[name] || !g.passes(c[9]) {
		return
	}
	at, isPlaced := cellOf(c[2])
	if named, isCell := cellOf(id); !isPlaced || isCell != (kind == BuildKind) || isCell && named != at {
		panic(wire.Fault("a create whose id or position does not fit its kind"))
	} else if isCell {
		id = at.Bytes()
	}

	o := &Object{Kind: kind, id: id, At: at, fields: map[string]any{"planIndex": 1}, plan: g.Awaited[name],
		events: map[int64]boundEvent{}, schedules: map[string]*schedule{}}
	g.fill(o, c.List(3), c.List(4))
	delete(g.Awaited, name)
	g.add(o)
	g.bind(o, c.List(8))
}

func (g *Map) reset(r wire.Arguments) {
	if o := g.referenced(r[1]); o != nil && g.passes(r[6]) {
		g.changed(o, g.fill(o, r.List(2), r.List(3)), nil)
		g.bind(o, r.List(5))
	}
}

func (g *Map) update(u wire.Arguments) {
	o := g.referenced(u[1])
	if o == nil || !g.passes(u[4]) {
		return
	}
	var changed []string
	for _, item := range u.List(2) {
		change := must(wire.Checked(item, "a change", "text number any number"))
		if g.changeField(o, change) {
			changed = append(changed, change.Text(0))
		}
	}
	changed = g.derive(o, changed)
	var message any
	if u[3] != nil {
		message = readMessage(u[3])
	}
	g.changed(o, changed, message)

	if contains(changed, "health") && o.Number("health") <= 0 {
		g.destroy(o)
	} else if contains(changed, "injuryData") {
		g.fire(o, hitEvent)
	}
}

// changeField returns whether the change has set the field that it names.
func (g *Map) changeField(o *Object, change wire.Arguments) bool {
	const set, increase, increaseWithFloor, increaseWithCeiling, removeSchedule = 0, 11, 14, 15, 32
	key, bound, code := change.Text(0), change.Number(1), change.Number(3)
	switch code {
	case set:
		o.fields[key] = change[2]
	case increase, increaseWithFloor, increaseWithCeiling:
		sum := o.Number(key) + must(wire.Checked([]any{change[2]}, "an increase", "number")).Number(0)
		if code == increaseWithFloor && sum < bound || code == increaseWithCeiling && sum > bound {
			sum = bound
		}
		o.fields[key] = sum
	case removeSchedule:
		g.removeSchedule(o, key)
		return false
	default:
		g.unhandled("change", code)
		return false
	}
	return true
}
