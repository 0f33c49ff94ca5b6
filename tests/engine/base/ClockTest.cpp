/*
 * Checks exact times on a fixed step and mere bounds on the device's clock. The clock is shared by
 * the whole process, so the first test ends by setting the step back to 0.
 */
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

TEST(Clock, SteppedRunsRepeat)
{
    for (int run = 0; run < 2; ++run)
    {
        // This starts the clock afresh, or the second run would count on from frame 3.
        Clock::SetStep(0.5, 1'767'000'000'000);
        Clock::BeginFrame();
        EXPECT_EQ(Clock::FrameTime(), 0);
        const Stopwatch watch;
        Clock::SetTimeScale(2);
        Clock::BeginFrame();
        Clock::BeginFrame();
        EXPECT_EQ(Clock::FrameNumber(), 3);
        // A step of 0.5 at scale 2 gives 1 a frame. Two such frames make 2 of game time but 1 of
        // real time.
        EXPECT_EQ(Clock::FrameTime(), 1);
        EXPECT_EQ(Clock::RealFrameTime(), 0.5f);
        EXPECT_EQ(Clock::GameTime(), 2);
        EXPECT_EQ(Clock::RealTime(), 1);
        EXPECT_EQ(Clock::UnixMilliseconds(), 1'767'000'001'000);
        EXPECT_EQ(watch.Milliseconds(), 1000);
    }
    Clock::SetStep(0);
}

TEST(Clock, DeviceFramesNeverRunBackwards)
{
    Clock::SetStep(0);
    Clock::BeginFrame();
    EXPECT_EQ(Clock::FrameTime(), 0);
    Clock::SetTimeScale(-1);
    Clock::BeginFrame();
    EXPECT_EQ(Clock::FrameTime(), 0);
    EXPECT_GE(Clock::RealFrameTime(), 0);
    EXPECT_GT(Clock::UnixSeconds(), 1'700'000'000);
}

TEST(Clock, EachMomentHasItsOwnSummerTime)
{
    setenv("TZ", "EST5EDT,M3.2.0,M11.1.0", 1);
    tzset();
    EXPECT_EQ(Clock::LocalOffset(1'768'435'200), -5 * 3600) << "in January";
    EXPECT_EQ(Clock::LocalOffset(1'784'073'600), -4 * 3600) << "in July";
    unsetenv("TZ");
    tzset();
}
