package main

import (
	"bufio"
	"bytes"
	"errors"
	"fmt"
	"io"

	"github.com/golang/snappy"
)

// frame is what both servers and their clients exchange on every transport: a code of seven bits
// and a body, which may travel packed.
type frame struct {
	code byte
	pack bool
	body []byte
}

// fault is a frame that can't be understood while the next one can still be found.
type fault string

func (f fault) Error() string { return string(f) }

const largestBody = 1<<28 - 1

// bytes gives the frame as it travels: code and packing in one byte, then the length in groups of
// seven bits, lowest first. A frame without a body has no length.
func (f frame) bytes() []byte {
	if len(f.body) == 0 {
		return []byte{f.code << 1}
	}
	head, body := f.code<<1, f.body
	if f.pack {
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
func readFrame(source *bufio.Reader, hasLength func(code byte) bool) (frame, error) {
	head, err := source.ReadByte()
	if err != nil {
		return frame{}, err
	}
	f := frame{code: head >> 1, pack: head&1 == 1}
	if !hasLength(f.code) {
		return f, nil
	}
	length, err := readLength(source)
	if err != nil {
		return f, err
	}
	// The buffer grows as the bytes arrive: the length is only a claim.
	var body bytes.Buffer
	if _, err := io.CopyN(&body, source, int64(length)); err != nil {
		return f, fmt.Errorf("frame %d is cut short: %w", f.code, io.ErrUnexpectedEOF)
	}
	if length == 0 {
		return f, fault(fmt.Sprintf("frame %d has an empty body, which is sent without a length", f.code))
	}
	f.body = body.Bytes()
	if f.pack {
		f.body, err = unpack(f.body)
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
	body, err := io.ReadAll(io.LimitReader(snappy.NewReader(bytes.NewReader(packed)), largestBody+1))
	if err != nil {
		return nil, fault(err.Error())
	}
	if len(body) > largestBody {
		return nil, fault("the body unpacks to more than a frame holds")
	}
	return body, nil
}
