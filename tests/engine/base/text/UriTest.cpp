/*
 * Splits addresses into their parts and escapes text for use in them. Parse returns no value for
 * ill-formed text.
 */
#include "engine/base/text/Uri.h"

#include <gtest/gtest.h>

TEST(Uri, TakesAddressesApart)
{
    const struct
    {
        const char* text;
        const char* scheme;
        const char* host;
        int port;
        const char* path;
        const char* query;
    } cases[] = {
        {"HTTP://Game.Example:8080/a/b?c=d?e#f", "http", "game.example", 8080, "/a/b", "c=d?e"},
        {"wss://game.example?x", "wss", "game.example", 443, "/", "x"},
        {"http://[::1]:81/", "http", "::1", 81, "/", ""},
        {"http://known.example@other.example/", "http", "other.example", 80, "/", ""},
        {"sixborders:open?map=3", "sixborders", "", 0, "open", "map=3"},
        {"file:///tmp/a", "file", "", 0, "/tmp/a", ""},
    };
    // Scheme and host come out in lower case, and the fragment is dropped. A missing port follows
    // the scheme, 443 for wss and 80 for http. The host is what stands behind the @, and without
    // // there is no host at all.
    for (const auto& [text, scheme, host, port, path, query] : cases)
    {
        const auto uri = Uri::Parse(text);
        ASSERT_TRUE(uri) << text;
        // The first field keeps the address exactly as it was given.
        EXPECT_EQ(*uri, (Uri{text, scheme, host, uint16_t(port), path, query})) << text;
    }
}

TEST(Uri, IllFormedTextIsAnAnswer)
{
    for (const char* text : {"", "game.example", "http:", "http://", "http://:80/", "http:///a", "://a",
                             "1a://b", "http://a:70000/", "http://a:8x/", "http://[::1", "http://[::1]8/",
                             "http://a b/", "http://a/\r\nHost: b"})
        EXPECT_FALSE(Uri::Parse(text)) << text;
}

TEST(Uri, EscapesAndBack)
{
    const std::string text = "a b+c/六&=%?~\n";
    // Escaping works on bytes, so 六 takes three escapes.
    EXPECT_EQ(Uri::Escape(text), "a%20b%2Bc%2F%E5%85%AD%26%3D%25%3F~%0A");
    EXPECT_EQ(Uri::Unescape(Uri::Escape(text)), text);
    // Incomplete or wrong escapes stay as they are, and so does the plus sign.
    EXPECT_EQ(Uri::Unescape("100%+%4g%e5%85%ad%4"), "100%+%4g六%4");
    // Only the form variant turns + into a space, and it must do so before %2B becomes a plus.
    EXPECT_EQ(Uri::UnescapeForm("a+b%2B"), "a b+");
}
