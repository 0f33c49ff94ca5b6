package server

import "../wire"

// RelayService is this stand-in's own: each event goes to all who have spoken to the service, the
// sender included.
const RelayService = 7

func Relay(s *Server) Service {
	return Service{Name: "relay", Event: func(_ *CenterSession, event byte, f wire.Frame) error {
		for _, c := range s.centers {
			if c.Used[RelayService] != nil {
				c.Send(RelayService, event, f.Body)
			}
		}
		return nil
	}}
}
