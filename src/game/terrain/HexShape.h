#pragma once

#include "framework/core/hex/HexCube.h"

#include <array>
#include <cmath>

// A flat-topped cell of the world: its corners counter-clockwise seen from above, with x to the right and z
// up. Side k runs from corner k to the next one and faces neighbour k.
namespace HexShape {

inline constexpr float radius = 0.5f;
inline constexpr std::array<Vec2i, 6> neighbours = {{{1, 0}, {0, 1}, {-1, 1}, {-1, 0}, {0, -1}, {1, -1}}};

inline Vec3f Corner(int k, float size = radius)
{
    const float angle = 60 * float(k) * degreesToRadians;
    return {std::cos(angle) * size, 0, std::sin(angle) * size};
}

inline Vec2i Neighbour(Vec2i offset, int side)
{
    const Qel::HexCube cell = Qel::HexCube::FromOffset(offset);
    const Vec2i step = neighbours[size_t(side)];
    return Qel::HexCube(cell.q + step.x, cell.r + step.y).ToOffset();
}

}
