package main

import (
	"fmt"
	"io"
	"net"
	"net/http"
	"net/http/httptest"
	"path/filepath"
	"strings"
	"testing"
	"time"

	"github.com/gorilla/websocket"

	"./server"
	"./wire"
)

func always(byte) bool { return true }

// client speaks the client's side of the game server.
type client struct {
	t    *testing.T
	wire wire.WebWire
	id   string // of the session
	got  []wire.Packet
	ack  int
}

func startGame(t *testing.T, file string) (*channels, string) {
	s := newChannels("secret")
	if file != "" {
		if err := s.KeepIn(file); err != nil {
			t.Fatal(err)
		}
	}
	web := httptest.NewServer(server.Accept(s.ServeGame))
	t.Cleanup(web.Close)
	// Connections end later than the test, whose folder is then gone.
	t.Cleanup(func() { s.Do(func() { s.File = "" }) })
	return s, "ws" + strings.TrimPrefix(web.URL, "http")
}

func dial(t *testing.T, url, session string) *client {
	connection, _, err := websocket.DefaultDialer.Dial(url, nil)
	if err != nil {
		t.Fatal(err)
	}
	t.Cleanup(func() { connection.Close() })
	c := &client{t: t, wire: wire.WebWire{connection}}
	if session == "" {
		c.write(wire.Frame{Code: server.GameOpen})
	} else {
		c.write(wire.Frame{Code: server.GameReopen, Body: []byte(session)})
	}
	c.id = string(c.read().Body)
	c.write(wire.Frame{Code: server.GameApplication, Body: wire.Encode([]any{"app", "1", nil})})
	return c
}

func (c *client) write(f wire.Frame) {
	if err := c.wire.WriteMessage(websocket.BinaryMessage, f.Bytes()); err != nil {
		c.t.Fatal(err)
	}
}

func (c *client) read() wire.Frame {
	c.t.Helper()
	c.wire.SetReadDeadline(time.Now().Add(10 * time.Second))
	f, err := c.wire.Next(func(code byte) bool { return code != server.GameClose })
	if err != nil {
		c.t.Fatal(err)
	}
	return f
}

func (c *client) packets(packets ...wire.Packet) {
	c.write(wire.Frame{Code: server.GameNamespace, Body: wire.EncodePackets(packets)})
}

// next gives the next packet that fits; others before it are passed over.
func (c *client) next(kind int, namespace byte) wire.Packet {
	c.t.Helper()
	for {
		for len(c.got) == 0 {
			var err error
			if c.got, err = wire.DecodePackets(c.read().Body); err != nil {
				c.t.Fatal(err)
			}
		}
		p := c.got[0]
		c.got = c.got[1:]
		if p.Kind == kind && string(p.Path) == string(wire.PathOf(namespace)) {
			return p
		}
	}
}

func (c *client) connect(namespace byte, query any) {
	c.t.Helper()
	c.packets(wire.Packet{wire.ConnectPacket, 0, wire.PathOf(namespace), query})
	c.next(wire.ConnectPacket, namespace)
}

// ask sends a request and gives the first slot of the answer.
func (c *client) ask(namespace, event byte, arguments ...any) any {
	c.t.Helper()
	c.ack++
	c.packets(wire.Packet{wire.EventPacket, c.ack, wire.PathOf(namespace), append([]any{event}, arguments...)})
	p := c.next(wire.AckPacket, namespace)
	if p.ID != c.ack {
		c.t.Fatalf("answer %d to request %d", p.ID, c.ack)
	}
	return p.Data.([]any)[0]
}

func (c *client) expect(namespace byte, want ...any) {
	c.t.Helper()
	if got := c.next(wire.EventPacket, namespace).Data; fmt.Sprintf("%v", got) != fmt.Sprintf("%v", want) {
		c.t.Fatalf("pushed %v in place of %v", got, want)
	}
}

func signedIn(t *testing.T, url, name string) *client {
	c := dial(t, url, "")
	c.connect(0, nil)
	if record := c.ask(0, 2, "secret:"+name).(map[any]any); record["userId"] != name {
		t.Fatal(record)
	}
	c.connect(1, nil)
	return c
}

