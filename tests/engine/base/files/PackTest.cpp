/*
 * Writes packs, opens them from a file and from memory, and finds entries by name and kind. A cut
 * pack must be refused when it is opened; a damaged one may open, but its index must still hold.
 */
#include "engine/base/files/Pack.h"

#include "engine/base/files/Files.h"
#include "tests/support/Fuzz.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

// One name with two kinds, a zero byte within the content, and an empty entry.
std::string Sample()
{
    return Pack::Write({{"ui/icon", AssetKind::Texture, "pixels"},
                        {"ui/icon", AssetKind::Sprite, "frame"},
                        {"data/unit", AssetKind::Text, std::string("\0\xff", 2)},
                        {"empty", AssetKind::Text, ""}});
}

}

TEST(Pack, FindsByNameAndKind)
{
    const TestFolder folder;
    ASSERT_TRUE(Files::Write(folder / "sample.pack", Sample()));
    for (const auto& pack : {*Pack::Open(folder / "sample.pack"), *Pack::FromBytes(Sample(), "memory")})
    {
        EXPECT_EQ(pack->Find("ui/icon", AssetKind::Texture), "pixels");
        EXPECT_EQ(pack->Find("ui/icon", AssetKind::Sprite), "frame");
        EXPECT_EQ(pack->Find("data/unit", AssetKind::Text), std::string_view("\0\xff", 2));
        EXPECT_EQ(pack->Find("empty", AssetKind::Text), "");
        // A missing entry is nullopt, an empty one is "", and a folder such as ui is no entry.
        EXPECT_EQ(pack->Find("ui/icon", AssetKind::Mesh), std::nullopt);
        EXPECT_EQ(pack->Find("ui", AssetKind::Texture), std::nullopt);
        // Given third, yet first here: the items are sorted by name.
        EXPECT_EQ(pack->Items().front().name, "data/unit");
    }
    // Find could reach just one of two entries with equal name and kind, so writing them throws.
    EXPECT_THROW(Pack::Write({{"a", AssetKind::Text, "1"}, {"a", AssetKind::Text, "2"}}), std::logic_error);
}

TEST(Pack, RefusesWhatIsCutOrChangedInItsIndex)
{
    const std::string whole = Sample();
    for (size_t size = 0; size < whole.size(); size++)
        ASSERT_FALSE(Pack::FromBytes(whole.substr(0, size), "cut")) << size;
    EXPECT_EQ(Pack::FromBytes(whole + "x", "long").ErrorText(), "long: has bytes behind its last entry");

    const TestFolder folder;
    ASSERT_TRUE(Files::Write(folder / "empty", ""));
    EXPECT_FALSE(Pack::Open(folder / "empty"));
    EXPECT_FALSE(Pack::Open(folder / "none"));
    EXPECT_FALSE(Pack::Open(folder.Path()));
}

TEST(Pack, SurvivesDamage)
{
    Fuzz(Sample(), 20'000, [](const std::string& bytes) {
        // Each item must be found under its own name and kind, also when damage has changed these.
        if (const auto pack = Pack::FromBytes(bytes, "damaged"))
            for (const Pack::Item& item : (*pack)->Items())
                ASSERT_EQ((*pack)->Find(item.name, item.kind), item.bytes);
    });
}
