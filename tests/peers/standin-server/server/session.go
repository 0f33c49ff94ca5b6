package server

import (
	"fmt"
	"time"

	"../wire"
)

// Session is one client of the game server. It outlives its connection until the client closes it.
type Session struct {
	ID     string
	Player string          // who signed in; "" for nobody
	Spaces map[byte]string // the connected namespaces with the query of each

	Link  *Link `json:"-"` // nil while the client is away
	ready bool  // the application has come over this link
	out   []wire.Packet
	late  []latePacket // in the order in which they came
}

// latePacket is one that a test lets wait.
type latePacket struct {
	wire.Packet
	due time.Time
}

// packAbove is the size from which this server packs what it sends.
const packAbove = 100

func (c *Session) reply(kind, id int, path []byte, data any) {
	if c.Link != nil {
		c.out = append(c.out, wire.Packet{kind, id, path, data})
	}
}

// Push sends an event that asks for no answer, if the client has connected the namespace.
func (c *Session) Push(namespace, event byte, arguments ...any) {
	if _, connected := c.Spaces[namespace]; connected {
		c.reply(wire.EventPacket, 0, wire.PathOf(namespace), append([]any{event}, arguments...))
	}
}

// flush sends all that one step of work led to as one frame.
func (c *Session) flush() {
	packets := c.out
	c.out = nil
	if len(packets) > 0 && c.Link != nil {
		body := wire.EncodePackets(packets)
		c.Link.send(wire.Frame{Code: GameNamespace, Pack: len(body) > packAbove, Body: body})
	}
}

// IsBusy reports whether a test wants this client to come back later.
func (s *Server) IsBusy(c *Session) bool {
	return s.Rules.match("busy", c.Link, anyCode) != nil
}

// receive handles one packet of a client, late when a test wants that. Then all that follows it waits too, as
// nothing overtakes on a line.
func (s *Server) receive(c *Session, p wire.Packet) error {
	rule := s.Rules.matchRequest("slow", c.Link, p.Namespace(), requestCode(p))
	if rule == nil && len(c.late) == 0 {
		return s.dispatch(c, p)
	}
	due := time.Now()
	if rule != nil {
		due = due.Add(rule.delay)
	}
	if c.late = append(c.late, latePacket{p, due}); len(c.late) == 1 {
		s.waitForLate(c)
	}
	return nil
}

func (s *Server) waitForLate(c *Session) {
	link := c.Link
	time.AfterFunc(time.Until(c.late[0].due), func() {
		s.Do(func() {
			if s.sessionOf(link) != c {
				return
			}
			if err := s.dispatch(c, c.late[0].Packet); err != nil {
				s.Note(link, "fault", map[string]any{"text": err.Error()})
			}
			if c.late = c.late[1:]; len(c.late) > 0 {
				s.waitForLate(c)
			}
		})
	})
}

// requestCode is what rules know a packet by.
func requestCode(p wire.Packet) int {
	if p.Kind == wire.ConnectPacket {
		return connecting
	}
	if items, ok := p.Data.([]any); ok && p.Kind == wire.EventPacket && len(items) > 0 {
		if number, ok := wire.Integer(items[0]); ok {
			return int(number)
		}
	}
	return noRequest
}

// dispatch handles one packet of a client. What the client did wrong by the format is a fault; what it
// may not do now is answered with an error packet.
func (s *Server) dispatch(c *Session, p wire.Packet) error {
	number := byte(p.Namespace())
	_, known := s.Namespaces[number]
	if !known || len(p.Path) > 1 {
		c.reply(wire.ErrorPacket, p.ID, p.Path, fmt.Sprintf("unknown namespace %v", p.Path))
		return nil
	}
	_, connected := c.Spaces[number]
	switch p.Kind {
	case wire.ConnectPacket:
		return s.connect(c, number, p)
	case wire.DisconnectPacket:
		if number == 0 {
			s.signOut(c)
		}
		s.disconnect(c, number)
		c.reply(wire.DisconnectPacket, 0, p.Path, nil)
	case wire.EventPacket:
		if !connected {
			c.reply(wire.ErrorPacket, p.ID, p.Path, "the namespace is not connected")
			return nil
		}
		return s.answer(c, number, p)
	case wire.AckPacket, wire.ErrorPacket: // the journal has them
	default:
		return wire.Fault("a packet that only servers send")
	}
	return nil
}

func (s *Server) connect(c *Session, number byte, p wire.Packet) error {
	query, isText := p.Data.(string)
	if p.Data != nil && (!isText || len(query) < 2 || query[:2] != "/?") {
		return wire.Fault(fmt.Sprintf("a connect with %v", wire.ToJSON(p.Data)))
	}
	if isText {
		query = query[2:]
	}
	if number != 0 && c.Player == "" {
		c.reply(wire.ErrorPacket, 0, p.Path, "sign in first")
		return nil
	}
	if s.Rules.matchRequest("deny", c.Link, int(number), connecting) != nil {
		c.reply(wire.ErrorPacket, 0, p.Path, "refused")
		return nil
	}
	if join := s.Namespaces[number].Join; join != nil {
		if err := join(c, query); err != nil {
			c.reply(wire.ErrorPacket, 0, p.Path, err.Error())
			return nil
		}
	}
	c.Spaces[number] = query
	isEarly := s.Rules.matchRequest("early", c.Link, int(number), anyCode) != nil
	if !isEarly {
		c.reply(wire.ConnectPacket, 0, p.Path, nil)
	}
	if joined := s.Namespaces[number].Joined; joined != nil {
		joined(c)
	}
	if isEarly {
		c.reply(wire.ConnectPacket, 0, p.Path, nil)
	}
	return nil
}

func (s *Server) disconnect(c *Session, number byte) {
	if _, connected := c.Spaces[number]; !connected {
		return
	}
	if leave := s.Namespaces[number].Leave; leave != nil {
		leave(c)
	}
	delete(c.Spaces, number)
}

func (s *Server) answer(c *Session, spaceNumber byte, p wire.Packet) error {
	space := s.Namespaces[spaceNumber]
	all, ok := p.Data.([]any)
	if !ok || len(all) == 0 {
		return wire.Fault("an event without a number")
	}
	number, ok := wire.Integer(all[0])
	event, known := space.Events[byte(number)]
	if !ok || number < 0 || number > 255 || !known {
		return wire.Fault(fmt.Sprintf("%s has no event %v", space.Name, wire.ToJSON(all[0])))
	}
	if err := wire.Check(all[1:], event.Kinds); err != nil {
		return wire.Fault(fmt.Sprintf("%s %s: %v", space.Name, event.Name, err))
	}
	s.samples.asked[[2]byte{spaceNumber, byte(number)}] = true
	if p.ID > 0 {
		if rule := s.Rules.matchRequest("deny", c.Link, int(spaceNumber), int(number)); rule != nil && rule.text != "" {
			answer, err := wire.FromJSON([]byte(rule.text))
			if err != nil {
				answer = []any{rule.text}
			}
			c.reply(wire.AckPacket, p.ID, p.Path, answer)
			return nil
		} else if rule != nil {
			c.reply(wire.ErrorPacket, p.ID, p.Path, "refused")
			return nil
		}
	}
	result, err := event.Answer(c, all[1:])
	if _, isFault := err.(wire.Fault); isFault {
		return err
	} else if err != nil {
		c.reply(wire.ErrorPacket, p.ID, p.Path, err.Error())
	} else if p.ID > 0 {
		c.reply(wire.AckPacket, p.ID, p.Path, result)
	}
	return nil
}
