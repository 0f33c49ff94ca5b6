/*
 * Reads archives made by the zip tool and checks entries, names, size limits and damage.
 */
#include "engine/base/codecs/Zip.h"

#include "tests/support/Fuzz.h"
#include "tests/support/Tool.h"

#include <gtest/gtest.h>

namespace {

// The tool takes the two named files first; walking through tables then adds just the folder
// itself, as its file is already in. That makes three entries.
const std::string& Sample()
{
    static const std::string archive =
        RunTool("cd $(mktemp -d) && mkdir tables && cat > tables/unit.bytes && echo hi > a.txt && "
                "zip -qr - tables/unit.bytes a.txt tables && rm -r $PWD",
                std::string(100'000, 'u'));
    return archive;
}

// An archive with one entry; its name, 4 bytes long, stands in it twice.
std::string WithName(std::string_view name)
{
    static const std::string original =
        RunTool("cd $(mktemp -d) && mkdir aa && cat > aa/b && zip -qr - aa/b && rm -r $PWD", "text");
    std::string archive = original;
    // The new name must have 4 bytes too, or the offsets in the archive no longer hold. Searching
    // on from place + 1 ends the loop even when the name is "aa/b" itself.
    for (size_t place = archive.find("aa/b"); place != archive.npos; place = archive.find("aa/b", place + 1))
        archive.replace(place, 4, name);
    return archive;
}

}

TEST(Zip, ReadsEveryEntryInTheOrderOfTheArchive)
{
    const auto entries = Zip::Read(Sample());
    ASSERT_TRUE(entries) << entries.ErrorText();
    ASSERT_EQ(entries->size(), 3u);
    EXPECT_EQ((*entries)[0].name, "tables/unit.bytes");
    EXPECT_EQ((*entries)[0].bytes, std::string(100'000, 'u'));
    EXPECT_EQ((*entries)[1].bytes, "hi\n");
    EXPECT_EQ((*entries)[2].name, "tables/");
}

TEST(Zip, RefusesUnsafeNamesAndTooMuch)
{
    // An ordinary name shows that the swap itself breaks nothing.
    EXPECT_EQ(Zip::Read(WithName("cc/d"))->front().name, "cc/d");
    for (const char* name : {"../b", "/a/b", "a/..", "C:/b"})
        EXPECT_FALSE(Zip::Read(WithName(name))) << name;
    // The limits are for one entry and for all together: 100,000 and 3 bytes make 100,003, so one
    // less in either is refused.
    EXPECT_TRUE(Zip::Read(Sample(), {100'000, 100'003}));
    EXPECT_FALSE(Zip::Read(Sample(), {99'999, 1'000'000}));
    EXPECT_FALSE(Zip::Read(Sample(), {100'000, 100'002}));
    EXPECT_FALSE(Zip::Read(""));
    EXPECT_FALSE(Zip::Read("no archive at all"));
}

TEST(Zip, SurvivesDamage)
{
    Fuzz(WithName("aa/b"), 20'000, [](const std::string& bytes) {
        if (const auto entries = Zip::Read(bytes, {1000, 1000}))
            for (const Zip::Entry& entry : *entries)
                ASSERT_LE(entry.bytes.size(), 1000u);
    });
}
