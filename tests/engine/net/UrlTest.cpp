/*
 * Checks that a URL text is split into parts, refused when malformed, resolved against a base and
 * escaped. A missing port comes from the scheme and a missing path becomes "/".
 */
#include "engine/net/Url.h"

#include <gtest/gtest.h>

TEST(Url, SplitsATextIntoItsParts)
{
    // The scheme goes to lower case, the host keeps its case, and the fragment is left out of the
    // target.
    const Url url = *Url::Parse("WSS://Example.org/a/b?c=d&e#f");
    EXPECT_EQ(url.scheme, "wss");
    EXPECT_EQ(url.host, "Example.org");
    EXPECT_EQ(url.port, 443);
    EXPECT_EQ(url.authority, "Example.org");
    EXPECT_EQ(url.target, "/a/b?c=d&e");

    const Url other = *Url::Parse("http://[::1]:8080");
    EXPECT_EQ(other.host, "::1");
    EXPECT_EQ(other.port, 8080);
    EXPECT_EQ(other.authority, "[::1]:8080");
    EXPECT_EQ(other.target, "/");
}

TEST(Url, RefusesWhatIsNone)
{
    for (const char* text :
         {"", "example.org", "http://", "http://a b/", "http://a:99999/", "http://a/\r\nX: y"})
        EXPECT_FALSE(Url::Parse(text)) << text;
}

TEST(Url, ResolvesReferences)
{
    const Url url = *Url::Parse("http://a.org:81/b/c?d");
    EXPECT_EQ(url.Resolve("/e")->text, "http://a.org:81/e");
    // A relative path replaces what follows the last slash: "e?f" against /b/c?d gives /b/e?f.
    EXPECT_EQ(url.Resolve("e?f")->text, "http://a.org:81/b/e?f");
    EXPECT_EQ(url.Resolve("https://g.org/")->text, "https://g.org/");
}

TEST(Url, EscapesValues)
{
    EXPECT_EQ(Url::Escape("a b&c=ü/~"), "a+b%26c%3D%C3%BC%2F~");
}
