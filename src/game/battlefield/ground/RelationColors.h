#pragma once

#include "engine/base/maths/Color.h"

// The colours of lines on the map, by what their owner is to the player.
namespace RelationColors {

inline constexpr Color own = FromHex(0x4FE3A1);
inline constexpr Color ally = FromHex(0x4C8DFF);
inline constexpr Color enemy = FromHex(0xFF5240);
inline constexpr Color neutral = FromHex(0xB9AEC6);

}
