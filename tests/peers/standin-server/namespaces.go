package main

import (
	"fmt"
	"strings"
)

// namespace is one channel of the game server. Each has a file of its own.
type namespace struct {
	name   string
	join   func(c *session, query string) error // may refuse; none lets everyone in who signed in
	joined func(c *session)                     // after the answer to a connect: what join pushes is dropped
	leave  func(c *session)
	away   func(c *session) // the connection was lost; the client may come back
	events map[byte]event
}

// event is one request that clients send to a namespace.
type event struct {
	name string
	// kinds names the arguments: text, number, flag, list, map, bytes or any. Those at the end that
	// may be left out have a "?".
	kinds  string
	answer func(c *session, arguments arguments) ([]any, error)
}

func (s *server) allNamespaces() map[byte]namespace {
	return map[byte]namespace{
		0:              s.Account.namespace(),
		1:              s.Lobby.namespace(),
		2:              s.rooms.namespace(),
		3:              s.Team.namespace(),
		4:              s.Cooperation.namespace(),
		10:             s.areas.namespace(),
		50:             s.battles.scriptChannel(),
		100:            s.battles.namespace(),
		probeNamespace: probe(s),
	}
}

// arguments are those of a checked event: each is of the kind that the event names, or nil for
// a text, a list and a map.
type arguments []any

func (a arguments) text(i int) string {
	text, _ := a[i].(string)
	return text
}

func (a arguments) number(i int) int64 {
	number, _ := integer(a[i])
	return number
}

func (a arguments) flag(i int) bool { return a[i].(bool) }

func (a arguments) bytes(i int) []byte {
	bytes, _ := a[i].([]byte)
	return bytes
}

func (a arguments) list(i int) []any {
	list, _ := a[i].([]any)
	return list
}

func (e event) check(values []any) error {
	kinds := strings.Fields(e.kinds)
	if len(values) > len(kinds) || len(values) < len(kinds)-strings.Count(e.kinds, "?") {
		return fmt.Errorf("%d arguments in place of %d", len(values), len(kinds))
	}
	for i := range values {
		kind := strings.TrimSuffix(kinds[i], "?")
		if !isOf(kind, values[i]) {
			return fmt.Errorf("argument %d is no %s: %v", i, kind, toJSON(values[i]))
		}
	}
	return nil
}

// checked takes a decoded array as arguments of these kinds.
func checked(value any, name, kinds string) (arguments, error) {
	values, ok := value.([]any)
	if !ok {
		return nil, fault(name + " is no array")
	}
	if err := (event{kinds: kinds}).check(values); err != nil {
		return nil, fault(name + ": " + err.Error())
	}
	return values, nil
}

// unpacked does the same for an array that is still packed.
func unpacked(body []byte, name, kinds string) (arguments, error) {
	value, err := decode(body)
	if err != nil {
		return nil, err
	}
	return checked(value, name, kinds)
}

func isOf(kind string, value any) bool {
	switch value.(type) {
	case nil:
		return kind == "text" || kind == "list" || kind == "map" || kind == "any"
	case string:
		return kind == "text" || kind == "any"
	case bool:
		return kind == "flag" || kind == "any"
	case []any:
		return kind == "list" || kind == "any"
	case map[any]any:
		return kind == "map" || kind == "any"
	case []byte:
		return kind == "bytes" || kind == "any"
	}
	_, whole := integer(value)
	return whole && kind == "number" || kind == "any"
}
