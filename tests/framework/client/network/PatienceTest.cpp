/*
 * Drives the growing pause between failed attempts with a counted clock, so the minute passes
 * without waiting.
 */
#include "framework/client/network/Patience.h"

#include <gtest/gtest.h>

namespace Qel::Corvane::Network {

TEST(Patience, GrowsWithEachFailureUntilAMinuteWentWell)
{
    Patience patience;
    int64_t now = 1000000;
    for (const int seconds : {1, 2, 4, 4})
    {
        const double pause = patience.OnFailed(now);
        EXPECT_GE(pause, seconds);
        EXPECT_LT(pause, seconds * 1.5);
        EXPECT_FALSE(patience.IsOver(now + seconds * 1000 - 1));
        EXPECT_TRUE(patience.IsOver(now += seconds * 1500));
    }
    constexpr int64_t timeout = 4000;
    patience.OnAsked(now, timeout);
    EXPECT_FALSE(patience.IsOver(now + timeout + 3999));
    // More than a minute after the last deadline the growth is undone: 1500 ms suffices again
    // where 3999 did not.
    now += timeout + 60001;
    patience.OnAsked(now, timeout);
    EXPECT_TRUE(patience.IsOver(now + timeout + 1500));
}

}
