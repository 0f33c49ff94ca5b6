// http-peer is an HTTP server on free local ports. It prints them as one line of JSON ("http", "https")
// and ends when its standard input closes.
//
//	/echo          the request's method, URL, headers and body, as JSON; the body in base64
//	/status/N      status N with the text "status N"
//	/redirect      sends the client to the URL in ?to=, else to /echo
//	/cookies       sets the cookies of the query, and answers with the "Cookie" header it got
//	/slow          the text "slow", a byte each 200 ms; ?first=MS waits so long before the headers
//	/cut           tells 1000 bytes and ends the connection after 500
//	/endless       bytes without end; with ?pause=MS one at a time
//	/upload        takes a form; GET gives the last one, its files as "NAME TYPE: CONTENT", as JSON
//	anything else  a file of the folder given with --files; only its first half, and then the connection
//	               ends, while a file of the same name with ".cut" behind it lies there; packed, though
//	               nobody asks for that, while one with ".packed" does
//
// --certificate FILE writes the certificate of the HTTPS port there; no one else trusts it.
//
// Beside that it is the address service, below /address, the manager server and its map service, below /map: see
// the folder services. For a game that runs against the stand-in servers on their usual ports:
//
//	http-peer --port 18180 --key test-key-loopback --host localhost=127.0.0.1:18080 --host 127.0.0.1=127.0.0.1:18081
package main

import (
	"compress/gzip"
	"encoding/json"
	"errors"
	"flag"
	"fmt"
	"io"
	"net/http"
	"os"
	"path/filepath"
	"strconv"
	"strings"
	"sync/atomic"
	"time"

	"../peer"
	"../services"
)

func main() {
	files := flag.String("files", "", "`folder` whose files are served")
	certificate := flag.String("certificate", "", "`file` to write the certificate of the HTTPS port to")
	port := flag.Int("port", 0, "`port` for plain HTTP; 0 is any free one")
	address := services.Address{Hosts: map[string]string{}}
	flag.StringVar(&address.Key, "key", "", "`text` that encrypts what the address service hears and says")
	flag.Func("host", "`HOST=ADDRESS,ADDRESS...` that the address service knows; may be given often", func(text string) error {
		host, addresses, found := strings.Cut(text, "=")
		if !found {
			return errors.New("a \"=\" is missing")
		}
		address.Hosts[host] = addresses
		return nil
	})
	manager := services.Manager{}
	flag.StringVar(&manager.Token, "token", "test-token", "`text` that the manager server wants to see")
	flag.StringVar(&manager.Data, "data", "", "`folder` of the manager server's data")
	flag.Parse()

	http.Handle("/address/", http.StripPrefix("/address", address))
	manager.Register(http.DefaultServeMux)
	new(services.Maps).Register(http.DefaultServeMux, manager)
	http.HandleFunc("/upload", upload)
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

	plain := peer.Listen("127.0.0.1:" + strconv.Itoa(*port))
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
		_, notCut := os.Stat(path + ".cut")
		_, notPacked := os.Stat(path + ".packed")
		if notCut != nil && notPacked != nil {
			whole.ServeHTTP(w, r)
			return
		}
		content, err := os.ReadFile(path)
		if err != nil {
			http.NotFound(w, r)
			return
		}
		if notPacked == nil {
			w.Header().Set("Content-Encoding", "gzip")
			out := gzip.NewWriter(w)
			out.Write(content)
			out.Close()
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
	// Some servers take it for the place of the character set.
	w.Header().Set("Content-Encoding", "utf-8")
	json.NewEncoder(w).Encode(map[string]any{
		"method":  r.Method,
		"url":     r.URL.String(),
		"host":    r.Host,
		"headers": r.Header,
		"body":    body,
	})
}

var lastForm atomic.Value

func upload(w http.ResponseWriter, r *http.Request) {
	if r.Method == http.MethodGet {
		json.NewEncoder(w).Encode(lastForm.Load())
		return
	}
	if err := r.ParseMultipartForm(1 << 20); err != nil {
		http.Error(w, err.Error(), http.StatusBadRequest)
		return
	}
	fields := map[string]string{}
	for name, values := range r.MultipartForm.Value {
		fields[name] = values[0]
	}
	for name, files := range r.MultipartForm.File {
		content, err := files[0].Open()
		if err != nil {
			continue
		}
		text, _ := io.ReadAll(content)
		fields[name] = fmt.Sprintf("%s %s: %s", files[0].Filename, files[0].Header.Get("Content-Type"), text)
	}
	lastForm.Store(fields)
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
	pause, _ := strconv.Atoi(r.URL.Query().Get("pause"))
	if pause > 0 {
		block = block[:1]
	}
	for {
		if _, err := w.Write(block); err != nil {
			return
		}
		if pause > 0 {
			w.(http.Flusher).Flush()
			time.Sleep(time.Duration(pause) * time.Millisecond)
		}
	}
}
