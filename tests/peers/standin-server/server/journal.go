package server

import (
	"sync"
	"time"
)

// entry is one line of the journal. Details differ by kind.
type entry struct {
	Number       int    `json:"no"`
	Milliseconds int64  `json:"ms"`
	Kind         string `json:"kind"`
	Identity
	Details map[string]any `json:"details,omitempty"`
}

// journal holds the last things that happened, for tests to look at and to wait for.
type journal struct {
	lock    sync.Mutex
	start   time.Time
	last    int
	entries []entry
	grown   chan struct{}
}

const longestJournal = 1 << 14

func newJournal() *journal {
	return &journal{start: time.Now(), grown: make(chan struct{})}
}

func (j *journal) Add(kind string, who Identity, details map[string]any) {
	j.lock.Lock()
	defer j.lock.Unlock()
	j.last++
	j.entries = append(j.entries, entry{j.last, time.Since(j.start).Milliseconds(), kind, who, details})
	if len(j.entries) > 2*longestJournal {
		j.entries = append([]entry(nil), j.entries[longestJournal:]...)
	}
	close(j.grown)
	j.grown = make(chan struct{})
}

// find gives the entries behind a number that the test accepts, and waits for the first of them.
func (j *journal) find(after int, patience time.Duration, accept func(entry) bool) []entry {
	timeout := time.After(patience)
	for {
		j.lock.Lock()
		found := []entry{}
		for _, e := range j.entries {
			if e.Number > after && accept(e) {
				found = append(found, e)
			}
		}
		grown := j.grown
		j.lock.Unlock()
		if len(found) > 0 {
			return found
		}
		select {
		case <-grown:
		case <-timeout:
			return found
		}
	}
}
