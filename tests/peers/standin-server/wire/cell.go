package wire

// Cell is a place on a map. It travels as two numbers of equal width, lowest byte first, each with its
// sign in the top bit.
type Cell struct{ X, Y int64 }

func Magnitude(n int64) int64 {
	if n < 0 {
		return -n
	}
	return n
}

func (c Cell) Bytes() []byte {
	width := 1
	for ; width < 4; width++ {
		if limit := int64(1)<<(8*width-1) - 1; Magnitude(c.X) < limit && Magnitude(c.Y) < limit {
			break
		}
	}
	var out []byte
	for _, n := range []int64{c.X, c.Y} {
		for i := 0; i < width; i++ {
			out = append(out, byte(Magnitude(n)>>(8*i)))
		}
		if n < 0 {
			out[len(out)-1] |= 0x80
		}
	}
	return out
}

func ReadCell(bytes []byte) Cell {
	read := func(part []byte) (n int64) {
		for i, b := range part {
			n |= int64(b) << (8 * i)
		}
		if len(part) > 0 && part[len(part)-1] >= 0x80 {
			return -(n &^ (1 << (8*len(part) - 1)))
		}
		return n
	}
	width := len(bytes) / 2
	return Cell{read(bytes[:width]), read(bytes[width : 2*width])}
}
