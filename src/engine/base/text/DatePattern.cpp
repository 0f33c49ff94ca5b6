/*
 * Turns seconds since 1970 into text and back, as laid out by a pattern. Both directions walk the
 * pattern from the left, where FieldAt tells a field from a literal character, and hold the date
 * in a Parts array. Write splits the seconds before it prints; Read gathers all parts before it
 * checks them as a date.
 */
#include "engine/base/text/DatePattern.h"

#include <algorithm>
#include <array>
#include <chrono>

namespace {

constexpr int64_t firstSecond = -62135596800; // 0001-01-01 00:00:00
constexpr int64_t lastSecond = 253402300799;  // 9999-12-31 23:59:59

// PartsOf and the binding in Read rely on this order.
constexpr std::array<std::string_view, 6> fields = {"yyyy", "MM", "dd", "HH", "mm", "ss"};
using Parts = std::array<int, fields.size()>;

// The field that the pattern starts with; the number of fields for a literal.
size_t FieldAt(std::string_view pattern)
{
    return static_cast<size_t>(
        std::ranges::find_if(fields, [&](std::string_view field) { return pattern.starts_with(field); }) -
        fields.begin());
}

Parts PartsOf(int64_t seconds)
{
    using namespace std::chrono;
    const sys_seconds moment{std::chrono::seconds(std::clamp(seconds, firstSecond, lastSecond))};
    // Rounds down, so that -1 gives 1969-12-31 23:59:59 and not day 0 with a negative time.
    const auto day = floor<days>(moment);
    const year_month_day date = day;
    const hh_mm_ss time{moment - day};
    return {int(date.year()),          int(unsigned(date.month())), int(unsigned(date.day())),
            int(time.hours().count()), int(time.minutes().count()), int(time.seconds().count())};
}

}

namespace DatePattern {

std::string Write(int64_t seconds, std::string_view pattern)
{
    const Parts parts = PartsOf(seconds);
    std::string text;
    while (!pattern.empty())
    {
        const size_t field = FieldAt(pattern);
        if (field == fields.size())
        {
            text += pattern.front();
            pattern.remove_prefix(1);
            continue;
        }
        const std::string digits = std::to_string(parts[field]);
        // The clamped year has at most four digits, so this subtraction can't wrap; the year 33
        // becomes "0033".
        text.append(fields[field].size() - digits.size(), '0').append(digits);
        pattern.remove_prefix(fields[field].size());
    }
    return text;
}

Result<int64_t> Read(std::string_view text, std::string_view pattern)
{
    // Built first, because the loop uses up both the text and the pattern.
    const Error error{"\"" + std::string(text) + "\" is no date of the form \"" + std::string(pattern) +
                      "\""};
    Parts parts = {1970, 1, 1, 0, 0, 0};
    while (!pattern.empty())
    {
        const size_t field = FieldAt(pattern);
        const size_t size = field == fields.size() ? 1 : fields[field].size();
        if (text.size() < size)
            return error;
        if (field == fields.size())
        {
            if (text.front() != pattern.front())
                return error;
        }
        else
        {
            // Drops the default, which the digits would otherwise extend. A field that stands
            // twice keeps its last value.
            parts[field] = 0;
            for (const char digit : text.substr(0, size))
            {
                if (digit < '0' || digit > '9')
                    return error;
                parts[field] = parts[field] * 10 + (digit - '0');
            }
        }
        text.remove_prefix(size);
        pattern.remove_prefix(size);
    }

    using namespace std::chrono;
    const auto [years, months, days, hours, minutes, seconds] = parts;
    const year_month_day date{year(years), month(unsigned(months)), day(unsigned(days))};
    // The calendar of chrono has a year 0, so ok() alone would let it pass.
    if (!text.empty() || years == 0 || !date.ok() || hours > 23 || minutes > 59 || seconds > 59)
        return error;
    // Widened before multiplying: the last day, 2932896, times 86400 doesn't fit 32 bits.
    return sys_days(date).time_since_epoch().count() * int64_t(86400) + hours * 3600 + minutes * 60 + seconds;
}

}
