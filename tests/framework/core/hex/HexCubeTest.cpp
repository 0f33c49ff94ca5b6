/*
 * Checks the cube form of hex cells against independent answers: round trips through offset and
 * world coordinates, a flood fill for distances, and repeated single turns for rotation. Much of
 * it runs over a block of cells on both sides of zero and for four layouts, because the offset
 * form shifts every other row or column. The direction tables are then compared with steps taken
 * in cubes, which need no such shift. Orders of results are checked too, so changing one is a
 * change for callers.
 */
#include "framework/core/hex/HexCube.h"

#include <gmock/gmock.h>
#include <map>
#include <queue>
#include <stdexcept>

namespace {

using namespace Qel;
using testing::ElementsAre;

// The order counts: a later test takes the column layout by its index.
constexpr HexMetrics layouts[] = {{0.5f, 0.5f, HexMode::Row, HexOffset::EVEN},
                                  {0.5f, 0.5f, HexMode::Row, HexOffset::ODD},
                                  {2, 2, HexMode::Column, HexOffset::EVEN},
                                  {2, 2, HexMode::Column, HexOffset::ODD}};

template <class Visit>
void ForBlock(Visit visit)
{
    for (int32_t x = -30; x < 30; x++)
        for (int32_t y = -30; y < 30; y++)
            visit(Vec2i{x, y});
}

TEST(HexCube, OffsetCubeAndWorldNameTheSameCell)
{
    for (const HexMetrics& layout : layouts)
        ForBlock([&](Vec2i offset) {
            const HexCube cell = HexCube::FromOffset(offset, layout);
            EXPECT_EQ(cell.ToOffset(), offset);
            EXPECT_EQ(HexCube::FromPosition(cell.ToPosition(), layout), cell);
        });
}

TEST(HexCube, DistanceIsTheFewestSteps)
{
    for (const HexMetrics& layout : layouts)
    {
        const Vec2i start = {-7, 4};
        std::map<std::pair<int32_t, int32_t>, float> steps = {{{start.x, start.y}, 0}};
        std::queue<Vec2i> open({start});
        for (; !open.empty(); open.pop())
        {
            const Vec2i cell = open.front();
            const float next = steps[{cell.x, cell.y}] + 1;
            // The queue gives cells in order of distance, so the first arrival, the one
            // try_emplace accepts, has the fewest steps. The limit of 70 ends the fill on an
            // endless grid; the block lies within 36 columns and 34 rows of the start, so it is
            // covered.
            for (const Vec2i neighbour : HexCube::BaseRange(cell, layout))
                if (next <= 70 && steps.try_emplace({neighbour.x, neighbour.y}, next).second)
                    open.push(neighbour);
        }
        ForBlock([&](Vec2i cell) {
            EXPECT_EQ(
                HexCube::Distance(HexCube::FromOffset(start, layout), HexCube::FromOffset(cell, layout)),
                (steps[{cell.x, cell.y}]));
        });
    }
}

TEST(HexCube, TurnsBySixths)
{
    const Vec2i centre = {3, -2};
    for (const HexMetrics& layout : layouts)
        ForBlock([&](Vec2i cell) {
            Vec2i turned = cell;
            for (int32_t turns = 1; turns <= 6; turns++)
            {
                turned = HexCube::Rotate(centre, turned, 60, layout);
                // Angles are cut down to whole sixths: 119 degrees turns like 60.
                EXPECT_EQ(HexCube::Rotate(centre, cell, 60 * turns + 59, layout), turned);
                // Negative angles count backwards: -300 is the same as 60.
                EXPECT_EQ(HexCube::Rotate(centre, cell, 60 * turns - 360, layout), turned);
            }
            EXPECT_EQ(turned, cell);
        });

    for (int32_t k = 0; k < 6; k++)
        EXPECT_EQ(HexCube::Rotate(centre, HexCube::BaseRange(centre)[size_t(k)], 60),
                  HexCube::BaseRange(centre)[size_t((k + 5) % 6)]);
}

TEST(HexCube, DefaultLayoutHasItsStatedPlaces)
{
    // Column 1 sits half a cell lower, hence r = -1. The three cube numbers add up to 0, so two of
    // them name the cell.
    EXPECT_EQ(HexCube::FromOffset({1, 0}).ToVector2(), (Vec2i{1, -1}));
    EXPECT_EQ(HexCube::FromOffset({0, 1}).ToVector2(), (Vec2i{0, 1}));
    EXPECT_EQ(HexCube::FromOffset({-1, 0}).ToString(), "(-1, 0, 1)");

    constexpr Vec2f places[] = {{0.75f, -0.4330127f}, {0.75f, 0.4330127f},   {0, 0.8660254f},
                                {-0.75f, 0.4330127f}, {-0.75f, -0.4330127f}, {0, -0.8660254f}};
    // Only x is narrowed: a regular hexagon of size 0.5 would have 0.5 and 0.25 where these have
    // 0.495 and 0.2475.
    constexpr Vec2f corners[] = {{0.495f, 0},  {0.2475f, 0.4330127f},   {-0.2475f, 0.4330127f},
                                 {-0.495f, 0}, {-0.2475f, -0.4330127f}, {0.2475f, -0.4330127f}};
    for (int32_t k = 0; k < 6; k++)
    {
        const Vec3f place = HexCube::Direction(k).ToPosition();
        EXPECT_FLOAT_EQ(place.x, places[k].x);
        EXPECT_FLOAT_EQ(place.z, places[k].y);
        EXPECT_FLOAT_EQ(HexMetrics::Default.positionVERTEX[size_t(k)].x, corners[k].x);
        EXPECT_FLOAT_EQ(HexMetrics::Default.positionVERTEX[size_t(k)].y, corners[k].y);
    }
}

TEST(HexCube, TiesRoundToTheEvenNeighbour)
{
    const struct
    {
        // The third number is -q - r. For (0.4, 0.4) it is -0.8, and rounding gives 0, 0, -1,
        // which do not add up to 0. The errors are 0.4, 0.4 and 0.2, so r is worked out again as
        // 1.
        double q, r;
        Vec2i cell;
    } cases[] = {
        // q and s tie for the largest error: both stay as rounded.
        {0.5, 0, {0, 0}},
        {1.5, 0, {2, 0}},
        // q and r tie: r follows from the others.
        {1.5, -0.5, {2, -1}},
        {0.4, 0.4, {0, 1}},
        {0, 0.5, {0, 0}},
    };
    for (const auto& [q, r, cell] : cases)
        EXPECT_EQ(HexCube::HexRound(q, r, -q - r).ToVector2(), cell) << q << ", " << r;
}

TEST(HexCube, DirectionsReachNeighboursAndDiagonals)
{
    const HexCube from = HexCube::FromOffset({5, 5});
    for (int32_t k = 0; k < 6; k++)
    {
        const HexCube neighbour = HexCube::Neighbor(from, k);
        // Diagonal k lies between neighbours k - 1 and k and is reached through both steps.
        const HexCube diagonal = HexCube::Neighbor(HexCube::Neighbor(from, (k + 5) % 6), k);
        EXPECT_EQ(HexCube::ToDirection(from, neighbour), k);
        EXPECT_EQ(HexCube::ToDirection(from, diagonal), 6 + k);
        // Two steps the same way is no direction; ToDirectionAll says -1 where ToDirection throws.
        EXPECT_EQ(HexCube::ToDirectionAll(from, HexCube::Neighbor(neighbour, k)), -1);
    }
    EXPECT_EQ(HexCube::ToDirectionAll(from, from), -1);
    EXPECT_EQ(HexCube::ToDirectionAll(from, HexCube::FromOffset({50, 5})), -1);
    EXPECT_THROW(HexCube::ToDirection(from, from), std::logic_error);
    // A default-made cube cannot be turned into an offset, so asking is an error.
    EXPECT_THROW(HexCube().ToOffset(), std::logic_error);
}

// The tables against the cube steps.
TEST(HexCube, OffsetStepsAreThoseOfTheCubes)
{
    const auto reached = [](Vec2i from, int32_t direction, const HexMetrics& layout) {
        return HexCube::AddOffset(HexCube::FromOffset(from, layout), HexCube::Direction(direction))
            .ToOffset();
    };
    const HexMetrics& columns = layouts[2];
    // Between them these cover each pairing of even and odd column and row, with negative numbers
    // among them, since the table to use depends on that parity.
    for (const Vec2i from : {Vec2i{2, 4}, Vec2i{-3, 4}, Vec2i{2, -5}, Vec2i{3, 5}})
        for (uint8_t k = 0; k < 6; k++)
        {
            // The enumerators are made from k, so their order has to follow the direction numbers.
            EXPECT_EQ(HexCube::AddDirection(from, HexDirectionRow(k)), reached(from, k, HexMetrics::Default));
            EXPECT_EQ(HexCube::AddDirection(from, HexDirectionRowColumn(k)),
                      reached(from, 6 + k, HexMetrics::Default));
            EXPECT_EQ(HexCube::AddDirection(from, HexDirectionColumn(k)), reached(from, k, columns));
            EXPECT_EQ(HexCube::AddDirection(from, HexDirectionColumnRow(k)),
                      reached(from, 6 + (k + 1) % 6, columns));
        }
    for (uint8_t k = 0; k < 12; k++)
        EXPECT_EQ(HexCube::WithDirectionDouble(HexDirectionRowDouble(k)),
                  reached({0, 0}, k, HexMetrics::Default));
    // Counts the steps from the first direction to the second, going round: from 5 to 0 is one
    // step, not -5.
    EXPECT_EQ(HexDirectionExtensions::Offset(5, 0), 1);
    EXPECT_EQ(HexDirectionExtensions::Offset(0, 5), 5);
    EXPECT_EQ(HexDirectionExtensions::OffsetDouble(0, 11), 11);
}

TEST(HexCube, RangesComeInTheirOrder)
{
    EXPECT_THAT(HexCube::DistanceRange({0, 0}, -1), ElementsAre());
    EXPECT_THAT(HexCube::DistanceRange({4, 7}, 0), ElementsAre(Vec2i{4, 7}));
    std::vector<Vec2i> cubes;
    for (const Vec2i offset : HexCube::DistanceRange({0, 0}, 1))
        cubes.push_back(HexCube::FromOffset(offset).ToVector2());
    // Sorted by q and then r, which is easier to see in cubes than in offsets.
    EXPECT_THAT(cubes, ElementsAre(Vec2i{-1, 0}, Vec2i{-1, 1}, Vec2i{0, -1}, Vec2i{0, 0}, Vec2i{0, 1},
                                   Vec2i{1, -1}, Vec2i{1, 0}));

    // A ring of radius 0 is empty, whereas the range of radius 0 holds its centre.
    EXPECT_THAT(HexCube::DistanceRing({0, 0}, 0), ElementsAre());
    EXPECT_THAT(HexCube::DistanceRing({0, 0}, 1),
                ElementsAre(Vec2i{-1, 0}, Vec2i{0, -1}, Vec2i{1, 0}, Vec2i{1, 1}, Vec2i{0, 1}, Vec2i{-1, 1}));
    // A ring has six cells per unit of radius: 6 * 9.
    EXPECT_EQ(HexCube::DistanceRing({0, 0}, 9).size(), 54);
}

TEST(HexCube, MovesWholeShapes)
{
    // A shape drawn round (0, 0) keeps its form on an odd column, where offsets alone would bend it.
    const std::vector<Vec2i> shape = HexCube::DistanceRange({0, 0}, 2);
    const std::vector<Vec2i> moved = HexCube::AddOffset({3, 1}, shape);
    // The order has to match as well, not just the set of cells.
    EXPECT_EQ(moved, HexCube::DistanceRange({3, 1}, 2));
    EXPECT_EQ(HexCube::RemoveOffset({3, 1}, moved), shape);
    // A third of a turn maps the hexagon onto itself but shuffles the cells, so the order is left
    // out.
    EXPECT_THAT(HexCube::Rotate({0, 0}, shape, 120), testing::UnorderedElementsAreArray(shape));
}

}
