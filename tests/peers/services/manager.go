// Package services stands in for the services beside the game servers, which can't be had either.
package services

import (
	"encoding/json"
	"net/http"
	"os"
	"path/filepath"
	"strconv"
	"strings"
)

// Manager stands in for the manager and data server. Replies are {"status", "result"} or, when refused,
// {"status", "message"}.
//
//	POST /room          {"userId", "mapId"}: a room, which names both
//	GET  /user          ?keyword=&number=&page=: that many players of that page
//	GET  /data/version  the number in the file "version" of the folder Data, 0 without one
//	GET  /data          the file "data.zip" there
type Manager struct {
	Token string // what the header "token" must hold
	Data  string
}

// Register adds the paths to those of a server.
func (m Manager) Register(paths *http.ServeMux) {
	for path, answer := range map[string]func(*http.Request) any{
		"/room": room, "/user": users, "/data/version": m.version,
	} {
		paths.HandleFunc(path, m.serve(answer))
	}
	paths.HandleFunc("/data", m.guard(func(w http.ResponseWriter, r *http.Request) {
		http.ServeFile(w, r, filepath.Join(m.Data, "data.zip"))
	}))
}

// serve wraps a result in the reply's envelope; without a result the request was not understood.
func (m Manager) serve(answer func(*http.Request) any) http.HandlerFunc {
	return m.guard(func(w http.ResponseWriter, r *http.Request) {
		if result := answer(r); result != nil {
			reply(w, map[string]any{"status": 200, "result": result})
		} else {
			reply(w, map[string]any{"status": 400, "message": "not understood"})
		}
	})
}

func (m Manager) guard(serve http.HandlerFunc) http.HandlerFunc {
	return func(w http.ResponseWriter, r *http.Request) {
		if r.Header.Get("token") == m.Token {
			serve(w, r)
		} else {
			// It names what it got, as careless servers do.
			reply(w, map[string]any{"status": 401, "message": "wrong token " + r.Header.Get("token")})
		}
	}
}

func reply(w http.ResponseWriter, envelope map[string]any) {
	w.Header().Set("Content-Type", "application/json")
	json.NewEncoder(w).Encode(envelope)
}

func room(r *http.Request) any {
	var asked struct{ UserId, MapId string }
	if r.Method != http.MethodPost || json.NewDecoder(r.Body).Decode(&asked) != nil || asked.UserId == "" {
		return nil
	}
	return map[string]any{"id": asked.UserId + "@" + asked.MapId, "token": "room-secret"}
}

func users(r *http.Request) any {
	query := r.URL.Query()
	number, err := strconv.Atoi(query.Get("number"))
	if err != nil || number > 100 {
		return nil
	}
	found := []any{}
	for i := 0; i < number; i++ {
		found = append(found, query.Get("keyword")+"-"+query.Get("page")+"-"+strconv.Itoa(i))
	}
	return found
}

func (m Manager) version(*http.Request) any {
	text, _ := os.ReadFile(filepath.Join(m.Data, "version"))
	number, _ := strconv.Atoi(strings.TrimSpace(string(text)))
	return number
}
