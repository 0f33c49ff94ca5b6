package services

import (
	"encoding/json"
	"net/http"
	"strconv"
	"strings"
	"sync"

	"github.com/vmihailenco/msgpack/v5"
)

// Maps stands in for the map service, below /map on the manager server. Places are two-integer bytes.
//
//	POST /map/create      a template: the number of the new map
//	POST /map/update      a template and "mapId": that number
//	POST /map/points/NO   {"type": "roadblock", "list": [{"position": "x,y"}]}: how many cells are blocked now
//	GET  /map/path/NO     ?start=&end=: the cells after the start, round the blocked ones; none without a way
//	GET  /map/last        the body of the last POST, as a text
type Maps struct {
	lock sync.Mutex
	maps map[string]*grid
	last string
}

type cell struct{ x, y int }

type grid struct {
	size, center cell
	blocked      map[cell]bool
}

// Register adds the paths to those of a server. They want the manager's token.
func (m *Maps) Register(paths *http.ServeMux, manager Manager) {
	m.maps = map[string]*grid{}
	for path, answer := range map[string]func(no string, r *http.Request) any{
		"/map/create": m.store, "/map/update": m.store, "/map/points/": m.block, "/map/path/": m.path,
		"/map/last": func(string, *http.Request) any { return m.last },
	} {
		path, answer := path, answer
		paths.HandleFunc(path, manager.serve(func(r *http.Request) any {
			m.lock.Lock()
			defer m.lock.Unlock()
			return answer(strings.TrimPrefix(r.URL.Path, path), r)
		}))
	}
}

func (m *Maps) read(r *http.Request, into any) bool {
	var body json.RawMessage
	if r.Method != http.MethodPost || json.NewDecoder(r.Body).Decode(&body) != nil {
		return false
	}
	m.last = string(body)
	return json.Unmarshal(body, into) == nil
}

func (m *Maps) store(_ string, r *http.Request) any {
	var template struct {
		UserId, Define string
		MapId          int
		Path           []byte
	}
	var path struct {
		_msgpack            struct{} `msgpack:",as_array"`
		Size, Center, Block []byte
		Mode                uint8
		Nodes               [][]any
		Boundary            [][]byte
	}
	// The map editor updates a map without a user.
	isNew := r.URL.Path == "/map/create"
	if !m.read(r, &template) || (isNew && template.UserId == "") || !json.Valid([]byte(template.Define)) ||
		msgpack.Unmarshal(template.Path, &path) != nil {
		return nil
	}
	number := template.MapId
	if isNew {
		for number = 1; m.maps[strconv.Itoa(number)] != nil; number++ {
		}
	}
	m.maps[strconv.Itoa(number)] = &grid{cellOf(path.Size), cellOf(path.Center), map[cell]bool{}}
	return number
}

func (m *Maps) block(no string, r *http.Request) any {
	var points struct {
		Type string
		List []struct{ Position string }
	}
	if !m.read(r, &points) || points.Type != "roadblock" || points.List == nil || m.maps[no] == nil {
		return nil
	}
	for _, point := range points.List {
		first, second, _ := strings.Cut(point.Position, ",")
		x, badX := strconv.Atoi(first)
		y, badY := strconv.Atoi(second)
		if badX != nil || badY != nil {
			return nil
		}
		m.maps[no].blocked[cell{x, y}] = true
	}
	return len(m.maps[no].blocked)
}

func (m *Maps) path(no string, r *http.Request) any {
	var ends [2][]byte
	for i, name := range []string{"start", "end"} {
		if json.Unmarshal([]byte(strconv.Quote(r.URL.Query().Get(name))), &ends[i]) != nil {
			return nil
		}
	}
	if m.maps[no] == nil {
		return nil
	}
	packed, _ := msgpack.Marshal(m.maps[no].walk(cellOf(ends[0]), cellOf(ends[1])))
	return packed
}

// walk steps along the axes only: those cells are neighbours in every layout.
func (g *grid) walk(start, end cell) [][]byte {
	towardsEnd := map[cell]cell{end: end}
	for queue := []cell{end}; len(queue) > 0 && g.open(end); queue = queue[1:] {
		at := queue[0]
		for _, next := range []cell{{at.x + 1, at.y}, {at.x - 1, at.y}, {at.x, at.y + 1}, {at.x, at.y - 1}} {
			if _, seen := towardsEnd[next]; !seen && g.open(next) {
				towardsEnd[next] = at
				queue = append(queue, next)
			}
		}
	}
	cells := [][]byte{}
	for _, reached := towardsEnd[start]; reached && start != end; {
		start = towardsEnd[start]
		cells = append(cells, start.bytes())
	}
	return cells
}

func (g *grid) open(c cell) bool {
	return abs(c.x-g.center.x) <= g.size.x/2 && abs(c.y-g.center.y) <= g.size.y/2 && !g.blocked[c]
}

// Each half holds a magnitude, lowest byte first, with the sign in its top bit.
func cellOf(bytes []byte) cell {
	number := func(half []byte) (value int) {
		for i, b := range half {
			value |= int(b) << (8 * i)
		}
		if sign := 1 << (8 * len(half)) >> 1; value&sign != 0 {
			return sign - value
		}
		return value
	}
	width := len(bytes) / 2
	return cell{number(bytes[:width]), number(bytes[width : 2*width])}
}

func (c cell) bytes() (bytes []byte) {
	width := 1
	for width < 4 && (abs(c.x) >= 1<<(8*width-1)-1 || abs(c.y) >= 1<<(8*width-1)-1) {
		width++
	}
	for _, value := range []int{c.x, c.y} {
		for i := 0; i < width; i++ {
			bytes = append(bytes, byte(abs(value)>>(8*i)))
		}
		if value < 0 {
			bytes[len(bytes)-1] |= 0x80
		}
	}
	return bytes
}

func abs(value int) int {
	if value < 0 {
		return -value
	}
	return value
}
