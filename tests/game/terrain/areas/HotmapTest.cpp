/*
 * Checks how land is divided among seeds on a hex grid and how the areas are stored, merged and
 * outlined. The main test compares random partitions with a plain search by steps that serves as
 * the reference. Others take areas from one map, store them in a second and follow them through
 * groups and rings to an outline. The random generators have fixed seeds, so a failing round comes
 * back on each run.
 */
#include "game/terrain/areas/Hotmap.h"

#include "engine/base/Result.h"
#include "framework/core/hex/HexCube.h"
#include "game/terrain/areas/HotGrid.h"

#include <gmock/gmock.h>

#include <random>

using namespace Qel::Framework::Scripts::MapData;
using Qel::HexCube;
using testing::UnorderedElementsAreArray;
using Cells = std::vector<Vec2i>;
using CellSet = std::unordered_set<Vec2i>;

namespace {

// Runs a whole partition in its constructor and keeps the results. The callback holds a pointer to
// this object, so a copy or a moved one would still write to the old place.
struct Partition : Hotmap
{
    Partition(const Cells& land, const Cells& seeds) : Hotmap({}, {50, 50})
    {
        // Passability has to be bound and the seeds appended before Run, and the results can be
        // read only after it.
        BindCan(
            [passable = CellSet(land.begin(), land.end())](Vec2i cell) { return passable.contains(cell); });
        makeCb = [this](Vec2i cell) { marked.push_back(cell); };
        for (const Vec2i seed : seeds)
            Append(seed);
        Run();
        DownloadData(cells, neighbours, edges);
    }

    std::vector<Cells> cells, neighbours, edges;
    Cells marked;
};

// Breadth-first search: the queue is read in the order it was filled, so the first time a cell is
// met is also by the fewest steps. Land that cannot be reached gets no entry.
std::unordered_map<Vec2i, int> StepsFrom(Vec2i start, const CellSet& land)
{
    std::unordered_map<Vec2i, int> steps = {{start, 0}};
    Cells queue = {start};
    // Goes by index because the queue grows inside the loop, which would break an iterator.
    for (size_t i = 0; i < queue.size(); i++)
        for (const Vec2i next : HexCube::BaseRange(queue[i]))
            if (land.contains(next) && steps.emplace(next, steps[queue[i]] + 1).second)
                queue.push_back(next);
    return steps;
}

}

TEST(Hotmap, GivesEachCellToANearestSeed)
{
    std::mt19937 random(3);
    for (int round = 0; round < 25; round++)
    {
        Cells land, seeds;
        // Seven of ten values pass, so about 30 percent of the disc becomes holes that the areas
        // must grow around.
        std::ranges::copy_if(HexCube::DistanceRange({}, 10), std::back_inserter(land),
                             [&](Vec2i) { return random() % 10 > 2; });
        // Seeds close to each other claim each other's cell, which another test covers.
        while (seeds.size() < 5)
            if (const Vec2i cell = land[random() % land.size()]; std::ranges::all_of(seeds, [&](Vec2i seed) {
                    return HexCube::Distance(HexCube::FromOffset(seed), HexCube::FromOffset(cell)) > 2;
                }))
                seeds.push_back(cell);
        const Partition partition(land, seeds);

        std::unordered_map<Vec2i, std::pair<int, size_t>>
            nearest; // steps and seed; a tie goes to the earlier one
        for (size_t k = 0; k < seeds.size(); k++)
            for (const auto& [cell, steps] : StepsFrom(seeds[k], CellSet(land.begin(), land.end())))
                if (const auto [known, isNew] = nearest.try_emplace(cell, steps, k);
                    steps < known->second.first)
                    known->second = {steps, k};
        for (size_t k = 0; k < seeds.size(); k++)
        {
            CellSet cells, neighbours, edges;
            for (const auto& [cell, owner] : nearest)
            {
                if (owner.second != k)
                    continue;
                cells.insert(cell);
                for (const Vec2i beside : HexCube::BaseRange(cell))
                {
                    const auto other = nearest.find(beside);
                    // A cell is at the edge if any cell beside it is water, out of reach or owned
                    // by another seed. Only the last of these also adds a neighbour.
                    if (other == nearest.end() || other->second.second != k)
                        edges.insert(cell);
                    if (other != nearest.end() && other->second.second != k)
                        neighbours.insert(seeds[other->second.second]);
                }
            }
            EXPECT_EQ(partition.cells[k].front(), seeds[k]);
            // The size is compared as well because the set below would hide a cell that is listed
            // twice.
            EXPECT_EQ(partition.cells[k].size(), cells.size());
            EXPECT_EQ(CellSet(partition.cells[k].begin(), partition.cells[k].end()), cells);
            EXPECT_THAT(partition.neighbours[k], UnorderedElementsAreArray(neighbours));
            EXPECT_THAT(partition.edges[k], UnorderedElementsAreArray(edges));
        }
    }
}

TEST(Hotmap, ItsWindowStartsAtAnEvenColumn)
{
    // Half of 50 would start at column -25, which is odd, so the window moves one further to -26.
    // Half of 52 is even already and stays.
    EXPECT_EQ(SizeGrid({}, {50, 50}).start, (Vec2i{-26, -25}));
    EXPECT_EQ(SizeGrid({}, {52, 52}).start, (Vec2i{-26, -26}));
}

