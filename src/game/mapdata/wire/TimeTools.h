#pragma once

#include "engine/base/Clock.h"
#include "engine/base/maths/Rounding.h"

namespace Qel::MapData::TimeTools {

inline int64_t CurrentSecond()
{
    return Clock::UnixSeconds();
}

inline int64_t CurrentMill()
{
    return Clock::UnixMilliseconds();
}

// Seconds as milliseconds. Infinity gives the smallest number, which the server reads as "never".
inline int64_t FormatTime(float seconds)
{
    return TruncToInt64(seconds * 1000.0f);
}

inline int32_t FormatSecond(float seconds)
{
    return TruncToInt32(seconds);
}

}
