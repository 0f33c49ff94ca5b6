package server

import (
	"log"
	"net"
	"net/http"

	"github.com/gorilla/websocket"

	"../wire"
)

var upgrader = websocket.Upgrader{}

func Accept(serve func(wire.Connection)) http.HandlerFunc {
	return func(w http.ResponseWriter, r *http.Request) {
		connection, err := upgrader.Upgrade(w, r, nil)
		if err != nil {
			return
		}
		connection.SetReadLimit(wire.LargestBody + 5)
		serve(wire.WebWire{connection})
	}
}

func AcceptStreams(accept func() (net.Conn, error), serve func(net.Conn)) {
	for {
		connection, err := accept()
		if err != nil {
			log.Fatal(err)
		}
		go serve(connection)
	}
}
