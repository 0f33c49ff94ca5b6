// Package wire reads and writes what travels between the servers and their clients: frames, packets, MessagePack
// values and the arguments of requests.
package wire

import (
	"bufio"
	"bytes"
	"errors"
	"fmt"
	"io"

	"github.com/golang/snappy"
)

// Frame is what both servers and their clients exchange on every transport: a code of seven bits
// and a body, which may travel packed.
type Frame struct {
	Code byte
	Pack bool
	Body []byte
}

// Fault is a frame that can't be understood while the next one can still be found.
type Fault string

func (f Fault) Error() string { return string(f) }

const LargestBody = 1<<28 - 1

// Bytes gives the frame as it travels: code and packing in one byte, then the length in groups of
// seven bits, lowest first. A frame without a body has no length.
func (f Frame) Bytes() []byte {
	if len(f.Body) == 0 {
		return []byte{f.Code << 1}
	}
	head, body := f.Code<<1, f.Body
	if f.Pack {
		var packed bytes.Buffer
		writer := snappy.NewBufferedWriter(&packed)
		writer.Write(body)
		writer.Close()
		head, body = head|1, packed.Bytes()
	}
	all := append(make([]byte, 0, len(body)+5), head)
	length := len(body)
	for ; length > 0x7f; length >>= 7 {
		all = append(all, byte(length)|0x80)
	}
	return append(append(all, byte(length)), body...)
}

// readFrame reads the next frame of a stream. Which codes come without a length is agreed on beforehand.
func readFrame(source *bufio.Reader, hasLength func(code byte) bool) (Frame, error) {
	head, err := source.ReadByte()
	if err != nil {
		return Frame{}, err
	}
	f := Frame{Code: head >> 1, Pack: head&1 == 1}
	if !hasLength(f.Code) {
		return f, nil
	}
	length, err := readLength(source)
	if err != nil {
		return f, err
	}
	// The buffer grows as the bytes arrive: the length is only a claim.
	var body bytes.Buffer
	if _, err := io.CopyN(&body, source, int64(length)); err != nil {
		return f, fmt.Errorf("frame %d is cut short: %w", f.Code, io.ErrUnexpectedEOF)
	}
	if length == 0 {
		return f, Fault(fmt.Sprintf("frame %d has an empty body, which is sent without a length", f.Code))
	}
	f.Body = body.Bytes()
	if f.Pack {
		f.Body, err = unpack(f.Body)
	}
	return f, err
}

func readLength(source io.ByteReader) (int, error) {
	length := 0
	for shift := 0; shift < 28; shift += 7 {
		group, err := source.ReadByte()
		if err != nil {
			return 0, io.ErrUnexpectedEOF
		}
		length |= int(group&0x7f) << shift
		if group&0x80 == 0 {
			return length, nil
		}
	}
	return 0, errors.New("a length of more than four bytes")
}

func unpack(packed []byte) ([]byte, error) {
	body, err := io.ReadAll(io.LimitReader(snappy.NewReader(bytes.NewReader(packed)), LargestBody+1))
	if err != nil {
		return nil, Fault(err.Error())
	}
	if len(body) > LargestBody {
		return nil, Fault("the body unpacks to more than a frame holds")
	}
	return body, nil
}
