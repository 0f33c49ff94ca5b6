/*
 * Grows one area round each seed by a flood fill that takes turns, or takes over stored areas, and
 * hands out their cells, neighbours and edges. A seed's place in positions, counted from 1, is the
 * number of its area: it is the key in areas and the owner mark in navigable. Seeds must therefore
 * be appended before Run or AddAndData. The lists hold grid cells; Tailor and Restore convert on
 * the way in and out, though rings stay on the grid.
 */
#include "game/terrain/areas/Hotmap.h"

#include "engine/base/Result.h"
#include "framework/core/LogTools.h"
#include "framework/core/hex/HexCube.h"

#include <algorithm>
#include <utility>

namespace Qel::Framework::Scripts::MapData {

void Hotmap::Area::AddEdge(Vec2i cell)
{
    // The set turns repeats away, while the vector keeps the order in which the edge cells were
    // found.
    if (knownEdges.insert(cell).second)
        edges.push_back(cell);
}

void Hotmap::Area::AddNeighbour(int32_t number)
{
    if (std::ranges::find(neighbours, number) == neighbours.end())
        neighbours.push_back(number);
}

// A negative size counts as zero, since the cast to size_t would otherwise ask for a huge array.
Hotmap::Hotmap(Vec2i center, Vec2i size)
    : SG(center, size), navigable(size_t(std::max(size.x, 0)) * size_t(std::max(size.y, 0)))
{
}

int32_t Hotmap::NumberOf(Vec2i seed) const
{
    // The third seed gets 3. Zero stays free for no area, which is also how navigable starts out.
    const auto found = std::ranges::find(positions, seed);
    return found == positions.end() ? 0 : int32_t(found - positions.begin()) + 1;
}

const Hotmap::Area& Hotmap::AreaOf(int32_t number) const
{
    static const Area none;
    const auto found = areas.find(number);
    return found == areas.end() ? none : found->second;
}

Hotmap::Cells Hotmap::SeedsOf(std::span<const int32_t> numbers) const
{
    Cells seeds;
    // Skips the 0 that AddAndData stores for a neighbour that is not among the seeds.
    for (const int32_t number : numbers)
        if (number > 0)
            seeds.push_back(positions[size_t(number - 1)]);
    return seeds;
}

void Hotmap::Append(Vec2i seed)
{
    if (NumberOf(SG.Tailor(seed)) == 0)
        positions.push_back(SG.Tailor(seed));
}

bool Hotmap::ExistAndRegister(int32_t number, Vec2i from, Vec2i to)
{
    // The reference stays valid when areas[owner] adds an entry below, since a std::map doesn't
    // move its elements.
    Area& area = areas[number];
    if (!SG.InBounds(to.x, to.y) || !can(SG.Restore(to)))
    {
        area.AddEdge(from);
        return false;
    }
    // Column after column: with a size of 4 by 3, cell (2, 1) has the index 2 * 3 + 1 = 7. The
    // bounds must have been checked before.
    int32_t& owner = navigable[size_t(to.x) * size_t(SG.size.y) + size_t(to.y)];
    if (owner == 0)
    {
        owner = number;
        area.cells.push_back(to);
        return true;
    }
    // Where two areas meet, both sides are recorded at once, so it doesn't matter which of them
    // finds the contact.
    if (owner != number)
    {
        area.AddNeighbour(owner);
        area.AddEdge(from);
        areas[owner].AddNeighbour(number);
        areas[owner].AddEdge(to);
    }
    return false;
}

void Hotmap::Run()
{
    std::vector<Cells> frontiers;
    for (const Vec2i seed : positions)
        frontiers.push_back({seed});
    // std::exchange empties a frontier before its cells are visited, so cells claimed now wait for
    // the next round. The loop ends because a cell is claimed at most once.
    while (!std::ranges::all_of(frontiers, &Cells::empty))
        for (size_t k = 0; k < frontiers.size(); k++)
            for (const Vec2i from : std::exchange(frontiers[k], {}))
                for (const Vec2i to : HexCube::BaseRange(from))
                    if (ExistAndRegister(int32_t(k) + 1, from, to))
                        frontiers[k].push_back(to);
}

void Hotmap::DownloadData(std::vector<Cells>& cells, std::vector<Cells>& neighbours,
                          std::vector<Cells>& edges) const
{
    cells = neighbours = edges = {};
    for (size_t k = 0; k < positions.size(); k++)
    {
        const Area& area = AreaOf(int32_t(k) + 1);
        Cells own = {positions[k]};
        // Run doesn't claim a seed before looking round it, so the list may hold the seed at a
        // later place or not at all.
        std::ranges::remove_copy(area.cells, std::back_inserter(own), positions[k]);
        cells.push_back(SG.Restore(own));
        // The rings are dropped; the call is made for its report on an edge that can't be closed.
        if (area.isStored || !area.edges.empty())
            RingsOrReport(area);
        edges.push_back(SG.Restore(area.edges));
        neighbours.push_back(SG.Restore(SeedsOf(area.neighbours)));
    }
}

void Hotmap::AddAndData(Vec2i seed, std::span<const Vec2i> cells, std::span<const Vec2i> neighbours,
                        std::span<const Vec2i> edges)
{
    if (positions.empty())
        return;
    const auto [found, isNew] = areas.try_emplace(NumberOf(SG.Tailor(seed)));
    if (!isNew)
        throw std::logic_error(Format("The area of {0},{1} was loaded before", seed.x, seed.y));
    Area& area = found->second;
    area.isStored = true;
    area.cells = SG.Tailor(cells);
    area.edges = SG.Tailor(edges);
    for (const Vec2i neighbour : neighbours)
        area.neighbours.push_back(NumberOf(SG.Tailor(neighbour)));
}

std::optional<Hotmap::Cells> Hotmap::GetArea(Vec2i seed) const
{
    const Area& area = AreaOf(NumberOf(SG.Tailor(seed)));
    return area.cells.empty() ? std::nullopt : std::optional(SG.Restore(area.cells));
}

std::optional<Hotmap::Cells> Hotmap::GetNeighbour(Vec2i seed) const
{
    const Area& area = AreaOf(NumberOf(SG.Tailor(seed)));
    // A stored area without neighbours gives an empty list, a grown one gives no answer.
    if (!area.isStored && area.neighbours.empty())
        return std::nullopt;
    return SG.Restore(SeedsOf(area.neighbours));
}

std::optional<std::vector<Ring>> Hotmap::GetEdge(Vec2i seed) const
{
    const Area& area = AreaOf(NumberOf(SG.Tailor(seed)));
    if (!area.isStored && area.edges.empty())
        return std::nullopt;
    return RingsOrReport(area);
}

std::vector<Ring> Hotmap::SortEdge(std::span<const Vec2i> edges) const
{
    return EdgeRings::SortEdge(edges, [this](Vec2i cell) { return can(SG.Restore(cell)); });
}

std::vector<Ring> Hotmap::RingsOrReport(const Area& area) const
{
    try
    {
        return SortEdge(area.edges);
    }
    catch (const DataError& error)
    {
        if (makeCb)
            std::ranges::for_each(SG.Restore(area.edges), makeCb);
        LogTools::Error(error.what());
        return {};
    }
}

}
