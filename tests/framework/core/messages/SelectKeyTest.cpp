/*
 * Follows dotted paths through one parsed document and compares the text found; a step that leads
 * nowhere gives an empty text and no error.
 */
#include "framework/core/messages/SelectKey.h"

#include <gtest/gtest.h>

using Qel::SelectKey;

TEST(SelectKey, FollowsMembersAndPositions)
{
    const Json data =
        Json::ParseOrMissing(R"({"a": {"b": [10, 20, 30]}, "n": null, "rows": [{"name": "x"}]})");
    const struct
    {
        const char* path;
        const char* text;
    } cases[] = {
        {"a.b.[1]", "20"}, {"a.b.b[2]", "30"},     {"a.b.[7]", ""},           {"a.c", ""},
        {"n.b", ""},       {"rows.[0].name", "x"}, {"a.b.[99999999999]", ""}, {"a.[0].[0]", "10"},
    };
    for (const auto& [path, text] : cases)
        EXPECT_EQ(SelectKey(path).Get(data).ToText(), text) << path;
}

TEST(SelectKey, MinusOneMeansEmpty)
{
    SelectKey typed("a");
    // The type is changed after the key was built from "a", so IsEmpty has to look at the member
    // as it stands now.
    typed.type = "-1";
    EXPECT_TRUE(typed.IsEmpty());
    EXPECT_TRUE(SelectKey("-1").IsEmpty());
    EXPECT_TRUE(SelectKey().IsEmpty());
    EXPECT_FALSE(SelectKey("a").IsEmpty());
}
