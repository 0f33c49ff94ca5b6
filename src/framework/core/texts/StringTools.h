#pragma once

#include "engine/base/json/Json.h"
#include "engine/base/values/Value.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Font;

namespace Qel::StringTools {

bool IsEmpty(std::string_view text);
// Whether there is a text at all: its characters are not looked at.
bool IsNum(std::string_view text);

// Throw DataError for what is no number.
int32_t ToInt(std::string_view text);
float ToFloat(std::string_view text);
double ToDouble(std::string_view text);

// The texts of all values but nil.
Json ToArray(std::span<const Value> values);
// The parts between "*".
std::vector<std::string> StringToList(std::string_view text);

// Follows members by name and items by "[n]"; missing when the way ends early.
Json GetNode(const Json& node, std::span<const std::string> keys);

// The digest's bytes as decimal numbers, one after the other: it names cached files.
std::string Md5(std::string_view text);
// "1.50MB" for 1536 kilobytes; above 1000 megabytes in "GB".
std::string GetSize(float kilobytes);

// The sum of the characters' own widths at a font size: on one line, without kerning.
float GetStringWidthByFont(const Font& font, std::string_view text, float size);

// Random characters: digits and letters, the given elements, or digits alone.
std::string GenerateStr(int32_t length);
std::string GenerateStr(std::span<const std::string> elements, int32_t length);
std::string GenerateNum(int32_t length);
// Digits and letters in turn with one symbol in the third place; empty below 6.
std::string GenerateRandom(int32_t length);

}
