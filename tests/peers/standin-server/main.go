// standin-server stands in for the game server and the center server, which can't be had, so that the
// client can be tried. It is no game server: it keeps accounts, lobbies and teams in memory and does
// what a test asks of it. The help text below tells the rest.
//
// The folder wire reads and writes frames, packets and values. server on top of it has links, sessions,
// accounts, samples and the control requests. Above these stand maps, the map server, and places, where players
// meet: lobby, teams, rooms, areas, sync and chat. hub and battles use both. A new channel is one file and one
// line in channels.go.
package main

import (
	"flag"
	"fmt"
	"log"
	"net"
	"net/http"
	"os"
	"os/signal"
	"strconv"
	"syscall"
	"time"

	"../peer"
	"../services"
	"./server"
	"./wire"
)

const help = `standin-server: a stand-in for the game server and the center server, for tests and development

It prints one line of JSON with its ports: "game" and "center" (WebSocket), "tcp" and "udp" (further
transports of the center), "control", and the "token" that signs in. It ends on SIGTERM.

Signing in: the token alone is the player "player", the token with ":bob" behind it the player "bob".
It is also everyone's password, and what a platform has to hand over. Other tokens are refused.

Requests without a handler get the fixed answers of samples.json.

The map server knows no rule of battle. It turns commands, strikes and deaths into tasks, which clients in the
environment "local" compute, and stores what they send back. New accounts are on the map "home".

Battles are those of battles.json, with the terrain, neutral buildings, time and reward of their rows in the tables.

Rooms open when a lobby holds as many players as its option "people" says. Any name enters a world area.

Beside the real channels there are two for tests. Namespace 120: event 0 answers with its argument, 1
with its text as an error, 2 goes to all who have connected the namespace. Center service 7: each event
goes to all who have spoken to the service, the sender included.

Control, by HTTP on the port "control" of this machine. A request acts on the links that it names by
link=N, server=game|center, transport=websocket|tcp|udp and player=ID; what is left out matches all.

  GET  /control/links      the open links, one JSON object a line
  GET  /control/log        what happened, one JSON object a line; also after=NO, kind=KIND, and wait=MS to
                           wait for the first line. Kinds: open, close, session, frame, fault (a frame that
                           breaks the format), unhandled (a code of the map server that it does not act on),
                           dropped, ignored, process (a client's entries in a room). It
                           holds secrets as the client sent them.
  GET  /control/unasked    the requests of samples.json that no client has sent yet, one a line;
                           with namespace=N all requests of that namespace
  GET  /control/map        of map=ID: its "objects", whether all is "atRest", and counts of all maps' "tasks"
  POST /control/rounds     from now on the rounds of battles wait for this request, and no fresh squads come in a
                           duel; count=N lets N more begin
  POST /control/late       the time of all running battles is up
  POST /control/abandon    the running battles end without a result; with again=1 each begins anew on another map
  POST /control/behave     from now on hasty=1: a duel ends as a keep falls, before the keep's object is gone;
                           late=1: new battles tell no start before their first round; silences=N: so many
                           questions for the running battle are answered with none
  POST /control/cut        ends links; how=close tells the client first, how=middle ends within a frame
  POST /control/forget     ends all links and sessions, like a server that was started again; server=game|center
                           and how= as for cut
  POST /control/push       sends an event: namespace=N event=N, the body a JSON array of arguments, byte
                           strings as {"bytes": base64}, {"packed": value} or {"cell": [x, y]};
                           id=N asks for an answer; packed=1 packs the frame;
                           type=connect|disconnect|ack|error|protocol sends such a packet, the body its data.
                           records=1 puts the records of samples.json in place of "@Name".
                           With server=center: service=N event=N, the body any JSON value
  POST /control/raw        sends the body as it is: a whole message, or bytes of the stream
  POST /control/delay      frames to the client wait ms=MS
  POST /control/drop       frames to the client are lost
  POST /control/ignore     frames from the client are lost
  POST /control/refuse     new connections end at once
  POST /control/distrust   the tokens for the center's services are refused
  POST /control/renew      each sign-in gives the player a new token, and the one before signs in no more
                           These six also hold for later links, until /control/clear or count=N times;
                           code=N names the frames, skip=N lets the first N pass
  POST /control/slow       requests to the game server are handled ms=MS late, and with them all that follow;
                           the center server confirms a map and its level late, and goes on meanwhile
  POST /control/deny       requests to the game server that wait for an answer get an error, or text=TEXT as
                           their answer; a JSON array there is the whole answer
  POST /control/busy       who enters a map is told "Wait"
  POST /control/early      what namespace=N sends first comes just before the word that it is connected
                           These four hold as long. For the first two namespace=N and code=N name the
                           requests; code=connect means the connecting of a namespace, which is spared else
  POST /control/clear      ends all of these
  POST /control/flood      sends count=N event frames of size=BYTES as fast as the client reads them;
                           namespace=N or service=N, event=N
  POST /control/account    sends player=ID his account on the maps again
  POST /control/season     the maps begin anew: nobody has an account there any more, and who is there is told
  POST /control/place      puts an object on map=ID for the block service: [kind, id, x, y, properties]
  POST /control/give       hands what stands at cell=X,Y of map=ID to player=ID, or to nobody. owners=delete or update
                           tells the old owner so, and the new one by a create; watchers=update, record or anew
                           tells all who see it. Both may be asked for apart, in any order
  GET  /control/holdings   what player=ID has in the hub
  POST /control/hold       changes that without notifying him: {"Data": {"1": 0}, ...}
  POST /control/mail       sends player=ID a mail: {"Title": "", "Content": "", "Gift": [["user", 1, 50]]}
  POST /control/player     changes the account player=ID: {"Record": {}, "Counts": {}, "NeedReal": true, ...}

The path /flood?size=BYTES&count=N of the game port floods any WebSocket at once, without a session. The
manager server and the map service answer there too: see the folder services.

Flags:
`

