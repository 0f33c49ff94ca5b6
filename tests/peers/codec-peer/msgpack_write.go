package main

import (
	"bytes"
	"encoding/hex"
	"fmt"
	"math"
	"strconv"
	"strings"

	"github.com/vmihailenco/msgpack/v5"
)

// textReader walks through the text form; what is read is cut off its front.
type textReader struct {
	rest    string
	encoder *msgpack.Encoder
}

func writeMessagePack(input []byte) ([]byte, error) {
	var output bytes.Buffer
	reader := textReader{string(input), msgpack.NewEncoder(&output)}
	if err := reader.value(); err != nil {
		return nil, err
	}
	if reader.rest != "" {
		return nil, fmt.Errorf("text after the value: %q", reader.rest)
	}
	return output.Bytes(), nil
}

func (r *textReader) value() error {
	if r.rest == "" {
		return fmt.Errorf("a value is missing")
	}
	switch r.rest[0] {
	case '[':
		return r.list(']', (*msgpack.Encoder).EncodeArrayLen, r.value)
	case '{':
		return r.list('}', (*msgpack.Encoder).EncodeMapLen, r.pair)
	case '"':
		return r.text()
	case '<':
		digits, rest, _ := strings.Cut(r.rest[1:], ">")
		r.rest = rest
		value, err := hex.DecodeString(digits)
		if err != nil {
			return err
		}
		return r.encoder.EncodeBytes(value)
	}
	return r.word()
}

func (r *textReader) word() error {
	start := 0
	if strings.HasPrefix(r.rest, "f32:") || strings.HasPrefix(r.rest, "f64:") {
		start = 4
	}
	end := start + strings.IndexAny(r.rest[start:]+",", ",:]}")
	word := r.rest[:end]
	r.rest = r.rest[end:]
	switch {
	case word == "nil":
		return r.encoder.EncodeNil()
	case word == "true", word == "false":
		return r.encoder.EncodeBool(word == "true")
	case strings.HasPrefix(word, "f32:"):
		bits, err := strconv.ParseUint(word[4:], 16, 32)
		if err != nil {
			return err
		}
		return r.encoder.EncodeFloat32(math.Float32frombits(uint32(bits)))
	case strings.HasPrefix(word, "f64:"):
		bits, err := strconv.ParseUint(word[4:], 16, 64)
		if err != nil {
			return err
		}
		return r.encoder.EncodeFloat64(math.Float64frombits(bits))
	case strings.HasPrefix(word, "-"):
		number, err := strconv.ParseInt(word, 10, 64)
		if err != nil {
			return err
		}
		return r.encoder.EncodeInt(number)
	}
	number, err := strconv.ParseUint(word, 10, 64)
	if err != nil {
		return err
	}
	return r.encoder.EncodeUint(number)
}

func (r *textReader) text() error {
	end := strings.IndexByte(r.rest[1:], '"')
	if end < 0 {
		return fmt.Errorf("a text has no end")
	}
	value, err := strconv.Unquote(r.rest[:end+2])
	if err != nil {
		return err
	}
	r.rest = r.rest[end+2:]
	return r.encoder.EncodeString(value)
}

// list counts the elements first, since the wire has the count in front of them.
func (r *textReader) list(end byte, header func(*msgpack.Encoder, int) error, element func() error) error {
	var body bytes.Buffer
	outer := r.encoder
	r.encoder = msgpack.NewEncoder(&body)
	r.rest = r.rest[1:]
	count := 0
	for ; !strings.HasPrefix(r.rest, string(end)); count++ {
		if count > 0 {
			if !strings.HasPrefix(r.rest, ",") {
				return fmt.Errorf("',' or '%c' is missing before %q", end, r.rest)
			}
			r.rest = r.rest[1:]
		}
		if err := element(); err != nil {
			return err
		}
	}
	r.rest = r.rest[1:]
	r.encoder = outer
	if err := header(outer, count); err != nil {
		return err
	}
	_, err := outer.Writer().Write(body.Bytes())
	return err
}

func (r *textReader) pair() error {
	if err := r.value(); err != nil {
		return err
	}
	if !strings.HasPrefix(r.rest, ":") {
		return fmt.Errorf("':' is missing before %q", r.rest)
	}
	r.rest = r.rest[1:]
	return r.value()
}
