/*
 * Picks out the edge cells of a region and puts them in order as closed rings. FilterEdges yields
 * the cells unsorted; SortEdge starts a ring at the topmost cell not yet visited and lets
 * NextOnRing choose step after step until the walk is back at its start. The first ring is walked
 * as the outline, and later ones turn the other way.
 */
#include "game/terrain/areas/EdgeRings.h"

#include "engine/base/Result.h"
#include "engine/base/maths/Rounding.h"
#include "framework/core/hex/HexCube.h"

#include <algorithm>
#include <set>
#include <unordered_set>

namespace Qel::Framework::Scripts::MapData::EdgeRings {

namespace {

Vec2i StepFrom(Vec2i cell, int32_t direction)
{
    // Directions may run out of range in sums: -1 becomes 5 and 7 becomes 1.
    return HexCube::GetPoint(cell, HexDirectionRow(ModFloor(direction, 6)));
}

[[noreturn]] void RefuseRing()
{
    throw DataError("排序完毕，无法链接顶点");
}

struct TopFirst
{
    bool operator()(Vec2i a, Vec2i b) const { return std::pair(a.y, a.x) > std::pair(b.y, b.x); }
};

// The next cell and the direction to it.
Vec3i NextOnRing(Vec2i cell, int32_t entered, bool isOutline, const std::unordered_set<Vec2i>& edges,
                 const std::function<bool(Vec2i)>& isPassable)
{
    // entered + 3 points back to the cell just left, so going back is tried last. Entered with 0,
    // the outline tries 2, 1, 0, 5, 4, 3 and an inner ring 4, 5, 0, 1, 2, 3.
    for (int32_t k = 1; k <= 6; k++)
    {
        const int32_t direction = ModFloor(entered + 3 + (isOutline ? -k : k), 6);
        const Vec2i next = StepFrom(cell, direction);
        if (edges.contains(next) && (isOutline || !isPassable(StepFrom(cell, direction + 5)) ||
                                     !isPassable(StepFrom(cell, direction + 1))))
            return {next.x, next.y, direction};
    }
    RefuseRing();
}

}

std::vector<Vec2i> FilterEdges(std::span<const Vec2i> candidates, std::span<const Vec2i> cells)
{
    const std::unordered_set<Vec2i> inside(cells.begin(), cells.end());
    std::unordered_set<Vec2i> seen;
    std::vector<Vec2i> edges;
    for (const Vec2i cell : candidates)
        if (!std::ranges::all_of(HexCube::BaseRange(cell),
                                 [&](Vec2i beside) { return inside.contains(beside); }) &&
            seen.insert(cell).second)
            edges.push_back(cell);
    return edges;
}

std::vector<Ring> SortEdge(std::span<const Vec2i> edges, const std::function<bool(Vec2i)>& isPassable)
{
    if (edges.empty())
        RefuseRing();
    // `all` stays complete, so a ring may cross cells of an earlier one; `left` only decides where
    // the next ring starts.
    const std::unordered_set<Vec2i> all(edges.begin(), edges.end());
    std::set<Vec2i, TopFirst> left(edges.begin(), edges.end());
    std::vector<Ring> rings;
    // Makes the first walk try direction 0 first, then 5, 4 and so on down. A later ring begins
    // with the last direction of the one before.
    int32_t direction = -2;
    while (!left.empty())
    {
        const Vec2i start = *left.begin();
        Ring ring = {{start.x, start.y, -1}};
        for (Vec2i cell = start;;)
        {
            left.erase(cell);
            const Vec3i next = NextOnRing(cell, direction, rings.empty(), all, isPassable);
            cell = {next.x, next.y};
            direction = next.z;
            if (cell == start)
                break;
            // A cell can be entered in six ways, so a longer walk repeats itself.
            if (ring.size() >= 6 * all.size())
                RefuseRing();
            ring.push_back(next);
        }
        // Replaces the placeholder -1 with the step that closed the ring. The start is not
        // repeated at the end.
        ring[0].z = direction;
        rings.push_back(std::move(ring));
    }
    return rings;
}

}
