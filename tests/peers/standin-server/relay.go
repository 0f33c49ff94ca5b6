package main

// relayService is this stand-in's own: each event goes to all who have spoken to the service, the
// sender included.
const relayService = 7

func relay(s *server) service {
	return service{name: "relay", event: func(_ *centerSession, event byte, f frame) error {
		for _, c := range s.Centers {
			if c.used[relayService] != nil {
				c.send(relayService, event, f.body)
			}
		}
		return nil
	}}
}
