// Package peer holds what the programs beside it share: how they tell their ports, how they end,
// and the settings of reliable UDP.
package peer

import (
	"encoding/json"
	"io"
	"log"
	"net"
	"os"

	"github.com/xtaci/kcp-go"
)

// Announce prints one line of JSON, which is how the program that started this one learns its ports.
func Announce(facts map[string]any) {
	if err := json.NewEncoder(os.Stdout).Encode(facts); err != nil {
		log.Fatal(err)
	}
}

// WaitForInputEnd returns when standard input closes: the program that started this one has ended.
func WaitForInputEnd() {
	io.Copy(io.Discard, os.Stdin)
}

// Listen opens a TCP listener or ends the program.
func Listen(address string) net.Listener {
	listener, err := net.Listen("tcp", address)
	if err != nil {
		log.Fatal(err)
	}
	return listener
}

// Port is the number behind the colon of a listener's address.
func Port(address net.Addr) int {
	switch a := address.(type) {
	case *net.TCPAddr:
		return a.Port
	case *net.UDPAddr:
		return a.Port
	}
	return 0
}

// KcpListener accepts connections of KCP over plain UDP, without encryption or forward correction.
type KcpListener struct{ *kcp.Listener }

// ListenKcp opens a KCP listener or ends the program.
func ListenKcp(address string) KcpListener {
	listener, err := kcp.ListenWithOptions(address, nil, 0, 0)
	if err != nil {
		log.Fatal(err)
	}
	return KcpListener{listener}
}

// Accept gives the next connection, set up as the clients are. Its conversation id is the client's.
func (l KcpListener) Accept() (net.Conn, error) {
	session, err := l.AcceptKCP()
	if err != nil {
		return nil, err
	}
	session.SetNoDelay(1, 10, 2, 1)
	session.SetWindowSize(128, 128)
	session.SetACKNoDelay(true)
	session.SetWriteDelay(false)
	return session, nil
}
