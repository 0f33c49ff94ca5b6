/*
 * Pins down the number, angle, hex path, curve and easing helpers of MathTools, and the comparison
 * made by AsceOrder. Most inputs are small enough to follow by hand, and the edge cases (equal
 * points, unknown numbers, zero segments) have fixed answers that callers may rely on. Random
 * indices are compared with a second generator of the same seed, so the number of draws per call
 * is part of what is tested.
 */
#include "framework/core/geometry/MathTools.h"

#include "engine/base/Result.h"
#include "framework/core/tables/AsceOrder.h"

#include <gmock/gmock.h>
#include <numbers>
#include <stdexcept>

namespace {

using namespace Qel;
using testing::ElementsAre;

void ExpectNear(Vec3f a, Vec3f b)
{
    EXPECT_LT(Distance(a, b), 1e-5f) << a.x << ", " << a.y << ", " << a.z;
}

TEST(MathTools, NumbersAndTexts)
{
    EXPECT_EQ(MathTools::FormatAngle(360), 0);
    // One turn at most is taken off: 720 becomes 360, not 0, and negative angles stay as they are.
    EXPECT_EQ(MathTools::FormatAngle(720), 360);
    EXPECT_EQ(MathTools::FormatAngle(-30), -30);
    EXPECT_EQ(MathTools::FormatAudioFader(0), -80);
    // From 1 to 100 the fader is a straight line, -40 + 0.45 * value, so 50 gives -17.5. Zero
    // leaves that line and drops to -80.
    EXPECT_FLOAT_EQ(MathTools::FormatAudioFader(1), -39.55f);
    EXPECT_EQ(MathTools::FormatAudioFader(50), -17.5f);
    EXPECT_EQ(MathTools::FormatAudioFader(100), 5);
    // Rounds down to a multiple of the step, also below zero, where cutting off the fraction would
    // give 0.
    EXPECT_EQ(MathTools::Rounding(-0.5f, 2), -2);
    EXPECT_EQ(MathTools::Rounding(3.9f, 2), 2);
    // In C++ the remainder of -3 by 2 is -1, so a test for a remainder of 1 would miss it.
    EXPECT_TRUE(MathTools::IsOdd(-3));
    EXPECT_EQ(MathTools::Normalized(10, 20, 15), 0.5f);
    EXPECT_EQ(MathTools::Normalized(10, 20, 25), 1);
    // Unlike Normalized, Lerp does not clamp: 1.5 runs past the end.
    EXPECT_EQ(MathTools::Lerp(0, 10, 1.5f), 15);

    EXPECT_EQ(MathTools::ToString({3, -4}), "3,-4");
    EXPECT_EQ(MathTools::ToVector2("3,-4"), (Vec2i{3, -4}));
    // Empty, one number, no digits, and a number too large for 32 bits.
    for (const char* text : {"", "3", "3,x", "3,99999999999"})
        EXPECT_THROW(MathTools::ToVector2(text), DataError) << text;
}

TEST(MathTools, RandomIndexStaysBelowTheLength)
{
    // Lengths beyond 100 matter because the draw itself has just a hundred values.
    for (int32_t length = 1; length <= 150; length++)
    {
        SeededRandom random(length);
        for (int32_t i = 0; i < 300; i++)
        {
            const int32_t index = MathTools::RandomIndex(random, length);
            EXPECT_TRUE(index >= 0 && index < length) << index << " of " << length;
        }
    }
    // Four choices take a quarter of the hundred each.
    SeededRandom random(42);
    // Both generators must stay in step, so RandomIndex has to draw exactly once per call. A draw
    // of 66 gives index 66 / 25 = 2.
    SeededRandom same(42);
    for (int32_t i = 0; i < 50; i++)
        EXPECT_EQ(MathTools::RandomIndex(random, 4), same.Next(0, 99) / 25);
}

TEST(MathTools, Angles)
{
    EXPECT_FLOAT_EQ(MathTools::GetAngle(Vec2i{5, 0}, Vec2i{0, 0}, Vec2i{0, 7}), 90);
    // The angle is taken at the middle argument; an arm of no length gives 0.
    EXPECT_EQ(MathTools::GetAngle(Vec2i{5, 0}, Vec2i{5, 0}, Vec2i{0, 7}), 0);
    EXPECT_EQ(MathTools::GetAngle(Vec2f{1, 0}, Vec2f{0, 0}), 0);
    EXPECT_EQ(MathTools::GetAngle(Vec2f{0, -1}, Vec2f{0, 0}), 270);
    // The tiny negative angle plus 360 rounds to 360 as a float, and has to come out as 0.
    EXPECT_EQ(MathTools::GetAngle(Vec2f{1, -1e-9f}, Vec2f{0, 0}), 0);
    EXPECT_FLOAT_EQ(MathTools::GetHAngle({0, 5, 1}, {0, 0, 0}), 90);

    const Vec3f eye = {1, 2, 3};
    EXPECT_FLOAT_EQ(MathTools::GetVAngle(eye + Vec3f{0, 4, 0}, eye), 90);
    EXPECT_FLOAT_EQ(MathTools::GetVAngle(eye + Vec3f{0, -4, 0}, eye), -90);
    EXPECT_FLOAT_EQ(MathTools::GetVAngle(eye + Vec3f{3, 3, 0}, eye), 45);
    EXPECT_FLOAT_EQ(MathTools::GetVAngle(eye + Vec3f{3, 0, 0}, eye), 0);
    // Equal points have no direction and give 180, outside the -90 to 90 of real slopes.
    EXPECT_EQ(MathTools::GetVAngle(eye, eye), 180);
}

TEST(MathTools, TurnsGoTheirOwnWay)
{
    constexpr double quarter = std::numbers::pi / 2;
    ExpectNear(MathTools::Rotate(Vec3f{2, 9, 0}, quarter), {0, 0, 2});
    // The result is the turned offset (2, 0, 0) alone; the first point is not added back.
    ExpectNear(MathTools::GetThreePoint({1, 1, 1}, {3, 1, 1}, quarter), {0, 0, 2});
    // Takes degrees, not radians, and turns the other way, from z towards x. The offset (0, 4, 2)
    // becomes (2, 4, 0), keeping its height, and the centre is added back.
    ExpectNear(MathTools::RotationPoint({1, 1, 1}, {1, 5, 3}, 90), {3, 5, 1});
}

TEST(MathTools, CellsOfAPath)
{
    // Columns 0 to 2 of the default layout; (1, 1) is level with the edge between (0, 0) and (0, 1).
    const struct
    {
        Vec2i start, middle, end;
        // True just for two recognised steps whose directions differ without being opposite; a
        // repeated or distant cell is no turn and no error.
        bool isTurn;
    } cases[] = {
        {{0, 0}, {0, 1}, {0, 2}, false}, // straight on
        {{0, 0}, {1, 1}, {2, 1}, false}, //
        {{0, 0}, {0, 1}, {1, 2}, true},  // a sixth to the side
        {{0, 0}, {0, 1}, {0, 0}, false}, // back again
        {{0, 0}, {2, 0}, {4, 0}, false}, // two diagonal steps
        {{0, 0}, {0, 1}, {2, 1}, true},  // a diagonal step after a plain one
        {{0, 0}, {0, 5}, {0, 6}, false}, // not adjacent
        {{0, 0}, {0, 0}, {0, 1}, false}, //
    };
    for (const auto& [start, middle, end, isTurn] : cases)
        EXPECT_EQ(MathTools::IsTurn(start, middle, end), isTurn)
            << MathTools::ToString(start) << " " << MathTools::ToString(middle) << " "
            << MathTools::ToString(end);

    EXPECT_EQ(MathTools::GetDirection({0, 0}, {2, 0}), 7);
    // Two cells straight on is neither a neighbour nor a diagonal, so there is no direction to
    // return.
    EXPECT_THROW(MathTools::GetDirection({0, 0}, {0, 2}), std::logic_error);
    // With true the cell lies a sixth clockwise of the heading, with false a sixth the other way.
    EXPECT_EQ(MathTools::GetOffsetPoint({0, 0}, {0, 1}, true), (Vec2i{1, 1}));
    EXPECT_EQ(MathTools::GetOffsetPoint({0, 0}, {0, 1}, false), (Vec2i{-1, 1}));
    EXPECT_EQ(MathTools::GetOffsetPoint({0, 0}, {1, 0}, true), (Vec2i{0, -1}));
    ExpectNear(MathTools::GetMiddle(Vec2i{0, 0}, Vec2i{0, 1}), {0, 0, 0.4330127f});
}

TEST(MathTools, Lines)
{
    const Vec3f s = {0, 0, 0};
    const Vec3f c = {4, 0, 0};
    const Vec3f e = {4, 0, 8};
    EXPECT_EQ(MathTools::GetBezierList(s, c, e, 0).size(), 1);
    const std::vector<Vec3f> curve = MathTools::GetBezierList(s, c, e, 2);
    ASSERT_EQ(curve.size(), 3);
    // Halfway the weights are 1/4, 1/2, 1/4: x = 2 + 1 and z = 8 / 4.
    ExpectNear(curve[1], {3, 0, 2});
    ExpectNear(curve[2], e);
    ExpectNear(MathTools::SBLP(s, c, e, 0.5f), curve[1]);
    ExpectNear(MathTools::GetPoint(s, e - c, 3), {0, 0, 3});
    ExpectNear(MathTools::GetPoint(e, e, 3), e);

    const Vec3f triangle[] = {s, c, e};
    const std::vector<Vec3f> soft = MathTools::SoftenOutline(triangle);
    // Each corner becomes the halfway point of the curve through it and its neighbours, with the
    // outline closed. The first such point stands twice, so three corners give four points.
    ASSERT_EQ(soft.size(), 4);
    ExpectNear(soft[0], {3, 0, 2});
    ExpectNear(soft[1], {3, 0, 2});
    ExpectNear(soft[2], {3, 0, 4});
    ExpectNear(soft[3], {2, 0, 2});

    EXPECT_EQ(MathTools::SerrationLine(s, e, 1).size(), 1);
    const std::vector<Vec3f> steps = MathTools::SerrationLine(s, {3, 0, 6}, 3);
    // The count is 2 * 3 - 1. Thirds of the way are 1 in x and 2 in z, and the corners alternate:
    // z moves first, then x.
    ASSERT_EQ(steps.size(), 5);
    ExpectNear(steps[1], {0, 0, 2});
    ExpectNear(steps[2], {1, 0, 2});
    ExpectNear(steps[3], {2, 0, 2});
    ExpectNear(steps[4], {2, 0, 4});
}

TEST(MathTools, ComputesByNumber)
{
    // The quadratic is not clamped, 10 * 1.5 * 1.5, whereas linear stops at the end value.
    EXPECT_EQ(MathTools::Compute(EaseType::easeInQuad, 0, 10, 1.5f), 22.5f);
    EXPECT_EQ(MathTools::Compute(EaseType::linear, 0, 10, 1.5f), 10);
    EXPECT_EQ(MathTools::Compute(EaseType::punch, 1, 5, 0.3f), MathTools::spring(1, 5, 0.3f));
    // An unknown number gives 0, not the start value 3.
    EXPECT_EQ(MathTools::Compute(EaseType(40), 3, 10, 0.5f), 0);
    EXPECT_EQ(MathTools::Compute(EaseType(-1), 3, 10, 0.5f), 0);

    EXPECT_EQ(MathTools::ConvertEaseType(TweenEase::punch), EaseType::punch);
    EXPECT_EQ(MathTools::ConvertEaseType(TweenEase(33)), EaseType::linear);
    EXPECT_EQ(MathTools::ConvertEaseType(TweenEase::easeInOutCirc), EaseType::easeInOutCirc);
    EXPECT_EQ(MathTools::ConvertEaseType(TweenEase::easeInBounce), EaseType::easeInBounce);
    // The loop stops before punch, which Compute answers with spring.
    for (auto ease = TweenEase::easeInQuad; ease < TweenEase::punch; ease = TweenEase(int32_t(ease) + 1))
        EXPECT_EQ(MathTools::Compute(MathTools::ConvertEaseType(ease), 1, 5, 0.3f), Follow(ease, 1, 5, 0.3f))
            << NameOf(ease);
}

TEST(AsceOrder, ComparesWholeRange)
{
    const AsceOrder order{1};
    // The first elements are in the opposite order, so comparing the wrong index fails.
    // Subtracting the numbers would overflow and turn the sign round.
    const Value low = ValueArray{"b", INT32_MIN};
    const Value high = ValueArray{"a", INT32_MAX};
    EXPECT_LT(order.Compare(low, high), 0);
    EXPECT_GT(order.Compare(high, low), 0);
    EXPECT_EQ(order.Compare(low, low), 0);
}

}
