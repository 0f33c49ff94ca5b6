/*
 * Lists the cells round a centre, and moves or turns cells about an origin. Each operation
 * converts offset pairs to cube coordinates, does its arithmetic there and converts back, because
 * the shifted lines make offset pairs unfit for plain addition. The overloads for lists apply the
 * one for a single position through Changed, which keeps order and count.
 */
#include "framework/core/hex/HexCube.h"

#include "engine/base/maths/Rounding.h"

#include <algorithm>

namespace Qel {

namespace {

// Whole sixths of a turn, 0 to 5.
int32_t TurnsIn(int32_t angle)
{
    // Division drops the rest towards zero, then ModFloor brings negatives into range: -90 gives
    // -1, which is 5 turns.
    return ModFloor(angle / 60, 6);
}

template <class Change>
std::vector<Vec2i> Changed(std::span<const Vec2i> positions, Change change)
{
    std::vector<Vec2i> result(positions.size());
    std::ranges::transform(positions, result.begin(), change);
    return result;
}

}

std::array<Vec2i, 6> HexCube::BaseRange(Vec2i centre, const HexMetrics& metrics)
{
    const HexCube cell = FromOffset(centre, metrics);
    std::array<Vec2i, 6> neighbours;
    for (int32_t direction = 0; direction < 6; direction++)
        neighbours[size_t(direction)] = Neighbor(cell, direction).ToOffset();
    return neighbours;
}

std::vector<Vec2i> HexCube::DistanceRange(Vec2i centre, int32_t distance, const HexMetrics& metrics)
{
    std::vector<Vec2i> cells;
    DistanceRange(cells, centre, distance, metrics);
    return cells;
}

void HexCube::DistanceRange(std::vector<Vec2i>& cells, Vec2i centre, int32_t distance,
                            const HexMetrics& metrics)
{
    cells.clear();
    if (distance < 0)
        return;
    const size_t n = static_cast<size_t>(distance);
    // The loops below write through a bare pointer, so this count must match them exactly:
    // distance 2 gives 3 * 2 * 3 + 1 = 19, as 3 + 4 + 5 + 4 + 3.
    cells.resize(3 * n * (n + 1) + 1);
    // A copy, which the writes below can't change.
    const HexMetrics layout = metrics;
    const Vec2i middle = layout.OffsetToCube(centre);
    Vec2i* next = cells.data();
    // The bounds of r keep s within the distance too.
    for (int32_t q = -distance; q <= distance; q++)
        for (int32_t r = std::max(-distance, -q - distance); r <= std::min(distance, -q + distance); r++)
            *next++ = layout.CubeToOffset(middle + Vec2i{q, r});
}

std::vector<Vec2i> HexCube::DistanceRing(Vec2i centre, int32_t distance, const HexMetrics& metrics)
{
    std::vector<Vec2i> cells;
    // Distance 0 gives an empty list here, whereas DistanceRange gives the centre.
    if (distance <= 0)
        return cells;
    cells.reserve(6 * static_cast<size_t>(distance));
    // From the corner in direction 4, equal walks in directions 0 to 5 close the ring without
    // listing a corner twice.
    HexCube cell = AddOffset(FromOffset(centre, metrics), Scale(4, distance));
    for (int32_t direction = 0; direction < 6; direction++)
        for (int32_t step = 0; step < distance; step++)
        {
            cells.push_back(cell.ToOffset());
            cell = Neighbor(cell, direction);
        }
    return cells;
}

Vec2i HexCube::AddOffset(Vec2i o, Vec2i position, const HexMetrics& metrics)
{
    // In the default layout (1, 0) is cube (1, -1); added to itself it gives (2, -2), which is
    // offset (2, -1) and not (2, 0).
    return AddOffset(FromOffset(position, metrics), FromOffset(o, metrics)).ToOffset();
}

Vec2i HexCube::RemoveOffset(Vec2i o, Vec2i position, const HexMetrics& metrics)
{
    return RemoveOffset(FromOffset(position, metrics), FromOffset(o, metrics)).ToOffset();
}

Vec2i HexCube::Rotate(Vec2i o, Vec2i position, int32_t angle, const HexMetrics& metrics)
{
    const HexCube centre = FromOffset(o, metrics);
    HexCube arm = RemoveOffset(FromOffset(position, metrics), centre);
    // One sixth takes (q, r, s) to (-s, -q, -r): direction 2, (0, 1), becomes (1, 0), direction 1.
    for (int32_t turns = TurnsIn(angle); turns > 0; turns--)
        arm = {-arm.s(), -arm.q, metrics};
    return AddOffset(arm, centre).ToOffset();
}

std::vector<Vec2i> HexCube::AddOffset(Vec2i o, std::span<const Vec2i> positions, const HexMetrics& metrics)
{
    return Changed(positions, [&](Vec2i position) { return AddOffset(o, position, metrics); });
}

std::vector<Vec2i> HexCube::RemoveOffset(Vec2i o, std::span<const Vec2i> positions, const HexMetrics& metrics)
{
    return Changed(positions, [&](Vec2i position) { return RemoveOffset(o, position, metrics); });
}

std::vector<Vec2i> HexCube::Rotate(Vec2i o, std::span<const Vec2i> positions, int32_t angle,
                                   const HexMetrics& metrics)
{
    return Changed(positions, [&](Vec2i position) { return Rotate(o, position, angle, metrics); });
}

}
