/*
 * Joins areas into groups and turns edge cells into rings, and rings into world points. MergeGroup
 * collects the seeds of areas that are linked through their neighbours, and its groups can go
 * straight into MergeEdge, as both use grid cells. The rings come from SortEdge, after FilterEdges
 * where cells of several areas or squares are mixed. Apart from these, p2p and MergeRange group
 * plain ranges and use no state of the map.
 */
#include "game/terrain/areas/Hotmap.h"

#include "engine/base/Result.h"
#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Format.h"
#include "framework/core/hex/HexCube.h"
#include "game/terrain/areas/HotGrid.h"

#include <algorithm>
#include <utility>

namespace Qel::Framework::Scripts::MapData {

// Walks the neighbours depth first. The recursion shares remaining and takes each visited number
// out of it, so it ends even though neighbours point back at each other. Areas that were not asked
// for are not in remaining and link nothing.
void Hotmap::FindNeighbour(int32_t number, std::vector<int32_t>& remaining, std::vector<int32_t>& group) const
{
    group.push_back(number);
    std::erase(remaining, number);
    const Area& area = AreaOf(number);
    // A stored area that names no neighbours draws everything that is left into its group, which
    // also ends the loop in MergeGroup.
    if (area.isStored && area.neighbours.empty())
        std::ranges::copy(std::exchange(remaining, {}), std::back_inserter(group));
    for (const int32_t neighbour : area.neighbours)
        if (std::ranges::find(remaining, neighbour) != remaining.end())
            FindNeighbour(neighbour, remaining, group);
}

std::vector<Hotmap::Cells> Hotmap::MergeGroup(std::span<const Vec2i> seeds) const
{
    std::vector<int32_t> remaining;
    for (const Vec2i seed : seeds)
        if (const int32_t number = NumberOf(SG.Tailor(seed)))
            remaining.push_back(number);
    std::vector<Cells> groups;
    while (!remaining.empty())
    {
        std::vector<int32_t> group;
        FindNeighbour(remaining.front(), remaining, group);
        groups.push_back(SeedsOf(group));
    }
    return groups;
}

std::vector<Ring> Hotmap::MergeEdge(std::span<const Vec2i> group) const
{
    Cells cells, candidates;
    for (const Vec2i seed : group)
    {
        const Area& area = AreaOf(NumberOf(seed));
        if (area.cells.empty())
            continue;
        std::ranges::copy(area.cells, std::back_inserter(cells));
        // A stored area without an edge list offers all its cells as candidates instead.
        std::ranges::copy(area.isStored && area.edges.empty() ? area.cells : area.edges,
                          std::back_inserter(candidates));
    }
    return SortEdge(EdgeRings::FilterEdges(candidates, cells));
}

std::vector<Ring> Hotmap::GenerateEdge(std::span<const Vec2i> cells) const
{
    return SortEdge(EdgeRings::FilterEdges(cells, cells));
}

Hotmap::Cells Hotmap::FormatEdge(const Ring& ring) const
{
    Cells cells;
    for (const Vec3i step : ring)
        cells.push_back(SG.Restore(Vec2i{step.x, step.y}));
    return cells;
}

std::vector<Vec3f> Hotmap::EdgeToOutline(const Ring& ring, bool isOutline, Vec3f offset) const
{
    std::vector<Vec3f> points;
    for (size_t i = 0; i < ring.size(); i++)
    {
        const Vec3f centre =
            offset + HexCube::FromOffset(SG.Restore(Vec2i{ring[i].x, ring[i].y})).ToPosition();
        // A step's z is taken as the direction into its cell, so z + 3 looks back and the next
        // step's z leads out. The corners strictly between the two are added. With z = 1 and an
        // exit of 2, the outline goes from 4 to 3 and stops at 2, adding corner 3; the other way
        // round adds 5, 0 and 1.
        const int32_t exit = ring[(i + 1) % ring.size()].z;
        int32_t corner = ring[i].z + 3;
        for (int advances = 1;; advances++)
        {
            corner = ModFloor(corner + (isOutline ? -1 : 1), 6);
            if (corner == exit)
                break;
            // Six advances try all six corners, so an exit not met by then lies outside 0 to 5.
            if (advances == 6)
                throw DataError(Format("点位错误：{0}->{1}", corner, exit));
            const Vec2f away = HexMetrics::Default.positionVERTEX[size_t(corner)];
            points.push_back(centre + Vec3f{away.x, 0, away.y});
        }
    }
    return points;
}

std::vector<Vec2f> Hotmap::AddRange(Vec2i cell, int32_t r) const
{
    return HotGrid::GetEdge(SG.Tailor(cell), r);
}

std::vector<Ring> Hotmap::AddMulti(std::span<const Vec3i> squares) const
{
    Cells cells, edges;
    for (const Vec3i square : squares)
        HotGrid::Fill(SG.Tailor(Vec2i{square.x, square.y}), square.z, cells, edges);
    // Fill repeats no cell within one square, so a repeat means that two squares share it.
    if (std::unordered_set<Vec2i>(cells.begin(), cells.end()).size() != cells.size())
        throw std::logic_error("The squares overlap");
    return SortEdge(squares.size() > 1 ? EdgeRings::FilterEdges(edges, cells) : edges);
}

bool Hotmap::p2p(Vec3i a, Vec3i b)
{
    // Sums in 64 bits can't overflow. Ranges that just touch overlap: (0, 3) and (5, 2) give 5 <=
    // 5. A y of -1 has bit 30 set too and overlaps nothing.
    return ((a.y | b.y) & 1 << 30) == 0 && std::abs(int64_t(a.x) - b.x) <= int64_t(a.y) + b.y;
}

std::vector<std::vector<Vec3i>> Hotmap::MergeRange(std::span<const Vec3i> ranges)
{
    std::vector<Vec3i> left(ranges.begin(), ranges.end());
    std::vector<std::vector<Vec3i>> groups;
    while (!left.empty())
    {
        std::vector<Vec3i>& group = groups.emplace_back(1, left.front());
        left.erase(left.begin());
        // The group grows while it is walked, so ranges linked through others join: (0, 1) and (4,
        // 1) meet only through (2, 1).
        for (size_t i = 0; i < group.size(); i++)
        {
            // Captures a copy, since appending to the group may move its elements.
            const auto overlaps = [range = group[i]](Vec3i other) { return p2p(range, other); };
            std::ranges::copy_if(left, std::back_inserter(group), overlaps);
            std::erase_if(left, overlaps);
        }
    }
    return groups;
}

}
