package main

import (
	"fmt"
)

// session is one client of the game server. It outlives its connection until the client closes it.
type session struct {
	ID     string
	Player string          // who signed in; "" for nobody
	Spaces map[byte]string // the connected namespaces with the query of each

	link  *link // nil while the client is away
	ready bool  // the application has come over this link
	out   []packet
}

// packAbove is the size from which this server packs what it sends.
const packAbove = 100

func (c *session) reply(kind, id int, path []byte, data any) {
	if c.link != nil {
		c.out = append(c.out, packet{kind, id, path, data})
	}
}

// push sends an event that asks for no answer, if the client has connected the namespace.
func (c *session) push(namespace, event byte, arguments ...any) {
	if _, connected := c.Spaces[namespace]; connected {
		c.reply(eventPacket, 0, pathOf(namespace), append([]any{event}, arguments...))
	}
}

// flush sends all that one step of work led to as one frame.
func (c *session) flush() {
	packets := c.out
	c.out = nil
	if len(packets) > 0 && c.link != nil {
		body := encodePackets(packets)
		c.link.send(frame{code: gameNamespace, pack: len(body) > packAbove, body: body})
	}
}

// dispatch handles one packet of a client. What the client did wrong by the format is a fault; what it
// may not do now is answered with an error packet.
func (s *server) dispatch(c *session, p packet) error {
	number := byte(0)
	if len(p.path) > 0 {
		number = p.path[0]
	}
	_, known := s.namespaces[number]
	if !known || len(p.path) > 1 {
		c.reply(errorPacket, p.id, p.path, fmt.Sprintf("unknown namespace %v", p.path))
		return nil
	}
	_, connected := c.Spaces[number]
	switch p.kind {
	case connectPacket:
		return s.connect(c, number, p)
	case disconnectPacket:
		if number == 0 {
			s.signOut(c)
		}
		s.disconnect(c, number)
		c.reply(disconnectPacket, 0, p.path, nil)
	case eventPacket:
		if !connected {
			c.reply(errorPacket, p.id, p.path, "the namespace is not connected")
			return nil
		}
		return s.answer(c, number, p)
	case ackPacket, errorPacket: // the journal has them
	default:
		return fault("a packet that only servers send")
	}
	return nil
}

func (s *server) connect(c *session, number byte, p packet) error {
	query, isText := p.data.(string)
	if p.data != nil && (!isText || len(query) < 2 || query[:2] != "/?") {
		return fault(fmt.Sprintf("a connect with %v", toJSON(p.data)))
	}
	if isText {
		query = query[2:]
	}
	if number != 0 && c.Player == "" {
		c.reply(errorPacket, 0, p.path, "sign in first")
		return nil
	}
	if join := s.namespaces[number].join; join != nil {
		if err := join(c, query); err != nil {
			c.reply(errorPacket, 0, p.path, err.Error())
			return nil
		}
	}
	c.Spaces[number] = query
	c.reply(connectPacket, 0, p.path, nil)
	if joined := s.namespaces[number].joined; joined != nil {
		joined(c)
	}
	return nil
}

func (s *server) disconnect(c *session, number byte) {
	if _, connected := c.Spaces[number]; !connected {
		return
	}
	if leave := s.namespaces[number].leave; leave != nil {
		leave(c)
	}
	delete(c.Spaces, number)
}

func (s *server) answer(c *session, spaceNumber byte, p packet) error {
	space := s.namespaces[spaceNumber]
	all, ok := p.data.([]any)
	if !ok || len(all) == 0 {
		return fault("an event without a number")
	}
	number, ok := integer(all[0])
	event, known := space.events[byte(number)]
	if !ok || number < 0 || number > 255 || !known {
		return fault(fmt.Sprintf("%s has no event %v", space.name, toJSON(all[0])))
	}
	if err := event.check(all[1:]); err != nil {
		return fault(fmt.Sprintf("%s %s: %v", space.name, event.name, err))
	}
	s.samples.asked[[2]byte{spaceNumber, byte(number)}] = true
	result, err := event.answer(c, all[1:])
	if _, isFault := err.(fault); isFault {
		return err
	} else if err != nil {
		c.reply(errorPacket, p.id, p.path, err.Error())
	} else if p.id > 0 {
		c.reply(ackPacket, p.id, p.path, result)
	}
	return nil
}
