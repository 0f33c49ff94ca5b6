/*
 * Checks the shape, line, texture and chance helpers of EngineTools against answers worked out by
 * hand. Many shape checks put a value exactly on a border and then just past it, so swapping "at
 * most" for "less than" shows up at once. The chances use a fixed seed, and their order matters
 * because a draw moves the generator on.
 */
#include "framework/core/geometry/EngineTools.h"

#include <gmock/gmock.h>

namespace {

using namespace Qel;
using testing::ElementsAre;

TEST(EngineTools, ShapesThatTouchMeet)
{
    EXPECT_TRUE(EngineTools::Point2Sphere({3, 4, 0}, {}, 5));
    EXPECT_FALSE(EngineTools::Point2Sphere({3, 4, 0.1f}, {}, 5));
    EXPECT_TRUE(EngineTools::Sphere2Sphere({3, 4, 0}, 2, {}, 3));
    // A box is given by centre and full side: side 2 reaches 1 each way, exactly the gap in x
    // here.
    EXPECT_TRUE(EngineTools::Point2Box({1, 2, 3}, {2, 2, 3}, 2));
    EXPECT_FALSE(EngineTools::Point2Box({1, 2, 4.1f}, {2, 2, 3}, 2));
    EXPECT_TRUE(EngineTools::Box2Box({3, 0, 0}, 4, {}, 2));
    EXPECT_FALSE(EngineTools::Box2Box({0, 3.1f, 0}, 4, {}, 2));
    // Past a corner: nearer than the edges' sum, but not near enough.
    EXPECT_TRUE(EngineTools::Sphere2Box({4, 5, 0}, 5, {}, 2));
    // The gap to the box is 3 by 4.1, about 5.08, just over the radius.
    EXPECT_FALSE(EngineTools::Sphere2Box({4, 5.1f, 0}, 5, {}, 2));
    EXPECT_TRUE(EngineTools::Point2Shape({2, -1}, {0, 0}, 5, 2));
    EXPECT_FALSE(EngineTools::Point2Shape({3, 0}, {0, 0}, 5, 2));

    EXPECT_TRUE(EngineTools::Overlaps({0, 0, 2, 2}, {2, 2, 5, 5}));
    // A negative width reaches backwards: from 5 by -3 to 2, the border of the first rectangle.
    EXPECT_TRUE(EngineTools::Overlaps({0, 0, 2, 2}, {5, 0, -3, 1}));
    EXPECT_FALSE(EngineTools::Overlaps({0, 0, 2, 2}, {3, 0, 2, 2}));
}

TEST(EngineTools, Polygons)
{
    const Vec2i square[] = {{0, 0}, {4, 0}, {4, 4}, {0, 4}};
    const Vec2f hook[] = {{0, 0}, {4, 0}, {4, 4}, {3, 4}, {3, 1}, {0, 1}};
    EXPECT_TRUE(EngineTools::IsPointInPolygon(square, {0, 0}));
    EXPECT_FALSE(EngineTools::IsPointInPolygon(square, {4, 4}));
    EXPECT_TRUE(EngineTools::IsPointInPolygon(hook, {3.5f, 3}));
    // In the hollow of the hook: within its bounding box but outside its outline.
    EXPECT_FALSE(EngineTools::IsPointInPolygon(hook, {1, 3}));
    EXPECT_FALSE(EngineTools::IsPointInPolygon(std::span<const Vec2f>(), {0, 0}));

    const Vec3f flat[] = {{0, 1, 0}, {4, 1, 0}, {4, 1, 4}, {0, 1, 4}};
    EXPECT_TRUE(EngineTools::IsInPlane(flat, {1, 1, 3}));
    EXPECT_FALSE(EngineTools::IsInPlane(flat, {5, 1, 3}));
    EXPECT_FALSE(EngineTools::IsInPlane({}, {}));
    // On an edge the angle is a half turn, whose cosine may round to less than -1.
    const Vec3f slanting[] = {{0, 0, 0}, {4, 0, 3}, {1, 0, 7}, {-3, 0, 4}};
    for (float t = 0.05f; t < 0.95f; t += 0.05f)
        EXPECT_TRUE(EngineTools::IsInPlane(slanting, slanting[1] * t)) << t;
}

TEST(EngineTools, LinesMeet)
{
    const Vec3f ground = EngineTools::RayToPlane({1, 4, 1}, {2, -2, 0}, {0, 1, 0}, {9, 0, 9});
    EXPECT_TRUE(Distance(ground, {5, 0, 1}) < 1e-5f);

    const struct
    {
        // Heights are dropped: lines at heights 7 and 0 meet at height 0. Rows two and three have
        // a line of constant x, which has no slope to divide by. Parallel lines give the zero
        // vector, even from a shared start.
        Vec3f a, aEnd, b, bEnd, meeting;
    } cases[] = {
        {{0, 7, 0}, {4, 7, 4}, {0, 0, 4}, {4, 0, 0}, {2, 0, 2}},
        {{1, 0, 0}, {1, 0, 9}, {0, 0, 0}, {2, 0, 4}, {1, 0, 2}},
        {{0, 0, 0}, {2, 0, 4}, {1, 0, 0}, {1, 0, 9}, {1, 0, 2}},
        {{3, 0, 5}, {4, 0, 5}, {3, 0, 5}, {9, 0, 5}, {0, 0, 0}},
    };
    for (const auto& [a, aEnd, b, bEnd, meeting] : cases)
        EXPECT_TRUE(Distance(EngineTools::LineToLine(a, aEnd, b, bEnd), meeting) < 1e-5f);
}

TEST(EngineTools, CellsFillBlocksOfPixels)
{
    std::unique_ptr<Texture> texture;
    const uint8_t columns[] = {1, 2, 3, 4, 5, 6}; // two columns of three cells
    EngineTools::DataToTexture(2, 3, columns, texture, 2);
    // The data runs down a column first, so a pixel row takes cells 0 and 3, each two pixels wide,
    // and appears twice.
    EXPECT_THAT(texture->Pixels(),
                ElementsAre(1, 1, 4, 4, 1, 1, 4, 4, 2, 2, 5, 5, 2, 2, 5, 5, 3, 3, 6, 6, 3, 3, 6, 6));
    const Texture* before = texture.get();
    EngineTools::SetupTexture2D(4, 6, texture, TextureFormat::Alpha8);
    EXPECT_EQ(texture.get(), before);
    EngineTools::SetupTexture2D(4, 5, texture, TextureFormat::Alpha8);
    EXPECT_EQ(texture->Height(), 5);
}

TEST(EngineTools, ChancesOfAHundred)
{
    // The first draws of this seed below 100 are 66, 14, 12, 52, 16.
    SeededRandom random = EngineTools::GetRandom(42);
    EXPECT_FALSE(EngineTools::IsOk(random, 0)); // draws nothing
    // The draw must be below the chance: 66 against 66 fails, while 14 against 14.5 passes.
    EXPECT_FALSE(EngineTools::IsOk(random, 66));
    EXPECT_TRUE(EngineTools::IsOk(random, 14.5f));
    EXPECT_TRUE(EngineTools::IsOk(random, 100));
    EXPECT_EQ(EngineTools::ComputeRotation(360), 360);
    EXPECT_EQ(EngineTools::ComputeRotation(-30), 330);
}

}
