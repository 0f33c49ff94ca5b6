/*
 * Unpacks what the gzip tool has packed, at once and byte by byte, and checks the size limit and
 * the refusal of damaged input.
 */
#include "engine/base/codecs/Gzip.h"

#include "tests/support/Fuzz.h"
#include "tests/support/Tool.h"

#include <gtest/gtest.h>

namespace {

std::string Text()
{
    std::string text;
    for (int i = 0; i < 20'000; i++)
        text += std::to_string(i * i) + " ";
    return text;
}

}

TEST(Gzip, ReadsWhatTheStockToolWrites)
{
    const std::string text = Text();
    const std::string packed = RunTool("gzip -c", text);
    EXPECT_EQ(*GzipReader::Unpack(packed, text.size()), text);
    // Two archives in a row are valid gzip and read as one text, so the limit has to cover both.
    EXPECT_EQ(*GzipReader::Unpack(packed + packed, 2 * text.size()), text + text);
    EXPECT_EQ(*GzipReader::Unpack(RunTool("gzip -c"), 0), "");

    GzipReader reader(text.size());
    std::string out;
    // Single bytes make the reader keep its state over every border, within the head and the
    // checksum too.
    for (const char byte : packed)
        ASSERT_TRUE(reader.Read({&byte, 1}, out));
    EXPECT_TRUE(reader.Finish());
    EXPECT_EQ(out, text);
}

TEST(Gzip, RefusesWhatIsTooLargeCutOrBroken)
{
    const std::string text = Text();
    std::string packed = RunTool("gzip -c", text);
    EXPECT_FALSE(GzipReader::Unpack(packed, text.size() - 1));
    EXPECT_FALSE(GzipReader::Unpack(packed.substr(0, packed.size() - 1), text.size()));
    EXPECT_FALSE(GzipReader::Unpack(packed + "x", text.size()));
    EXPECT_FALSE(GzipReader::Unpack("", 100));
    // The last 8 bytes are the checksum and the size; this flips a bit of the checksum alone.
    packed[packed.size() - 8] ^= 1;
    EXPECT_FALSE(GzipReader::Unpack(packed, text.size()));
}

TEST(Gzip, SurvivesDamage)
{
    Fuzz(RunTool("gzip -c", "some text, some text, and some more text"), 20'000,
         [](const std::string& bytes) {
             if (const auto out = GzipReader::Unpack(bytes, 1000))
                 ASSERT_LE(out->size(), 1000u);
         });
}
