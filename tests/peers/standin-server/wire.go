package main

import (
	"bufio"
	"bytes"
	"encoding/binary"
	"errors"
	"io"
	"net"
	"time"

	"github.com/gorilla/websocket"
)

// wire carries frames over one connection. Write takes bytes as they are, so that a test can also
// send what no sound server sends.
type wire interface {
	io.WriteCloser
	// next reads the next frame. After a fault the connection can go on, after any other error not.
	next(hasLength func(code byte) bool) (frame, error)
	// wrap gives the bytes that bring a message over the connection.
	wrap(message []byte) []byte
	LocalAddr() net.Addr
}

// streamWire is TCP or KCP: frame follows frame.
type streamWire struct {
	net.Conn
	source *bufio.Reader
	// patience ends a connection that only silence can end, as UDP knows no closing.
	patience time.Duration
}

func newStreamWire(connection net.Conn, patience time.Duration) *streamWire {
	return &streamWire{connection, bufio.NewReader(connection), patience}
}

func (w *streamWire) next(hasLength func(byte) bool) (frame, error) {
	if w.patience > 0 {
		w.SetReadDeadline(time.Now().Add(w.patience))
	}
	return readFrame(w.source, hasLength)
}

func (w *streamWire) wrap(message []byte) []byte { return message }

// webWire is a WebSocket: each binary message holds one frame.
type webWire struct{ *websocket.Conn }

func (w webWire) next(hasLength func(byte) bool) (frame, error) {
	kind, message, err := w.ReadMessage()
	if err != nil {
		return frame{}, err
	}
	if kind != websocket.BinaryMessage {
		return frame{}, fault("a text message")
	}
	source := bufio.NewReader(bytes.NewReader(message))
	f, err := readFrame(source, hasLength)
	var known fault
	if err != nil && !errors.As(err, &known) {
		err = fault(err.Error())
	}
	if _, more := source.ReadByte(); err == nil && more == nil {
		err = fault("bytes after the frame")
	}
	return f, err
}

func (w webWire) Write(message []byte) (int, error) { return w.UnderlyingConn().Write(message) }

func (w webWire) wrap(message []byte) []byte {
	const wholeBinary = 0x82
	head := []byte{wholeBinary, byte(len(message))}
	switch {
	case len(message) > 0xffff:
		head[1] = 127
		head = binary.BigEndian.AppendUint64(head, uint64(len(message)))
	case len(message) > 125:
		head[1] = 126
		head = binary.BigEndian.AppendUint16(head, uint16(len(message)))
	}
	return append(head, message...)
}