TEST(Hotmap, MarksAnAreaWhoseEdgeIsNoRing)
{
    const Partition partition({{3, 3}}, {{3, 3}});
    EXPECT_EQ(partition.cells, (std::vector<Cells>{{{3, 3}}}));
    // The only cell of the area has no land beside it, so it is the whole edge too.
    EXPECT_EQ(partition.edges, partition.cells);
    EXPECT_EQ(partition.marked, partition.cells[0]);
    EXPECT_THROW(partition.GenerateEdge({}), DataError);
}

TEST(Hotmap, MergesStoredAreasThatListTheSameCell)
{
    const Cells seeds = {{0, 0}, {0, 1}};
    const Partition grown(HexCube::DistanceRange({}, 3), seeds);
    // The seeds are adjacent and the first area also takes the cell of the second, which gives the
    // merge a cell that occurs in both.
    EXPECT_THAT(grown.cells[0], testing::Contains(seeds[1]));

    Hotmap stored({}, {50, 50});
    for (const Vec2i seed : seeds)
        stored.Append(seed);
    for (size_t k = 0; k < 2; k++)
        stored.AddAndData(seeds[k], grown.cells[k], grown.neighbours[k], grown.edges[k]);
    // A seed that is already stored is refused instead of being overwritten.
    EXPECT_THROW(stored.AddAndData(seeds[0], {}, {}, {}), std::logic_error);
    EXPECT_EQ(stored.GetArea(seeds[0]), grown.cells[0]);
    EXPECT_EQ(stored.GetNeighbour(seeds[0]), grown.neighbours[0]);
    const Partition island(HexCube::DistanceRange({}, 3), {{0, 0}});
    EXPECT_EQ(island.GetEdge({0, 0})->size(), 1u);
    // For a cell that is no stored seed the getters return nothing instead of throwing.
    EXPECT_FALSE(stored.GetArea({9, 9}) || stored.GetNeighbour({9, 9}) || stored.GetEdge({9, 9}));
    const auto groups = stored.MergeGroup(seeds);
    ASSERT_EQ(groups.size(), 1u);
    const auto rings = stored.MergeEdge(groups[0]);
    ASSERT_EQ(rings.size(), 1u);
    // The two areas fill the disc of radius 3 together, so the border between them must vanish and
    // only the outer ring remain.
    EXPECT_THAT(stored.FormatEdge(rings[0]), UnorderedElementsAreArray(HexCube::DistanceRing({}, 3)));
    const auto outline = stored.EdgeToOutline(rings[0], true, {0, 1, 0});
    // A hex disc of radius n has 6 * (2n + 1) outer sides, which is 42 for n = 3, with one point
    // for each side.
    EXPECT_EQ(outline.size(), 6u * 7);
    for (size_t i = 0; i < outline.size(); i++)
        EXPECT_NEAR(Distance(outline[i], outline[(i + 1) % outline.size()]), 0.5f, 0.02f);
}

TEST(Hotmap, EveryRingWalkEnds)
{
    std::mt19937 random(5);
    int refused = 0;
    for (int round = 0; round < 500; round++)
    {
        CellSet water;
        Cells edges;
        // About half of the cells become edges, a quarter water and a quarter plain land, so most
        // inputs are no proper ring.
        for (const Vec2i cell : HexCube::DistanceRange({}, 3))
            if (random() % 2)
                edges.push_back(cell);
            else if (random() % 2)
                water.insert(cell);
        try
        {
            // The walk may return or throw DataError with this one message. Another exception, or
            // a loop without end, fails the test.
            EdgeRings::SortEdge(edges, [&](Vec2i cell) { return !water.contains(cell); });
        }
        catch (const DataError& error)
        {
            EXPECT_STREQ(error.what(), "排序完毕，无法链接顶点");
            refused++;
        }
    }
    // Makes sure that the refusal did happen, or the check of the message might never have run.
    EXPECT_GT(refused, 0);
}

TEST(Hotmap, DrawsSquaresLinesAndRanges)
{
    Cells cells, edges;
    HotGrid::Fill({5, 5}, 2, cells, edges);
    // Radius 2 gives a square of 5 * 5 cells, of which the inner 3 * 3 are not edge: 25 - 9 = 16.
    EXPECT_EQ(std::pair(cells.size(), edges.size()), std::pair(size_t(25), size_t(16)));
    // The end point is left out, so lines can be joined without doubling a corner, as the path
    // below does at {2, 0}.
    EXPECT_EQ(HotGrid::setLine({0, 0}, {4, 2}), (Cells{{0, 0}, {1, 0}, {2, 1}, {3, 2}}));
    EXPECT_EQ(HotGrid::GetPayloy(Cells{{0, 0}, {2, 0}, {2, 2}}), (Cells{{0, 0}, {1, 0}, {2, 0}, {2, 1}}));
    for (const Vec2f point : HotGrid::GetEdge({}, 5))
        EXPECT_NEAR(Length(point), 5, 1);
    const Vec3i ranges[] = {{0, 1, 0}, {4, 1, 0}, {20, 1, 0}, {2, 1, 0}};
    EXPECT_EQ(Hotmap::MergeRange(ranges).size(), 2u);
    const Vec3i overlapping[] = {{0, 0, 2}, {1, 1, 2}};
    EXPECT_THROW(Hotmap({}, {50, 50}).AddMulti(overlapping), std::logic_error);
}
