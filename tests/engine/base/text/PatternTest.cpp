/*
 * Checks that a faulty pattern is logged when it is built and afterwards matches nothing.
 */
#include "engine/base/text/Pattern.h"

#include "engine/base/Log.h"

#include <gtest/gtest.h>

TEST(Pattern, BadOnesMatchNothingAndAreLogged)
{
    EXPECT_TRUE(Pattern("^map[0-9]").Matches("map7.rows"));
    EXPECT_FALSE(Pattern("^map[0-9]").Matches("a map7"));

    // Has to come before the pattern, which reports while it is constructed.
    const Log::Capture capture;
    const Pattern bad("^map(");
    EXPECT_EQ(capture.Count("\"^map(\""), 1u);
    EXPECT_FALSE(bad.Matches("map("));
}
