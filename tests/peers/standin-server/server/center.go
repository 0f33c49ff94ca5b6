package server

import (
	"fmt"
	"net"
	"strconv"

	"../wire"
)

// The codes of the center server's frames; those from centerService on belong to its services.
const (
	CenterOpen        = 0
	CenterReopen      = 1
	CenterClose       = 2
	CenterPing        = 3
	CenterPong        = 4
	centerApplication = 5
	CenterAuth        = 6
	CenterProtocol    = 7
	centerError       = 8
	CenterAuthError   = 9
	centerService     = 16
)

var centerNames = []string{"Open", "Reopen", "Close", "Ping", "Pong", "Application", "Auth", "Protocol"}

// centerHasLength tells which frames a client sends with a length: those that carry something.
func centerHasLength(code byte) bool {
	switch code {
	case CenterOpen, CenterClose, CenterPing, CenterPong:
		return false
	}
	return true
}

// CenterSession is one client of the center server, on up to three links.
type CenterSession struct {
	ID      string
	Players map[byte]string // whose token each service has accepted

	Links map[*Link]bool        `json:"-"`
	Used  map[byte]*Link        `json:"-"` // the link that a service last spoke on
	early map[byte][]wire.Frame // what came for a service before its token
}

// Service is one of the center's services. Each has a file of its own.
type Service struct {
	Name       string
	NeedsToken bool
	OwnToken   bool // it takes the tokens made for it, and not those of the sign-in
	WebOnly    bool // its token must come over a WebSocket
	Event      func(c *CenterSession, event byte, f wire.Frame) error
	Lost       func(c *CenterSession) // one of the client's links has ended
}

// serviceToken is a token that the game server has made for one service.
type serviceToken struct {
	Service byte
	Player  string
}

func (s *Server) IssueToken(service byte, player string) string {
	token := Secret()
	s.tokens[token] = serviceToken{service, player}
	return token
}

// ServeCenter handles one connection to the center server.
func (s *Server) ServeCenter(transport string, w wire.Connection) {
	l := &Link{Identity: Identity{Server: "center", Transport: transport}}
	handle := func(f wire.Frame) error { return s.centerFrame(l, f) }
	s.serve(l, w, centerHasLength, handle, func() {
		if c := s.centerSessionOf(l); c != nil {
			s.loseLink(c, l)
		}
	})
}

func (s *Server) loseLink(c *CenterSession, l *Link) {
	delete(c.Links, l)
	l.dismissed = true
	for _, service := range s.services {
		if service.Lost != nil && !l.recalled {
			service.Lost(c)
		}
	}
}

func (s *Server) centerSessionOf(l *Link) *CenterSession {
	for _, c := range s.centers {
		if c.Links[l] {
			return c
		}
	}
	return nil
}

func (s *Server) centerFrame(l *Link, f wire.Frame) error {
	details := map[string]any{"code": f.Code, "packed": f.Pack, "bytes": len(f.Body)}
	if int(f.Code) < len(centerNames) {
		details["name"] = centerNames[f.Code]
	}
	defer s.Note(l, "frame", details)
	switch f.Code {
	case CenterOpen:
		s.openCenter(l, "")
		return nil
	case CenterReopen:
		s.openCenter(l, string(f.Body))
		return nil
	case CenterPing:
		if l.Transport == "websocket" {
			l.send(wire.Frame{Code: CenterPong, Body: clock()})
		} else {
			l.send(wire.Frame{Code: CenterPong})
		}
		return nil
	case CenterPong:
		return nil
	}
	c := s.centerSessionOf(l)
	if c == nil && l.dismissed {
		return nil // it was under way when another link ended this one
	}
	if c == nil {
		return wire.Fault("a frame before the session")
	}
	switch f.Code {
	case CenterClose:
		delete(s.centers, c.ID)
		for other := range c.Links {
			other := other
			s.loseLink(c, other)
			other.later(func() { other.wire.Close() })
		}
	case centerApplication:
		application, err := readApplication(f.Body)
		details["data"] = application
		return err
	case CenterAuth:
		details["service"] = f.Body[0]
		return s.authorise(c, l, f.Body[0], string(f.Body[1:]))
	case CenterProtocol:
		details["data"] = string(f.Body)
		s.announce(l, string(f.Body))
	default:
		return s.serviceFrame(c, l, f, details)
	}
	return nil
}

