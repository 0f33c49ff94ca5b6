package wire

import "fmt"

// The kinds of packets that the game server and its clients exchange within a namespace.
const (
	ConnectPacket = iota
	DisconnectPacket
	EventPacket
	AckPacket
	ErrorPacket
	protocolPacket
)

var PacketKinds = []string{"connect", "disconnect", "event", "ack", "error", "protocol"}

// Packet belongs to one namespace, named by its path: empty for the root, else a number a byte.
type Packet struct {
	Kind int
	ID   int
	Path []byte
	Data any
}

func PathOf(namespace byte) []byte {
	if namespace == 0 {
		return []byte{}
	}
	return []byte{namespace}
}

// Namespace is the number that the path begins with, 0 for the root.
func (p Packet) Namespace() int {
	if len(p.Path) == 0 {
		return 0
	}
	return int(p.Path[0])
}

func EncodePackets(packets []Packet) []byte {
	list := make([]any, len(packets))
	for i, p := range packets {
		list[i] = []any{p.Kind, p.ID, p.Path, p.Data}
	}
	return Encode(list)
}

func DecodePackets(body []byte) ([]Packet, error) {
	value, err := Decode(body)
	if err != nil {
		return nil, err
	}
	list, ok := value.([]any)
	if !ok {
		return nil, Fault("the packets are no array")
	}
	packets := make([]Packet, len(list))
	for i := range list {
		fields, ok := list[i].([]any)
		if !ok || len(fields) != 4 {
			return nil, Fault("a packet is no array of four")
		}
		kind, kindOk := Integer(fields[0])
		id, idOk := Integer(fields[1])
		path, pathOk := fields[2].([]byte)
		if !kindOk || !idOk || !pathOk || kind < 0 || kind >= int64(len(PacketKinds)) {
			return nil, Fault(fmt.Sprintf("a packet begins with %v", ToJSON(fields[:3])))
		}
		packets[i] = Packet{int(kind), int(id), path, fields[3]}
	}
	return packets, nil
}

// Describe gives the packet as the journal shows it.
func (p Packet) Describe() map[string]any {
	path := make([]int, len(p.Path))
	for i, number := range p.Path {
		path[i] = int(number)
	}
	return map[string]any{"type": PacketKinds[p.Kind], "id": p.ID, "path": path, "data": ToJSON(p.Data)}
}
