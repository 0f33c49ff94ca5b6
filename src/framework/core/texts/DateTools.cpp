/*
 * Converts between 64-bit dates and 32-bit times, both in seconds, and writes or compares them.
 * The current time comes from Clock, and nothing is kept between calls.
 */
#include "framework/core/texts/DateTools.h"

#include "engine/base/Clock.h"
#include "engine/base/text/DatePattern.h"

#include <algorithm>

namespace Qel::DateTools {

Date GetZero()
{
    return 0;
}

Date GetNow()
{
    return Clock::UnixSeconds();
}

Date GetDate(int32_t time)
{
    return time;
}

int32_t GetTime(Date date)
{
    // Narrows to 32 bits, so only dates up to 2147483647 come back unchanged.
    return int32_t(date);
}

int32_t GetNowTime()
{
    return GetTime(GetNow());
}

Date Differ(Date first, Date second)
{
    // From 100 to 160 gives 60, from 160 to 100 gives 0.
    return std::max<Date>(second - first, 0);
}

std::string GetEasyFormatTime(int32_t time)
{
    const auto padded = [](int32_t number) {
        const std::string text = std::to_string(number);
        return text.size() == 1 ? "0" + text : text;
    };
    // 754 gives "12:34", 65 gives "01:05" and 6000 gives "100:00", as the minutes have no upper
    // limit.
    return padded(time / 60) + ":" + padded(time % 60);
}

bool IsToday(int32_t time)
{
    // Compares the written days and not the distance in seconds: 86399 and 86400 are one second
    // apart but fall on different days.
    return DatePattern::Write(time, "yyyy-MM-dd") == DatePattern::Write(GetNow(), "yyyy-MM-dd");
}

}
