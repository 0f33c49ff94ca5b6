// socket-peer answers WebSocket, TCP and KCP connections on free local ports. It prints the ports as
// one line of JSON ("websocket", "websocketTls", "tcp", "kcp") and ends when its standard input closes.
//
// TCP and KCP send back each byte they get; the borders of KCP messages may move. The conversation id
// of KCP is the client's. A WebSocket behaves as the path of its URL says:
//
//	/echo       sends back each message
//	/fragments  sends it back in fragments of 5 bytes, a ping between the first two
//	/bye        closes in good order after the first message
//	/cut        ends the connection within its answer to the first message
//	/wrong      answers the first message with a frame of a kind that does not exist
//	/huge       answers the first message with the head of a frame of 2^62 bytes
//	/silent     opens and never sends anything
//	/never      takes the connection and never opens the WebSocket
//	/redirect   sends the client on to /echo
//
// --certificate FILE writes the certificate of the TLS port there; no one else trusts it.
package main

import (
	"flag"
	"io"
	"net"
	"net/http"
	"time"

	"github.com/gorilla/websocket"

	"../peer"
)

const fragment = 5

var upgrader = websocket.Upgrader{WriteBufferSize: fragment}

// The answers that no sound server gives, byte by byte.
var broken = map[string][]byte{
	"/cut":   {0x82, 100, 1, 2, 3},
	"/wrong": {0x83, 1, 0},
	"/huge":  {0x82, 127, 0x40, 0, 0, 0, 0, 0, 0, 0},
}

func main() {
	certificate := flag.String("certificate", "", "`file` to write the certificate of the TLS port to")
	flag.Parse()

	web := peer.Listen("127.0.0.1:0")
	webTLS := peer.ListenTLS(*certificate)
	tcp := peer.Listen("127.0.0.1:0")
	kcp := peer.ListenKcp("127.0.0.1:0")
	go http.Serve(web, http.HandlerFunc(serve))
	go http.Serve(webTLS, http.HandlerFunc(serve))
	go echoAll(tcp.Accept)
	go echoAll(kcp.Accept)

	peer.Announce(map[string]any{
		"websocket":    peer.Port(web.Addr()),
		"websocketTls": peer.Port(webTLS.Addr()),
		"tcp":          peer.Port(tcp.Addr()),
		"kcp":          peer.Port(kcp.Addr()),
	})
	peer.WaitForInputEnd()
}

func echoAll(accept func() (net.Conn, error)) {
	for {
		connection, err := accept()
		if err != nil {
			return
		}
		go func() {
			defer connection.Close()
			// Hides the connection's own copying, which would wait for a full buffer.
			io.Copy(struct{ io.Writer }{connection}, struct{ io.Reader }{connection})
		}()
	}
}

func serve(w http.ResponseWriter, r *http.Request) {
	switch r.URL.Path {
	case "/never":
		<-r.Context().Done()
		return
	case "/redirect":
		http.Redirect(w, r, "/echo", http.StatusFound)
		return
	}
	connection, err := upgrader.Upgrade(w, r, nil)
	if err != nil {
		return
	}
	defer connection.Close()
	for {
		kind, message, err := connection.ReadMessage()
		if err != nil || !answer(connection, r.URL.Path, kind, message) {
			return
		}
	}
}

// answer tells whether the connection goes on.
func answer(connection *websocket.Conn, path string, kind int, message []byte) bool {
	switch path {
	case "/echo":
		return connection.WriteMessage(kind, message) == nil
	case "/fragments":
		return sendFragments(connection, kind, message) == nil
	case "/bye":
		text := websocket.FormatCloseMessage(websocket.CloseNormalClosure, "bye")
		connection.WriteControl(websocket.CloseMessage, text, time.Now().Add(time.Second))
		connection.ReadMessage()
		return false
	case "/silent":
		return true
	}
	_, err := connection.UnderlyingConn().Write(broken[path])
	return err == nil && path != "/cut" && broken[path] != nil
}

func sendFragments(connection *websocket.Conn, kind int, message []byte) error {
	writer, err := connection.NextWriter(kind)
	if err != nil {
		return err
	}
	for at := 0; at < len(message); at += fragment {
		end := at + fragment
		if end > len(message) {
			end = len(message)
		}
		if _, err := writer.Write(message[at:end]); err != nil {
			return err
		}
		// The writer holds one fragment back, so the first is out after the second was written.
		if at == fragment {
			if err := connection.WriteControl(websocket.PingMessage, nil, time.Now().Add(time.Second)); err != nil {
				return err
			}
		}
	}
	return writer.Close()
}
