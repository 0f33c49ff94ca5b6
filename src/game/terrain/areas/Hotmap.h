#pragma once

#include "game/terrain/areas/EdgeRings.h"
#include "game/terrain/areas/SizeGrid.h"

#include <map>
#include <optional>
#include <unordered_set>

namespace Qel::Framework::Scripts::MapData {

// Divides the passable cells of a map into areas, each grown from a seed one ring a round; a tie goes to the
// earlier seed. Use: BindCan, Append each seed, then Run, or AddAndData for stored areas. Cells are map cells
// unless a comment says that they are grid cells.
class Hotmap
{
public:
    using Cells = std::vector<Vec2i>;

    Hotmap(Vec2i center, Vec2i size);

    const SizeGrid SG;
    // Gets each edge cell of an area whose edge can't be closed into rings.
    std::function<void(Vec2i cell)> makeCb;

    // Until then every cell is passable.
    void BindCan(std::function<bool(Vec2i cell)> test) { can = std::move(test); }
    // A repeated seed is ignored.
    void Append(Vec2i seed);
    void Run();
    // For each seed: its cells with the seed first, the seeds of the areas that touch it, its edge cells.
    void DownloadData(std::vector<Cells>& cells, std::vector<Cells>& neighbours,
                      std::vector<Cells>& edges) const;
    // Throws std::logic_error when the area was loaded before.
    void AddAndData(Vec2i seed, std::span<const Vec2i> cells, std::span<const Vec2i> neighbours,
                    std::span<const Vec2i> edges);

    std::optional<Cells> GetArea(Vec2i seed) const;
    std::optional<Cells> GetNeighbour(Vec2i seed) const;
    // Rings of grid cells. When they can't be closed, that is reported and there are none.
    std::optional<std::vector<Ring>> GetEdge(Vec2i seed) const;

    // The seeds as grid cells, in groups of areas that touch.
    std::vector<Cells> MergeGroup(std::span<const Vec2i> seeds) const;
    // These two take and give grid cells, and throw DataError when the rings can't be closed.
    std::vector<Ring> MergeEdge(std::span<const Vec2i> group) const;
    std::vector<Ring> GenerateEdge(std::span<const Vec2i> cells) const;
    Cells FormatEdge(const Ring& ring) const;
    // The world points round a ring of grid cells. Throws DataError for a direction that is none.
    std::vector<Vec3f> EdgeToOutline(const Ring& ring, bool isOutline, Vec3f offset) const;

    // Grid points of a circle.
    std::vector<Vec2f> AddRange(Vec2i cell, int32_t r) const;
    // The rings round squares, each given as a cell and, in z, its radius. Throws std::logic_error when they
    // overlap.
    std::vector<Ring> AddMulti(std::span<const Vec3i> squares) const;
    // Whether the ranges from x - y to x + y overlap. One whose y has bit 30 set overlaps nothing.
    static bool p2p(Vec3i a, Vec3i b);
    // Groups the ranges that overlap, directly or through others.
    static std::vector<std::vector<Vec3i>> MergeRange(std::span<const Vec3i> ranges);

private:
    // Grid cells. A stored area has all three lists, also when they are empty; a grown one only those it
    // used.
    struct Area
    {
        Cells cells;
        std::vector<int32_t> neighbours;
        Cells edges;
        std::unordered_set<Vec2i> knownEdges;
        bool isStored = false;

        void AddEdge(Vec2i cell);
        void AddNeighbour(int32_t number);
    };

    // The place of a seed (a grid cell) among the seeds, from 1; 0 when it is none.
    int32_t NumberOf(Vec2i seed) const;
    const Area& AreaOf(int32_t number) const;
    Cells SeedsOf(std::span<const int32_t> numbers) const;
    bool ExistAndRegister(int32_t number, Vec2i from, Vec2i to);
    void FindNeighbour(int32_t number, std::vector<int32_t>& remaining, std::vector<int32_t>& group) const;
    std::vector<Ring> SortEdge(std::span<const Vec2i> edges) const;
    std::vector<Ring> RingsOrReport(const Area& area) const;

    std::function<bool(Vec2i cell)> can = [](Vec2i) { return true; };
    Cells positions; // of the seeds, as grid cells
    std::map<int32_t, Area> areas;
    std::vector<int32_t> navigable; // the area of each grid cell; 0 for none
};

}
