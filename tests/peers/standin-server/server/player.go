package server

import (
	"errors"

	"../wire"
)

// Player is one account.
type Player struct {
	ID          string
	Token       string
	Record      record // what the user record says beside id and token
	Preferences map[string]string
	Counts      map[string]int64
	NeedReal    bool
	UnderAge    bool
	Duration    int64
	Friends     map[string]bool
	Invited     map[string]bool // by whom, until he answers
	Platforms   []string        // that the account is bound to
}

// record keeps whole numbers whole on the way through a file or a request, and what these do not name.
type record map[string]any

func (r *record) UnmarshalJSON(text []byte) error {
	value, err := wire.FromJSON(text)
	members, ok := value.(map[string]any)
	if err != nil || !ok {
		return errors.New("a record needs an object")
	}
	if *r == nil {
		*r = record{}
	}
	for name, member := range members {
		(*r)[name] = member
	}
	return nil
}
