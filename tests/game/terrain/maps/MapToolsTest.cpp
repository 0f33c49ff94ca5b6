/*
 * Tests the tools that lay out maps: points spread over a hex grid, pieces joined to one another
 * by their outlines, and the plane geometry below both. The random layouts are checked by rules
 * that hold for any result, such as touching an earlier piece, while the geometry is checked with
 * numbers that can be worked out by hand. Outlines lie in the x-z plane.
 */
#include "game/terrain/maps/MapTools.h"
#include "framework/core/hex/HexCube.h"

#include <gtest/gtest.h>

#include <set>

namespace {

namespace Tools = Qel::MapTools;

const std::vector<Vec3f> square = {{-10, 0, -10}, {10, 0, -10}, {10, 0, 10}, {-10, 0, 10}};
const std::vector<Vec3f> triangle = {{-8, 0, -6}, {9, 0, -4}, {1, 0, 12}};

Tools::MapGroup GroupOf(std::initializer_list<std::vector<Vec3f>> outlines)
{
    Tools::MapGroup group;
    for (const auto& outline : outlines)
        group.Add(Tools::MapUnit(outline));
    return group;
}

}

TEST(MapTools, SpreadPointsKeepTheirDistanceInsideTheGrid)
{
    const std::vector<Vec2i> points = Tools::AutoFindNode(40, 30, {2, -1}, 12, 7, 3, 5);
    ASSERT_GT(points.size(), 20u);
    EXPECT_EQ(points[0], (Vec2i{2, -1}));
    for (const Vec2i point : points)
    {
        EXPECT_TRUE(point.x >= -20 && point.x < 20 && point.y >= -15 && point.y < 15);
        // The range includes the point itself, so the count must be 1 there and 0 on every other
        // cell within 3 steps. This also rules out duplicates.
        for (const Vec2i near : Qel::HexCube::DistanceRange(point, 3))
            EXPECT_EQ(std::ranges::count(points, near), near == point);
    }
    EXPECT_EQ(points, Tools::AutoFindNode(40, 30, {2, -1}, 12, 7, 3, 5));
    // With no rounds to run, the starting point is all that is returned.
    EXPECT_EQ(Tools::AutoFindNode(40, 30, {}, 0, 7, 3, 5).size(), 1u);
    EXPECT_THROW(Tools::AutoFindNode(40, 30, {}, 1, 2, 3, 5), std::invalid_argument);
    // A width of 40 gives columns -20 to 19, so column 20 is just outside.
    EXPECT_THROW(Tools::AutoFindNode(40, 30, {20, 0}, 1, 7, 3, 5), std::out_of_range);
}

TEST(MapTools, SnappedPiecesTouchAnEarlierOne)
{
    Tools::MapGroup group = GroupOf({square, triangle});
    SeededRandom random(3);
    const auto pieces = Tools::Random2(group, 12, random);
    ASSERT_EQ(pieces.size(), 12u);
    EXPECT_EQ(Length(pieces[0].Position), 0);
    for (size_t i = 1; i < pieces.size(); i++)
    {
        // Touching means overlapping, or having a corner within 0.01 of the nearest point on the
        // earlier outline.
        const auto touches = [&](const Tools::MapIndex& earlier) {
            return Tools::Collide(pieces[i], earlier) ||
                   std::ranges::any_of(pieces[i].node, [&](Vec3f corner) {
                       return Distance(corner, Tools::FindLatestPoint(corner, earlier.node)) < 0.01f;
                   });
        };
        EXPECT_TRUE(std::any_of(pieces.begin(), pieces.begin() + int(i), touches)) << i;
        // The stored corners must be those of the unit after turning and moving it, so both
        // descriptions of a piece stay in step.
        EXPECT_LT(Distance(pieces[i].node[0],
                           pieces[i].Rotation * group.Find(pieces[i].Index).node[0] + pieces[i].Position),
                  0.01f);
    }
}

TEST(MapTools, GrowthPlacesEveryPieceAndStops)
{
    for (int32_t seed = 0; seed < 30; seed++)
    {
        Tools::MapGroup group = GroupOf({square, triangle});
        SeededRandom random(seed);
        const auto pieces = Tools::Random(group, 25, random);
        ASSERT_EQ(pieces.size(), 25u);
        // A later piece must differ from the first in place or angle, or it would lie unturned at
        // the origin as well.
        for (const Tools::MapIndex& piece : std::span(pieces).subspan(1))
            EXPECT_TRUE(Length(piece.Position) > 0 || piece.Angle != 0) << seed;
    }
    // A single point offers no side to build on, so growth must stop after the first piece instead
    // of searching on for 25.
    Tools::MapGroup barren = GroupOf({{{0, 5, 0}}});
    SeededRandom random(1);
    EXPECT_EQ(Tools::Random(barren, 25, random).size(), 1u);
}

TEST(MapTools, Geometry)
{
    // Circles of radius 5 whose centres are 8 apart meet at x = 4, and 5² - 4² = 3² gives z = 3 or
    // -3. The quadrant chooses between the two.
    EXPECT_TRUE(Identical(Tools::Insect(Tools::Quadrant::LT, {}, 5, {8, 0, 0}, 5), {4, 0, 3}));
    EXPECT_TRUE(Identical(Tools::Insect(Tools::Quadrant::RB, {}, 5, {8, 0, 0}, 5), {4, 0, -3}));
    // Circles that merely touch, here at {4, 0, 0}, yield the zero vector.
    EXPECT_TRUE(Identical(Tools::Insect(Tools::Quadrant::LT, {}, 4, {8, 0, 0}, 4), {}));
    EXPECT_NEAR(Tools::Angle({}, {1, 0, 0}, {0, 0, 2}), 90, 1e-3);
    EXPECT_EQ(Tools::UpdateQuadrant(15, {-1, 0, 1}), Tools::Quadrant::RT);
    // 15 has all four low bits set, 13 lacks the one worth 2. The same direction then yields no
    // quadrant, and neither does one along an axis.
    EXPECT_EQ(Tools::UpdateQuadrant(13, {-1, 0, 1}), 0);
    EXPECT_EQ(Tools::UpdateQuadrant(15, {0, 0, 1}), 0);
    EXPECT_TRUE(Tools::IsPointInPolygon({0, 9, 0}, triangle));
    // This point lies within the triangle's bounding box but outside its sides, so a test of the
    // box alone would fail.
    EXPECT_FALSE(Tools::IsPointInPolygon({-7, 0, 9}, triangle));
    EXPECT_TRUE(Tools::Overlaps({1, 0, 0}, square, triangle));
    // The second shape starts exactly on the square's side at x = 10, and touching is not
    // overlapping.
    EXPECT_FALSE(Tools::Overlaps({1, 0, 0}, square, std::vector<Vec3f>{{10, 0, 0}, {12, 0, 0}}));

    const Tools::Link pair = Tools::CanLink(Tools::MakeBlock({}, 0, 0, 0, 50), Tools::MapUnit(square));
    EXPECT_EQ(std::pair(pair.link, pair.target), std::pair(0, 2));

    Tools::MapIndex piece;
    // Turns the piece by 70 degrees and then moves it so that the chosen corner lands on the
    // target.
    Tools::Transform(piece, {5, 0, 5}, square[0], 70);
    EXPECT_LT(Distance(piece.Position + piece.Rotation * square[0], {5, 0, 5}), 1e-3f);
}
