#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/core/hex/HexDirections.h"

#include <array>
#include <cstdint>

namespace Qel {

enum class HexMode : int32_t
{
    Row = 0,   // flat-topped cells in columns
    Column = 1 // pointy-topped cells in rows
};

// The lines that are shifted by half a cell.
enum class HexOffset : int32_t
{
    EVEN = 0,
    ODD = 1
};

// Cube coordinates (q, r) to layout units, and back.
struct HexOrientation
{
    double f0, f1, f2, f3;
    double b0, b1, b2, b3;

    static const HexOrientation LayoutPointy;
    static const HexOrientation LayoutFlat;
};

inline constexpr HexOrientation HexOrientation::LayoutPointy = {
    1.7320508075688772, 0.8660254037844386, 0, 1.5, 0.5773502691896257, -1.0 / 3, 0, 2.0 / 3};
inline constexpr HexOrientation HexOrientation::LayoutFlat = {
    1.5, 0, 0.8660254037844386, 1.7320508075688772, 2.0 / 3, 0, -1.0 / 3, 0.5773502691896257};

// How cells lie in the world and in the offset grid, whose pairs (column, row) name them in map files and on
// the server. Cells keep a pointer to their layout, so it outlives them.
class HexMetrics
{
public:
    static constexpr float outerToInner = 0.8660254f;
    static constexpr float innerToOuter = 1.1547005f;

    // The layout of every map.
    static const HexMetrics Default;

    constexpr HexMetrics(float width, float height, HexMode mode, HexOffset offset);

    // Between (q, r) and (column, row).
    constexpr Vec2i CubeToOffset(Vec2i cube) const;
    constexpr Vec2i OffsetToCube(Vec2i offset) const;
    // On the ground plane.
    constexpr Vec3f CubeToPosition(Vec2i cube) const;

    constexpr const HexOrientation& Orientation() const
    {
        return mode == HexMode::Column ? HexOrientation::LayoutPointy : HexOrientation::LayoutFlat;
    }
    constexpr float OuterRadius() const { return size.x; }
    constexpr float InnerRadius() const { return OuterRadius() * outerToInner; }
    constexpr float InnerDiameter() const { return 2 * InnerRadius(); }
    constexpr bool Wrapping() const { return wrapSize > 0; }

    HexMode mode;
    HexOffset offset;
    Vec2f origin; // of cell (0, 0), in the world's x and z
    Vec2f size;
    // The corners of a cell, from its centre, in the order of VERTEX.
    std::array<Vec2f, 6> positionVERTEX;
    int32_t wrapSize = 0; // columns of a map that goes round; 0 for none

private:
    // How far a line of the offset grid has moved against the cube axis.
    constexpr int32_t Shift(int32_t line) const { return (line + (offset == HexOffset::EVEN)) >> 1; }
};

constexpr Vec2i HexMetrics::CubeToOffset(Vec2i cube) const
{
    if (mode == HexMode::Column)
        return {cube.x + Shift(cube.y), cube.y};
    return {cube.x, cube.y + Shift(cube.x)};
}

constexpr Vec2i HexMetrics::OffsetToCube(Vec2i offset) const
{
    if (mode == HexMode::Column)
        return {offset.x - Shift(offset.y), offset.y};
    return {offset.x, offset.y - Shift(offset.x)};
}

constexpr Vec3f HexMetrics::CubeToPosition(Vec2i cube) const
{
    const HexOrientation& o = Orientation();
    return {origin.x + static_cast<float>((o.f0 * cube.x + o.f1 * cube.y) * size.x), 0,
            origin.y + static_cast<float>((o.f2 * cube.x + o.f3 * cube.y) * size.y)};
}

constexpr HexMetrics::HexMetrics(float width, float height, HexMode mode, HexOffset offset)
    : mode(mode), offset(offset), size{width, height}
{
    const float x = CubeToPosition(OffsetToCube({1, 0})).x;
    const float z = CubeToPosition(OffsetToCube({0, 1})).z;
    for (size_t k = 0; k < positionVERTEX.size(); k++)
    {
        const Vec2f corner = HexDirectionExtensions::VERTEX[k];
        positionVERTEX[k] = {corner.x * x, corner.y * z};
    }
}

inline constexpr HexMetrics HexMetrics::Default(0.5f, 0.5f, HexMode::Row, HexOffset::EVEN);

}
