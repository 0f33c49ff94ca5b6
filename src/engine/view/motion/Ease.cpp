/*
 * Works out the easing curves, each as a plain function of its arguments without any stored state.
 * Most scale a shape that runs from 0 to 1 by end - start and add start. The curves with two
 * halves mostly go through BothHalves, the elastic ones share one dying wave, and the bounces are
 * built from easeOutBounce.
 */
#include "engine/view/motion/Ease.h"

#include "engine/base/maths/Vectors.h"

#include <cmath>

namespace Ease {
namespace {

constexpr float halfTurn = 3.1415927f;
constexpr float quarterTurn = 1.5707964f;
constexpr float fullTurn = 6.2831855f;

// The first half runs one way, the second the mirrored way: u is twice the value.
template <class In, class Out>
float BothHalves(float start, float end, float value, In in, Out out)
{
    // Each half covers half the way, so in must reach 1 at u = 1, and out must go from 1 at u = 1
    // to 2 at u = 2. Otherwise the curve would jump in the middle or miss its end.
    const float half = (end - start) / 2;
    const float u = value * 2;
    return u < 1 ? half * in(u) + start : half * out(u) + start;
}

// A sine wave whose height doubles with each 0.1 of power. The callers pass a power of 0 or less,
// so amplitude is its greatest height.
float Elastic(float amplitude, float power, float value)
{
    constexpr float period = 0.3f;
    // A quarter of a period, so the wave stands at -amplitude where value is 0. The callers rely
    // on this to meet the start, the end or the middle.
    constexpr float phase = period / 4;
    return amplitude * std::pow(2.0f, 10 * power) * std::sin((value - phase) * fullTurn / period);
}

}

float linear(float start, float end, float value)
{
    return Lerp(start, end, value);
}

float spring(float start, float end, float value)
{
    // Needed for the power below: above 1, 1 - v would be negative, and a negative number to the
    // power of 2.2 is NaN.
    const float v = Clamp01(value);
    // The swing round v dies out as v nears 1, where both factors with 1 - v vanish and leave
    // exactly 1.
    const float swing = std::sin(v * halfTurn * (0.2f + 2.5f * v * v * v)) * std::pow(1 - v, 2.2f) + v;
    return start + (end - start) * (swing * (1 + 1.2f * (1 - v)));
}

float punch(float amplitude, float value)
{
    // At 1 the wave would still be about a thousandth of the amplitude away from 0.
    if (value == 0 || value == 1)
        return 0;
    return amplitude * std::pow(2.0f, -10 * value) * std::sin(value * fullTurn / 0.3f);
}

float easeInQuad(float start, float end, float value)
{
    return (end - start) * value * value + start;
}

float easeOutQuad(float start, float end, float value)
{
    // From 0 to 10 at 0.5: -10 * 0.5 * -1.5 = 7.5, against 2.5 for easeInQuad.
    return -(end - start) * value * (value - 2) + start;
}

float easeInOutQuad(float start, float end, float value)
{
    // From 0 to 10, 0.25 gives u = 0.5 and 5 * 0.25 = 1.25, and 0.75 gives u = 1.5 and 5 * 1.75 =
    // 8.75.
    return BothHalves(
        start, end, value, [](float u) { return u * u; }, [](float u) { return -((u - 1) * (u - 3) - 1); });
}

float easeInCubic(float start, float end, float value)
{
    return (end - start) * value * value * value + start;
}

float easeOutCubic(float start, float end, float value)
{
    // Runs from -1 to 0, so the power flattens out towards the end. At 0.5 the share of the way is
    // 1 - 0.125 = 0.875.
    const float u = value - 1;
    return (end - start) * (u * u * u + 1) + start;
}

float easeInOutCubic(float start, float end, float value)
{
    return BothHalves(
        start, end, value, [](float u) { return u * u * u; },
        [](float u) { return (u - 2) * (u - 2) * (u - 2) + 2; });
}

float easeInQuart(float start, float end, float value)
{
    return (end - start) * value * value * value * value + start;
}

float easeOutQuart(float start, float end, float value)
{
    const float u = value - 1;
    // An even power loses the sign of u, so it is taken from 1 here, where the odd powers are
    // added to it.
    return -(end - start) * (u * u * u * u - 1) + start;
}

float easeInOutQuart(float start, float end, float value)
{
    return BothHalves(
        start, end, value, [](float u) { return u * u * u * u; },
        [](float u) { return -((u - 2) * (u - 2) * (u - 2) * (u - 2) - 2); });
}

float easeInQuint(float start, float end, float value)
{
    return (end - start) * value * value * value * value * value + start;
}

float easeOutQuint(float start, float end, float value)
{
    const float u = value - 1;
    return (end - start) * (u * u * u * u * u + 1) + start;
}

float easeInOutQuint(float start, float end, float value)
{
    return BothHalves(
        start, end, value, [](float u) { return u * u * u * u * u; },
        [](float u) { return (u - 2) * (u - 2) * (u - 2) * (u - 2) * (u - 2) + 2; });
}

float easeInSine(float start, float end, float value)
{
    // The cosine falls from 1 to 0, which makes this (end - start) * (1 - cos) + start.
    return -(end - start) * std::cos(value * quarterTurn) + (end - start) + start;
}

float easeOutSine(float start, float end, float value)
{
    return (end - start) * std::sin(value * quarterTurn) + start;
}

float easeInOutSine(float start, float end, float value)
{
    return -(end - start) / 2 * (std::cos(halfTurn * value) - 1) + start;
}

// The exponential curves stop just short of both ends.
float easeInExpo(float start, float end, float value)
{
    return (end - start) * std::pow(2.0f, 10 * (value - 1)) + start;
}

float easeOutExpo(float start, float end, float value)
{
    // Exact at value 0; at 1 it is still 2^-10, about a thousandth of the way, from the end.
    return (end - start) * (1 - std::pow(2.0f, -10 * value)) + start;
}

float easeInOutExpo(float start, float end, float value)
{
    return BothHalves(
        start, end, value, [](float u) { return std::pow(2.0f, 10 * (u - 1)); },
        [](float u) { return 2 - std::pow(2.0f, -10 * (u - 1)); });
}

float easeInCirc(float start, float end, float value)
{
    // A quarter of a circle. Outside -1 to 1 the root has no real value, so value must stay
    // within.
    return -(end - start) * (std::sqrt(1 - value * value) - 1) + start;
}

float easeOutCirc(float start, float end, float value)
{
    const float u = value - 1;
    return (end - start) * std::sqrt(1 - u * u) + start;
}

float easeInOutCirc(float start, float end, float value)
{
    return BothHalves(
        start, end, value, [](float u) { return -(std::sqrt(1 - u * u) - 1); },
        [](float u) { return std::sqrt(1 - (u - 2) * (u - 2)) + 1; });
}

float easeInBounce(float start, float end, float value)
{
    // The bounce run backwards and upside down: what easeOutBounce still lacks at 1 - value.
    return end - start - easeOutBounce(0, end - start, 1 - value) + start;
}

float easeOutBounce(float start, float end, float value)
{
    constexpr float steepness = 7.5625f;
    // A parabola with its lowest point at middle. The steepness is 2.75 squared, so the first one
    // reaches 1 just at 1 / 2.75.
    const auto hop = [value](float middle) { return steepness * (value - middle) * (value - middle); };
    const float change = end - start;
    if (value < 1 / 2.75f)
        return change * hop(0) + start;
    // Each added height lets the arcs meet at 1: at 1 / 2.75 this one gives 0.25 + 0.75, and the
    // next two begin with 0.0625 + 0.9375 and 0.015625 + 0.984375.
    if (value < 2 / 2.75f)
        return change * (hop(1.5f / 2.75f) + 0.75f) + start;
    if (value < 2.5f / 2.75f)
        return change * (hop(2.25f / 2.75f) + 0.9375f) + start;
    return change * (hop(2.625f / 2.75f) + 0.984375f) + start;
}

float easeInOutBounce(float start, float end, float value)
{
    const float change = end - start;
    if (value < 0.5f)
        return easeInBounce(0, change, value * 2) * 0.5f + start;
    return easeOutBounce(0, change, value * 2 - 1) * 0.5f + change * 0.5f + start;
}

float easeInBack(float start, float end, float value)
{
    // Below 0 until value is about 0.63, so it first backs off by up to a tenth of the way. The
    // two numbers differ by 1, which makes it end at 1.
    return (end - start) * value * value * (2.70158f * value - 1.70158f) + start;
}

float easeOutBack(float start, float end, float value)
{
    const float u = value - 1;
    return (end - start) * (u * u * (2.70158f * u + 1.70158f) + 1) + start;
}

float easeInOutBack(float start, float end, float value)
{
    return BothHalves(
        start, end, value, [](float u) { return u * u * (3.5949094f * u - 2.5949094f); },
        [](float u) { return (u - 2) * (u - 2) * (3.5949094f * (u - 2) + 2.5949094f) + 2; });
}

float easeInElastic(float start, float end, float value)
{
    // The wave has not quite died out at its far end, so both ends are returned exactly.
    if (value == 0 || value == 1)
        return value == 0 ? start : end;
    return start - Elastic(end - start, value - 1, value - 1);
}

float easeOutElastic(float start, float end, float value)
{
    if (value == 0 || value == 1)
        return value == 0 ? start : end;
    return Elastic(end - start, -value, value) + (end - start) + start;
}

float easeInOutElastic(float start, float end, float value)
{
    if (value == 0 || value == 1)
        return value == 0 ? start : end;
    // From -1 to 1, with the wave highest in the middle. Both branches meet there at half the way.
    const float u = value * 2 - 1;
    if (u < 0)
        return start - Elastic(0.5f * (end - start), u, u);
    return Elastic(0.5f * (end - start), -u, u) + (end - start) + start;
}

float clerp(float start, float end, float value)
{
    // From 350 to 10 it adds 20 degrees and ends at 370, not 10. The angles must be less than 360
    // apart, and the result is not brought back into a range.
    if (end - start < -180)
        return start + (360 - start + end) * value;
    // The other way round, 10 to 350 ends at -10.
    if (end - start > 180)
        return start - (360 - end + start) * value;
    return start + (end - start) * value;
}

}
