/*
 * Packs and unpacks framed Snappy streams. Samples go both ways between this codec and a peer,
 * then through a reader in pieces, through a writer that flushes after each part, and finally as
 * handmade or damaged streams. The second argument of Unpack is the most bytes it may give.
 */
#include "engine/base/codecs/Snappy.h"

#include "engine/base/codecs/Base64.h"
#include "tests/support/CodecPeer.h"
#include "tests/support/Fuzz.h"

#include <gtest/gtest.h>

namespace {

// Compressible, then not, over several chunks.
std::string Sample()
{
    std::string bytes(100'000, 'a');
    std::mt19937 random(3);
    for (int i = 0; i < 100'000; i++)
        bytes += static_cast<char>(random());
    return bytes;
}

}

TEST(Snappy, AgreesWithASecondImplementation)
{
    const std::vector<std::string> samples = {"", "text", Sample()};
    std::vector<std::string> packed;
    for (const std::string& sample : samples)
        packed.push_back(SnappyWriter::Pack(sample));
    const auto theirs = CodecPeer::Ask("snappy-pack", samples);
    const auto readByThem = CodecPeer::Ask("snappy-unpack", packed);
    // Stops before the loop would index answers that never came.
    ASSERT_EQ(theirs.size() + readByThem.size(), 2 * samples.size());
    for (size_t i = 0; i < samples.size(); i++)
    {
        EXPECT_EQ(*SnappyReader::Unpack(theirs[i].bytes, samples[i].size()), samples[i]);
        EXPECT_TRUE(readByThem[i].accepted && readByThem[i].bytes == samples[i]) << i;
    }
}

TEST(Snappy, ReadsBackInPiecesOfAnySize)
{
    const std::string bytes = Sample();
    const std::string packed = SnappyWriter::Pack(bytes);
    // The random half can't shrink, so about 100,000 bytes remain, while the run of a nearly
    // vanishes.
    EXPECT_LT(packed.size(), 110'000u);
    for (const size_t step : {size_t(1), size_t(5'000), packed.size()})
    {
        SnappyReader reader(bytes.size());
        std::string out;
        for (size_t start = 0; start < packed.size(); start += step)
            ASSERT_TRUE(reader.Read(std::string_view(packed).substr(start, step), out));
        EXPECT_TRUE(reader.Finish());
        EXPECT_EQ(out, bytes);
    }
}

TEST(Snappy, WhatIsFlushedCanBeRead)
{
    SnappyWriter writer;
    SnappyReader reader(100);
    std::string packed, out;
    for (const char* part : {"first", "", "second"})
    {
        writer.Write(part, packed);
        // The reader must see the part at once, so Flush may leave nothing of it in the writer.
        writer.Flush(packed);
        ASSERT_TRUE(reader.Read(packed, out));
        packed.clear();
        EXPECT_TRUE(out.ends_with(part));
    }
    EXPECT_EQ(out, "firstsecond");
}

TEST(Snappy, SkipsAndRefusesAsTheFormatSays)
{
    const std::string packed = SnappyWriter::Pack("text");
    // The chunk that opens a stream is 10 bytes long.
    const std::string mark = packed.substr(0, 10);
    // Two chunks to skip: fe with 2 bytes of content and 80 with none.
    EXPECT_EQ(*SnappyReader::Unpack(mark + std::string("\xfe\x02\0\0ab\x80\0\0\0", 10) + packed, 4), "text");
    EXPECT_EQ(*SnappyReader::Unpack("", 4), "");

    std::string wrongSum = packed;
    // Behind the 10 bytes of the mark and a chunk head of 4, byte 14 is the first of the checksum.
    wrongSum[14] ^= 1;
    // No mark, a cut end, a wrong checksum, an unknown chunk 02 that may not be skipped, and a cut
    // chunk head.
    for (const std::string& broken : {packed.substr(10), packed.substr(0, packed.size() - 1), wrongSum,
                                      mark + std::string("\x02\0\0\0", 4), mark + "\xfe\x02"})
        EXPECT_FALSE(SnappyReader::Unpack(broken, 4)) << Base64::Encode(broken);
    EXPECT_FALSE(SnappyReader::Unpack(packed, 3));
}

TEST(Snappy, SurvivesDamage)
{
    Fuzz(SnappyWriter::Pack("some text, some text, some text and more") + SnappyWriter::Pack("a"), 50'000,
         [](const std::string& bytes) {
             if (const auto out = SnappyReader::Unpack(bytes, 1000))
                 ASSERT_LE(out->size(), 1000u);
         });
}
