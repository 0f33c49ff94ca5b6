#pragma once

#include "engine/base/Vectors.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// A position of two whole numbers in 2 to 8 bytes: both as wide as the larger one needs, the lowest byte
// first, the sign in the top bit of the last.
namespace Qel::Corvane::Logic::SerializeInt {

std::string Int2Byte(int32_t x, int32_t y);
inline std::string Vector2Byte(Vec2i position)
{
    return Int2Byte(position.x, position.y);
}
// Half of the bytes for each number; fewer than 2 give (0, 0).
Vec2i Byte2Vector(std::span<const uint8_t> b);

// "x,y"
std::string Vector2String(Vec2i p);
// Throws DataError for what are no two numbers.
Vec2i String2Vector(std::string_view s);

// The width that both numbers share, 1 to 4, and one number at its place in a stream.
int32_t Length(int32_t x, int32_t y);
void TmpToByte(std::span<uint8_t> stream, size_t begin, size_t length, int32_t value);
int32_t ByteToTmp(std::span<const uint8_t> stream, size_t begin, size_t length);

}
