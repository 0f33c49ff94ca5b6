/*
 * Checks that a payload goes to the handler set for its type, and that a handler can be replaced
 * while it runs.
 */
#include "engine/base/calls/HandlerSet.h"
#include "engine/base/text/Format.h"

#include <gtest/gtest.h>

TEST(HandlerSet, PayloadReachesOnlyTheHandlerOfItsKind)
{
    PayloadHandlers<uint8_t> handlers;
    std::string heard;
    handlers.Set(
        [&](uint8_t category, const std::string& text) { heard += Format("text {0} {1};", category, text); });
    handlers.Set([&](uint8_t, int32_t number) { heard += Format("int {0};", number); });
    handlers.Set([&](uint8_t, JsonArray rows) { heard += Format("rows {0};", rows.Count()); });

    EXPECT_TRUE(handlers.Deliver(3, "door"));
    EXPECT_TRUE(handlers.Deliver(3, 5));
    EXPECT_TRUE(handlers.Deliver(3, Json::Array({1, 2})));
    // Nothing is converted to fit: a float does not reach the int handler, nor an object the one
    // for arrays, and Deliver gives false.
    EXPECT_FALSE(handlers.Deliver(3, 5.0f));
    EXPECT_FALSE(handlers.Deliver(3, Json::Object()));
    EXPECT_EQ(heard, "text 3 door;int 5;rows 2;");
}

TEST(HandlerSet, AHandlerMaySetItsSuccessor)
{
    HandlerSet<void()> handlers;
    int calls = 0;
    handlers.Set([&] {
        // This replaces the function that is running, whose captures must live on for the next
        // line. The first call adds 1, the second 10.
        handlers.Set([&] { calls += 10; });
        calls += 1;
    });
    handlers.Call();
    handlers.Call();
    EXPECT_EQ(calls, 11);
}