func TestTwoClientsFormATeam(t *testing.T) {
	_, url := startGame(t, "")
	ann, bob := signedIn(t, url, "ann"), signedIn(t, url, "bob")
	name := ann.ask(1, 2, 3).(string)
	ann.connect(3, "/?token="+name)
	if ann.ask(3, 1, "bob") != true {
		t.Fatal("bob was not reached")
	}
	bob.expect(1, 127, "ann", name)
	bob.connect(3, "/?token="+name)
	ann.expect(3, 2, "bob", false, true, "", false)
	bob.expect(3, 2, "ann", false, true, "", true)
	bob.packets(wire.Packet{wire.EventPacket, 0, wire.PathOf(3), []any{0, true, "home"}})
	ann.expect(3, 0, "bob", true, true, "home", false)
	bob.expect(3, 0, "bob", true, true, "home", false)

	bob.packets(wire.Packet{wire.EventPacket, 9, wire.PathOf(3), []any{4, "ann"}})
	if refusal := bob.next(wire.ErrorPacket, 3); refusal.ID != 9 {
		t.Error("the answer to a kick by a mere member is", refusal)
	}
	ann.wire.Close()
	bob.expect(3, 0, "ann", false, false, "", true)
}

func TestRefusals(t *testing.T) {
	_, url := startGame(t, "")
	c := dial(t, url, "")
	c.connect(0, nil)
	c.packets(wire.Packet{wire.EventPacket, 1, wire.PathOf(0), []any{2, "wrong"}},
		wire.Packet{wire.ConnectPacket, 0, wire.PathOf(1), nil})
	if refusal := c.next(wire.ErrorPacket, 0); refusal.ID != 1 {
		t.Error(refusal)
	}
	c.next(wire.ErrorPacket, 1)
}

func TestKilledServerResumes(t *testing.T) {
	file := filepath.Join(t.TempDir(), "state")
	_, url := startGame(t, file)
	before := signedIn(t, url, "ann")
	before.packets(wire.Packet{wire.EventPacket, 0, wire.PathOf(0), []any{15, []any{"sound", "off"}}})
	before.ask(0, 1)

	_, url = startGame(t, file)
	after := dial(t, url, before.id)
	if after.id != before.id {
		t.Fatal("a new session")
	}
	if got := after.ask(0, 14); fmt.Sprint(got) != "[sound off]" {
		t.Error(got)
	}
	if stranger := dial(t, url, "unknown"); stranger.id == "unknown" {
		t.Error("a session made by its client")
	}
}

// Also over a restart, and on its own map only.
func TestTheBestTimeIsKept(t *testing.T) {
	file := filepath.Join(t.TempDir(), "state")
	for _, held := range []struct{ id, seconds, before int64 }{{1, 70, 0}, {1, 60, 70}, {2, 50, 0}, {1, 80, 70}, {1, 90, 80}} {
		s, _ := startGame(t, file)
		s.Do(func() {
			err := s.maps.Tables.Load("../../../content/tables")
			if err == nil {
				err = s.hub.Open()
			}
			if err != nil {
				t.Fatal(err)
			}
			if before := s.hub.RememberTime("ann", held.id, held.seconds); before != held.before {
				t.Errorf("%v: %d", held, before)
			}
		})
	}
}

