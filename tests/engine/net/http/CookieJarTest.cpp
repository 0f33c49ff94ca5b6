/*
 * Fills one cookie jar and checks, address by address, which cookies the header carries and in
 * which order.
 */
#include "engine/net/http/CookieJar.h"

#include "engine/base/text/Uri.h"

#include <gtest/gtest.h>

TEST(CookieJar, GivesEachRequestItsOwnCookies)
{
    CookieJar jar;
    jar.Set({.name = "a", .value = "old", .domain = "a.org"});
    // The domain differs from the line above in case only, so this replaces the old value.
    jar.Set({.name = "a", .value = "1", .domain = "A.org"});
    jar.Set({.name = "deep", .value = "2", .path = "/maps", .domain = "a.org"});
    jar.Set({.name = "wide", .value = "3", .domain = ".a.org"});
    jar.Set({.name = "all", .value = "4"});

    const std::pair<const char*, const char*> cases[] = {
        {"http://a.org/", "a=1; wide=3; all=4"},
        {"http://a.org:81/maps/x?y", "deep=2; a=1; wide=3; all=4"},
        {"http://a.org/mapsy", "a=1; wide=3; all=4"},
        {"http://www.a.org/maps", "wide=3; all=4"},
        {"http://ba.org/", "all=4"},
    };
    for (const auto& [address, header] : cases)
        EXPECT_EQ(jar.HeaderFor(*Uri::Parse(address)), header) << address;
}
