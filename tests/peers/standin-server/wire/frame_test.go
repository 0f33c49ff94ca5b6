package wire

import (
	"bufio"
	"bytes"
	"errors"
	"testing"
)

func always(byte) bool { return true }

func TestFrameHeads(t *testing.T) {
	cases := []struct {
		code byte
		size int
		head []byte
	}{
		{0, 0, []byte{0}},
		{3, 0, []byte{6}},
		{48, 1, []byte{0x60, 1}},
		{3, 127, []byte{6, 0x7f}},
		{3, 128, []byte{6, 0x80, 0x01}},
		{3, 300, []byte{6, 0xac, 0x02}},
		{3, 16383, []byte{6, 0xff, 0x7f}},
		{3, 16384, []byte{6, 0x80, 0x80, 0x01}},
		{127, 1 << 21, []byte{254, 0x80, 0x80, 0x80, 0x01}},
	}
	for _, c := range cases {
		sent := Frame{Code: c.code, Body: make([]byte, c.size)}.Bytes()
		if len(sent) != len(c.head)+c.size || !bytes.HasPrefix(sent, c.head) {
			t.Fatalf("code %d with %d bytes begins with % x", c.code, c.size, sent[:len(c.head)])
		}
		got, err := readFrame(bufio.NewReader(bytes.NewReader(sent)), func(byte) bool { return c.size > 0 })
		if err != nil || got.Code != c.code || len(got.Body) != c.size {
			t.Errorf("code %d with %d bytes is read as %d with %d, %v", c.code, c.size, got.Code, len(got.Body), err)
		}
	}
}

func TestPackedFrame(t *testing.T) {
	body := bytes.Repeat([]byte("six borders "), 20000)
	sent := Frame{Code: 37, Pack: true, Body: body}.Bytes()
	if sent[0] != 37<<1|1 || len(sent) > len(body)/4 {
		t.Fatalf("% x..., %d bytes", sent[:1], len(sent))
	}
	got, err := readFrame(bufio.NewReader(bytes.NewReader(sent)), always)
	if err != nil || got.Code != 37 || !bytes.Equal(got.Body, body) {
		t.Error(got.Code, len(got.Body), err)
	}
}

// After a fault the next frame is found; after any other error it is not.
func TestBrokenFrames(t *testing.T) {
	cases := []struct {
		name   string
		sent   []byte
		goesOn bool
	}{
		{"empty body", []byte{6, 0}, true},
		{"not packed at all", []byte{7, 3, 1, 2, 3}, true},
		{"no length", []byte{6}, false},
		{"cut in the length", []byte{6, 0x80}, false},
		{"five length bytes", []byte{6, 0xff, 0xff, 0xff, 0xff, 1}, false},
		{"cut in the body", []byte{6, 200, 1, 1, 2, 3}, false},
	}
	for _, c := range cases {
		_, err := readFrame(bufio.NewReader(bytes.NewReader(c.sent)), always)
		var known Fault
		if err == nil || errors.As(err, &known) != c.goesOn {
			t.Errorf("%s: %v", c.name, err)
		}
	}
}

func TestPacketBytes(t *testing.T) {
	packets := []Packet{{EventPacket, 5, PathOf(3), []any{byte(0), true, "home"}}, {ConnectPacket, 0, PathOf(0), nil}}
	want := []byte("\x92" + "\x94\x02\x05\xc4\x01\x03\x93\x00\xc3\xa4home" + "\x94\x00\x00\xc4\x00\xc0")
	if sent := EncodePackets(packets); !bytes.Equal(sent, want) {
		t.Fatalf("% x", sent)
	}
	got, err := DecodePackets(want)
	if err != nil || len(got) != 2 || got[0].ID != 5 || got[0].Path[0] != 3 || got[0].Data.([]any)[2] != "home" {
		t.Error(got, err)
	}
}
