/*
 * Declares easing functions that keep no state and can be called in any order. Apart from punch,
 * they share one signature, so one can stand in for another wherever a tween picks its curve.
 */
#pragma once

#include <cstdint>

// The curves that tweens follow from start (value 0) to end (value 1). Only linear and spring clamp the
// value.
namespace Ease {

float linear(float start, float end, float value);
float spring(float start, float end, float value);
// Swings round 0 and comes back to it.
float punch(float amplitude, float value);

// In starts slowly, Out ends slowly, and InOut does both, with the middle of the way at value 0.5.
// From Quad to Quint the power rises from 2 to 5, and the slow part gets slower.
float easeInQuad(float start, float end, float value);
float easeOutQuad(float start, float end, float value);
float easeInOutQuad(float start, float end, float value);
float easeInCubic(float start, float end, float value);
float easeOutCubic(float start, float end, float value);
float easeInOutCubic(float start, float end, float value);
float easeInQuart(float start, float end, float value);
float easeOutQuart(float start, float end, float value);
float easeInOutQuart(float start, float end, float value);
float easeInQuint(float start, float end, float value);
float easeOutQuint(float start, float end, float value);
float easeInOutQuint(float start, float end, float value);
float easeInSine(float start, float end, float value);
float easeOutSine(float start, float end, float value);
float easeInOutSine(float start, float end, float value);
float easeInExpo(float start, float end, float value);
float easeOutExpo(float start, float end, float value);
float easeInOutExpo(float start, float end, float value);
// The root in these needs a value from 0 to 1; beyond it the result can be NaN.
float easeInCirc(float start, float end, float value);
float easeOutCirc(float start, float end, float value);
float easeInOutCirc(float start, float end, float value);
float easeInBounce(float start, float end, float value);
float easeOutBounce(float start, float end, float value);
float easeInOutBounce(float start, float end, float value);
// Back and Elastic leave the range between start and end on their way, so what they drive must
// bear that.
float easeInBack(float start, float end, float value);
float easeOutBack(float start, float end, float value);
float easeInOutBack(float start, float end, float value);
float easeInElastic(float start, float end, float value);
float easeOutElastic(float start, float end, float value);
float easeInOutElastic(float start, float end, float value);

// Degrees, the shorter way round.
float clerp(float start, float end, float value);

}
