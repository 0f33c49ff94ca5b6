/*
 * Pins the random generators to exact numbers, so that a seed gives the same draws everywhere.
 * SeededRandom is an object with its own sequence, while Random is used through static calls and
 * restarts when it is seeded.
 */
#include "engine/base/maths/Random.h"

#include <gmock/gmock.h>
#include <limits>
#include <stdexcept>

TEST(SeededRandom, DrawsTheSameNumbersOnEveryMachine)
{
    struct
    {
        int32_t seed;
        std::array<int32_t, 3> draws;
    } const cases[] = {{0, {1559595546, 1755192844, 1649316166}},
                       {1767000000, {1929387636, 212517238, 2022738159}}};
    for (const auto& [seed, draws] : cases)
    {
        SeededRandom random(seed);
        for (const int32_t draw : draws)
            EXPECT_EQ(random.Next(), draw) << "seed " << seed;
    }

    SeededRandom random(42);
    std::vector<int32_t> hundreds;
    for (int i = 0; i < 5; ++i)
        hundreds.push_back(random.Next(100));
    EXPECT_THAT(hundreds, testing::ElementsAre(66, 14, 12, 52, 16));
}

TEST(SeededRandom, RangesKeepTheirBounds)
{
    constexpr int32_t least = std::numeric_limits<int32_t>::min();
    constexpr int32_t most = std::numeric_limits<int32_t>::max();
    // The smallest integer has no positive counterpart in 32 bits, so a seed that is negated must
    // allow for it.
    SeededRandom random(least);
    EXPECT_EQ(random.Next(0), 0);
    EXPECT_EQ(random.Next(7, 7), 7);
    // With no room between the bounds, the first one is returned. Only a negative single bound
    // throws.
    EXPECT_EQ(random.Next(7, 3), 7);
    EXPECT_THROW(random.Next(-1), std::logic_error);
    for (int i = 0; i < 1000; ++i)
    {
        const int32_t draw = random.Next(-3, 3);
        EXPECT_TRUE(draw >= -3 && draw < 3);
        // This range is wider than an int32_t can count, so its width must not be computed in 32
        // bits.
        EXPECT_LT(random.Next(least, most), most);
    }
}

TEST(Random, RepeatsFromItsSeed)
{
    Random::Seed(42);
    // The same first draw as SeededRandom(42) gives for Next(100).
    EXPECT_EQ(Random::Range(0, 100), 66);
    const float share = Random::Range(2.0f, 3.0f);
    Random::Seed(42);
    EXPECT_EQ(Random::Range(0, 100), 66);
    EXPECT_EQ(Random::Range(2.0f, 3.0f), share);
    EXPECT_TRUE(share >= 2 && share <= 3);
    EXPECT_NE(Random::UniqueText(), Random::UniqueText());
}