func main() {
	log.SetFlags(0)
	log.SetPrefix("standin-server: ")
	flag.Usage = func() {
		fmt.Fprint(flag.CommandLine.Output(), help)
		flag.PrintDefaults()
	}
	host := flag.String("host", "127.0.0.1", "`address` to listen at; control stays on this machine")
	gamePort := flag.Int("game-port", 0, "`port` of the game server's WebSocket; 0 is any free one, here and below")
	centerPort := flag.Int("center-port", 0, "`port` of the center server's WebSocket")
	tcpPort := flag.Int("tcp-port", 0, "`port` of the center server's TCP")
	udpPort := flag.Int("udp-port", 0, "`port` of the center server's UDP with KCP")
	controlPort := flag.Int("control-port", 0, "`port` of the control interface")
	token := flag.String("token", "test-token", "`text` that signs in")
	file := flag.String("state", "", "`file` that keeps sessions and all else, for a server that is started again")
	tableFolder := flag.String("tables", "", "`folder` of the game's tables, content/tables; without it nothing can be made on a map")
	hub := flag.Bool("hub", false, "keep holdings and rankings in place of their sample answers; needs --tables")
	battles := flag.String("battles", "", "`file` of battles in place of the own ones, in the form of battles.json")
	untilClosed := flag.Bool("until-stdin-closes", false, "end when standard input closes")
	flag.Parse()

	s := newChannels(*token)
	var err error
	if *file != "" {
		err = s.KeepIn(*file)
	}
	if err == nil && *tableFolder != "" {
		err = s.maps.Tables.Load(*tableFolder)
	}
	if err == nil && *hub {
		err = s.hub.Open()
	}
	if err == nil && *battles != "" {
		err = s.battles.Load(*battles)
	}
	if err != nil {
		log.Fatal(err)
	}
	at := func(host string, port int) string { return net.JoinHostPort(host, strconv.Itoa(port)) }
	game := peer.Listen(at(*host, *gamePort))
	center := peer.Listen(at(*host, *centerPort))
	tcp := peer.Listen(at(*host, *tcpPort))
	udp := peer.ListenKcp(at(*host, *udpPort))
	control := peer.Listen(at("127.0.0.1", *controlPort))
	s.Ports = map[string]int{"tcp": peer.Port(tcp.Addr()), "udp": peer.Port(udp.Addr())}

	gamePaths := http.NewServeMux()
	gamePaths.HandleFunc("/quorrin.socket", server.Accept(s.ServeGame))
	gamePaths.HandleFunc("/flood", s.BareFlood)
	manager := services.Manager{Token: *token}
	manager.Register(gamePaths)
	new(services.Maps).Register(gamePaths, manager)
	centerPaths := http.NewServeMux()
	centerPaths.HandleFunc("/lumbrel.socket", server.Accept(func(w wire.Connection) { s.ServeCenter("websocket", w) }))
	go s.keepTime()
	go http.Serve(game, gamePaths)
	go http.Serve(center, centerPaths)
	go http.Serve(control, s.control())
	go server.AcceptStreams(tcp.Accept, func(c net.Conn) { s.ServeCenter("tcp", wire.NewStreamWire(c, 0)) })
	// Clients ping every 10 s; after several missed ones nobody is there any more.
	go server.AcceptStreams(udp.Accept, func(c net.Conn) { s.ServeCenter("udp", wire.NewStreamWire(c, time.Minute)) })

	peer.Announce(map[string]any{
		"program": "standin-server",
		"game":    peer.Port(game.Addr()),
		"center":  peer.Port(center.Addr()),
		"tcp":     s.Ports["tcp"],
		"udp":     s.Ports["udp"],
		"control": peer.Port(control.Addr()),
		"token":   *token,
	})
	end := make(chan os.Signal, 2)
	signal.Notify(end, syscall.SIGTERM, os.Interrupt)
	if *untilClosed {
		go func() {
			peer.WaitForInputEnd()
			end <- syscall.SIGTERM
		}()
	}
	<-end
}
