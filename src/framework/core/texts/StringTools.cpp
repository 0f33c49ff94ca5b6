/*
 * Small helpers that parse numbers, reshape texts and Json, measure text and make random strings.
 * The parsing functions trim their input and throw DataError when it is no number. The random ones
 * draw each piece with Pick from a fixed set of characters or from a list the caller gives.
 */
#include "framework/core/texts/StringTools.h"

#include "engine/base/codecs/Md5.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/view/text/Font.h"
#include "framework/core/messages/NodePath.h"

namespace Qel::StringTools {

namespace {

constexpr std::string_view digits = "0123456789";
constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
constexpr std::string_view symbols = "!@#$%&*._";
constexpr std::string_view digitsAndLetters =
    "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

template <class List>
const auto& Pick(const List& list)
{
    // The list must not be empty, since one element is always taken.
    return list[size_t(Random::Range(0, int32_t(list.size())))];
}

std::string PickSome(std::string_view characters, int32_t length)
{
    std::string text;
    // A length of 0 or less gives an empty text.
    for (int32_t i = 0; i < length; i++)
        text += Pick(characters);
    return text;
}

}

bool IsEmpty(std::string_view text)
{
    return text.empty();
}

bool IsNum(std::string_view text)
{
    return !text.empty();
}

int32_t ToInt(std::string_view text)
{
    const Result<int64_t> number = Text::ParseInt(Text::Trim(text));
    // Parsed in 64 bits first, so that a number too large for 32 is noticed: 2147483648 changes
    // when narrowed and is refused.
    if (!number || *number != int32_t(*number))
        throw DataError(Format("\"{0}\" is no whole number of 32 bits", text));
    return int32_t(*number);
}

float ToFloat(std::string_view text)
{
    return float(ToDouble(text));
}

double ToDouble(std::string_view text)
{
    const Result<double> number = Text::ParseNumber(Text::Trim(text));
    if (!number)
        throw DataError(Format("\"{0}\" is no number", text));
    return *number;
}

Json ToArray(std::span<const Value> values)
{
    Json array = Json::Array();
    for (const Value& value : values)
        if (!value.IsNil())
            array.Append(FormatArgument(value).Text());
    return array;
}

std::vector<std::string> StringToList(std::string_view text)
{
    return Text::Split(text, '*');
}

Json GetNode(const Json& node, std::span<const std::string> keys)
{
    std::vector<NodeStep> path;
    for (const std::string& key : keys)
        path.push_back(NodeStep::From(key));
    // The keys are turned into steps one by one and followed from the outermost inwards.
    return FollowPath(node, path);
}

std::string Md5(std::string_view text)
{
    std::string digest;
    // Writes each byte as a decimal number without padding, not in the usual hexadecimal form: the
    // bytes 10 and 255 add "10255". The length of the result therefore varies. The leading :: is
    // needed because this function's own name hides the global one.
    for (const uint8_t byte : ::Md5(text))
        digest += std::to_string(byte);
    return digest;
}

std::string GetSize(float kilobytes)
{
    const float megabytes = kilobytes / 1024;
    // Gigabytes begin above 1000 megabytes, though the division is by 1024. 1024000 kilobytes are
    // exactly 1000 megabytes and still shown as MB.
    return megabytes > 1000 ? Format("{0:F}GB", megabytes / 1024) : Format("{0:F}MB", megabytes);
}

float GetStringWidthByFont(const Font& font, std::string_view text, float size)
{
    float width = 0;
    // Adds up the advance of each code point, not of each byte, so a character of several bytes
    // counts once.
    for (const char32_t point : Text::Points(text))
        width += font.Advance(point, size);
    return width;
}

std::string GenerateStr(int32_t length)
{
    return PickSome(digitsAndLetters, length);
}

std::string GenerateStr(std::span<const std::string> elements, int32_t length)
{
    std::string text;
    // The length counts elements, not characters. The test for an empty list keeps Pick from being
    // called on it.
    for (int32_t i = 0; i < length && !elements.empty(); i++)
        text += Pick(elements);
    return text;
}

std::string GenerateNum(int32_t length)
{
    return PickSome(digits, length);
}

std::string GenerateRandom(int32_t length)
{
    std::string text;
    // A length below 6 gives an empty text. Otherwise the third place is the one symbol, the
    // places with an odd index are letters and the rest digits, so a length of 6 could give
    // "4k#T7b".
    for (int32_t i = 0; i < length && length >= 6; i++)
        text += Pick(i == 2 ? symbols : i % 2 == 1 ? letters : digits);
    return text;
}

}
