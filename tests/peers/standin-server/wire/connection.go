package wire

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

// Connection carries frames over one connection. Write takes bytes as they are, so that a test can also
// send what no sound server sends.
type Connection interface {
	io.WriteCloser
	// Next reads the next frame. After a fault the connection can go on, after any other error not.
	Next(hasLength func(code byte) bool) (Frame, error)
	// Wrap gives the bytes that bring a message over the connection.
	Wrap(message []byte) []byte
	LocalAddr() net.Addr
}

// streamWire is TCP or KCP: frame follows frame.
type streamWire struct {
	net.Conn
	source *bufio.Reader
	// patience ends a connection that only silence can end, as UDP knows no closing.
	patience time.Duration
}

func NewStreamWire(connection net.Conn, patience time.Duration) *streamWire {
	return &streamWire{connection, bufio.NewReader(connection), patience}
}

func (w *streamWire) Next(hasLength func(byte) bool) (Frame, error) {
	if w.patience > 0 {
		w.SetReadDeadline(time.Now().Add(w.patience))
	}
	return readFrame(w.source, hasLength)
}

func (w *streamWire) Wrap(message []byte) []byte { return message }

// WebWire is a WebSocket: each binary message holds one frame.
type WebWire struct{ *websocket.Conn }

func (w WebWire) Next(hasLength func(byte) bool) (Frame, error) {
	kind, message, err := w.ReadMessage()
	if err != nil {
		return Frame{}, err
	}
	if kind != websocket.BinaryMessage {
		return Frame{}, Fault("a text message")
	}
	source := bufio.NewReader(bytes.NewReader(message))
	f, err := readFrame(source, hasLength)
	var known Fault
	if err != nil && !errors.As(err, &known) {
		err = Fault(err.Error())
	}
	if _, more := source.ReadByte(); err == nil && more == nil {
		err = Fault("bytes after the frame")
	}
	return f, err
}

func (w WebWire) Write(message []byte) (int, error) { return w.UnderlyingConn().Write(message) }

func (w WebWire) Wrap(message []byte) []byte {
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