func TestControl(t *testing.T) {
	s, url := startGame(t, "")
	web := httptest.NewServer(s.control())
	defer web.Close()
	control := func(request, body string) string {
		t.Helper()
		reply, err := http.Post(web.URL+"/control/"+request, "", strings.NewReader(body))
		if err != nil {
			t.Fatal(err)
		}
		defer reply.Body.Close()
		text, err := io.ReadAll(reply.Body)
		if err != nil || reply.StatusCode != http.StatusOK {
			t.Fatal(request, reply.Status, string(text), err)
		}
		return string(text)
	}
	ann, bob := signedIn(t, url, "ann"), signedIn(t, url, "bob")
	control("player?player=ann", `{"Record": {"level": 5}}`)
	if record := ann.ask(0, 2, "secret:ann").(map[any]any); record["level"] != int8(5) || record["nickName"] != "ann" {
		t.Error(record)
	}
	control("drop?player=ann&count=1", "")
	control("push?player=ann&namespace=1&event=126", `["lost", 1]`)
	control("push?player=ann&namespace=1&event=126", `["token", 4]`)
	ann.expect(1, 126, "token", 4)

	control("deny?player=ann&namespace=120&code=connect&count=1", "")
	control("slow?player=ann&namespace=120&code=connect&ms=1&skip=1", "")
	ann.packets(wire.Packet{wire.ConnectPacket, 0, wire.PathOf(120), nil})
	ann.next(wire.ErrorPacket, 120)
	ann.connect(120, nil)

	control("slow?player=ann&namespace=120&ms=20&count=1", "")
	for id := 1; id <= 3; id++ {
		ann.packets(wire.Packet{wire.EventPacket, id, wire.PathOf(120), []any{0, id}})
	}
	for id := 1; id <= 3; id++ {
		if answer := ann.next(wire.AckPacket, 120); answer.ID != id {
			t.Error("a request has overtaken another:", answer.ID)
		}
	}

	ann.write(wire.Frame{Code: server.GameNamespace, Body: []byte("?")})
	if log := control("log?kind=fault&wait=10000", ""); !strings.Contains(log, `"player":"ann"`) {
		t.Error(log)
	}
	control("cut?player=bob&how=middle", "")
	if _, err := bob.wire.Next(always); !websocket.IsCloseError(err, websocket.CloseAbnormalClosure) {
		t.Error(err)
	}
	control("flood?player=ann&size=200&count=1000&namespace=1&event=9", "")
	for i := 0; i < 1000; i++ {
		if f := ann.read(); len(f.Bytes()) != 200 {
			t.Fatal(len(f.Bytes()))
		}
	}
}

// The center names its TCP port, and the session goes on there.
func TestCenterMovesToTCP(t *testing.T) {
	s, _ := startGame(t, "")
	listener, err := net.Listen("tcp", "127.0.0.1:0")
	if err != nil {
		t.Fatal(err)
	}
	defer listener.Close()
	go func() {
		if c, err := listener.Accept(); err == nil {
			s.ServeCenter("tcp", wire.NewStreamWire(c, 0))
		}
	}()
	s.Ports = map[string]int{"tcp": listener.Addr().(*net.TCPAddr).Port}
	web := httptest.NewServer(http.HandlerFunc(server.Accept(func(w wire.Connection) { s.ServeCenter("websocket", w) })))
	defer web.Close()
	connection, _, err := websocket.DefaultDialer.Dial("ws"+strings.TrimPrefix(web.URL, "http"), nil)
	if err != nil {
		t.Fatal(err)
	}
	c := &client{t: t, wire: wire.WebWire{connection}}
	c.write(wire.Frame{Code: server.CenterOpen})
	id := c.read().Body
	c.write(wire.Frame{Code: server.CenterAuth, Body: []byte("\x07wrong")})
	if f := c.read(); f.Code != server.CenterAuthError || f.Body[0] != 7 {
		t.Error(f)
	}
	c.write(wire.Frame{Code: server.CenterAuth, Body: []byte("\x07secret")})
	if f := c.read(); f.Code != server.CenterAuth || string(f.Body) != "\x07" {
		t.Error(f)
	}
	c.write(wire.Frame{Code: server.CenterProtocol, Body: []byte("tcp")})
	if got := string(c.read().Body); got != "tcp://"+listener.Addr().String() {
		t.Fatal(got)
	}

	stream, err := net.Dial("tcp", listener.Addr().String())
	if err != nil {
		t.Fatal(err)
	}
	defer stream.Close()
	tcp := wire.NewStreamWire(stream, 0)
	for _, f := range []wire.Frame{{Code: server.CenterReopen, Body: id}, {Code: server.CenterPing}, {Code: 7*16 + 5, Body: []byte("hi")}} {
		tcp.Write(f.Bytes())
	}
	for _, want := range []string{"1 " + string(id), "4 ", "117 hi"} {
		f, err := tcp.Next(func(code byte) bool { return code != server.CenterClose && code != server.CenterPong })
		if got := fmt.Sprintf("%d %s", f.Code, f.Body); err != nil || got != want {
			t.Errorf("%q in place of %q, %v", got, want, err)
		}
	}
}
