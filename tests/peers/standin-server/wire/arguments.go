package wire

import (
	"fmt"
	"strings"
)

// Arguments are those of a checked event: each is of the kind that the event names, or nil for
// a text, a list and a map.
type Arguments []any

func (a Arguments) Text(i int) string {
	text, _ := a[i].(string)
	return text
}

func (a Arguments) Number(i int) int64 {
	number, _ := Integer(a[i])
	return number
}

func (a Arguments) Flag(i int) bool { return a[i].(bool) }

func (a Arguments) Bytes(i int) []byte {
	bytes, _ := a[i].([]byte)
	return bytes
}

func (a Arguments) List(i int) []any {
	list, _ := a[i].([]any)
	return list
}

// Check holds the values to the kinds, which are named as for an event.
func Check(values []any, kindNames string) error {
	kinds := strings.Fields(kindNames)
	if len(values) > len(kinds) || len(values) < len(kinds)-strings.Count(kindNames, "?") {
		return fmt.Errorf("%d arguments in place of %d", len(values), len(kinds))
	}
	for i := range values {
		kind := strings.TrimSuffix(kinds[i], "?")
		if !isOf(kind, values[i]) {
			return fmt.Errorf("argument %d is no %s: %v", i, kind, ToJSON(values[i]))
		}
	}
	return nil
}

// Checked takes a decoded array as arguments of these kinds.
func Checked(value any, name, kinds string) (Arguments, error) {
	values, ok := value.([]any)
	if !ok {
		return nil, Fault(name + " is no array")
	}
	if err := Check(values, kinds); err != nil {
		return nil, Fault(name + ": " + err.Error())
	}
	return values, nil
}

// Unpacked does the same for an array that is still packed.
func Unpacked(body []byte, name, kinds string) (Arguments, error) {
	value, err := Decode(body)
	if err != nil {
		return nil, err
	}
	return Checked(value, name, kinds)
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
	_, whole := Integer(value)
	return whole && kind == "number" || kind == "any"
}
