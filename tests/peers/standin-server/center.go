package main

import (
	"fmt"
	"net"
	"strconv"
)

// The codes of the center server's frames; those from centerService on belong to its services.
const (
	centerOpen        = 0
	centerReopen      = 1
	centerClose       = 2
	centerPing        = 3
	centerPong        = 4
	centerApplication = 5
	centerAuth        = 6
	centerProtocol    = 7
	centerError       = 8
	centerAuthError   = 9
	centerService     = 16
)

var centerNames = []string{"Open", "Reopen", "Close", "Ping", "Pong", "Application", "Auth", "Protocol"}

// centerHasLength tells which frames a client sends with a length: those that carry something.
func centerHasLength(code byte) bool {
	switch code {
	case centerOpen, centerClose, centerPing, centerPong:
		return false
	}
	return true
}

// centerSession is one client of the center server, on up to three links.
type centerSession struct {
	ID      string
	Players map[byte]string // whose token each service has accepted

	links map[*link]bool
	used  map[byte]*link   // the link that a service last spoke on
	early map[byte][]frame // what came for a service before its token
}

// service is one of the center's services. Each has a file of its own.
type service struct {
	name       string
	needsToken bool
	ownToken   bool // it takes the tokens made for it, and not those of the sign-in
	event      func(c *centerSession, event byte, f frame) error
	lost       func(c *centerSession) // one of the client's links has ended
}

// serviceToken is a token that the game server has made for one service.
type serviceToken struct {
	Service byte
	Player  string
}

func (s *server) issueToken(service byte, player string) string {
	token := secret()
	s.Tokens[token] = serviceToken{service, player}
	return token
}

func (s *server) allServices() map[byte]service {
	return map[byte]service{
		chatNumber:   chat(s),
		syncNumber:   s.sync.service(),
		blocksNumber: s.blocks.service(),
		relayService: relay(s),
	}
}

// serveCenter handles one connection to the center server.
func (s *server) serveCenter(transport string, w wire) {
	l := &link{identity: identity{Server: "center", Transport: transport}}
	handle := func(f frame) error { return s.centerFrame(l, f) }
	s.serve(l, w, centerHasLength, handle, func() {
		if c := s.centerSessionOf(l); c != nil {
			s.loseLink(c, l)
		}
	})
}

func (s *server) loseLink(c *centerSession, l *link) {
	delete(c.links, l)
	l.dismissed = true
	for _, service := range s.services {
		if service.lost != nil && !l.recalled {
			service.lost(c)
		}
	}
}

func (s *server) centerSessionOf(l *link) *centerSession {
	for _, c := range s.Centers {
		if c.links[l] {
			return c
		}
	}
	return nil
}

func (s *server) centerFrame(l *link, f frame) error {
	details := map[string]any{"code": f.code, "packed": f.pack, "bytes": len(f.body)}
	if int(f.code) < len(centerNames) {
		details["name"] = centerNames[f.code]
	}
	defer s.note(l, "frame", details)
	switch f.code {
	case centerOpen:
		s.openCenter(l, "")
		return nil
	case centerReopen:
		s.openCenter(l, string(f.body))
		return nil
	case centerPing:
		if l.Transport == "websocket" {
			l.send(frame{code: centerPong, body: clock()})
		} else {
			l.send(frame{code: centerPong})
		}
		return nil
	case centerPong:
		return nil
	}
	c := s.centerSessionOf(l)
	if c == nil && l.dismissed {
		return nil // it was under way when another link ended this one
	}
	if c == nil {
		return fault("a frame before the session")
	}
	switch f.code {
	case centerClose:
		delete(s.Centers, c.ID)
		for other := range c.links {
			other := other
			s.loseLink(c, other)
			other.later(func() { other.wire.Close() })
		}
	case centerApplication:
		application, err := readApplication(f.body)
		details["data"] = application
		return err
	case centerAuth:
		details["service"] = f.body[0]
		return s.authorise(c, l, f.body[0], string(f.body[1:]))
	case centerProtocol:
		details["data"] = string(f.body)
		s.announce(l, string(f.body))
	default:
		return s.serviceFrame(c, l, f, details)
	}
	return nil
}

func (s *server) serviceFrame(c *centerSession, l *link, f frame, details map[string]any) error {
	number, event := f.code/16, f.code%16
	service, known := s.services[number]
	if f.code < centerService || !known {
		return fault("an unknown code")
	}
	details["name"], details["event"] = service.name, event
	if service.needsToken && c.Players[number] == "" {
		c.early[number] = append(c.early[number], f)
		l.send(frame{code: centerAuthError, body: append([]byte{number}, "a token is needed"...)})
		return nil
	}
	c.used[number] = l
	return service.event(c, event, f)
}

// openCenter starts a session, adds a link to one or goes on with one.
func (s *server) openCenter(l *link, id string) {
	code := byte(centerReopen)
	c := s.Centers[id]
	if c == nil {
		code = centerOpen
		c = &centerSession{ID: secret(), Players: map[byte]string{}}
		s.Centers[c.ID] = c
	}
	if c.links == nil {
		c.links, c.used, c.early = map[*link]bool{}, map[byte]*link{}, map[byte][]frame{}
	}
	for other := range c.links {
		if other != l && other.Transport == l.Transport {
			other.wire.Close()
			s.loseLink(c, other)
		}
	}
	c.links[l] = true
	l.send(frame{code: code, body: []byte(c.ID)})
	s.note(l, "session", map[string]any{"resumed": code == centerReopen})
}

// authorise accepts a service's token, then handles what came too early.
func (s *server) authorise(c *centerSession, l *link, number byte, token string) error {
	player := ""
	if s.services[number].ownToken {
		if issued := s.Tokens[token]; issued.Service == number {
			player = issued.Player
		}
	} else if owner := s.Account.byToken(token); owner != nil {
		player = owner.ID
	}
	if player == "" {
		l.send(frame{code: centerAuthError, body: append([]byte{number}, "the token is refused"...)})
		return nil
	}
	if number == chatNumber && l.Transport != "websocket" {
		return fault("the token of the sign-in came over " + l.Transport)
	}
	l.Player, c.Players[number] = player, player
	l.send(frame{code: centerAuth, body: []byte{number}})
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
func (s *server) announce(l *link, transport string) {
	port := s.ports[transport]
	host, _, err := net.SplitHostPort(l.wire.LocalAddr().String())
	if port == 0 || err != nil {
		l.send(frame{code: centerError, body: []byte(fmt.Sprintf("no transport %q", transport))})
		return
	}
	l.send(frame{code: centerProtocol, body: []byte(transport + "://" + net.JoinHostPort(host, strconv.Itoa(port)))})
}

// send brings a service's event to the client, on the link that the service last used, else on any.
func (c *centerSession) send(service, event byte, body []byte) {
	c.sendOn(c.used[service], service, event, body)
}

func (c *centerSession) sendOn(l *link, service, event byte, body []byte) {
	if !c.links[l] {
		for l = range c.links {
			break
		}
	}
	if l != nil && c.links[l] {
		l.send(frame{code: service*16 + event, pack: len(body) > packAbove, body: body})
	}
}
