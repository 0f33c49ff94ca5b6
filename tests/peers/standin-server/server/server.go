// Package server is the game server and the center server without most of their channels: links, sessions,
// accounts, the journal and the control interface. It also answers with samples what has no handler.
package server

import (
	"bytes"
	"crypto/rand"
	"encoding/hex"
	"encoding/json"
	"errors"
	"log"
	"os"
	"sync"
	"time"
)

// Server is the game server and the center server, which know the same players. The channels are registered by
// the program.
type Server struct {
	lock       sync.Mutex // held while a frame, a request or a timed step is handled
	Sessions   map[string]*Session
	centers    map[string]*CenterSession
	Account    *accountChannel
	tokens     map[string]serviceToken
	Kept       map[string]any // what outlives a connection, and with a file the program too, by its name there
	token      string
	File       string
	saved      []byte
	Namespaces map[byte]Namespace
	samples    *samples
	services   map[byte]Service
	Ports      map[string]int // of the further transports to the center, by name
	links      map[int]*Link
	lastLink   int
	Rules      rules
	Journal    *journal
}

func New(token string) *Server {
	s := &Server{
		Sessions: map[string]*Session{},
		centers:  map[string]*CenterSession{},
		tokens:   map[string]serviceToken{},
		token:    token,
		links:    map[int]*Link{},
		Journal:  newJournal(),
		samples:  loadSamples(),
	}
	s.Account = &accountChannel{Server: s, Players: map[string]*Player{}}
	s.Kept = map[string]any{"Sessions": &s.Sessions, "Centers": &s.centers, "Account": s.Account, "Tokens": &s.tokens}
	return s
}

// Register takes the channels. Samples answer what they leave out.
func (s *Server) Register(namespaces map[byte]Namespace, services map[byte]Service) {
	s.Namespaces, s.services = namespaces, services
	s.samples.fill(s.Namespaces)
}

// KeepIn reads what an earlier program has left in a file, and keeps it up to date from now on.
func (s *Server) KeepIn(file string) error {
	s.File = file
	var err error
	if s.saved, err = os.ReadFile(file); errors.Is(err, os.ErrNotExist) {
		return nil
	} else if err != nil {
		return err
	}
	var parts map[string]json.RawMessage
	err = json.Unmarshal(s.saved, &parts)
	for name, part := range s.Kept {
		if err == nil && parts[name] != nil {
			err = json.Unmarshal(parts[name], part)
		}
	}
	return err
}

// Do runs one step of the server's work, then sends what it led to and keeps what it changed.
func (s *Server) Do(step func()) {
	s.lock.Lock()
	defer s.lock.Unlock()
	step()
	for _, c := range s.Sessions {
		c.flush()
	}
	s.save()
}

// KeepTime runs each step ten times a second.
func (s *Server) KeepTime(steps ...func()) {
	for range time.Tick(100 * time.Millisecond) {
		for _, step := range steps {
			s.Do(step)
		}
	}
}

func (s *Server) save() {
	if s.File == "" {
		return
	}
	text, err := json.MarshalIndent(s.Kept, "", "\t")
	if err != nil {
		log.Fatal(err)
	}
	if bytes.Equal(text, s.saved) {
		return
	}
	// Renamed into place, so that a killed server leaves a whole file.
	aside := s.File + ".new"
	if err := os.WriteFile(aside, text, 0o600); err != nil {
		log.Fatal(err)
	}
	if err := os.Rename(aside, s.File); err != nil {
		log.Fatal(err)
	}
	s.saved = text
}

func (s *Server) Note(l *Link, kind string, details map[string]any) {
	s.Journal.Add(kind, l.Identity, details)
}

// Secret makes an id that nobody guesses.
func Secret() string {
	var random [16]byte
	if _, err := rand.Read(random[:]); err != nil {
		log.Fatal(err)
	}
	return hex.EncodeToString(random[:])
}
