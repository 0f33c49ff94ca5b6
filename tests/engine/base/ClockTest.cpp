#include "engine/base/Clock.h"

#include <gtest/gtest.h>

TEST(Clock, SteppedRunsRepeat)
{
    for (int run = 0; run < 2; ++run)
    {
        Clock::SetStep(0.5, 1'767'000'000'000);
        Clock::BeginFrame();
        EXPECT_EQ(Clock::FrameTime(), 0);
        const Stopwatch watch;
        Clock::SetTimeScale(2);
        Clock::BeginFrame();
        Clock::BeginFrame();
        EXPECT_EQ(Clock::FrameNumber(), 3);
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
