package main

import (
	"bytes"
	"errors"
	"fmt"
	"math"
	"strings"

	"github.com/vmihailenco/msgpack/v5"
	"github.com/vmihailenco/msgpack/v5/msgpcode"
)

func readMessagePack(input []byte) ([]byte, error) {
	source := bytes.NewReader(input)
	var text strings.Builder
	if err := readValue(msgpack.NewDecoder(source), &text); err != nil {
		return nil, err
	}
	if source.Len() > 0 {
		return nil, errors.New("bytes after the value")
	}
	return []byte(text.String()), nil
}

func readValue(decoder *msgpack.Decoder, text *strings.Builder) error {
	code, err := decoder.PeekCode()
	if err != nil {
		return err
	}
	switch {
	case msgpcode.IsFixedArray(code), code == msgpcode.Array16, code == msgpcode.Array32:
		return readList(decoder, text, "[]", decoder.DecodeArrayLen, readValue)
	case msgpcode.IsFixedMap(code), code == msgpcode.Map16, code == msgpcode.Map32:
		return readList(decoder, text, "{}", decoder.DecodeMapLen, readPair)
	}
	value, err := decoder.DecodeInterface()
	if err != nil {
		return err
	}
	switch v := value.(type) {
	case nil:
		text.WriteString("nil")
	case float32:
		fmt.Fprintf(text, "f32:%08x", math.Float32bits(v))
	case float64:
		fmt.Fprintf(text, "f64:%016x", math.Float64bits(v))
	case string:
		text.WriteString(quote(v))
	case []byte:
		fmt.Fprintf(text, "<%x>", v)
	case bool, int8, int16, int32, int64, uint8, uint16, uint32, uint64:
		fmt.Fprint(text, v)
	default:
		return fmt.Errorf("unexpected kind %T", v)
	}
	return nil
}

func readList(decoder *msgpack.Decoder, text *strings.Builder, brackets string, length func() (int, error),
	element func(*msgpack.Decoder, *strings.Builder) error) error {
	count, err := length()
	if err != nil {
		return err
	}
	text.WriteByte(brackets[0])
	for i := 0; i < count; i++ {
		if i > 0 {
			text.WriteByte(',')
		}
		if err := element(decoder, text); err != nil {
			return err
		}
	}
	text.WriteByte(brackets[1])
	return nil
}

func readPair(decoder *msgpack.Decoder, text *strings.Builder) error {
	if err := readValue(decoder, text); err != nil {
		return err
	}
	text.WriteByte(':')
	return readValue(decoder, text)
}

func quote(value string) string {
	var text strings.Builder
	text.WriteByte('"')
	for i := 0; i < len(value); i++ {
		if c := value[i]; c < ' ' || c > '~' || c == '"' || c == '\\' {
			fmt.Fprintf(&text, `\x%02x`, c)
		} else {
			text.WriteByte(c)
		}
	}
	text.WriteByte('"')
	return text.String()
}
