/*
 * Settles the cases where converting and rounding numbers could differ between machines or be
 * undefined in C++. What does not fit the integer, NaN included, becomes its smallest value.
 */
#include "engine/base/maths/Rounding.h"

#include <cmath>
#include <gtest/gtest.h>
#include <limits>

TEST(Rounding, TruncationOutOfRangeGivesTheSmallestInteger)
{
    constexpr int32_t least32 = std::numeric_limits<int32_t>::min();
    constexpr int64_t least64 = std::numeric_limits<int64_t>::min();
    for (const double value : {std::nan(""), HUGE_VAL, -HUGE_VAL, 9223372036854775808.0, -1e19})
    {
        EXPECT_EQ(TruncToInt32(value), least32);
        EXPECT_EQ(TruncToInt64(value), least64);
    }
    // The fraction is cut before the range counts, so this still fits, while 2147483648.0 does
    // not.
    EXPECT_EQ(TruncToInt32(2147483647.9), 2147483647);
    EXPECT_EQ(TruncToInt32(2147483648.0), least32);
    EXPECT_EQ(TruncToInt32(-2147483648.9), least32);
    EXPECT_EQ(TruncToInt64(-1.9), -1);
}

TEST(Rounding, HalvesAndRemainders)
{
    EXPECT_EQ(RoundEven(2.5), 2);
    EXPECT_EQ(RoundEven(3.5), 4);
    EXPECT_EQ(RoundAway(2.5), 3);
    EXPECT_EQ(RoundAway(-2.5), -3);
    // The result takes the sign of the divisor: -1 = -1 * 6 + 5.
    EXPECT_EQ(ModFloor(-1, 6), 5);
    EXPECT_EQ(ModFloor(1, -6), -5);
    // The quotient 2^31 does not fit, which makes a plain % undefined here.
    EXPECT_EQ(ModFloor(std::numeric_limits<int32_t>::min(), -1), 0);
}
