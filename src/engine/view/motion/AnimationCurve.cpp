/*
 * Describes the fields of keys and curves, and works out a curve's value at a time. Value finds
 * the two keys around the time and joins them by a cubic that meets both values and both slopes.
 */
#include "engine/view/motion/AnimationCurve.h"

#include <algorithm>

const FieldTable& CurveKey::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CurveKey>("CurveKey")
            .Add("time", &CurveKey::time, "Where the key is, mostly 0 to 1")
            .Add("value", &CurveKey::value, "What the curve is there")
            .Add("inSlope", &CurveKey::inSlope,
                 "How steeply the curve comes in: 0 is level, 1 rises as fast as time")
            .Add("outSlope", &CurveKey::outSlope, "How steeply it goes on");
    return table;
}

const FieldTable& AnimationCurve::Fields()
{
    static const FieldTable table = FieldTable::Of<AnimationCurve>("AnimationCurve")
                                        .Add("keys", &AnimationCurve::keys, "In order of time");
    return table;
}

// Needs the keys in order of time, because it searches by halves.
float AnimationCurve::Value(float time) const
{
    // The first key later than time. With several keys at one time the last of them becomes a, so
    // length is above 0.
    const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (next == keys.begin())
        return keys.empty() ? 0 : keys.front().value;
    if (next == keys.end())
        return keys.back().value;
    const CurveKey& a = *(next - 1);
    const CurveKey& b = *next;
    const float length = b.time - a.time;
    const float t = (time - a.time) / length;
    const float t2 = t * t, t3 = t2 * t;
    // The slopes are per unit of time while t runs from 0 to 1, hence the factor length. For the
    // default keys at 0.5 this is 0 + 0.125 + 0.5 - 0.125 = 0.5.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outSlope +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * length * b.inSlope;
}
