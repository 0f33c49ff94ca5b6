package main

const chatNumber = 1

const (
	chatSubscribe = iota + 1
	chatUnsubscribe
	chatPublish
)

// chat brings each text to all who have subscribed to its topic, the sender too. It keeps no history.
func chat(s *server) service {
	topics := map[string]map[*centerSession]bool{}
	// Subscriptions go with the link that they were made on.
	lost := func(c *centerSession) {
		for _, readers := range topics {
			if !c.links[c.used[chatNumber]] {
				delete(readers, c)
			}
		}
	}
	return service{name: "chat", needsToken: true, lost: lost, event: func(c *centerSession, event byte, f frame) error {
		switch topic := string(f.body); event {
		case chatSubscribe:
			if topics[topic] == nil {
				topics[topic] = map[*centerSession]bool{}
			}
			topics[topic][c] = true
			c.send(chatNumber, event, encode(topic))
		case chatUnsubscribe:
			delete(topics[topic], c)
			c.send(chatNumber, event, encode(topic))
		case chatPublish:
			a, err := unpacked(f.body, "chat Publish", "text text")
			if err != nil {
				return err
			}
			for reader := range topics[a.text(0)] {
				reader.send(chatNumber, event, encode([]any{a.text(0), a.text(1), c.Players[chatNumber]}))
			}
		default:
			return fault("chat has no such event")
		}
		return nil
	}}
}
