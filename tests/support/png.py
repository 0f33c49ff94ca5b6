"""Reads PNG files of the plainest kind (8 bits, red, green, blue and alpha) with nothing but zlib.

png.py rows FILE OUTPUT   writes the pixels, the top row first
png.py colours FILE       tells how many different colours there are
"""

import struct
import sys
import zlib


def read(path):
    data = open(path, "rb").read()
    place, packed = 8, b""
    while place < len(data):
        length, kind = struct.unpack(">I4s", data[place : place + 8])
        body = data[place + 8 : place + 8 + length]
        checksum = struct.unpack(">I", data[place + 8 + length : place + 12 + length])[0]
        assert zlib.crc32(kind + body) == checksum, f"byte {place}: wrong checksum"
        if kind == b"IHDR":
            width, height, depth, colours, _, _, interlaced = struct.unpack(">IIBBBBB", body)
            assert (depth, colours, interlaced) == (8, 6, 0), "another kind of PNG"
        if kind == b"IDAT":
            packed += body
        place += 12 + length
    return unfilter(zlib.decompress(packed), width * 4, height)


def unfilter(raw, length, height):
    rows, before = [], bytes(length)
    for y in range(height):
        start = y * (length + 1)
        way, row = raw[start], bytearray(raw[start + 1 : start + 1 + length])
        for i in range(length if way else 0):
            left, up = row[i - 4] if i >= 4 else 0, before[i]
            if way == 4:
                corner = before[i - 4] if i >= 4 else 0
                guess = left + up - corner
                nearest = min((abs(guess - left), 0, left), (abs(guess - up), 1, up), (abs(guess - corner), 2, corner))
                row[i] = row[i] + nearest[2] & 255
            else:
                row[i] = row[i] + (left, up, (left + up) // 2)[way - 1] & 255
        before = bytes(row)
        rows.append(before)
    return rows


if __name__ == "__main__":
    rows = read(sys.argv[2])
    if sys.argv[1] == "rows":
        open(sys.argv[3], "wb").write(b"".join(rows))
    else:
        print(len({row[i : i + 4] for row in rows for i in range(0, len(row), 4)}))
