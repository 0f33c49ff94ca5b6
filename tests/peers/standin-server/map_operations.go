package main

// What clients send back: batches of operations. They are nested deeply and partly read long after they came, so
// a wrong shape panics with its fault, which catchFault turns into an error again.

func must[T any](value T, err error) T {
	if err != nil {
		panic(fault(err.Error()))
	}
	return value
}

func catchFault(step func()) (err error) {
	defer func() {
		problem := recover()
		if known, isFault := problem.(fault); isFault {
			err = known
		} else if problem != nil {
			panic(problem)
		}
	}()
	step()
	return nil
}

// unhandled notes a code of the protocol on which this server does not act.
func (g *gameMap) unhandled(what string, code int64) {
	g.channel.journal.add("unhandled", identity{Server: "game"}, map[string]any{"map": g.id, "what": what, "code": code})
}

func listOf(value any, name string) []any {
	return must(checked([]any{value}, name, "list")).list(0)
}

func (g *gameMap) operateData(a arguments) {
	target, checks := must(decode(a.bytes(2))), must(decode(a.bytes(3)))
	operations, message := must(decode(a.bytes(4))), must(decode(a.bytes(6)))
	g.at(a.number(5), func() { g.operate(target, checks, operations, message) })
}

// operate applies a batch, or drops it whole when its check fails.
func (g *gameMap) operate(target, checks, operations, message any) {
	if !g.passes(checks) {
		return
	}
	for _, item := range listOf(operations, "the operations") {
		operation := must(checked(item, "an operation", "number bytes"))
		switch code, body := operation.number(0), operation.bytes(1); code {
		case 1:
			g.create(must(unpacked(body, "a create", "list list bytes list list list list list list list")))
		case 2:
			g.update(must(unpacked(body, "an update", "list list list list list")))
		case 3:
			d := must(unpacked(body, "a delete", "list number any list"))
			if o := g.object(d.number(1), d[2]); o != nil && g.passes(d[3]) {
				g.remove(o)
			}
		case 4:
			g.reset(must(unpacked(body, "a reset", "list list list list list list list text")))
		case 5:
			e := must(unpacked(body, "an event to bind", "list number number bytes"))
			if o := g.referenced(e[0]); o != nil {
				o.events[e.number(1)] = boundEvent{e.number(2), e.bytes(3)}
			}
		default:
			g.unhandled("operation", code)
		}
	}
	if o := g.referenced(target); o != nil && message != nil {
		g.send(o, readMessage(must(checked(message, "a batch's message", "list list bytes"))[1]))
	}
}

func readMessage(form any) []any {
	m := must(checked(form, "a message", "number bytes list"))
	return eventMessage(m.number(0), m.bytes(1), m.list(2)...)
}

// passes holds when there is no group of checks, or when all objects of one group pass their tests.
func (g *gameMap) passes(checks any) bool {
	const exist, noExist = 1, 2
	groups := listOf(checks, "the checks")
	for _, group := range groups {
		holds := true
		for _, item := range listOf(group, "a group of checks") {
			check := must(checked(item, "a check", "list list"))
			for _, form := range check.list(1) {
				if test := must(checked(form, "a test", "number text number any")).number(0); test == exist || test == noExist {
					holds = holds && (g.referenced(check[0]) != nil) == (test == exist)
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

// fill sets fields by a list of keys, and returns the names of all that changed.
func (g *gameMap) fill(o *mapObject, keys, values []any) (changed []string) {
	if len(keys) != len(values) {
		panic(fault("the keys of an object do not match its values"))
	}
	for i := range keys {
		key := must(checked(keys[i:i+1], "a field's key", "text")).text(0)
		o.fields[key], changed = values[i], append(changed, key)
	}
	o.fields["id"] = o.id
	return g.derive(o, changed)
}

func (g *gameMap) create(c arguments) {
	reference := must(checked(c[1], "what is created", "number any"))
	kind, id := reference.number(0), reference[1]
	if kindNames[kind] == "" {
		g.unhandled("kind to create", kind)
		return
	}
	name := objectName(kind, id)
	if g.object(kind, id) != nil || g.buried[name] || !g.passes(c[9]) {
		return
	}
	at, isPlaced := cellOf(c[2])
	if named, isCell := cellOf(id); !isPlaced || isCell != (kind == buildKind) || isCell && named != at {
		panic(fault("a create whose id or position does not fit its kind"))
	} else if isCell {
		id = at.bytes()
	}

	o := &mapObject{kind: kind, id: id, at: at, fields: map[string]any{"planIndex": 1}, plan: g.awaited[name],
		events: map[int64]boundEvent{}, schedules: map[string]*schedule{}}
	g.fill(o, c.list(3), c.list(4))
	delete(g.awaited, name)
	g.add(o)
	g.bind(o, c.list(8))
}

func (g *gameMap) reset(r arguments) {
	if o := g.referenced(r[1]); o != nil && g.passes(r[6]) {
		g.changed(o, g.fill(o, r.list(2), r.list(3)), nil)
		g.bind(o, r.list(5))
	}
}

func (g *gameMap) update(u arguments) {
	o := g.referenced(u[1])
	if o == nil || !g.passes(u[4]) {
		return
	}
	var changed []string
	for _, item := range u.list(2) {
		change := must(checked(item, "a change", "text number any number"))
		if g.changeField(o, change) {
			changed = append(changed, change.text(0))
		}
	}
	changed = g.derive(o, changed)
	var message any
	if u[3] != nil {
		message = readMessage(u[3])
	}
	g.changed(o, changed, message)

	if contains(changed, "health") && o.number("health") <= 0 {
		g.destroy(o)
	} else if contains(changed, "injuryData") {
		g.fire(o, hitEvent)
	}
}

// changeField returns whether the change has set the field that it names.
func (g *gameMap) changeField(o *mapObject, change arguments) bool {
	const set, increase, increaseWithFloor, increaseWithCeiling, removeSchedule = 0, 11, 14, 15, 32
	key, bound, code := change.text(0), change.number(1), change.number(3)
	switch code {
	case set:
		o.fields[key] = change[2]
	case increase, increaseWithFloor, increaseWithCeiling:
		sum := o.number(key) + must(checked([]any{change[2]}, "an increase", "number")).number(0)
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
