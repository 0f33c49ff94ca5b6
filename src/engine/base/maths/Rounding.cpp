/*
 * Rounds doubles and narrows them to integers with a defined result for any input.
 */
#include "engine/base/maths/Rounding.h"

#include <cmath>
#include <limits>

namespace {

template <class Int>
Int Truncated(double value)
{
    // Both limits are powers of two, so they are exact as doubles.
    constexpr double limit = -static_cast<double>(std::numeric_limits<Int>::min());
    const double whole = std::trunc(value);
    // NaN fails both comparisons and so takes the fallback. For int32 the limit is 2147483648:
    // 2147483647.9 still fits once truncated.
    return whole >= -limit && whole < limit ? static_cast<Int>(whole) : std::numeric_limits<Int>::min();
}

}

double RoundEven(double value)
{
    // Follows the current rounding mode, which by default turns 2.5 into 2 and 3.5 into 4.
    return std::nearbyint(value);
}

double RoundAway(double value)
{
    return std::round(value);
}

int32_t TruncToInt32(double value)
{
    return Truncated<int32_t>(value);
}

int64_t TruncToInt64(double value)
{
    return Truncated<int64_t>(value);
}
