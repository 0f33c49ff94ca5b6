#include "framework/core/messages/SystemInput.h"

#include <gtest/gtest.h>

// Checks that points on the border of an area or of the screen count as outside.
TEST(SystemInput, BordersAreOutside)
{
    Qel::SystemInput input;
    input.SetArea({10, 5, 20}, {2, 0, 3});
    EXPECT_TRUE(Identical(input.size, {4, 0, 6}));
    // Inside, x lies between 8 and 12 and z between 17 and 23; y is ignored.
    EXPECT_TRUE(input.CheckInArea({11, 99, 22}));
    EXPECT_FALSE(input.CheckInArea({12, 0, 20}));
    EXPECT_FALSE(input.CheckInArea({10, 0, 17}));
    input.screenMax = {100, 50};
    EXPECT_TRUE(input.CheckInScreen({99, 1}));
    EXPECT_FALSE(input.CheckInScreen({99, 50}));
}
