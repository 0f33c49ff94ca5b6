package main

import "fmt"

// The kinds of packets that the game server and its clients exchange within a namespace.
const (
	connectPacket = iota
	disconnectPacket
	eventPacket
	ackPacket
	errorPacket
	protocolPacket
)

var packetKinds = []string{"connect", "disconnect", "event", "ack", "error", "protocol"}

// packet belongs to one namespace, named by its path: empty for the root, else a number a byte.
type packet struct {
	kind int
	id   int
	path []byte
	data any
}

func pathOf(namespace byte) []byte {
	if namespace == 0 {
		return []byte{}
	}
	return []byte{namespace}
}

func encodePackets(packets []packet) []byte {
	list := make([]any, len(packets))
	for i, p := range packets {
		list[i] = []any{p.kind, p.id, p.path, p.data}
	}
	return encode(list)
}

func decodePackets(body []byte) ([]packet, error) {
	value, err := decode(body)
	if err != nil {
		return nil, err
	}
	list, ok := value.([]any)
	if !ok {
		return nil, fault("the packets are no array")
	}
	packets := make([]packet, len(list))
	for i := range list {
		fields, ok := list[i].([]any)
		if !ok || len(fields) != 4 {
			return nil, fault("a packet is no array of four")
		}
		kind, kindOk := integer(fields[0])
		id, idOk := integer(fields[1])
		path, pathOk := fields[2].([]byte)
		if !kindOk || !idOk || !pathOk || kind < 0 || kind >= int64(len(packetKinds)) {
			return nil, fault(fmt.Sprintf("a packet begins with %v", toJSON(fields[:3])))
		}
		packets[i] = packet{int(kind), int(id), path, fields[3]}
	}
	return packets, nil
}

// describe gives the packet as the journal shows it.
func (p packet) describe() map[string]any {
	path := make([]int, len(p.path))
	for i, number := range p.path {
		path[i] = int(number)
	}
	return map[string]any{"type": packetKinds[p.kind], "id": p.id, "path": path, "data": toJSON(p.data)}
}
