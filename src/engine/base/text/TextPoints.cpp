/*
 * Converts between UTF-8 and code points, and counts, cuts and checks text by them. The functions
 * that read UTF-8 step through it with FirstPoint, which holds the rules for what is well formed.
 * It moves on by at least one byte even in broken text, so their loops end.
 */
#include "engine/base/text/Text.h"

namespace {

constexpr char32_t replacement = 0xFFFD;

struct Point
{
    char32_t code;
    size_t size;
    bool isWellFormed;
};

// The first point of a text that is not empty.
Point FirstPoint(std::string_view text)
{
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char lead = byte(0);
    if (lead < 0x80)
        return {lead, 1, true};
    constexpr Point illFormed = {replacement, 1, false};
    const size_t size = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    // Leads below 0xC2 are stray following bytes or could only begin overlong forms; those above
    // 0xF4 would pass 0x10FFFF.
    if (lead < 0xC2 || lead > 0xF4 || text.size() < size)
        return illFormed;
    // Keeps the payload bits of the lead: five, four or three for sizes 2, 3 and 4.
    char32_t code = lead & (0x7F >> size);
    for (size_t i = 1; i < size; ++i)
    {
        if ((byte(i) & 0xC0) != 0x80)
            return illFormed;
        code = code << 6 | (byte(i) & 0x3F);
    }
    // Refuses a point written with more bytes than it needs, such as E0 80 80 for zero.
    const char32_t smallest = size == 4 ? 0x10000 : size == 3 ? 0x800 : 0x80;
    if (code < smallest || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000))
        return illFormed;
    return {code, size, true};
}

}

namespace Text {

size_t PointCount(std::string_view text)
{
    size_t count = 0;
    for (; !text.empty(); ++count)
        text.remove_prefix(FirstPoint(text).size);
    return count;
}

std::u32string Points(std::string_view text)
{
    std::u32string points;
    while (!text.empty())
    {
        const Point point = FirstPoint(text);
        points += point.code;
        text.remove_prefix(point.size);
    }
    return points;
}

std::string FromPoints(std::u32string_view points)
{
    std::string text;
    for (char32_t point : points)
    {
        // Surrogates and values beyond Unicode have no UTF-8 form.
        if (point > 0x10FFFF || (point >= 0xD800 && point < 0xE000))
            point = replacement;
        const int following = point < 0x80 ? 0 : point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
        constexpr unsigned char leads[] = {0, 0xC0, 0xE0, 0xF0};
        // The lead takes the top bits and the loop adds six for each byte after it: U+20AC gives
        // E2 82 AC.
        text += static_cast<char>(leads[following] | point >> 6 * following);
        for (int i = following - 1; i >= 0; --i)
            text += static_cast<char>(0x80 | (point >> 6 * i & 0x3F));
    }
    return text;
}

std::string_view Head(std::string_view text, size_t points)
{
    size_t end = 0;
    for (; points > 0 && end < text.size(); --points)
        end += FirstPoint(text.substr(end)).size;
    // The end lies between points, so no character is split; the view still refers to the caller's
    // text.
    return text.substr(0, end);
}

bool IsWellFormed(std::string_view text)
{
    while (!text.empty())
    {
        const Point point = FirstPoint(text);
        if (!point.isWellFormed)
            return false;
        text.remove_prefix(point.size);
    }
    return true;
}

}
