/*
 * Basic work on strings: changing ASCII case, trimming, splitting, replacing, reading and writing
 * numbers, and finding similar names. The public functions for numbers are thin covers over two
 * templates, Parsed and ShortestText, which hold the rules for all number types. Nothing here
 * keeps state or depends on the locale.
 */
#include "engine/base/text/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numeric>

namespace {

// Bytes outside A to Z pass unchanged, so the bytes of longer UTF-8 characters stay whole.
constexpr char LowerCase(char c)
{
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

constexpr char UpperCase(char c)
{
    return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c;
}

constexpr bool IsSpace(char c)
{
    return c == ' ' || (c >= '\t' && c <= '\r');
}

template <class T>
Result<T> Parsed(std::string_view text, std::string_view wanted)
{
    // Cut off because from_chars takes a minus but no plus.
    const std::string_view digits = text.substr(text.starts_with('+'));
    // Refuses a second sign, and the "inf" and "nan" that from_chars would take.
    const std::string_view unsignedPart = text.substr(text.starts_with('+') || text.starts_with('-'));
    const bool startsWell = unsignedPart.substr(0, 1).find_first_of("0123456789.") == 0;
    T value{};
    const char* end = digits.data() + digits.size();
    const auto [stop, error] = std::from_chars(digits.data(), end, value);
    if (startsWell && error == std::errc() && stop == end)
        return value;
    // Only a text that is a number to its end counts as out of range; with other characters behind
    // the digits it gets the wanted wording.
    const bool isOutOfRange = startsWell && error == std::errc::result_out_of_range && stop == end;
    return Error{"\"" + std::string(text) + "\" is " + (isOutOfRange ? "out of range" : std::string(wanted))};
}

template <class T>
std::string ShortestText(T value)
{
    // Covers negative zero, and keeps zero from the scientific form below, which would give
    // "0e+00".
    if (value == 0)
        return "0";
    // Plain digits as long as people read them with ease.
    const T size = std::abs(value);
    // So 0.00001 keeps plain digits, while 1e15 is written as "1e+15".
    const bool isPlain = size >= T(1e-5) && size < T(1e15);
    char buffer[32];
    char* end = std::to_chars(buffer, std::end(buffer), value,
                              isPlain ? std::chars_format::fixed : std::chars_format::scientific)
                    .ptr;
    return {buffer, end};
}

}

namespace Text {

std::string Lower(std::string_view text)
{
    std::string result(text);
    std::ranges::transform(result, result.begin(), LowerCase);
    return result;
}

std::string Upper(std::string_view text)
{
    std::string result(text);
    std::ranges::transform(result, result.begin(), UpperCase);
    return result;
}

std::string_view Trim(std::string_view text)
{
    while (!text.empty() && IsSpace(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && IsSpace(text.back()))
        text.remove_suffix(1);
    return text;
}

std::vector<std::string> Split(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    for (size_t start = 0;;)
    {
        const size_t end = text.find(separator, start);
        // Empty parts are kept: "a,,b" gives three and an empty text gives one. At the last part
        // end is npos, and substr cuts the excessive length down to what is left.
        parts.emplace_back(text.substr(start, end - start));
        if (end == text.npos)
            return parts;
        start = end + 1;
    }
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with)
{
    // An empty text is found at every start, so the loop below would not end.
    if (what.empty())
        return std::string(text);
    std::string result;
    // The search goes on behind each find and doesn't look into what was put in, so the new text
    // may contain the old.
    for (size_t found; (found = text.find(what)) != text.npos; text.remove_prefix(found + what.size()))
        result.append(text.substr(0, found)).append(with);
    return result.append(text);
}

bool EqualIgnoringCase(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, LowerCase, LowerCase);
}

Result<int64_t> ParseInt(std::string_view text)
{
    return Parsed<int64_t>(text, "no whole number");
}

Result<double> ParseNumber(std::string_view text)
{
    return Parsed<double>(text, "no number");
}

std::string FromNumber(float value)
{
    return ShortestText(value);
}

std::string FromNumber(double value)
{
    return ShortestText(value);
}

std::string Hex(std::string_view bytes)
{
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    // Unsigned, or bytes from 0x80 could give negative indices.
    for (const unsigned char byte : bytes)
    {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string_view Nearest(std::string_view name, const std::vector<std::string_view>& known)
{
    const std::string wanted = Lower(name);
    // One more than the changes allowed, which are a third of the length rounded up: a name of
    // four letters allows two. The strict comparison below lets the first of equally near names
    // win.
    size_t fewest = (name.size() + 2) / 3 + 1;
    std::string_view nearest;
    for (const std::string_view candidate : known)
    {
        // Changes from the first letters of one name to those of the other, row by row.
        std::vector<size_t> changes(wanted.size() + 1);
        std::iota(changes.begin(), changes.end(), size_t(0));
        for (const char c : Lower(candidate))
        {
            // The first column counts the candidate's letters so far; its old value is the
            // diagonal for the next cell.
            size_t diagonal = changes[0]++;
            for (size_t i = 1; i < changes.size(); ++i)
            {
                // One row serves for two: changes[i] is still from the previous letter, changes[i
                // - 1] already from this one, and diagonal keeps the value that was overwritten.
                const size_t replaced = diagonal + (wanted[i - 1] != c);
                diagonal = changes[i];
                changes[i] = std::min({replaced, changes[i] + 1, changes[i - 1] + 1});
            }
        }
        if (changes.back() < fewest)
        {
            fewest = changes.back();
            nearest = candidate;
        }
    }
    return nearest;
}

}
