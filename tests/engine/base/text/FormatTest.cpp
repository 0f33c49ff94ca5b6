/*
 * Fills numbered placeholders in templates with plain values, enums, vectors, Json and Value. A
 * placeholder that cannot be filled stays in the text as it was, so a bad template shows itself
 * and raises no error.
 */
#include "engine/base/text/Format.h"

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

enum class Mood
{
    Calm = 2,
    Angry = 3
};
// The argument only selects the list by its type. Angry is left out on purpose of the check below,
// which expects its number 3, and the static array keeps the returned span valid.
std::span<const EnumName> NamesOf(Mood)
{
    static constexpr EnumName names[] = {{2, "Calm"}};
    return names;
}

}

// d2 pads to two digits but does not cut 123. As a float, 1.005 lies slightly below that value, so
// F gives 1.00, and a result that rounds to zero loses its minus sign. Doubled braces are no
// escape: the inner {0} is filled. Braces that come from an argument are not filled again.
TEST(Format, FillsTemplates)
{
    const struct
    {
        std::string filled;
        std::string expected;
    } cases[] = {
        {Format("{1} {0} {1}", "a", "b"), "b a b"},
        {Format("{0:d2}:{1:d2}:{2:d2}", 7, 123, -4), "07:123:-04"},
        {Format("{0:F} {1:F} {2:F}", 1.005f, 3, -0.001), "1.00 3.00 0.00"},
        {Format("{0:N} {1:N} {2:N}", -999, 1000, -1234567), "-999 1,000 -1,234,567"},
        {Format("{0:0} {1:0} {2:0} {3:0}", 2.5, -2.5, 0.4, -0.4), "3 -3 0 0"},
        {Format("{0}|{1}|{2}|{3}", true, nullptr, 0.1f, 0.1), "True||0.1|0.1"},
        {Format("{0} {1} {2}", 1e6, 16777216.0f, 1e-7), "1000000 16777216 1e-07"},
        {Format("{0} {1}", std::numeric_limits<uint64_t>::max(), int8_t(-5)), "18446744073709551615 -5"},
        {Format("{0} {1}", Mood::Calm, Mood::Angry), "Calm 3"},
        {Format("{0} {1}", Vec2i{1, -2}, Vec3f{0.5f, 1, 2}), "(1, -2) (0.5, 1, 2)"},
        // What does not fit stays as text.
        {Format("{1} {x} {} {0:q} {0", 5), "{1} {x} {} {0:q} {0"},
        {Format("{{0}} } {99999999999999999999}", 5), "{5} } {99999999999999999999}"},
        {Format("{0:F}", "no number"), "{0:F}"},
        {Format("{0}", "{0}"), "{0}"},
    };
    for (const auto& [filled, expected] : cases)
        EXPECT_EQ(filled, expected);
}

TEST(Format, DocumentsKeepTheirTokens)
{
    const Json profile = Json::Object({{"name", "Ann"}, {"token", "secret"}, {"wins", 7}});
    const std::string text = Format("{0}", profile);
    EXPECT_NE(text.find("Ann"), text.npos);
    // A document written through Format must not reveal its token.
    EXPECT_EQ(text.find("secret"), text.npos);
    // profile has no member "none", and a missing value writes nothing.
    EXPECT_EQ(Format("{0} {1:d2} {2:F} {3}|", profile["name"], profile["wins"], Json(0.5), profile["none"]),
              "Ann 07 0.50 |");

    // A Value takes the same format letters as the plain type it holds.
    const Value row = ValueArray{5, "Ann"};
    EXPECT_EQ(Format("{0} {1:d2} {2:F} {3} {4}|", row.At(1), row.At(0), Value(2), Value(true), Value()),
              "Ann 05 2.00 True |");
    EXPECT_EQ(Format("{0} {1}", Value(0.1f), Value(Vec2i{1, 2})), "0.1 (1, 2)");
}
