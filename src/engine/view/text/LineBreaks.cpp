/*
 * Decides from two neighbouring characters whether a line may be broken between them. The tests
 * run from the strongest rule to the weakest, and the first that applies decides.
 */
#include "engine/view/text/LineBreaks.h"

#include <string_view>

namespace {

constexpr std::u32string_view neverFirst =
    U"!%),.:;?]}\u00A2\u00B0\u00B7\u2014\u2019\u201D\u2026\u2030\u2103"
    U"\u3001\u3002\u3005\u3009\u300B\u300D\u300F\u3011\u3015\u3017"
    U"\uFF01\uFF05\uFF09\uFF0C\uFF0E\uFF1A\uFF1B\uFF1F\uFF3D\uFF5D\uFF5E";
constexpr std::u32string_view neverLast =
    U"#$([{\u00A3\u00A5\u2018\u201C\u3008\u300A\u300C\u300E\u3010\u3014\u3016"
    U"\uFF04\uFF08\uFF3B\uFF5B\uFFE5";

bool IsIdeograph(char32_t point)
{
    return (point >= 0x2E80 && point <= 0xA4CF) || (point >= 0xAC00 && point <= 0xD7AF) ||
           (point >= 0xF900 && point <= 0xFAFF) || (point >= 0xFE30 && point <= 0xFE4F) ||
           (point >= 0xFF00 && point <= 0xFFEF) || (point >= 0x20000 && point <= 0x3FFFF);
}

}

bool MayBreakBetween(char32_t before, char32_t after)
{
    // Spaces stay on the line before, so a break comes after the last of several.
    if (after == U' ' || after == U'\n')
        return false;
    if (before == U' ' || before == U'\t')
        return true;
    // Must precede the test for ideographs, whose ranges include full-width punctuation such as
    // U+3002.
    if (neverFirst.find(after) != std::u32string_view::npos ||
        neverLast.find(before) != std::u32string_view::npos)
        return false;
    if (before == U'-')
        return after < U'0' || after > U'9'; // "-30" stays whole
    // One ideograph on either side is enough; two Latin letters stay together.
    return IsIdeograph(before) || IsIdeograph(after);
}
