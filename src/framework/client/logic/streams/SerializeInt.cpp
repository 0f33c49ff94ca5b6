/*
 * Converts map positions between pairs of integers, short byte strings and text. Writing picks one
 * width for both numbers from the larger magnitude, and reading gets that width back as half the
 * number of bytes, so no length is stored. The other forms, lists and text, are built on Int2Byte
 * and Byte2Vector.
 */
#include "framework/client/logic/streams/SerializeInt.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"

#include <algorithm>
#include <array>

namespace Qel::Corvane::Logic {

namespace {

constexpr uint8_t signBit = 0x80;

// Negates as unsigned, because negating the lowest int32_t as a signed number would overflow.
uint32_t Magnitude(int32_t value)
{
    return value < 0 ? 0u - uint32_t(value) : uint32_t(value);
}

// 126 takes one byte and 127 already two. For (5, -300) the larger magnitude is 300, so both
// numbers get two bytes.
size_t Length(int32_t x, int32_t y)
{
    // One below what the last byte could hold.
    const uint32_t larger = std::max(Magnitude(x), Magnitude(y));
    return larger <= 0x7e ? 1 : larger <= 0x7ffe ? 2 : larger <= 0x7ffffe ? 3 : 4;
}

// In two bytes -300 has the magnitude 0x012c and is written as 2c 81: the low byte, then 01 with
// the sign bit.
void Write(std::span<uint8_t> bytes, int32_t value)
{
    uint32_t rest = Magnitude(value);
    for (uint8_t& byte : bytes)
    {
        byte = uint8_t(rest);
        rest >>= 8;
    }
    if (value < 0)
        bytes.back() |= signBit;
}

// Numbers of more than four bytes wrap.
int32_t Read(std::span<const uint8_t> bytes)
{
    // Needs at least one byte. For 2c 81 the sum starts at 1, becomes 0x012c in the loop and is
    // negated to -300.
    uint32_t sum = bytes.back() & ~signBit;
    for (size_t i = bytes.size() - 1; i-- > 0;)
        sum = sum << 8 | bytes[i];
    return int32_t(bytes.back() & signBit ? 0u - sum : sum);
}

}

// (5, -300) gives the four bytes 05 00 2c 81.
Value SerializeInt::Int2Byte(int32_t x, int32_t y)
{
    std::array<uint8_t, 8> bytes;
    const size_t length = Length(x, y);
    Write({bytes.data(), length}, x);
    Write({bytes.data() + length, length}, y);
    return Value::Bytes(std::span(bytes.data(), 2 * length));
}

Value SerializeInt::Vector2Byte(Vec2i position)
{
    return Int2Byte(position.x, position.y);
}

Value SerializeInt::Vector2Byte(std::span<const Vec2i> positions)
{
    // The list gets its full size first, since transform overwrites elements and does not append.
    Value list = Value::Array(positions.size());
    std::ranges::transform(positions, list.EditItems().begin(),
                           [](Vec2i position) { return Vector2Byte(position); });
    return list;
}

Vec2i SerializeInt::Byte2Vector(const Value& bytes)
{
    return Byte2Vector(bytes.BytesView());
}

Vec2i SerializeInt::Byte2Vector(std::span<const uint8_t> bytes)
{
    // An odd last byte is ignored: five bytes are read as two numbers of two.
    const size_t length = bytes.size() / 2;
    if (length == 0)
        return {};
    return {Read(bytes.first(length)), Read(bytes.subspan(length, length))};
}

std::vector<Vec2i> SerializeInt::Bytes2Vectors(const Value& list)
{
    std::vector<Vec2i> positions;
    for (const Value& bytes : list.Items())
        positions.push_back(Byte2Vector(bytes));
    return positions;
}

std::string SerializeInt::Vector2String(Vec2i position)
{
    return Format("{0},{1}", position.x, position.y);
}

// Tells missing bytes apart from a real (0, 0), which Byte2Vector alone would not.
std::optional<std::string> SerializeInt::Byte2String(const Value& bytes)
{
    if (bytes.BytesView().size() < 2)
        return std::nullopt;
    return Vector2String(Byte2Vector(bytes));
}

Vec2i SerializeInt::String2Vector(std::string_view text)
{
    const auto parts = Text::Split(text, ',');
    if (parts.size() < 2)
        throw DataError("no place: " + std::string(text));
    return {Value(parts[0]).ToInt32(), Value(parts[1]).ToInt32()};
}

Value SerializeInt::String2Byte(std::string_view text)
{
    return Vector2Byte(String2Vector(text));
}

// One byte for each number, without the shared width and sign bit of a position.
Value SerializeInt::TOByte(const Value& numbers)
{
    std::vector<uint8_t> bytes;
    for (const Value& number : numbers.Items())
        bytes.push_back(number.ToByte());
    return Value::Bytes(bytes);
}

}
