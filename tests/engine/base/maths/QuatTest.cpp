/*
 * Fixes which way rotations turn and how they are built, read back and blended. Angles are in
 * degrees, and vectors are compared within a small tolerance because the results are rounded.
 */
#include "engine/base/maths/Quat.h"

#include <gtest/gtest.h>

namespace {

void ExpectNear(Vec3f a, Vec3f b)
{
    EXPECT_LT(Distance(a, b), 1e-5f) << a.x << " " << a.y << " " << a.z;
}

constexpr Vec3f right{1, 0, 0};
constexpr Vec3f up{0, 1, 0};
constexpr Vec3f forward{0, 0, 1};

}

TEST(Quat, AnglesTurnTheStatedWay)
{
    ExpectNear(FromEuler({0, 90, 0}) * forward, right);
    ExpectNear(FromEuler({90, 0, 0}) * forward, -up);
    ExpectNear(FromEuler({0, 0, 90}) * right, up);
    // About z, then x, then y.
    ExpectNear(FromEuler({90, 90, 90}) * right, right);
    ExpectNear(FromEuler({30, 40, 50}) * up,
               FromEuler({0, 40, 0}) * (FromEuler({30, 0, 0}) * (FromEuler({0, 0, 50}) * up)));
}

TEST(Quat, EulerAnglesComeBack)
{
    // With x at 90 or 270, the turns about y and z share one axis and cannot be told apart, so
    // those rows keep z at 0.
    const Vec3f cases[] = {{0, 0, 0}, {30, 200, 350}, {330, 10, 90}, {90, 70, 0}, {270, 300, 0}, {0, 180, 0}};
    for (const Vec3f degrees : cases)
    {
        const Vec3f back = ToEuler(FromEuler(degrees));
        EXPECT_LT(Distance(back, degrees), 1e-3f) << back.x << " " << back.y << " " << back.z;
    }
    // Adding 360 to -1e-6 rounds to 360 as a float, which would leave the range that ends just
    // below it.
    const Vec3f tiny = ToEuler(FromEuler({0, -1e-6f, 0}));
    EXPECT_TRUE(tiny.y >= 0 && tiny.y < 360);
    EXPECT_LT(AngleBetween(WithYaw(FromEuler({20, 30, 40}), 100), FromEuler({20, 100, 40})), 1e-3f);
}

TEST(Quat, LookingAlongADirection)
{
    for (const Vec3f direction :
         {right, -right, up, -up, forward, -forward, Vec3f{1, -2, 3}, Vec3f{-5, 1, -4}})
    {
        const Quat turn = LookRotation(direction);
        ExpectNear(turn * forward, Normalised(direction));
        // The turned up never points downwards and right stays level, even when looking straight
        // up or down.
        EXPECT_GE((turn * up).y, -1e-6f);
        EXPECT_NEAR((turn * right).y, 0, 1e-6f);
    }
    // A zero direction has no rotation: the Try form says so, and the other falls back to no turn.
    EXPECT_FALSE(TryLookRotation({0, 0, 0}));
    EXPECT_EQ(LookRotation({0, 0, 0}).w, 1);
}

TEST(Quat, BetweenRotations)
{
    // The short way from 350 to 30 is 40 degrees through 0, so halfway is 10. Unclamped, 2 goes on
    // to 350 + 80 = 430, which is 70.
    const Quat from = FromEuler({0, 350, 0});
    const Quat to = FromEuler({0, 30, 0});
    EXPECT_NEAR(AngleBetween(from, to), 40, 1e-3f);
    EXPECT_NEAR(ToEuler(Slerp(from, to, 0.25f)).y, 0, 1e-3f);
    EXPECT_NEAR(ToEuler(Nlerp(from, to, 0.5f)).y, 10, 1e-3f);
    EXPECT_NEAR(ToEuler(SlerpUnclamped(from, to, 2)).y, 70, 1e-3f);
    EXPECT_NEAR(ToEuler(Slerp(from, to, 2)).y, 30, 1e-3f);
    // For the opposite direction -right, the two vectors alone do not determine a turning axis.
    for (const Vec3f target : {up, -right, Vec3f{1, 1, 1}})
        ExpectNear(FromTo(right, target) * right, Normalised(target));
}
