#pragma once

#include "engine/base/maths/Color.h"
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

// The corners as a face that looks up.
inline std::array<Vec3f, 6> Top(float size = radius)
{
    std::array<Vec3f, 6> corners;
    for (int k = 0; k < 6; k++)
        corners[size_t(k)] = Corner(-k, size);
    return corners;
}

inline Vec3f Centre(Vec2i offset)
{
    return Qel::HexCube::FromOffset(offset).ToPosition();
}

// A number below the count that looks random but is always the same for a cell and a purpose.
inline uint32_t Pick(Vec2i offset, uint32_t purpose, uint32_t count)
{
    uint32_t bits =
        uint32_t(offset.x) * 0x9E3779B1u ^ uint32_t(offset.y) * 0x85EBCA77u ^ purpose * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 13) * 0x297A2D39u;
    return (bits >> 8) % count;
}

inline Color Shaded(Color color, float factor)
{
    return {color.r * factor, color.g * factor, color.b * factor, color.a};
}

inline Vec2i Neighbour(Vec2i offset, int side)
{
    const Qel::HexCube cell = Qel::HexCube::FromOffset(offset);
    const Vec2i step = neighbours[size_t(side)];
    return Qel::HexCube(cell.q + step.x, cell.r + step.y).ToOffset();
}

}
