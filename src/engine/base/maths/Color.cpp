/*
 * Converts colours to and from hex text; channels outside 0 to 1 are clamped on the way out.
 */
#include "engine/base/maths/Color.h"

#include "engine/base/maths/Rounding.h"
#include "engine/base/maths/Vectors.h"
#include "engine/base/text/Text.h"

#include <charconv>

std::optional<Color> ParseColor(std::string_view text)
{
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return std::nullopt;
    uint32_t digits = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data() + 1, end, digits, 16);
    // Digits must reach the end, so "#12G456" is refused.
    if (error != std::errc() || stop != end)
        return std::nullopt;
    // With 9 characters the lowest byte is alpha: "#FF000080" gives red with alpha 128/255.
    return text.size() == 7 ? FromHex(digits) : FromHex(digits >> 8, float(digits & 255) / 255);
}

std::string ToText(Color color)
{
    std::string bytes;
    for (const float part : {color.r, color.g, color.b, color.a})
        bytes += static_cast<char>(WrapByte(TruncToInt32(RoundAway(Clamp01(part) * 255))));
    // Alpha was added last; a full one is left out, which ParseColor reads back as 1.
    if (bytes.back() == '\xFF')
        bytes.pop_back();
    return "#" + Text::Upper(Text::Hex(bytes));
}
