/*
 * Fills numbered placeholders in a pattern with arguments that were turned into text beforehand.
 * FormatList copies the literal text and hands what stands between two braces to
 * AppendPlaceholder, which picks the argument and either adds its ready text or has Append shape
 * it. A false from either means that nothing was written to the output, so FormatList can keep the
 * placeholder as it stands.
 */
#include "engine/base/text/Format.h"

#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Text.h"

#include <charconv>

namespace {

void AppendFixed(double value, int decimals, std::string& out)
{
    char buffer[400]; // the largest double has 309 digits
    const char* end = std::to_chars(buffer, std::end(buffer), value, std::chars_format::fixed, decimals).ptr;
    std::string_view text(buffer, static_cast<size_t>(end - buffer));
    // A small negative number can round to zero: -0.001 with two decimals gives "-0.00", which
    // loses its sign here.
    if (text.starts_with('-') && text.find_first_not_of("-0.") == text.npos)
        text.remove_prefix(1);
    out += text;
}

// The number at the start of a placeholder, cut off the text.
bool TakeIndex(std::string_view& text, size_t& index)
{
    // Reading into an unsigned type refuses a minus sign; empty text and an index too large for
    // size_t fail as well.
    const auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), index);
    if (error != std::errc())
        return false;
    text.remove_prefix(static_cast<size_t>(stop - text.data()));
    return true;
}

// What stands between the braces: "0", or "0:d2".
bool AppendPlaceholder(std::string_view inside, std::span<const FormatArgument> arguments, std::string& out)
{
    size_t index = 0;
    if (!TakeIndex(inside, index) || index >= arguments.size())
        return false;
    if (inside.empty())
    {
        out += arguments[index].Text();
        return true;
    }
    return inside[0] == ':' && arguments[index].Append(inside.substr(1), out);
}

}

FormatArgument::FormatArgument(bool value) : text(value ? "True" : "False")
{
}

// The text is made from the float itself, so 0.1f shows as "0.1" and not with the extra digits it
// has as a double.
FormatArgument::FormatArgument(float value) : text(Text::FromNumber(value)), number(value), isNumber(true)
{
}

FormatArgument::FormatArgument(double value) : text(Text::FromNumber(value)), number(value), isNumber(true)
{
}

FormatArgument::FormatArgument(Vec2i value) : text(Format("({0}, {1})", value.x, value.y))
{
}

FormatArgument::FormatArgument(Vec3i value) : text(Format("({0}, {1}, {2})", value.x, value.y, value.z))
{
}

FormatArgument::FormatArgument(Vec2f value) : text(Format("({0}, {1})", value.x, value.y))
{
}

FormatArgument::FormatArgument(Vec3f value) : text(Format("({0}, {1}, {2})", value.x, value.y, value.z))
{
}

// The text stays exactly as given, even when it reads as a number; only the forms make use of the
// parsed value.
FormatArgument FormatArgument::FromText(const std::string& value)
{
    FormatArgument argument(value);
    if (const Result<double> number = ::Text::ParseNumber(value))
    {
        argument.number = *number;
        argument.isNumber = true;
        argument.isWhole = bool(::Text::ParseInt(value));
    }
    return argument;
}

void FormatArgument::SetInteger(int64_t value)
{
    text = std::to_string(value);
    isNumber = isWhole = true;
}

void FormatArgument::SetUnsigned(uint64_t value)
{
    text = std::to_string(value);
    isNumber = isWhole = true;
}

bool FormatArgument::Append(std::string_view form, std::string& out) const
{
    if (!isNumber)
        return false;
    if (form == "d2" && isWhole)
    {
        // The sign is set apart so that only digits count towards the width: -5 becomes "-05".
        const bool isNegative = text.starts_with('-');
        const std::string_view digits = std::string_view(text).substr(isNegative);
        out.append(isNegative ? "-" : "").append(digits.size() < 2 ? "0" : "").append(digits);
    }
    else if (form == "F" && isWhole)
        out.append(text).append(".00");
    else if (form == "F")
        AppendFixed(number, 2, out);
    else if (form == "N" && isWhole) // with thousands separators
    {
        // The sign is no digit to group, or -123 would become "-,123".
        const size_t firstDigit = out.size() + text.starts_with('-');
        out += text;
        // Works from the right, so an insertion doesn't move the places still to come: 1234567
        // becomes 1234,567 and then 1,234,567.
        for (size_t place = out.size(); place > firstDigit + 3; place -= 3)
            out.insert(place - 3, ",");
    }
    else if (form == "MB")
        AppendFixed(number / (1 << 20), 1, out);
    else if (form == "0" && isWhole)
        out += text;
    else if (form == "0")
        AppendFixed(RoundAway(number), 0, out);
    else
        return false;
    return true;
}

std::string FormatList(std::string_view pattern, std::span<const FormatArgument> arguments)
{
    std::string out;
    while (!pattern.empty())
    {
        const size_t open = pattern.find('{');
        // Without a brace this takes the whole rest. Values go straight to the output, so braces
        // inside them aren't filled in turn.
        out += pattern.substr(0, open);
        if (open == pattern.npos)
            break;
        pattern.remove_prefix(open);
        const size_t close = pattern.find('}');
        if (close != pattern.npos && AppendPlaceholder(pattern.substr(1, close - 1), arguments, out))
            pattern.remove_prefix(close + 1);
        else
        {
            // Only the brace is passed over, so a placeholder further on still counts: "{a {0}}"
            // with 5 gives "{a 5}".
            out += '{';
            pattern.remove_prefix(1);
        }
    }
    return out;
}
