package places

import (
	"../server"
	"../wire"
)

const ChatNumber = 1

const (
	chatSubscribe = iota + 1
	chatUnsubscribe
	chatPublish
)

// Chat brings each text to all who have subscribed to its topic, the sender too. It keeps no history.
func Chat() server.Service {
	topics := map[string]map[*server.CenterSession]bool{}
	// Subscriptions go with the link that they were made on.
	lost := func(c *server.CenterSession) {
		for _, readers := range topics {
			if !c.Links[c.Used[ChatNumber]] {
				delete(readers, c)
			}
		}
	}
	handle := func(c *server.CenterSession, event byte, f wire.Frame) error {
		switch topic := string(f.Body); event {
		case chatSubscribe:
			if topics[topic] == nil {
				topics[topic] = map[*server.CenterSession]bool{}
			}
			topics[topic][c] = true
			c.Send(ChatNumber, event, wire.Encode(topic))
		case chatUnsubscribe:
			delete(topics[topic], c)
			c.Send(ChatNumber, event, wire.Encode(topic))
		case chatPublish:
			a, err := wire.Unpacked(f.Body, "chat Publish", "text text")
			if err != nil {
				return err
			}
			for reader := range topics[a.Text(0)] {
				reader.Send(ChatNumber, event, wire.Encode([]any{a.Text(0), a.Text(1), c.Players[ChatNumber]}))
			}
		default:
			return wire.Fault("chat has no such event")
		}
		return nil
	}
	return server.Service{Name: "chat", NeedsToken: true, WebOnly: true, Event: handle, Lost: lost}
}
