// codec-peer is a second implementation of the open formats that the program reads and writes.
//
// It reads requests from standard input, one a line: an operation, a blank and the input in base64.
// It answers each with one line: "ok" or "error", a blank and the output or the reason in base64.
//
//	msgpack-read   MessagePack to the text form below
//	msgpack-write  the text form to MessagePack, everything in its shortest form
//	json           JSON to the same JSON without blanks, with the fewest escapes, members in their order
//	snappy-pack    bytes to a Snappy framing-format stream
//	snappy-unpack  a Snappy framing-format stream to its bytes
//
// The text form of MessagePack keeps every difference that the wire shows:
//
//	nil true false   -5   f32:3fc00000   f64:3ff8000000000000   (floats by their bits)
//	"text"           each byte outside blank to ~, and each " and \, is written \xNN
//	<00ff>           bytes in hexadecimal
//	[1,2]            an array
//	{1:2,"a":nil}    a map in the order of the wire
package main

import (
	"bufio"
	"bytes"
	"encoding/base64"
	"fmt"
	"io"
	"os"
	"strings"

	"github.com/golang/snappy"
)

var operations = map[string]func([]byte) ([]byte, error){
	"msgpack-read":  readMessagePack,
	"msgpack-write": writeMessagePack,
	"json":          rewriteJSON,
	"snappy-pack":   pack,
	"snappy-unpack": unpack,
}

func main() {
	input := bufio.NewReader(os.Stdin)
	for {
		line, err := input.ReadString('\n')
		if err != nil {
			return
		}
		word := "ok"
		output, err := answer(strings.TrimSuffix(line, "\n"))
		if err != nil {
			word, output = "error", []byte(err.Error())
		}
		fmt.Println(word, base64.StdEncoding.EncodeToString(output))
	}
}

func answer(line string) ([]byte, error) {
	name, text, _ := strings.Cut(line, " ")
	operation := operations[name]
	if operation == nil {
		return nil, fmt.Errorf("unknown operation %q", name)
	}
	input, err := base64.StdEncoding.DecodeString(text)
	if err != nil {
		return nil, err
	}
	return operation(input)
}

func pack(input []byte) ([]byte, error) {
	var output bytes.Buffer
	writer := snappy.NewBufferedWriter(&output)
	if _, err := writer.Write(input); err != nil {
		return nil, err
	}
	err := writer.Close()
	return output.Bytes(), err
}

func unpack(input []byte) ([]byte, error) {
	return io.ReadAll(snappy.NewReader(bytes.NewReader(input)))
}
