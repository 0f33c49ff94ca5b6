package wire

import (
	"bytes"
	"encoding/base64"
	"encoding/json"
	"errors"
	"fmt"
	"math"
	"reflect"
	"sort"

	"github.com/vmihailenco/msgpack/v5"
)

// Encode writes a value as MessagePack, numbers in their shortest form.
func Encode(value any) []byte {
	var output bytes.Buffer
	encoder := msgpack.NewEncoder(&output)
	encoder.UseCompactInts(true)
	encoder.SetSortMapKeys(true)
	if err := encoder.Encode(value); err != nil {
		panic(err) // only values of this program come here
	}
	return output.Bytes()
}

// Decode reads the one MessagePack value that fills the input.
func Decode(input []byte) (any, error) {
	source := bytes.NewReader(input)
	decoder := msgpack.NewDecoder(source)
	decoder.SetMapDecoder(func(d *msgpack.Decoder) (any, error) { return d.DecodeUntypedMap() })
	value, err := decoder.DecodeInterface()
	if err != nil {
		return nil, Fault("MessagePack: " + err.Error())
	}
	if source.Len() > 0 {
		return nil, Fault("bytes after the MessagePack value")
	}
	return value, nil
}

func Integer(value any) (int64, bool) {
	v := reflect.ValueOf(value)
	switch {
	case value == nil:
		return 0, false
	case v.CanInt():
		return v.Int(), true
	case v.CanUint():
		return int64(v.Uint()), v.Uint() <= math.MaxInt64
	}
	return 0, false
}

// ToJSON makes a decoded value fit for JSON: byte strings become {"bytes": base64}.
func ToJSON(value any) any {
	switch v := value.(type) {
	case []byte:
		return map[string]any{"bytes": v}
	case []any:
		list := make([]any, len(v))
		for i := range v {
			list[i] = ToJSON(v[i])
		}
		return list
	case map[any]any:
		object := map[string]any{}
		for key, member := range v {
			object[fmt.Sprint(key)] = ToJSON(member)
		}
		return object
	case float32:
		return ToJSON(float64(v))
	case float64:
		if math.IsNaN(v) || math.IsInf(v, 0) {
			return fmt.Sprint(v)
		}
	}
	return value
}

// FromJSON is the way back: whole numbers become integers, and {"bytes": base64},
// {"packed": value} and {"cell": [x, y]} byte strings.
func FromJSON(text []byte) (any, error) {
	decoder := json.NewDecoder(bytes.NewReader(text))
	decoder.UseNumber()
	var value any
	if err := decoder.Decode(&value); err != nil {
		return nil, err
	}
	return convert(value)
}

func convert(value any) (any, error) {
	var err error
	switch v := value.(type) {
	case json.Number:
		if whole, err := v.Int64(); err == nil {
			return whole, nil
		}
		return v.Float64()
	case []any:
		for i := range v {
			if v[i], err = convert(v[i]); err != nil {
				return nil, err
			}
		}
	case map[string]any:
		if text, ok := v["bytes"]; ok && len(v) == 1 {
			encoded, ok := text.(string)
			if !ok {
				return nil, errors.New(`"bytes" needs base64`)
			}
			return base64.StdEncoding.DecodeString(encoded)
		}
		for key := range v {
			if v[key], err = convert(v[key]); err != nil {
				return nil, err
			}
		}
		if inner, ok := v["packed"]; ok && len(v) == 1 {
			return Encode(inner), nil
		}
		if xy, err := Checked(v["cell"], "a cell", "number number"); err == nil && len(v) == 1 {
			return Cell{xy.Number(0), xy.Number(1)}.Bytes(), nil
		}
	}
	return value, nil
}

func SortedKeys[V any](all map[string]V) []string {
	keys := make([]string, 0, len(all))
	for key := range all {
		keys = append(keys, key)
	}
	sort.Strings(keys)
	return keys
}
