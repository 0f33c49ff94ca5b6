package server

import (
	_ "embed"
	"encoding/json"
	"fmt"
	"log"
	"net/http"
	"strings"

	"../wire"
)

//go:embed samples.json
var sampleFile []byte

// sample is the fixed answer to one request. In it, the text "@Name" stands for the record of that name.
type sample struct {
	Ns, Key byte
	Name    string
	Kinds   string
	Answer  json.RawMessage // none for a request that is not answered with a value
}

// samples answer the requests that have no handler of their own.
type samples struct {
	Namespaces map[byte]string
	Requests   []sample
	Records    map[string]json.RawMessage
	asked      map[[2]byte]bool
}

func loadSamples() *samples {
	all := &samples{asked: map[[2]byte]bool{}}
	if err := json.Unmarshal(sampleFile, all); err != nil {
		log.Fatal("samples.json: ", err)
	}
	return all
}

// fill adds the namespaces and events that are missing.
func (all *samples) fill(spaces map[byte]Namespace) {
	for number, name := range all.Namespaces {
		if _, exists := spaces[number]; !exists {
			spaces[number] = Namespace{Name: name, Events: map[byte]Event{}}
		}
	}
	for _, request := range all.Requests {
		if _, exists := spaces[request.Ns].Events[request.Key]; exists {
			continue
		}
		var answer []any
		if request.Answer != nil {
			answer = []any{all.value(request.Answer)}
		}
		spaces[request.Ns].Events[request.Key] = Event{request.Name, request.Kinds,
			func(*Session, wire.Arguments) ([]any, error) { return answer, nil }}
	}
}

func (all *samples) value(text json.RawMessage) any {
	value, err := wire.FromJSON(text)
	if err == nil {
		value, err = all.withRecords(value)
	}
	if err != nil {
		log.Fatalf("samples.json: %s: %v", text, err)
	}
	return value
}

// withRecords puts the records in place of their names.
func (all *samples) withRecords(value any) (_ any, err error) {
	switch v := value.(type) {
	case string:
		if record, exists := all.Records[strings.TrimPrefix(v, "@")]; exists && v[0] == '@' {
			return all.value(record), nil
		} else if strings.HasPrefix(v, "@") {
			return nil, fmt.Errorf("there is no record %s", v)
		}
	case []any:
		for i := 0; i < len(v) && err == nil; i++ {
			v[i], err = all.withRecords(v[i])
		}
	case map[string]any:
		for key := range v {
			if v[key], err = all.withRecords(v[key]); err != nil {
				break
			}
		}
	}
	return value, err
}

// listUnasked names the requests with a sample answer, or all of one namespace.
func (s *Server) listUnasked(w http.ResponseWriter, r *http.Request) {
	q := Query{Values: r.URL.Query()}
	number := q.Number("namespace", 0)
	s.Do(func() {
		tell := func(space, key byte, name string) {
			if !s.samples.asked[[2]byte{space, key}] {
				fmt.Fprintln(w, space, key, name)
			}
		}
		if number == 0 {
			for _, request := range s.samples.Requests {
				tell(request.Ns, request.Key, request.Name)
			}
			return
		}
		for key := 0; key < 256; key++ {
			if event, exists := s.Namespaces[byte(number)].Events[byte(key)]; exists {
				tell(byte(number), byte(key), event.Name)
			}
		}
	})
}
