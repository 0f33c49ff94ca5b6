/*
 * Compares digests with known MD5 values and reads hashes back from their hex text.
 */
#include "engine/base/codecs/Hash128.h"

#include <gtest/gtest.h>

// The vectors of RFC 1321.
TEST(Hash128, IsMd5)
{
    EXPECT_EQ(Hash128::Of("").ToText(), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Hash128::Of("message digest").ToText(), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(Hash128::Of("12345678901234567890123456789012345678901234567890123456789012345678901234567890")
                  .ToText(),
              "57edf4a22be3c955ac49da2e2107b67a");
}

TEST(Hash128, ReadsItsText)
{
    const Hash128 hash = Hash128::Of("a");
    EXPECT_EQ(Hash128::FromText(hash.ToText()), hash);
    // Nothing, 8 digits, a g among 32, and 33 digits: each gives the default hash instead of an
    // error.
    for (const char* text :
         {"", "0cc175b9", "0cc175b9c0f1b6a831c399e26977266g", "0cc175b9c0f1b6a831c399e2697726610"})
        EXPECT_EQ(Hash128::FromText(text), Hash128()) << text;
}
