/*
 * Checks the cutting of polygons in the x-z plane into triangles. The first test fixes the exact
 * order of the corners on small shapes, and the second compares areas on many random ones. The
 * input has to run counter-clockwise; a clockwise ring gives no triangles, and its mesh is empty.
 */
#include "game/terrain/areas/Triangulation.h"

#include "engine/base/maths/Random.h"
#include "game/terrain/areas/AreaItem.h"

#include <gmock/gmock.h>

#include <cmath>

using PolygonTool::Triangulation;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Positive when it runs counter-clockwise.
float AreaOf(const std::vector<Vec3f>& ring)
{
    float twice = 0;
    // Shoelace sum: each side adds twice the signed area of its triangle with the origin. The unit
    // square gives 0 + 1 + 1 + 0 = 2, so its area is 1.
    for (size_t i = 0; i < ring.size(); i++)
        twice += Cross(ring[(i + 1) % ring.size()], ring[i]).y;
    return twice / 2;
}

}

TEST(Triangulation, ClipsTheFirstEarEachTime)
{
    const std::vector<Vec3f> square = {{0, 0, 0}, {1, 0, 0}, {1, 0, 1}, {0, 0, 1}};
    Triangulation cut(square);
    EXPECT_THAT(cut.GetTriangles().value(), ElementsAre(3, 0, 1, 3, 1, 2));
    // Asked again, since the first call must not use up the corners.
    EXPECT_THAT(cut.GetTriangles().value(), ElementsAre(3, 0, 1, 3, 1, 2));
    // The mesh swaps the last two corners of each triangle, so it faces the other way.
    EXPECT_THAT(Qel::AreaItem::GenPolyMesh(square)->indices, ElementsAre(3, 1, 0, 3, 2, 1));
    EXPECT_THAT(Triangulation({square[0], square[1], square[2]}).GetTriangles().value(),
                ElementsAre(2, 0, 1));
    // Corner 0 is no ear at first, because corner 3 lies on the line from 5 to 1. So corner 1 is
    // cut, then 2, and only then 0.
    EXPECT_THAT(Triangulation({{0, 0, 0}, {2, 0, 0}, {2, 0, 1}, {1, 0, 1}, {1, 0, 2}, {0, 0, 2}})
                    .GetTriangles()
                    .value(),
                ElementsAre(0, 1, 2, 0, 2, 3, 5, 0, 3, 5, 3, 4));

    const std::vector<Vec3f> clockwise(square.rbegin(), square.rend());
    EXPECT_FALSE(Triangulation(clockwise).GetTriangles());
    EXPECT_THAT(Qel::AreaItem::GenPolyMesh(clockwise)->indices, IsEmpty());
    EXPECT_THAT(Qel::AreaItem::PolygonToTriangles({}, true), IsEmpty());
    EXPECT_THROW(Triangulation({square[0]}), std::out_of_range);
}

TEST(Triangulation, TheTrianglesAddUpToThePolygon)
{
    SeededRandom random(1);
    for (int round = 0; round < 300; round++)
    {
        // Rising angles round a point make a simple polygon.
        std::vector<Vec3f> ring(size_t(random.Next(4, 30)));
        for (size_t i = 0; i < ring.size(); i++)
        {
            // The shift stays below 0.9, so with four corners the widest gap is under 1.9 / 4 of a
            // turn. That is less than half, which keeps the centre inside and the ring
            // counter-clockwise.
            const float turn = (float(i) + float(random.Next(90)) / 100) / float(ring.size()) * 6.2831853f;
            ring[i] = Vec3f{std::cos(turn), 0, std::sin(turn)} * (float(random.Next(100, 1000)) / 100);
        }
        const std::vector<int32_t> corners = Triangulation(ring).GetTriangles().value();
        // A simple polygon of n corners always gives n - 2 triangles.
        ASSERT_EQ(corners.size(), 3 * (ring.size() - 2));
        float sum = 0;
        for (size_t i = 0; i < corners.size(); i += 3)
            sum += std::abs(AreaOf({ring[corners[i]], ring[corners[i + 1]], ring[corners[i + 2]]}));
        EXPECT_NEAR(sum, AreaOf(ring), 0.01f) << round;
    }
}
