/*
 * Checks jump point search against a search that tries every step, on seeded random grids with the
 * square rules and two hex layouts. FindPath has to find a way exactly when there is one, return
 * cells that form a walk, and match the shortest length. The other tests fix the end of a search
 * on a closed ring, the steps printed for one jump, and the output of the demos. In the grids
 * built here 1 is the open state.
 */
#include "game/mapdata/grids/JPS.h"

#include "framework/core/hex/HexCube.h"
#include "game/mapdata/grids/Demo.h"
#include "game/mapdata/grids/JPSInstances.h"
#include "tests/game/mapdata/grids/RandomGrids.h"

#include <gmock/gmock.h>

#include <cmath>
#include <deque>
#include <unordered_map>

using namespace Qel;
using namespace Qel::Pathfinding;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

double StepLength(const JPSInterface& rules, Vec2i step)
{
    // A hex step can change both coordinates and still has length 1, so the longer diagonal needs
    // the eight directions as well.
    return rules.DirectionCount() == 8 && step.x != 0 && step.y != 0 ? SquareJPSInstance::SQRT2 : 1;
}

// The length of the shortest way, found by trying every step; infinite when there is none.
double ShortestLength(const JPSInterface& rules, const JPSGrid& grid, Vec2i start, Vec2i goal)
{
    std::unordered_map<Vec2i, double> lengths;
    std::deque<std::pair<Vec2i, double>> open{{start, 0}};
    for (; !open.empty(); open.pop_front())
    {
        const auto [cell, length] = open.front();
        // The queue is not ordered by length, so a cell that comes up again with a shorter way is
        // spread once more. A blocked start is dropped here too, which leaves the map empty and
        // the result infinite.
        if (!grid.N(cell, 1) || (lengths.contains(cell) && lengths[cell] <= length))
            continue;
        lengths[cell] = length;
        for (uint8_t dir = 0; dir < rules.DirectionCount(); ++dir)
        {
            const Vec2i step = rules.GetDirection(cell, dir);
            open.emplace_back(cell + step, length + StepLength(rules, step));
        }
    }
    return lengths.contains(goal) ? lengths[goal] : INFINITY;
}

JPS QuietSearch(const JPSInterface& rules)
{
    JPS search(rules, 4);
    search.Diagnostics = false;
    return search;
}

}

TEST(JPS, FindsAShortestPathExactlyWhenThereIsOne)
{
    const SquareJPSInstance square;
    const HexFPSInstance rows;
    const HexFPSInstance columns(HexMetrics(1, 1, HexMode::Column, HexOffset::EVEN));
    std::mt19937 random(1);
    for (const JPSInterface* rules : std::initializer_list<const JPSInterface*>{&square, &rows, &columns})
    {
        JPS search = QuietSearch(*rules);
        for (int round = 0; round < 1500; ++round)
        {
            const JPSGrid grid(RandomStates(random, 1));
            const auto anyCell = [&] {
                return Vec2i{int32_t(random() % (grid.BoundsMaxX + 1)),
                             int32_t(random() % (grid.BoundsMaxY + 1))};
            };
            const Vec2i start = anyCell();
            const Vec2i goal = anyCell();
            // The leftover cell shows whether FindPath empties the path, also when it fails.
            std::vector<Vec2i> path{{9, 9}};
            const bool found = search.FindPath(grid, start, goal, 1, path);
            // The path leaves out the start, so its first cell must be a neighbour of it. After a
            // failure the empty path counts as a walk from the start to itself.
            ASSERT_TRUE(IsWalk(*rules, start, found ? goal : start, path,
                               [&](Vec2i cell) { return grid.N(cell, 1); }));
            // If the start is an open goal, both lengths are 0; if either cell is blocked, both
            // are infinite.
            double length = found ? 0 : INFINITY;
            for (Vec2i at = start; const Vec2i next : path)
                length += StepLength(*rules, next - std::exchange(at, next));
            ASSERT_EQ(length, ShortestLength(*rules, grid, start, goal)) << round;
            ASSERT_TRUE(found || path.empty());
        }
    }
}

TEST(JPS, EndsOnARingRoundAnUnreachableGoal)
{
    const HexFPSInstance rules;
    // At radius 1 the ring would touch the goal; at radius 5 it still fits, from 1 to 11 of the
    // cells 0 to 12.
    for (int32_t radius = 2; radius <= 5; ++radius)
    {
        JPSGrid grid(JPSGrid::States(13, std::vector(13, 0)));
        const std::vector<Vec2i> ring = HexCube::DistanceRing({6, 6}, radius);
        for (const Vec2i cell : ring)
            grid.Update(cell, 1);
        // The goal is open, so the search cannot refuse it at once and has to come to an end on
        // the ring.
        grid.Update({6, 6}, 1);
        std::vector<Vec2i> path;
        for (const Vec2i start : ring)
            EXPECT_FALSE(QuietSearch(rules).FindPath(grid, start, {6, 6}, 1, path));
    }
}

TEST(JPS, JumpsPastACornerAndPrintsItsSteps)
{
    const SquareJPSInstance rules;
    JPS search(rules, 256);
    std::vector<Vec2i> path;
    testing::internal::CaptureStdout();
    // The outer list runs over x, so (0, 1) to (2, 1) are blocked. The wall at (2, 1) ends the
    // jump at (2, 0), from where the goal is a diagonal step, and the path also names (1, 0),
    // which the jump passed. Diagnostics stay on here, as the printed lines are compared below.
    EXPECT_TRUE(search.FindPath(JPSGrid({{1, 0}, {1, 0}, {1, 0}, {1, 1}}), {0, 0}, {3, 1}, 1, path));
    const std::string lines = testing::internal::GetCapturedStdout();
    EXPECT_THAT(path, ElementsAre(Vec2i{1, 0}, Vec2i{2, 0}, Vec2i{3, 1}));
    EXPECT_THAT(lines, testing::StartsWith("(0, 0):255:255\n"));
    EXPECT_THAT(lines, HasSubstr("(0, 0):(1, 0),2\n(0, 0):(2, 0),2\nindex:(2, 0),dir:2\n"));
    EXPECT_THAT(lines, HasSubstr("(2, 0):2:23\n")) << "straight on, both sides and the forced diagonal";
}

TEST(PathDemos, Run)
{
    testing::internal::CaptureStdout();
    Demo::Jps();
    Demo::Dijkstra();
    HexMap::Demo();
    const std::string lines = testing::internal::GetCapturedStdout();
    EXPECT_THAT(lines, testing::ContainsRegex("found: True .*\\(7, 8\\)\n"));
    EXPECT_THAT(lines, HasSubstr("route: (5, 2) (10, 3) (12, 3)\nnorth: (0, 1)\n"));
}
