/*
 * Packs pairs of integers as sign and magnitude, not as two's complement. Length picks one width
 * for both, TmpToByte and ByteToTmp handle a single number at that width, and the pair functions
 * put the two side by side. The width is not stored, so a reader gets it from the size of the
 * buffer.
 */
#include "framework/client/logic/SerializeInt.h"

#include "engine/base/Format.h"
#include "engine/base/Result.h"
#include "engine/base/Text.h"

#include <algorithm>

namespace Qel::Corvane::Logic::SerializeInt {

static uint32_t Magnitude(int32_t value)
{
    // Unsigned subtraction also gives the lowest int32_t a magnitude, where negating it as signed
    // would overflow.
    return value < 0 ? 0u - uint32_t(value) : uint32_t(value);
}

std::string Int2Byte(int32_t x, int32_t y)
{
    // For (-5, 300) the larger magnitude needs 2 bytes, so the result is 05 80 2c 01.
    const size_t length = size_t(Length(x, y));
    std::string bytes(2 * length, '\0');
    const std::span stream(reinterpret_cast<uint8_t*>(bytes.data()), bytes.size());
    TmpToByte(stream, 0, length, x);
    TmpToByte(stream, length, length, y);
    return bytes;
}

Vec2i Byte2Vector(std::span<const uint8_t> b)
{
    const size_t length = b.size() / 2;
    return length == 0 ? Vec2i() : Vec2i{ByteToTmp(b, 0, length), ByteToTmp(b, length, length)};
}

std::string Vector2String(Vec2i p)
{
    return Format("{0},{1}", p.x, p.y);
}

Vec2i String2Vector(std::string_view s)
{
    const auto parts = Text::Split(s, ',');
    const auto x = Text::ParseInt(parts[0]);
    const auto y = Text::ParseInt(parts.size() > 1 ? parts[1] : "");
    if (!x || !y)
        throw DataError(Format("\"{0}\" is no position", s));
    return {int32_t(*x), int32_t(*y)};
}

int32_t Length(int32_t x, int32_t y)
{
    const uint32_t larger = std::max(Magnitude(x), Magnitude(y));
    // The top bit is kept free for the sign, and each limit is one below the largest magnitude
    // that would fit: 126 takes one byte, 127 already two.
    return larger <= 0x7e ? 1 : larger <= 0x7ffe ? 2 : larger <= 0x7ffffe ? 3 : 4;
}

void TmpToByte(std::span<uint8_t> stream, size_t begin, size_t length, int32_t value)
{
    uint32_t rest = Magnitude(value);
    for (size_t i = begin; i < begin + length; i++, rest >>= 8)
        stream[i] = uint8_t(rest);
    if (value < 0)
        stream[begin + length - 1] |= 0x80;
}

int32_t ByteToTmp(std::span<const uint8_t> stream, size_t begin, size_t length)
{
    const uint8_t last = stream[begin + length - 1];
    // Bytes beyond the fourth have no weight in 32 bits.
    uint32_t sum = 0;
    // The sign bit is masked out of the last byte only: 05 80 sums to 5, and the set bit then
    // makes it -5. The length must be at least 1.
    for (size_t i = 0; i < std::min<size_t>(length, 4); i++)
        sum |= uint32_t(i + 1 == length ? last & 0x7f : stream[begin + i]) << (8 * i);
    return int32_t(last & 0x80 ? 0u - sum : sum);
}

}
