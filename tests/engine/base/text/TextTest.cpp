/*
 * Tests the UTF-8 and number helpers. Text is counted in code points, ill-formed bytes are
 * replaced and not dropped, and numbers are accepted only when the whole text is one.
 */
#include "engine/base/text/Text.h"

#include <gtest/gtest.h>
#include <limits>

TEST(Text, CountsCodePoints)
{
    // Four code points in 1 + 3 + 3 + 4 = 11 bytes.
    const std::string text = "a六境\U0001F600";
    EXPECT_EQ(Text::PointCount(text), 4u);
    EXPECT_EQ(Text::Head(text, 2), "a六");
    EXPECT_EQ(Text::Head(text, 9), text);
    EXPECT_EQ(Text::FromPoints(Text::Points(text)), text);
    EXPECT_TRUE(Text::IsWellFormed(text));
}

// Each bad byte gives its own U+FFFD, so the two bytes of the sequence cut short give two.
TEST(Text, IllFormedBytesCountOneByOne)
{
    // Cut short, overlong, surrogate, past the last point, stray.
    for (const std::string_view text : {"\xE5\x85", "\xC0\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\x80"})
    {
        EXPECT_FALSE(Text::IsWellFormed(text));
        EXPECT_EQ(Text::Points(text), std::u32string(text.size(), U'\xFFFD'));
    }
}

TEST(Text, ReadsOnlyWholeNumbers)
{
    constexpr int64_t least = std::numeric_limits<int64_t>::min();
    EXPECT_EQ(*Text::ParseInt("-9223372036854775808"), least);
    EXPECT_EQ(*Text::ParseInt("+7"), 7);
    EXPECT_EQ(*Text::ParseNumber("-2.50"), -2.5);
    // Neither reader may skip spaces, stop early at the comma or accept words such as "nan" and
    // "inf".
    for (const char* text : {"", "+", "+-7", "--7", " 7", "7 ", "7,5", "0x7", "nan", "inf", "-inf", "1e999"})
    {
        EXPECT_FALSE(Text::ParseInt(text)) << text;
        EXPECT_FALSE(Text::ParseNumber(text)) << text;
    }
    // One above the largest int64_t. The error tells this apart from text that is no number.
    EXPECT_EQ(Text::ParseInt("9223372036854775808").ErrorText(), "\"9223372036854775808\" is out of range");
}

TEST(Text, NumbersReadBack)
{
    // Includes the smallest and the largest positive double, where a lost digit would show.
    for (const double value : {0.1, 1.0 / 3, 1e15, 123456789012345.0, 5e-324, 1.7976931348623157e308})
        EXPECT_EQ(*Text::ParseNumber(Text::FromNumber(value)), value);
    EXPECT_EQ(Text::FromNumber(100000.0f), "100000");
}

TEST(Text, SplitsReplacesAndTrims)
{
    EXPECT_EQ(Text::Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    // The search goes on behind the inserted text. Searching it again would never end.
    EXPECT_EQ(Text::Replace("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(Text::Trim(" \t a b\r\n"), "a b");
}

TEST(Text, FindsTheNearestName)
{
    EXPECT_EQ(Text::Nearest("widht", {"height", "width", "weight"}), "width");
    // Neither name is close enough to "colour" to be offered.
    EXPECT_EQ(Text::Nearest("colour", {"height", "width"}), "");
}
