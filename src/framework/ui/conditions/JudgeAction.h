#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>

namespace Qel {

// How a bound value is compared with another one.
enum class JudgeAction : int32_t
{
    Equal = 0,
    UnEqual = 1,
    GreaterOrEqual = 2,
    LessOrEqual = 3,
    Greater = 4,
    Less = 5,
    Timer = 6,    // the time has not come yet
    CountDown = 7 // the time is over
};
std::span<const EnumName> NamesOf(JudgeAction);

constexpr bool IsTimed(JudgeAction judge)
{
    return judge == JudgeAction::Timer || judge == JudgeAction::CountDown;
}

// A time in seconds since 1970 against now.
bool JudgeTime(JudgeAction judge, int64_t seconds);

// False for the timed ones.
template <class T>
bool Judge(JudgeAction judge, const T& a, const T& b)
{
    switch (judge)
    {
    case JudgeAction::Equal:
        return a == b;
    case JudgeAction::UnEqual:
        return a != b;
    case JudgeAction::GreaterOrEqual:
        return a >= b;
    case JudgeAction::LessOrEqual:
        return a <= b;
    case JudgeAction::Greater:
        return a > b;
    case JudgeAction::Less:
        return a < b;
    case JudgeAction::Timer:
    case JudgeAction::CountDown:
        break;
    }
    return false;
}

// For kinds without an order: texts, truth values.
template <class T>
bool JudgeEqual(JudgeAction judge, const T& a, const T& b)
{
    return (judge == JudgeAction::Equal && a == b) || (judge == JudgeAction::UnEqual && a != b);
}

}
