#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Text is UTF-8 in std::string. Lengths and typing steps count code points; keys change case as ASCII only.
namespace Text {

std::string Lower(std::string_view text);
std::string Upper(std::string_view text);
// Removes ASCII white space from both ends.
std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

// Ill-formed bytes count as one code point each and read as U+FFFD.
size_t PointCount(std::string_view text);
std::u32string Points(std::string_view text);
std::string FromPoints(std::u32string_view points);
// The first code points of the text.
std::string_view Head(std::string_view text, size_t points);
bool IsWellFormed(std::string_view text);

// An optional sign, digits, "." as the only separator: the whole text must be the number.
Result<int64_t> ParseInt(std::string_view text);
Result<double> ParseNumber(std::string_view text);

// The shortest text that reads back as the same number, each at its own precision.
std::string FromNumber(float value);
std::string FromNumber(double value);

std::string Hex(std::string_view bytes);

// The known name with the fewest changes from the given one; empty when none is near.
std::string_view Nearest(std::string_view name, const std::vector<std::string_view>& known);

}
