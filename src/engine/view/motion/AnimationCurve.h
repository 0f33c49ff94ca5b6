#pragma once

#include "engine/base/fields/FieldTable.h"

#include <vector>

struct CurveKey
{
    static const FieldTable& Fields();

    float time = 0;
    float value = 0;
    // How steeply the curve comes in and goes out.
    float inSlope = 0;
    float outSlope = 0;
};

// A value over time, smooth through its keys. The default is the straight line from (0, 0) to (1, 1).
class AnimationCurve
{
public:
    static const FieldTable& Fields();

    std::vector<CurveKey> keys = {{0, 0, 1, 1}, {1, 1, 1, 1}}; // in order of time

    // Before the first and after the last key it stays at their value; without keys it is 0.
    float Value(float time) const;
};
