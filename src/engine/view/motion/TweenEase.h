#pragma once

#include "engine/base/text/EnumNames.h"

#include <cstdint>

// The curves of Ease.h by number, as authored tweens have them.
enum class TweenEase : int32_t
{
    easeInQuad,
    easeOutQuad,
    easeInOutQuad,
    easeInCubic,
    easeOutCubic,
    easeInOutCubic,
    easeInQuart,
    easeOutQuart,
    easeInOutQuart,
    easeInQuint,
    easeOutQuint,
    easeInOutQuint,
    easeInSine,
    easeOutSine,
    easeInOutSine,
    easeInExpo,
    easeOutExpo,
    easeInOutExpo,
    easeInCirc,
    easeOutCirc,
    easeInOutCirc,
    linear,
    spring,
    easeInBounce,
    easeOutBounce,
    easeInOutBounce,
    easeInBack,
    easeOutBack,
    easeInOutBack,
    easeInElastic,
    easeOutElastic,
    easeInOutElastic,
    punch
};
std::span<const EnumName> NamesOf(TweenEase);

enum class TweenLoop : int32_t
{
    none,
    loop,
    pingPong
};
std::span<const EnumName> NamesOf(TweenLoop);

// A number outside the list is linear.
float Follow(TweenEase ease, float start, float end, float value);
