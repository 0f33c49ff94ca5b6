package services

import (
	"bytes"
	"compress/gzip"
	"crypto/cipher"
	"crypto/des"
	"encoding/base64"
	"errors"
	"io"
	"net/http"
	"strings"

	"github.com/vmihailenco/msgpack/v5"
)

// Address stands in for the address service. The last part of each path is the question, encrypted and in
// the base64 of URLs.
//
//	/settings/Q     where the host of "domain://HOST" is reached: addresses with commas between
//	/status/Q       how the host of "domain://HOST" is
//	/hotmap/ENV/Q   blocks of the map and kind "NUMBER/KIND/"
//	/roadmap/ENV/Q  road lines of the map "NUMBER/build/"
//
// Map "text" answers with texts where bytes belong, map "plain" without packing; a road of
// map "hole" has a point that is nil.
type Address struct {
	Key   string            // at least 8 characters: the first 8 are the key, the last 8 the start vector
	Hosts map[string]string // unknown hosts have no address
}

func (a Address) ServeHTTP(w http.ResponseWriter, r *http.Request) {
	parts := strings.Split(strings.Trim(r.URL.Path, "/"), "/")
	question, err := a.decrypt(parts[len(parts)-1])
	if err != nil {
		http.Error(w, err.Error(), http.StatusBadRequest)
		return
	}
	host := strings.TrimPrefix(question, "domain://")
	number := strings.Split(question, "/")[0]
	switch parts[0] {
	case "settings":
		io.WriteString(w, a.encrypt(a.Hosts[host]))
	case "status":
		// Some servers pack what is on the way unasked.
		sendPacked(w, []byte(a.encrypt("All is well at "+host+" ✓")))
	case "hotmap":
		sendMap(w, number, []any{[]byte(question), nil})
	case "roadmap":
		if number == "hole" {
			sendMap(w, number, []any{[]any{nil}})
			return
		}
		sendMap(w, number, []any{[]any{[]byte{0x05, 0x83}, []byte{0xc8, 0x00, 0x01, 0x00}, []byte{0x09}}, []any{}})
	}
}

func (a Address) block() (cipher.Block, []byte, error) {
	if len(a.Key) < 8 {
		return nil, nil, errors.New("the key is too short")
	}
	block, err := des.NewCipher([]byte(a.Key[:8]))
	return block, []byte(a.Key[len(a.Key)-8:]), err
}

func (a Address) decrypt(text string) (string, error) {
	data, err := base64.RawURLEncoding.DecodeString(text)
	if err != nil {
		return "", err
	}
	block, start, err := a.block()
	if err != nil {
		return "", err
	}
	if len(data) == 0 || len(data)%8 != 0 {
		return "", errors.New("no whole number of blocks")
	}
	cipher.NewCBCDecrypter(block, start).CryptBlocks(data, data)
	padding := int(data[len(data)-1])
	if padding < 1 || padding > 8 {
		return "", errors.New("wrong padding")
	}
	return string(data[:len(data)-padding]), nil
}

func (a Address) encrypt(text string) string {
	block, start, err := a.block()
	if err != nil {
		return ""
	}
	padding := 8 - len(text)%8
	data := append([]byte(text), bytes.Repeat([]byte{byte(padding)}, padding)...)
	cipher.NewCBCEncrypter(block, start).CryptBlocks(data, data)
	return base64.StdEncoding.EncodeToString(data)
}

func sendMap(w http.ResponseWriter, number string, answer []any) {
	if number == "text" {
		answer = []any{"text"}
	}
	packed, err := msgpack.Marshal(answer)
	if err != nil {
		http.Error(w, err.Error(), http.StatusInternalServerError)
		return
	}
	if number == "plain" {
		w.Write(packed)
		return
	}
	// The reply is packed by itself, not on the way; but some servers do not tell the two apart.
	sendPacked(w, packed)
}

func sendPacked(w http.ResponseWriter, body []byte) {
	w.Header().Set("Content-Encoding", "gzip")
	out := gzip.NewWriter(w)
	out.Write(body)
	out.Close()
}
