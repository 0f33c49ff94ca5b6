/*
 * Reads the numbers and texts of a JSON document. Number checks the form by hand, then
 * std::from_chars converts it, and at moves only on success. String gives a view into the source
 * when it can and otherwise into buffer, which the next call clears, so callers must copy the text
 * first. Escape and FourDigits decode what follows a backslash.
 */
#include "engine/base/json/JsonParser.h"
#include "engine/base/text/Text.h"

#include <charconv>

bool JsonParser::Number(Json& out)
{
    const char* stop = at;
    const auto digits = [&] {
        const char* first = stop;
        while (stop != end && *stop >= '0' && *stop <= '9')
            stop++;
        return stop != first;
    };

    if (*stop == '-')
        stop++;
    const char* const whole = stop;
    if (!digits())
        return Fail("a value is expected");
    // 0 and 0.5 pass, 01 does not.
    if (*whole == '0' && stop - whole > 1)
        return Fail("a number starts with 0");
    bool isWhole = true;
    if (stop != end && *stop == '.')
    {
        stop++;
        isWhole = false;
        if (!digits())
            return Fail("digits are missing after the point");
    }
    if (stop != end && (*stop == 'e' || *stop == 'E'))
    {
        stop++;
        isWhole = false;
        if (stop != end && (*stop == '+' || *stop == '-'))
            stop++;
        if (!digits())
            return Fail("digits are missing in the exponent");
    }

    int64_t integer = 0;
    double real = 0;
    // A whole number too large for int64_t falls through to double, so 9223372036854775808 becomes
    // a Double; 1e999 fits neither and is refused.
    if (isWhole && std::from_chars(at, stop, integer).ec == std::errc())
        out = integer;
    else if (std::from_chars(at, stop, real).ec == std::errc())
        out = real;
    else
        return Fail("a number is out of range");
    at = stop;
    return true;
}

bool JsonParser::String(std::string_view& out)
{
    buffer.clear();
    const char* done = ++at;
    unsigned char all = 0;
    for (; at != end && *at != '"'; at++)
    {
        // As signed chars, bytes from 0x80 up would be negative and pass for control characters.
        const auto c = static_cast<unsigned char>(*at);
        all |= c;
        if (c < 0x20)
            return Fail("a control character in a text");
        if (c != '\\')
            continue;
        buffer.append(done, at);
        if (!Escape(buffer))
            return false;
        done = at + 1;
    }
    if (at == end)
        return Fail("a text has no end");
    out = {done, at++};
    // An empty buffer means that the tail is the whole text and can stay a view of the source.
    if (!buffer.empty())
        out = buffer.append(out);
    if (all >= 0x80 && !Text::IsWellFormed(out))
        out = buffer = Text::FromPoints(Text::Points(out));
    return true;
}

// Leaves the position on the last character of the escape.
bool JsonParser::Escape(std::string& out)
{
    constexpr std::string_view letters = "\"\\/bfnrt";
    constexpr std::string_view meanings = "\"\\/\b\f\n\r\t";
    if (++at == end)
        return Fail("a text has no end");
    if (const size_t found = letters.find(*at); found != letters.npos)
    {
        out += meanings[found];
        return true;
    }
    uint32_t point = 0;
    if (*at != 'u')
        return Fail("an unknown escape");
    if (!FourDigits(point))
        return false;
    // Two halves make one point: d83d and de00 give 0x10000 + (0x3d << 10) + 0x200 = 0x1f600. When
    // the second is no low half, at goes back and it is read as an escape of its own.
    if (point >= 0xd800 && point < 0xdc00 && std::string_view(at + 1, end).starts_with("\\u"))
    {
        const char* const first = at;
        uint32_t low = 0;
        at += 2;
        if (!FourDigits(low))
            return false;
        if (low >= 0xdc00 && low < 0xe000)
            point = 0x10000 + ((point - 0xd800) << 10) + (low - 0xdc00);
        else
            at = first;
    }
    // Half of a pair stands for nothing.
    if (point >= 0xd800 && point < 0xe000)
        point = 0xfffd;
    const char32_t one = point;
    out += Text::FromPoints({&one, 1});
    return true;
}

bool JsonParser::FourDigits(uint32_t& out)
{
    // Here at stands on the u, so five characters must be left. The ptr falls short of the end
    // when one of the four is no hex digit.
    if (end - at < 5 || std::from_chars(at + 1, at + 5, out, 16).ptr != at + 5)
        return Fail("four hex digits are expected");
    at += 4;
    return true;
}
