/*
 * Holds colours to a text form of # with six or eight hex digits, read in either case and written
 * in capitals.
 */
#include "engine/base/maths/Color.h"

#include <gtest/gtest.h>

TEST(Color, TextAndBack)
{
    EXPECT_EQ(ParseColor("#FF8000"), FromHex(0xFF8000));
    EXPECT_EQ(ToText(*ParseColor("#ff800080")), "#FF800080");
    // 255 is written as FF, -1 as 00, and an alpha of 1 is left out.
    EXPECT_EQ(ToText({255, 0, -1, 1}), "#FF0000");
    for (const char* text : {"", "FF8000", "#FF80", "#GG8000", "#FF8000-1", "#-F8000"})
        EXPECT_FALSE(ParseColor(text)) << text;
}
