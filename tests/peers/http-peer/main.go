// http-peer is an HTTP server on free local ports. It prints them as one line of JSON ("http", "https")
// and ends when its standard input closes.
//
//	/echo          the request's method, URL, headers and body, as JSON; the body in base64
//	/status/N      status N with the text "status N"
//	/redirect      sends the client to the URL in ?to=, else to /echo
//	/cookies       sets the cookies of the query, and answers with the "Cookie" header it got
//	/slow          the text "slow", a byte each 200 ms; ?first=MS waits so long before the headers
//	/cut           tells 1000 bytes and ends the connection after 500
//	/endless       bytes without end
//	anything else  a file of the folder given with --files; only its first half, and then the connection
//	               ends, while a file of the same name with ".cut" behind it lies there
//
// --certificate FILE writes the certificate of the HTTPS port there; no one else trusts it.
package main

import (
	"encoding/json"
	"flag"
	"fmt"
	"io"
	"net/http"
	"os"
	"path/filepath"
	"strconv"
	"strings"
	"time"

	"../peer"
)

func main() {
	files := flag.String("files", "", "`folder` whose files are served")
	certificate := flag.String("certificate", "", "`file` to write the certificate of the HTTPS port to")
	flag.Parse()

	http.HandleFunc("/echo", echo)
	http.HandleFunc("/status/", status)
	http.HandleFunc("/redirect", redirect)
	http.HandleFunc("/cookies", cookies)
	http.HandleFunc("/slow", slow)
	http.HandleFunc("/cut", cut)
	http.HandleFunc("/endless", endless)
	if *files != "" {
		http.Handle("/", serve(*files))
	}

	plain := peer.Listen("127.0.0.1:0")
	secure := peer.ListenTLS(*certificate)
	go http.Serve(plain, nil)
	go http.Serve(secure, nil)
	peer.Announce(map[string]any{"http": peer.Port(plain.Addr()), "https": peer.Port(secure.Addr())})
	peer.WaitForInputEnd()
}

func serve(folder string) http.Handler {
	whole := http.FileServer(http.Dir(folder))
	return http.HandlerFunc(func(w http.ResponseWriter, r *http.Request) {
		path := filepath.Join(folder, filepath.FromSlash(r.URL.Path))
		if _, err := os.Stat(path + ".cut"); err != nil {
			whole.ServeHTTP(w, r)
			return
		}
		content, err := os.ReadFile(path)
		if err != nil {
			http.NotFound(w, r)
			return
		}
		w.Header().Set("Content-Length", strconv.Itoa(len(content)))
		w.Write(content[:len(content)/2])
		w.(http.Flusher).Flush()
		panic(http.ErrAbortHandler)
	})
}

func echo(w http.ResponseWriter, r *http.Request) {
	body, err := io.ReadAll(r.Body)
	if err != nil {
		return
	}
	w.Header().Set("Content-Type", "application/json")
	json.NewEncoder(w).Encode(map[string]any{
		"method":  r.Method,
		"url":     r.URL.String(),
		"host":    r.Host,
		"headers": r.Header,
		"body":    body,
	})
}

func status(w http.ResponseWriter, r *http.Request) {
	code, err := strconv.Atoi(strings.TrimPrefix(r.URL.Path, "/status/"))
	if err != nil || code < 200 || code > 599 {
		http.Error(w, "a status from 200 to 599 is needed", http.StatusBadRequest)
		return
	}
	w.WriteHeader(code)
	fmt.Fprintf(w, "status %d", code)
}

func redirect(w http.ResponseWriter, r *http.Request) {
	target := r.URL.Query().Get("to")
	if target == "" {
		target = "/echo"
	}
	http.Redirect(w, r, target, http.StatusFound)
}

func cookies(w http.ResponseWriter, r *http.Request) {
	for name, values := range r.URL.Query() {
		http.SetCookie(w, &http.Cookie{Name: name, Value: values[0], Path: "/"})
	}
	fmt.Fprint(w, r.Header.Get("Cookie"))
}

func slow(w http.ResponseWriter, r *http.Request) {
	first, _ := strconv.Atoi(r.URL.Query().Get("first"))
	time.Sleep(time.Duration(first) * time.Millisecond)
	for _, c := range "slow" {
		fmt.Fprintf(w, "%c", c)
		w.(http.Flusher).Flush()
		time.Sleep(200 * time.Millisecond)
	}
}

func cut(w http.ResponseWriter, r *http.Request) {
	w.Header().Set("Content-Length", "1000")
	w.Write(make([]byte, 500))
	w.(http.Flusher).Flush()
	panic(http.ErrAbortHandler)
}

func endless(w http.ResponseWriter, r *http.Request) {
	block := make([]byte, 64<<10)
	for {
		if _, err := w.Write(block); err != nil {
			return
		}
	}
}
