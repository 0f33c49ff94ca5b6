/*
 * Cuts invisible characters off both ends of a typed text, working on code points so that no
 * multi-byte character is split; those between visible ones stay.
 */
#include "screens/TypedName.h"

#include "engine/base/text/Text.h"

#include <algorithm>

namespace {

// White space, and what is drawn as nothing.
bool IsBlank(char32_t point)
{
    constexpr std::pair<char32_t, char32_t> blanks[] = {
        {0, 0x20},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x115F, 0x1160}, {0x1680, 0x1680},
        {0x180B, 0x180E}, {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800},
        {0x3000, 0x3000}, {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}};
    return std::ranges::any_of(blanks,
                               [&](auto range) { return point >= range.first && point <= range.second; });
}

}

std::string TrimName(std::string_view typed)
{
    const std::u32string points = Text::Points(typed);
    const auto first = std::ranges::find_if_not(points, IsBlank);
    // The search from the back stops at first, so a text of blanks alone gives an empty range
    // instead of running past it.
    const auto last = std::find_if_not(points.rbegin(), std::make_reverse_iterator(first), IsBlank).base();
    return Text::FromPoints({first, last});
}
