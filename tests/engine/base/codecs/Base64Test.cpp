/*
 * Encodes and decodes in the standard and the URL alphabet, and gives both decoders texts they
 * have to refuse.
 */
#include "engine/base/codecs/Base64.h"

#include <gtest/gtest.h>

// The vectors of RFC 4648.
TEST(Base64, WritesAndReadsThePublishedVectors)
{
    const std::pair<const char*, const char*> cases[] = {{"", ""},
                                                         {"f", "Zg=="},
                                                         {"fo", "Zm8="},
                                                         {"foo", "Zm9v"},
                                                         {"foob", "Zm9vYg=="},
                                                         {"fooba", "Zm9vYmE="},
                                                         {"foobar", "Zm9vYmFy"}};
    for (const auto& [bytes, text] : cases)
    {
        EXPECT_EQ(Base64::Encode(bytes), text);
        EXPECT_EQ(*Base64::Decode(text), bytes);
        std::string bare = text;
        // The URL form has no padding: "Zg==" becomes "Zg", and an empty text stays empty since
        // npos + 1 is 0.
        bare.resize(bare.find_last_not_of('=') + 1);
        EXPECT_EQ(Base64::EncodeUrl(bytes), bare);
        EXPECT_EQ(*Base64::DecodeUrl(bare), bytes);
    }
    // Six-bit values 62, 63, 63, 62, the two whose signs differ between the alphabets.
    EXPECT_EQ(Base64::Encode("\xfb\xff\xfe"), "+//+");
    EXPECT_EQ(Base64::EncodeUrl("\xfb\xff\xfe"), "-__-");
}

TEST(Base64, IsStrict)
{
    // "Zh==" is refused for its spare bits: h is 33, or 100001, and its four low bits belong to no
    // byte.
    for (const char* text :
         {"Zg", "Zg=", "Zg===", "Z", "Zm8=Zg==", "Zm 8=", "Zm8=\n", "-__-", "Zh==", "Zg==x"})
        EXPECT_FALSE(Base64::Decode(text)) << text;
    for (const char* text : {"Zg==", "+//+", "Z", "Zg\n"})
        EXPECT_FALSE(Base64::DecodeUrl(text)) << text;
}
