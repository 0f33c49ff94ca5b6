/*
 * The running handler replaces itself: 1 + 10*2 + 10*3 gives 51, and the last CallOnce leaves the
 * slot empty.
 */
#include "engine/base/calls/Slot.h"

#include <gtest/gtest.h>

TEST(Slot, AHandlerMaySetTheNext)
{
    Slot<int> slot;
    int sum = 0;
    slot.Set([&](int x) {
        sum += x;
        slot.Set([&](int y) { sum += 10 * y; });
    });
    EXPECT_TRUE(slot.CallOnce(1));
    EXPECT_TRUE(slot.Call(2));
    EXPECT_TRUE(slot.CallOnce(3));
    EXPECT_FALSE(slot.CallOnce(4));
    EXPECT_EQ(sum, 51);
}
