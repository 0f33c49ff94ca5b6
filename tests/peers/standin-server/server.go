package main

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

// state is all that outlives a connection, and with --state the program too.
type state struct {
	Sessions    map[string]*session
	Centers     map[string]*centerSession
	Account     accountChannel
	Lobby       lobbyChannel
	Team        teamChannel
	Cooperation cooperationChannel
	Hub         hubChannel
	Tokens      map[string]serviceToken
}

// server is the game server and the center server, which know the same players.
type server struct {
	lock sync.Mutex // held while a frame, a request or a timed step is handled
	state
	token      string
	file       string
	saved      []byte
	namespaces map[byte]namespace
	samples    *samples
	tables     tables
	services   map[byte]service
	ports      map[string]int // of the further transports to the center, by name
	links      map[int]*link
	lastLink   int
	rules      rules
	rooms      *roomChannel
	areas      *areaChannel
	sync       *syncService
	blocks     *blockService
	battles    *battleChannel
	journal    *journal
}

func newServer(token, file string) (*server, error) {
	s := &server{
		token:   token,
		file:    file,
		links:   map[int]*link{},
		journal: newJournal(),
	}
	s.Sessions = map[string]*session{}
	s.Centers = map[string]*centerSession{}
	s.Account = accountChannel{server: s, Players: map[string]*player{}}
	s.Lobby = lobbyChannel{server: s, Waiting: map[string]string{}, People: map[string]int{}, Boards: map[string]map[string]int64{}}
	s.Team = teamChannel{server: s, Teams: map[string]*team{}}
	s.Cooperation = cooperationChannel{server: s, Accounts: map[string]*mapAccount{}, maps: map[string]*gameMap{}}
	s.Hub = hubChannel{server: s, Holdings: map[string]*holdings{}}
	s.Tokens = map[string]serviceToken{}
	s.rooms = &roomChannel{server: s, seats: map[string]*seat{}}
	s.areas = &areaChannel{server: s, worlds: map[string]*worldArea{}, inside: map[string]*worldArea{}}
	s.sync = &syncService{server: s, spaces: map[string]*syncArea{}, members: map[*centerSession]*syncMember{}}
	s.blocks = &blockService{server: s, placed: map[string][]placedObject{}, watchers: map[*centerSession]*watcher{}}
	s.battles = newBattleChannel(s)
	s.namespaces = s.allNamespaces()
	s.samples = loadSamples()
	s.samples.fill(s.namespaces)
	s.services = s.allServices()
	if file == "" {
		return s, nil
	}
	var err error
	if s.saved, err = os.ReadFile(file); errors.Is(err, os.ErrNotExist) {
		return s, nil
	} else if err != nil {
		return nil, err
	}
	return s, json.Unmarshal(s.saved, &s.state)
}

// do runs one step of the server's work, then sends what it led to and keeps what it changed.
func (s *server) do(step func()) {
	s.lock.Lock()
	defer s.lock.Unlock()
	step()
	for _, c := range s.Sessions {
		c.flush()
	}
	s.save()
}

// keepTime runs what is done ten times a second.
func (s *server) keepTime() {
	for range time.Tick(100 * time.Millisecond) {
		s.do(s.Lobby.match)
		s.do(s.Cooperation.tick)
		s.do(s.battles.tick)
	}
}

func (s *server) save() {
	if s.file == "" {
		return
	}
	text, err := json.MarshalIndent(s.state, "", "\t")
	if err != nil {
		log.Fatal(err)
	}
	if bytes.Equal(text, s.saved) {
		return
	}
	// Renamed into place, so that a killed server leaves a whole file.
	aside := s.file + ".new"
	if err := os.WriteFile(aside, text, 0o600); err != nil {
		log.Fatal(err)
	}
	if err := os.Rename(aside, s.file); err != nil {
		log.Fatal(err)
	}
	s.saved = text
}

func (s *server) note(l *link, kind string, details map[string]any) {
	s.journal.add(kind, l.identity, details)
}

// secret makes an id that nobody guesses.
func secret() string {
	var random [16]byte
	if _, err := rand.Read(random[:]); err != nil {
		log.Fatal(err)
	}
	return hex.EncodeToString(random[:])
}
