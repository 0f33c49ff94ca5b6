#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>

// Dates as text. A pattern holds yyyy, MM, dd, HH, mm and ss; all else stands for itself. The seconds count
// from 1970 in UTC; for local dates add Clock::LocalOffset before writing and take it off after reading.
namespace DatePattern {

inline constexpr std::string_view full = "yyyy-MM-dd HH:mm:ss";

// The years 0001 to 9999; what lies outside is written as their first or last second.
std::string Write(int64_t seconds, std::string_view pattern = full);
// Parts that the pattern lacks are those of 1970-01-01 00:00:00.
Result<int64_t> Read(std::string_view text, std::string_view pattern = full);

}
