/*
 * Holds the vector functions that need square roots, arc cosines or exceptions. Templates carry
 * the shared logic for two and three dimensions, and the float hashes pass their bits on to the
 * integer ones.
 */
#include "engine/base/maths/Vectors.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <stdexcept>

namespace {

template <class V>
V NormalisedOf(V a)
{
    const float length = Length(a);
    return length > 1e-5f ? a / length : V();
}

template <class V>
float AngleOf(V a, V b)
{
    const float lengths = std::sqrt(Dot(a, a) * Dot(b, b));
    if (lengths < 1e-15f)
        return 0;
    // Rounding can push the quotient just past 1, where acos would give NaN.
    return std::acos(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * radiansToDegrees;
}

template <class V>
V MovedTowards(V from, V to, float step)
{
    const float distance = Distance(from, to);
    // The zero check matters for a negative step, which would otherwise divide by zero.
    return distance <= step || distance == 0 ? to : from + (to - from) / distance * step;
}

uint32_t KeyBits(float value)
{
    if (std::isnan(value))
        throw std::logic_error("A vector that holds no number can't be a key");
    // 0 and -0 compare equal but differ in their bits, so both must become 0 to hash alike.
    return std::bit_cast<uint32_t>(value == 0 ? 0.0f : value);
}

}

float Length(Vec2f a)
{
    return std::sqrt(Dot(a, a));
}

float Length(Vec3f a)
{
    return std::sqrt(Dot(a, a));
}

Vec2f Normalised(Vec2f a)
{
    return NormalisedOf(a);
}

Vec3f Normalised(Vec3f a)
{
    return NormalisedOf(a);
}

float AngleBetween(Vec2f a, Vec2f b)
{
    return AngleOf(a, b);
}

float AngleBetween(Vec3f a, Vec3f b)
{
    return AngleOf(a, b);
}

float SignedAngle(Vec3f a, Vec3f b, Vec3f axis)
{
    const float angle = AngleBetween(a, b);
    // With a = +z, b = +x and the y axis the cross product is +y, so the angle is 90; swapping a
    // and b gives -90.
    return Dot(axis, Cross(a, b)) < 0 ? -angle : angle;
}

float MoveTowards(float from, float to, float step)
{
    // Lands exactly on the target instead of passing it: from 0 to -10 by 3 goes -3, -6, -9, -10.
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

Vec2f MoveTowards(Vec2f from, Vec2f to, float step)
{
    return MovedTowards(from, to, step);
}

Vec3f MoveTowards(Vec3f from, Vec3f to, float step)
{
    return MovedTowards(from, to, step);
}

size_t std::hash<Vec2f>::operator()(Vec2f v) const
{
    return std::hash<Vec2i>()({static_cast<int32_t>(KeyBits(v.x)), static_cast<int32_t>(KeyBits(v.y))});
}

size_t std::hash<Vec3f>::operator()(Vec3f v) const
{
    return std::hash<Vec3i>()({static_cast<int32_t>(KeyBits(v.x)), static_cast<int32_t>(KeyBits(v.y)),
                               static_cast<int32_t>(KeyBits(v.z))});
}
