package main

import (
	"net/http"
	"time"

	"github.com/gorilla/websocket"
)

// floodFrame makes an event frame of as many bytes as asked for, as near as its lengths allow.
func floodFrame(server string, size int, number, event byte) frame {
	build := func(padding int) frame {
		if server == "center" {
			return frame{code: number*16 + event, body: encode([]any{make([]byte, padding)})}
		}
		data := []any{event, make([]byte, padding)}
		return frame{code: gameNamespace, body: encodePackets([]packet{{eventPacket, 0, pathOf(number), data}})}
	}
	for padding := size; padding > 0; padding-- {
		if f := build(padding); len(f.bytes()) <= size {
			return f
		}
	}
	return build(0)
}

// flood writes a frame again and again, many at a time, as fast as the client reads.
func flood(w wire, f frame, count int) error {
	const batch = 64 << 10
	one := w.wrap(f.bytes())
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

// bareFlood floods a WebSocket that spoke no word, for the reference of a benchmark. It closes when the
// client has read all.
func (s *server) bareFlood(w http.ResponseWriter, r *http.Request) {
	q := query{Values: r.URL.Query()}
	f := floodFrame("game", q.number("size", 200), byte(q.number("namespace", probeNamespace)), byte(q.number("event", 0)))
	count := q.number("count", 1)
	if q.err != nil {
		http.Error(w, q.err.Error(), http.StatusBadRequest)
		return
	}
	connection, err := upgrader.Upgrade(w, r, nil)
	if err != nil {
		return
	}
	defer connection.Close()
	if flood(webWire{connection}, f, count) == nil {
		connection.WriteControl(websocket.CloseMessage, nil, time.Now().Add(time.Second))
		connection.ReadMessage()
	}
}
