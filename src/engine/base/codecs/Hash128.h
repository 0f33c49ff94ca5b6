#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// A 128-bit hash that is the same on every run and machine: names cache files and bundle versions.
struct Hash128
{
    std::array<uint8_t, 16> bytes{};

    static Hash128 Of(std::string_view content);
    // From 32 hex digits; all zero for other texts.
    static Hash128 FromText(std::string_view text);
    // 32 lower-case hex digits.
    std::string ToText() const;

    friend bool operator==(const Hash128&, const Hash128&) = default;
    friend auto operator<=>(const Hash128&, const Hash128&) = default;
};
