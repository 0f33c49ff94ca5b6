/*
 * Checks the written time, the day of a time stamp and the distance between two, with the clock
 * set to a known midnight.
 */
#include "framework/core/texts/DateTools.h"

#include "engine/base/Clock.h"

#include <gtest/gtest.h>

using namespace Qel;

TEST(DateTools, WritesMinutesAndSeconds)
{
    EXPECT_EQ(DateTools::GetEasyFormatTime(0), "00:00");
    EXPECT_EQ(DateTools::GetEasyFormatTime(754), "12:34");
    EXPECT_EQ(DateTools::GetEasyFormatTime(6000), "100:00");
}

TEST(DateTools, TodayIsTheDayInUtc)
{
    // Whole days of 86400 seconds since 1970 end at midnight in UTC, so today runs from here to
    // 86399 seconds later.
    const int64_t midnight = 20000LL * 86400;
    Clock::SetStep(1, midnight * 1000);
    const int32_t now = DateTools::GetNowTime();
    EXPECT_EQ(now, midnight);
    EXPECT_TRUE(DateTools::IsToday(now));
    EXPECT_TRUE(DateTools::IsToday(now + 86399));
    EXPECT_FALSE(DateTools::IsToday(now - 1));
    EXPECT_FALSE(DateTools::IsToday(now + 86400));
    Clock::SetStep(0);
}

TEST(DateTools, DifferIsNeverNegative)
{
    EXPECT_EQ(DateTools::Differ(100, 3700), 3600);
    EXPECT_EQ(DateTools::Differ(3700, 100), DateTools::GetZero());
}