func (s *Server) serviceFrame(c *CenterSession, l *Link, f wire.Frame, details map[string]any) error {
	number, event := f.Code/16, f.Code%16
	service, known := s.services[number]
	if f.Code < centerService || !known {
		return wire.Fault("an unknown code")
	}
	details["name"], details["event"] = service.Name, event
	if service.NeedsToken && c.Players[number] == "" {
		c.early[number] = append(c.early[number], f)
		l.send(wire.Frame{Code: CenterAuthError, Body: append([]byte{number}, "a token is needed"...)})
		return nil
	}
	c.Used[number] = l
	return service.Event(c, event, f)
}

// openCenter starts a session, adds a link to one or goes on with one.
func (s *Server) openCenter(l *Link, id string) {
	code := byte(CenterReopen)
	c := s.centers[id]
	if c == nil {
		code = CenterOpen
		c = &CenterSession{ID: Secret(), Players: map[byte]string{}}
		s.centers[c.ID] = c
	}
	if c.Links == nil {
		c.Links, c.Used, c.early = map[*Link]bool{}, map[byte]*Link{}, map[byte][]wire.Frame{}
	}
	for other := range c.Links {
		if other != l && other.Transport == l.Transport {
			other.wire.Close()
			s.loseLink(c, other)
		}
	}
	c.Links[l] = true
	l.send(wire.Frame{Code: code, Body: []byte(c.ID)})
	s.Note(l, "session", map[string]any{"resumed": code == CenterReopen})
}

// authorise accepts a service's token, then handles what came too early.
func (s *Server) authorise(c *CenterSession, l *Link, number byte, token string) error {
	player := ""
	if s.services[number].OwnToken {
		if issued := s.tokens[token]; issued.Service == number {
			player = issued.Player
		}
	} else if owner := s.Account.byToken(token); owner != nil {
		player = owner.ID
	}
	if player == "" || s.Rules.match("distrust", l, CenterAuth) != nil {
		l.send(wire.Frame{Code: CenterAuthError, Body: append([]byte{number}, "the token is refused"...)})
		return nil
	}
	if s.services[number].WebOnly && l.Transport != "websocket" {
		return wire.Fault("the token of the sign-in came over " + l.Transport)
	}
	l.Player, c.Players[number] = player, player
	l.send(wire.Frame{Code: CenterAuth, Body: []byte{number}})
	early := c.early[number]
	delete(c.early, number)
	for _, f := range early {
		if err := s.serviceFrame(c, l, f, map[string]any{}); err != nil {
			return err
		}
	}
	return nil
}

// announce tells where a further transport is reached: at the address that the client came to.
func (s *Server) announce(l *Link, transport string) {
	port := s.Ports[transport]
	host, _, err := net.SplitHostPort(l.wire.LocalAddr().String())
	if port == 0 || err != nil {
		l.send(wire.Frame{Code: centerError, Body: []byte(fmt.Sprintf("no transport %q", transport))})
		return
	}
	l.send(wire.Frame{Code: CenterProtocol, Body: []byte(transport + "://" + net.JoinHostPort(host, strconv.Itoa(port)))})
}

// Send brings a service's event to the client, on the link that the service last used, else on any.
func (c *CenterSession) Send(service, event byte, body []byte) {
	c.SendOn(c.Used[service], service, event, body)
}

func (c *CenterSession) SendOn(l *Link, service, event byte, body []byte) {
	if !c.Links[l] {
		for l = range c.Links {
			break
		}
	}
	if l != nil && c.Links[l] {
		l.send(wire.Frame{Code: service*16 + event, Pack: len(body) > packAbove, Body: body})
	}
}
