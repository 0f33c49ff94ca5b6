/*
 * Checks small helpers for texts: strict reading of numbers, lists, paths through a node, digests,
 * sizes and random texts.
 */
#include "framework/core/texts/StringTools.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(StringTools, ReadsNumbersAndRefusesTheRest)
{
    EXPECT_EQ(StringTools::ToInt(" -12 "), -12);
    EXPECT_EQ(StringTools::ToFloat("0.5"), 0.5f);
    EXPECT_EQ(StringTools::ToDouble("+1.25"), 1.25);
    // The last one is one above the largest 32-bit number; it must throw and not wrap around.
    for (const char* text : {"", "abc", "1.5", "2147483648"})
        EXPECT_THROW(StringTools::ToInt(text), DataError) << text;
    EXPECT_THROW(StringTools::ToDouble("1,5"), DataError);
}

TEST(StringTools, MakesLists)
{
    const Value values[] = {1, nullptr, "a", 0.5f};
    // The null is left out, so four values give three texts.
    EXPECT_EQ(StringTools::ToArray(values).Write(), R"(["1","a","0.5"])");
    EXPECT_THAT(StringTools::StringToList("a**b"), testing::ElementsAre("a", "", "b"));
}

TEST(StringTools, FollowsKeys)
{
    const Json node = Json::ParseOrMissing(R"({"a": {"b": [10, 20, 30]}})");
    const auto get = [&](std::vector<std::string> keys) { return StringTools::GetNode(node, keys); };
    EXPECT_EQ(get({"a", "b", "[1]"}).ToInt(), 20);
    EXPECT_TRUE(get({"a", "b", "[7]"}).IsMissing());
    EXPECT_TRUE(get({}).IsSameNode(node));
}

TEST(StringTools, NamesCachedFilesByDecimalDigest)
{
    // The bytes of the digest are written in decimal without padding: 0x90, 0x01 and 0x50 begin it
    // as 144, 1 and 80.
    EXPECT_EQ(StringTools::Md5("abc"), "14418015260210791762141506312540225127114");
}

TEST(StringTools, WritesSizes)
{
    EXPECT_EQ(StringTools::GetSize(1536), "1.50MB");
    EXPECT_EQ(StringTools::GetSize(1024000), "1000.00MB");
    // Sizes are in kilobytes. Up to 1000 MB they stay in MB; this one is 1001 MB and is written as
    // 1001 / 1024 GB.
    EXPECT_EQ(StringTools::GetSize(1025024), "0.98GB");
}

TEST(StringTools, RandomTextsKeepTheirShape)
{
    EXPECT_THAT(StringTools::GenerateStr(40), testing::MatchesRegex("[0-9a-zA-Z]{40}"));
    EXPECT_THAT(StringTools::GenerateNum(40), testing::MatchesRegex("[0-9]{40}"));
    EXPECT_THAT(StringTools::GenerateRandom(8),
                testing::MatchesRegex("[0-9][a-zA-Z][!@#$%&*._][a-zA-Z][0-9][a-zA-Z][0-9][a-zA-Z]"));
    EXPECT_EQ(StringTools::GenerateRandom(5), "");
    const std::string elements[] = {"ab"};
    // The length counts elements, not characters.
    EXPECT_EQ(StringTools::GenerateStr(elements, 2), "abab");
}
