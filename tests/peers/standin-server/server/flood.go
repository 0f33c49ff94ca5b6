package server

import (
	"net/http"
	"time"

	"github.com/gorilla/websocket"

	"../wire"
)

// floodFrame makes an event frame of as many bytes as asked for, as near as its lengths allow.
func floodFrame(server string, size int, number, event byte) wire.Frame {
	build := func(padding int) wire.Frame {
		if server == "center" {
			return wire.Frame{Code: number*16 + event, Body: wire.Encode([]any{make([]byte, padding)})}
		}
		data := []any{event, make([]byte, padding)}
		return wire.Frame{Code: GameNamespace, Body: wire.EncodePackets([]wire.Packet{{wire.EventPacket, 0, wire.PathOf(number), data}})}
	}
	for padding := size; padding > 0; padding-- {
		if f := build(padding); len(f.Bytes()) <= size {
			return f
		}
	}
	return build(0)
}

// flood writes a frame again and again, many at a time, as fast as the client reads.
func flood(w wire.Connection, f wire.Frame, count int) error {
	const batch = 64 << 10
	one := w.Wrap(f.Bytes())
	many := []byte{}
	for len(many) < batch {
		many = append(many, one...)
	}
	for count > 0 {
		if rest := count * len(one); rest < len(many) {
			many = many[:rest]
		}
		if _, err := w.Write(many); err != nil {
			return err
		}
		count -= len(many) / len(one)
	}
	return nil
}

// BareFlood floods a WebSocket that spoke no word, for the reference of a benchmark. It closes when the
// client has read all.
func (s *Server) BareFlood(w http.ResponseWriter, r *http.Request) {
	q := Query{Values: r.URL.Query()}
	f := floodFrame("game", q.Number("size", 200), byte(q.Number("namespace", ProbeNamespace)), byte(q.Number("event", 0)))
	count := q.Number("count", 1)
	if q.Err != nil {
		http.Error(w, q.Err.Error(), http.StatusBadRequest)
		return
	}
	connection, err := upgrader.Upgrade(w, r, nil)
	if err != nil {
		return
	}
	defer connection.Close()
	if flood(wire.WebWire{connection}, f, count) == nil {
		connection.WriteControl(websocket.CloseMessage, nil, time.Now().Add(time.Second))
		connection.ReadMessage()
	}
}
