#pragma once

#include "engine/base/values/Value.h"

// Two whole numbers in 2 to 8 bytes: both in the width that the larger one needs, lowest byte first, with the
// sign in the top bit of the last byte. Every place on a map travels so.
namespace Qel::Corvane::Logic::SerializeInt {

Value Int2Byte(int32_t x, int32_t y);
Value Vector2Byte(Vec2i position);
// A list of such bytes.
Value Vector2Byte(std::span<const Vec2i> positions);

// The value that stands for a position in a check. No integer holds every pair, so these are its bytes too.
inline Value Vector2Int(Vec2i position)
{
    return Vector2Byte(position);
}

// Fewer than two bytes read as (0, 0); the width follows from their number.
Vec2i Byte2Vector(std::span<const uint8_t> bytes);
Vec2i Byte2Vector(const Value& bytes);
std::vector<Vec2i> Bytes2Vectors(const Value& list);

// "x,y"
std::string Vector2String(Vec2i position);
// None for fewer than two bytes.
std::optional<std::string> Byte2String(const Value& bytes);
// Throws DataError for any other text.
Vec2i String2Vector(std::string_view text);
Value String2Byte(std::string_view text);

// A list of small numbers as bytes.
Value TOByte(const Value& numbers);

}
