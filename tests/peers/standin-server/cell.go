package main

// cell is a place on a map. It travels as two numbers of equal width, lowest byte first, each with its
// sign in the top bit.
type cell struct{ x, y int64 }

func magnitude(n int64) int64 {
	if n < 0 {
		return -n
	}
	return n
}

func (c cell) bytes() []byte {
	width := 1
	for ; width < 4; width++ {
		if limit := int64(1)<<(8*width-1) - 1; magnitude(c.x) < limit && magnitude(c.y) < limit {
			break
		}
	}
	var out []byte
	for _, n := range []int64{c.x, c.y} {
		for i := 0; i < width; i++ {
			out = append(out, byte(magnitude(n)>>(8*i)))
		}
		if n < 0 {
			out[len(out)-1] |= 0x80
		}
	}
	return out
}

func readCell(bytes []byte) cell {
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
	return cell{read(bytes[:width]), read(bytes[width : 2*width])}
}
