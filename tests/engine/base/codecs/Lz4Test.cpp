/*
 * Checks raw LZ4 blocks against the stock tool in both directions, then the rule that the caller
 * states the unpacked size exactly. Since the tool wants frames, the test cuts a block out of one
 * and builds another by hand.
 */
#include "engine/base/codecs/Lz4.h"

#include "tests/support/Fuzz.h"
#include "tests/support/Tool.h"

#include <gtest/gtest.h>

namespace {

const std::string text = "some text, some text, some text, and some more text";

// The tool only knows files with a frame: 7 bytes of head, the size of the block, the block, an end mark.
constexpr const char* packCommand = "lz4 -c --no-frame-crc";
constexpr size_t frameHead = 7, blockSize = 4, endMark = 4;

}

TEST(Lz4, ExchangesBlocksWithTheStockTool)
{
    const std::string frame = RunTool(packCommand, text);
    const size_t start = frameHead + blockSize;
    EXPECT_EQ(*Lz4::Unpack(frame.substr(start, frame.size() - start - endMark), text.size()), text);

    const std::string block = Lz4::Pack(text);
    ASSERT_LT(block.size(), text.size());
    // The block size is little-endian in four bytes; the block is shorter than the 51 characters
    // of text, so one byte and three zeros hold it.
    const std::string own = frame.substr(0, frameHead) + char(block.size()) + std::string(3, '\0') + block +
                            std::string(endMark, '\0');
    EXPECT_EQ(RunTool("lz4 -dc", own), text);
}

TEST(Lz4, GivesTheStatedSizeOrAnError)
{
    const std::string block = Lz4::Pack(text);
    // The huge sizes have to fail as well, although the block is intact.
    for (const size_t size : {size_t(0), text.size() - 1, text.size() + 1, size_t(1) << 30, SIZE_MAX})
        EXPECT_FALSE(Lz4::Unpack(block, size)) << size;
    EXPECT_EQ(*Lz4::Unpack(Lz4::Pack(""), 0), "");
    const std::string zeros(1'000'000, '\0');
    EXPECT_EQ(*Lz4::Unpack(Lz4::Pack(zeros), zeros.size()), zeros);
}

TEST(Lz4, SurvivesDamage)
{
    Fuzz(Lz4::Pack(text), 50'000, [](const std::string& bytes) {
        if (const auto out = Lz4::Unpack(bytes, text.size()))
            ASSERT_EQ(out->size(), text.size());
    });
}
