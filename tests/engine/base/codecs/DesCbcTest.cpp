/*
 * Encrypts and decrypts in CBC mode, checking one known result, the way back for many lengths, and
 * bad arguments.
 */
#include "engine/base/codecs/DesCbc.h"

#include "engine/base/text/Text.h"

#include <gtest/gtest.h>

namespace {

const std::string key("\x01\x23\x45\x67\x89\xab\xcd\xef", 8);
const std::string start("\x12\x34\x56\x78\x90\xab\xcd\xef", 8);

}

TEST(DesCbc, GivesThePublishedVector)
{
    // The example of FIPS 81, and behind it the block of padding.
    const auto coded = DesCbc::Encrypt(key, start, "Now is the time for all ");
    EXPECT_EQ(Text::Hex(*coded), "e5c7cdde872bf27c43e934008c389c0f683788499a7c05f662c16a27e4fcf277");
}

TEST(DesCbc, ReadsBackTextsOfAnyLength)
{
    // Lengths 0 to 19 pass the block borders at 8 and 16, where the padding grows to a whole
    // block.
    for (size_t size = 0; size < 20; size++)
    {
        const std::string text(size, 'x');
        EXPECT_EQ(*DesCbc::Decrypt(key, start, *DesCbc::Encrypt(key, start, text)), text);
    }
}

TEST(DesCbc, AnswersErrors)
{
    const std::string coded = *DesCbc::Encrypt(key, start, "text");
    EXPECT_FALSE(DesCbc::Encrypt("short", start, "text"));
    EXPECT_FALSE(DesCbc::Encrypt(key, "", "text"));
    EXPECT_FALSE(DesCbc::Decrypt(key, start, ""));
    // Of the 8 bytes 7 are left, no whole block.
    EXPECT_FALSE(DesCbc::Decrypt(key, start, coded.substr(1)));
    // A wrong key shows by the padding, which doesn't come out right here.
    EXPECT_FALSE(DesCbc::Decrypt("01234567", start, coded));
}
