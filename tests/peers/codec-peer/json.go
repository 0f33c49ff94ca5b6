package main

import (
	"bytes"
	"encoding/json"
	"errors"
	"fmt"
	"io"
	"strings"
)

// rewriteJSON keeps numbers as they are written and members in their order, equal names included.
func rewriteJSON(input []byte) ([]byte, error) {
	decoder := json.NewDecoder(bytes.NewReader(input))
	decoder.UseNumber()
	var output bytes.Buffer
	if err := rewriteValue(decoder, &output); err != nil {
		return nil, err
	}
	if _, err := decoder.Token(); err != io.EOF {
		return nil, errors.New("text after the value")
	}
	return output.Bytes(), nil
}

func rewriteValue(decoder *json.Decoder, output *bytes.Buffer) error {
	token, err := decoder.Token()
	if err != nil {
		return err
	}
	switch value := token.(type) {
	case json.Delim:
		return rewriteList(decoder, output, value)
	case string:
		output.WriteString(quoteJSON(value))
	case nil:
		output.WriteString("null")
	default:
		fmt.Fprint(output, value)
	}
	return nil
}

func rewriteList(decoder *json.Decoder, output *bytes.Buffer, opening json.Delim) error {
	output.WriteString(opening.String())
	for first := true; decoder.More(); first = false {
		if !first {
			output.WriteByte(',')
		}
		if opening == '{' {
			if err := rewriteValue(decoder, output); err != nil {
				return err
			}
			output.WriteByte(':')
		}
		if err := rewriteValue(decoder, output); err != nil {
			return err
		}
	}
	closing, err := decoder.Token()
	if err != nil {
		return err
	}
	fmt.Fprint(output, closing)
	return nil
}

var escapes = strings.NewReplacer(`"`, `\"`, `\`, `\\`, "\b", `\b`, "\f", `\f`, "\n", `\n`, "\r", `\r`, "\t", `\t`)

func quoteJSON(value string) string {
	var text strings.Builder
	for _, c := range escapes.Replace(value) {
		if c < ' ' {
			fmt.Fprintf(&text, `\u%04x`, c)
		} else {
			text.WriteRune(c)
		}
	}
	return `"` + text.String() + `"`
}
