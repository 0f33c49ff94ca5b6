#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Stored as it was authored, which may be above 1; clamped only when it is drawn.
struct Color
{
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    friend constexpr bool operator==(Color, Color) = default;
};

constexpr Color FromHex(uint32_t rrggbb, float alpha = 1)
{
    return {float(rrggbb >> 16 & 255) / 255, float(rrggbb >> 8 & 255) / 255, float(rrggbb & 255) / 255,
            alpha};
}

// "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> ParseColor(std::string_view text);
std::string ToText(Color color);
