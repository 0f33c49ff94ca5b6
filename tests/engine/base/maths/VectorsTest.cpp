/*
 * Covers the edge cases of vector angles, lengths, steps and hashing, where rounding or a zero
 * vector could spoil a result.
 */
#include "engine/base/maths/Vectors.h"

#include <cmath>
#include <gtest/gtest.h>
#include <stdexcept>

TEST(Vectors, Angles)
{
    EXPECT_FLOAT_EQ(AngleBetween(Vec3f{1, 0, 0}, Vec3f{0, 0, 5}), 90);
    EXPECT_EQ(AngleBetween(Vec3f{1, 0, 0}, Vec3f{}), 0);
    // A product of lengths that rounds below the dot product must not leave the cosine's range.
    EXPECT_EQ(AngleBetween(Vec3f{0.1f, 0.7f, 0.3f}, Vec3f{0.2f, 1.4f, 0.6f}), 0);
    EXPECT_FLOAT_EQ(SignedAngle({0, 0, 1}, {1, 0, 0}, {0, 1, 0}), 90);
    EXPECT_FLOAT_EQ(SignedAngle({1, 0, 0}, {0, 0, 1}, {0, 1, 0}), -90);
}

TEST(Vectors, ShortStepsAndLengths)
{
    // A vector this short counts as having no direction and becomes zero.
    EXPECT_TRUE(Identical(Normalised(Vec2f{1e-5f, 0}), Vec2f{}));
    EXPECT_TRUE(Identical(Normalised(Vec2f{0, -3}), Vec2f{0, -1}));
    EXPECT_TRUE(Identical(MoveTowards(Vec2f{0, 0}, Vec2f{0, 10}, 4), Vec2f{0, 4}));
    // Only 1 is left to go, so a step of 4 stops on the target and does not pass it.
    EXPECT_TRUE(Identical(MoveTowards(Vec2f{0, 9}, Vec2f{0, 10}, 4), Vec2f{0, 10}));
    EXPECT_TRUE(Same(Vec2f{1, 1}, Vec2f{1, 1.000001f}));
    EXPECT_FALSE(Same(Vec2f{1, 1}, Vec2f{1, 1.00002f}));
}

TEST(Vectors, KeysIgnoreTheSignOfZero)
{
    const std::hash<Vec3f> hash;
    // 0.0 and -0.0 compare equal, so equal keys need equal hashes. NaN does not even equal itself
    // and could never be found again, so it is refused.
    EXPECT_EQ(hash({0.0f, 1, 2}), hash({-0.0f, 1, 2}));
    EXPECT_THROW(hash({0, std::nanf(""), 0}), std::logic_error);
}
