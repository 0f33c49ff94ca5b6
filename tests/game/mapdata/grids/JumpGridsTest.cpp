/*
 * Compares the precomputed lookups of two grids with plain walks over the same cells, on seeded
 * random maps. Walk is the model for the distances of JPSPlusGrid, and WalkRun for the ends of
 * runs in BLJPSGrid. The open state is 1 in the first test and 0 in the others. The last test
 * fixes single jumps round one obstacle.
 */
#include "game/mapdata/grids/BLJPSGrid.h"
#include "game/mapdata/grids/JPSInstances.h"
#include "game/mapdata/grids/JPSPlusGrid.h"
#include "tests/game/mapdata/grids/RandomGrids.h"

using namespace Qel::Pathfinding;

namespace {

// What a walk from the cell finds: the steps to the first wanted cell, or else minus the free steps.
template <class IsWanted>
int32_t Walk(const JPSGrid& grid, Vec2i cell, Vec2i step, IsWanted isWanted)
{
    // The first cell itself is not asked. A result of 3 is a wanted cell three steps away, -3 is
    // three open cells without a wanted one, and 0 is a blocked first step.
    int32_t steps = 0;
    while (grid.N(cell = cell + step, 1))
        if (++steps; isWanted(cell))
            return steps;
    return -steps;
}

// The end and reopen points of a line, by walking it.
template <class IsOpen>
Vec2i WalkRun(int32_t place, int32_t step, int32_t length, IsOpen isOpen)
{
    // Moves the shared place on, so a second call goes on where the first one stopped. At the end
    // of the line it stops at -1 or at the length.
    const auto skip = [&](bool open) {
        while (place >= 0 && place < length && isOpen(place) == open)
            place += step;
        return place;
    };
    if (!isOpen(place))
        return {skip(false), place};
    // Braces evaluate from left to right, which the shared place needs. With 0 to 2 open, 3 and 4
    // blocked and 5 open, a walk up from 0 stops at 3, giving the end 2, and then at 5, giving {2,
    // 5}.
    return {skip(true) - step, skip(false)};
}

}

TEST(JPSPlusGrid, EveryDistanceEqualsAPlainWalk)
{
    std::mt19937 random(2);
    for (int round = 0; round < 150; ++round)
    {
        const JPSPlusGrid grid(RandomStates(random, 1));
        // A cell is primary when a diagonal neighbour is blocked while both cells beside that
        // diagonal are open.
        const auto isPrimary = [&](Vec2i c) {
            bool corner = false;
            for (const int x : {c.x - 1, c.x + 1})
                for (const int y : {c.y - 1, c.y + 1})
                    corner |= grid.N(x, c.y, 1) && grid.N(c.x, y, 1) && !grid.N(x, y, 1);
            return corner;
        };
        // A cell also counts when a primary one can be seen along one of the first four
        // directions. The order of Directions matters: those four look for primary cells, the last
        // four for either kind.
        const auto isAny = [&](Vec2i cell) {
            const auto seesPrimary = [&](Vec2i step) { return Walk(grid, cell, step, isPrimary) > 0; };
            return isPrimary(cell) ||
                   std::any_of(grid.Directions.begin(), grid.Directions.begin() + 4, seesPrimary);
        };
        size_t blocked = 0;
        for (int32_t x = 0; x <= grid.BoundsMaxX; ++x)
            for (int32_t y = 0; y <= grid.BoundsMaxY; ++y)
            {
                const Vec2i cell{x, y};
                const bool isOpen = grid.N(cell, 1);
                blocked += !isOpen;
                ASSERT_EQ(grid[cell].IsJumpPoint, isOpen && isAny(cell));
                for (size_t k = 0; k < 8; ++k)
                {
                    const Vec2i step = grid.Directions[k];
                    const int32_t walked =
                        k < 4 ? Walk(grid, cell, step, isPrimary) : Walk(grid, cell, step, isAny);
                    ASSERT_EQ(grid[cell].Dist[k], isOpen ? walked : JPSPlusNode::unset) << round << " " << k;
                }
            }
        // The list is expected to be as long as the number of blocked cells, not of jump points.
        EXPECT_EQ(grid.GetJumpPoints().size(), blocked);
    }
}

TEST(BLJPSGrid, EveryRunLookupEqualsAPlainWalk)
{
    std::mt19937 random(4);
    for (int round = 0; round < 300; ++round)
    {
        const BLJPSGrid grid(RandomStates(random, 0));
        // The cells asked and the lines walked stop before BoundsMaxX and BoundsMaxY, while the
        // test above includes both.
        for (int32_t x = 0; x < grid.BoundsMaxX; ++x)
            for (int32_t y = 0; y < grid.BoundsMaxY; ++y)
            {
                const auto inRow = [&](int32_t place) { return grid.N(place, y, 0); };
                const auto inColumn = [&](int32_t place) { return grid.N(x, place, 0); };
                ASSERT_EQ(grid.getEastEndPoshortReOpen(x, y), WalkRun(x, 1, grid.BoundsMaxX, inRow));
                ASSERT_EQ(grid.getWestEndPoshortReOpen(x, y), WalkRun(x, -1, grid.BoundsMaxX, inRow));
                ASSERT_EQ(grid.getSouthEndPoshortReOpen(x, y), WalkRun(y, 1, grid.BoundsMaxY, inColumn));
                ASSERT_EQ(grid.getNorthEndPointReOpen(x, y), WalkRun(y, -1, grid.BoundsMaxY, inColumn));
            }
    }
}

TEST(BLJPSGrid, AJumpEndsAtTheGoalOrBesideAnObstacle)
{
    JPSGrid::States states(10, std::vector(10, 0));
    states[5][5] = 1;
    const BLJPSGrid grid(states);
    const SquareJPSInstance rules;
    // No jump below passes this goal, so only the obstacle can end one.
    const Vec2i far{0, 0};
    // The square rules step diagonally for the odd directions, so each jump begins one line further.
    EXPECT_EQ(grid.GetJumpPoint(rules, {0, 5}, far, 3, 0), (Vec2i{5, 4}));
    EXPECT_EQ(grid.GetJumpPoint(rules, {9, 5}, far, 7, 0), (Vec2i{5, 6}));
    EXPECT_EQ(grid.GetJumpPoint(rules, {5, 2}, far, 5, 0), (Vec2i{4, 5}));
    EXPECT_EQ(grid.GetJumpPoint(rules, {5, 7}, far, 1, 0), (Vec2i{6, 5}));
    EXPECT_EQ(grid.GetJumpPoint(rules, {0, 2}, {7, 1}, 3, 0), (Vec2i{7, 1}));
    EXPECT_FALSE(grid.GetJumpPoint(rules, {0, 2}, far, 3, 0)) << "nothing on the way";
    EXPECT_FALSE(grid.GetJumpPoint(rules, {0, 4}, far, 2, 0)) << "an even direction";
    EXPECT_FALSE(grid.GetJumpPoint(rules, {4, 6}, far, 3, 0)) << "a blocked first cell";
    // The first diagonal step already lands on the goal, yet no jump point is expected there.
    EXPECT_FALSE(grid.GetJumpPoint(rules, {8, 5}, {9, 4}, 3, 0)) << "the last column";
}
