#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"

// From a at 0 to b at 1, all four channels. It stays between them.
constexpr Color Lerp(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
