package battles

import "../server"

// habits are what other servers may do with their battles and this one does only when a test asks for it.
type habits struct {
	isHasty  bool // a duel ends as a keep falls, before its object goes
	isLate   bool // battles tell no start before their first round
	silences int  // how many questions for the running battle still get none
}

// Behave takes up the habits that it names.
func (b *Channel) Behave(q *server.Query, _ []byte) error {
	b.isHasty = b.isHasty || q.Number("hasty", 0) != 0
	b.isLate = b.isLate || q.Number("late", 0) != 0
	b.silences += q.Number("silences", 0)
	return q.Err
}

// Abandon ends the running battles without a result. With again=1 they begin anew, each on another map.
func (b *Channel) Abandon(q *server.Query, _ []byte) error {
	again := q.Number("again", 0) != 0
	for _, f := range b.running {
		players := b.seated(f)
		b.close(f)
		for _, player := range players {
			if again {
				b.join(player, f.Mode, f.ID)
			}
		}
	}
	return q.Err
}
