/*
 * Checks that seconds since the start of 1970 are written by a pattern and read back to the same
 * number, and that text which does not fit is refused.
 */
#include "engine/base/text/DatePattern.h"

#include <gtest/gtest.h>
#include <limits>

TEST(DatePattern, WritesAndReads)
{
    const struct
    {
        int64_t seconds;
        const char* pattern;
        const char* text;
    } cases[] = {
        {0, "yyyy-MM-dd HH:mm:ss", "1970-01-01 00:00:00"},
        {1767000000, "yyyy-MM-dd HH:mm:ss", "2025-12-29 09:20:00"},
        {-1, "HH:mm:ss dd.MM.yyyy", "23:59:59 31.12.1969"},
        {951782400, "yyyyMMdd", "20000229"},
        {3661, "day HH'mm'ss", "day 01'01'01"},
    };
    // What a pattern leaves out is read as the start of 1970: the last row has no date, and its
    // time alone gives 3661.
    for (const auto& [seconds, pattern, text] : cases)
    {
        EXPECT_EQ(DatePattern::Write(seconds, pattern), text);
        EXPECT_EQ(*DatePattern::Read(text, pattern), seconds);
    }
    // Later times stop at the last second that a four-digit year can show.
    EXPECT_EQ(DatePattern::Write(std::numeric_limits<int64_t>::max()), "9999-12-31 23:59:59");
}

TEST(DatePattern, RefusesWhatIsNoDate)
{
    // "2025-1-029" has the right length but its digits in the wrong places, so counting characters
    // is not enough.
    for (const char* text :
         {"", "2025-12-29", "2025-02-29 00:00:00", "2025-12-29 24:00:00", "2025-12-29 09:20:00 ",
          "2025-12-29T09:20:00", "0000-01-01 00:00:00", "2025-1-029 09:20:00"})
        EXPECT_FALSE(DatePattern::Read(text)) << text;
}
