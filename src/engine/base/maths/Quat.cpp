/*
 * Composes, converts and blends rotations held as quaternions. The builders and blends end in
 * Normalised, because rotating a vector and Inverse both count on unit length. Conversions to and
 * from angles share one order of turns, so FromEuler and ToEuler have to change together.
 */
#include "engine/base/maths/Quat.h"

#include <cmath>

namespace {

Vec3f Imaginary(Quat turn)
{
    return {turn.x, turn.y, turn.z};
}

Quat Scaled(Quat a, float s)
{
    return {a.x * s, a.y * s, a.z * s, a.w * s};
}

Quat Sum(Quat a, Quat b)
{
    return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}

// Both q and -q stand for one rotation: the one on the near side gives the shorter way.
Quat OnSideOf(Quat a, Quat turn)
{
    return Dot(a, turn) < 0 ? Scaled(turn, -1) : turn;
}

// In [0, 360); the sum may round up to the full circle.
float FullCircle(double radians)
{
    // Adds one circle at most, so the input must lie within -pi to pi, as atan2 gives it: -90
    // degrees become 270.
    const float degrees = static_cast<float>(radians / degreesToRadiansDouble);
    const float positive = degrees < 0 ? degrees + 360 : degrees;
    return positive < 360 ? positive : 0;
}

// The rotation that turns the axes x, y and z onto these three.
Quat FromAxes(Vec3f right, Vec3f up, Vec3f forward)
{
    // Dividing by the largest part keeps the precision of the others.
    const float trace = right.x + up.y + forward.z;
    // Each branch yields the rotation times four times its largest or a large enough part, and
    // Normalised removes that factor. The unit axes give {0, 0, 0, 4}, which becomes w = 1. The
    // axes must be of unit length and at right angles.
    Quat turn;
    if (trace > 0)
        turn = {up.z - forward.y, forward.x - right.z, right.y - up.x, 1 + trace};
    else if (right.x >= up.y && right.x >= forward.z)
        turn = {1 + right.x - up.y - forward.z, right.y + up.x, forward.x + right.z, up.z - forward.y};
    else if (up.y >= forward.z)
        turn = {right.y + up.x, 1 + up.y - right.x - forward.z, up.z + forward.y, forward.x - right.z};
    else
        turn = {forward.x + right.z, up.z + forward.y, 1 + forward.z - right.x - up.y, right.y - up.x};
    return Normalised(turn);
}

}

Quat operator*(Quat a, Quat b)
{
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

// Rotates without building a matrix; this shortcut holds for a unit quaternion only.
Vec3f operator*(Quat turn, Vec3f v)
{
    const Vec3f axis = Imaginary(turn);
    const Vec3f across = Cross(axis, v) * 2;
    return v + across * turn.w + Cross(axis, across);
}

float Dot(Quat a, Quat b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

Quat Inverse(Quat turn)
{
    return {-turn.x, -turn.y, -turn.z, turn.w};
}

// A length of zero gives the identity instead of a division by zero.
Quat Normalised(Quat turn)
{
    const float length = std::sqrt(Dot(turn, turn));
    return length > 0 ? Scaled(turn, 1 / length) : Quat();
}

float AngleBetween(Quat a, Quat b)
{
    const Quat between = Inverse(a) * b;
    // The absolute value treats q and -q as one rotation, so the result stays within 0 to 180.
    // Unlike an arc cosine, atan2 stays precise for small angles.
    return 2 * std::atan2(Length(Imaginary(between)), std::abs(between.w)) * radiansToDegrees;
}

Quat FromEuler(Vec3f degrees)
{
    return AboutAxis(degrees.y, {0, 1, 0}) * AboutAxis(degrees.x, {1, 0, 0}) *
           AboutAxis(degrees.z, {0, 0, 1});
}

// Reads the angles off the turned axes. Pitch comes out between -90 and 90 before wrapping, so
// other inputs return as an equal rotation: (100, 0, 0) comes back as about (80, 180, 180).
Vec3f ToEuler(Quat turn)
{
    const Vec3f right = turn * Vec3f{1, 0, 0};
    const Vec3f up = turn * Vec3f{0, 1, 0};
    const Vec3f forward = turn * Vec3f{0, 0, 1};
    const double level = std::hypot(double(forward.x), double(forward.z));
    const double pitch = std::atan2(-double(forward.y), level);
    // Looking straight up or down, yaw and roll turn about one axis: all of it counts as yaw.
    if (level < 1e-6)
        return {FullCircle(pitch), FullCircle(std::atan2(-double(right.z), double(right.x))), 0};
    return {FullCircle(pitch), FullCircle(std::atan2(double(forward.x), double(forward.z))),
            FullCircle(std::atan2(double(right.y), double(up.y)))};
}

// Replaces the yaw rather than adding to it.
Quat WithYaw(Quat turn, float degrees)
{
    const Vec3f euler = ToEuler(turn);
    return FromEuler({euler.x, degrees, euler.z});
}

// The axis may have any length above 1e-5; a shorter one counts as zero and gives no turn.
Quat AboutAxis(float degrees, Vec3f axis)
{
    const double half = degrees * degreesToRadiansDouble / 2;
    const Vec3f part = Normalised(axis) * static_cast<float>(std::sin(half));
    return Normalised(Quat{part.x, part.y, part.z, static_cast<float>(std::cos(half))});
}

Quat FromTo(Vec3f from, Vec3f to)
{
    const Vec3f a = Normalised(from);
    const Vec3f b = Normalised(to);
    const float cosine = Dot(a, b);
    // The cross product and 1 + cosine together point along the half angle, so no trigonometry is
    // needed: a quarter turn gives parts 1 and 1, normalised to 0.707 each. Near opposite
    // directions both vanish, hence the limit.
    if (cosine > -0.999999f)
    {
        const Vec3f axis = Cross(a, b);
        return Normalised(Quat{axis.x, axis.y, axis.z, 1 + cosine});
    }
    // Half a turn: any axis across will do.
    return AboutAxis(180, Cross(a, std::abs(a.x) < 0.5f ? Vec3f{1, 0, 0} : Vec3f{0, 1, 0}));
}

Quat LookRotation(Vec3f direction, Vec3f up)
{
    return TryLookRotation(direction, up).value_or(Quat());
}

std::optional<Quat> TryLookRotation(Vec3f direction, Vec3f up)
{
    const Vec3f forward = Normalised(direction);
    // Normalised returns an exact zero vector for a tiny input, so an exact comparison is enough.
    if (Identical(forward, Vec3f()))
        return std::nullopt;
    const Vec3f right = Normalised(Cross(Normalised(up), forward));
    // Up is zero or parallel to forward and can't fix the roll, so the shortest turn from +z is
    // taken.
    if (Identical(right, Vec3f()))
        return FromTo({0, 0, 1}, forward);
    return FromAxes(right, Cross(forward, right), forward);
}

Quat Slerp(Quat a, Quat b, float t)
{
    return SlerpUnclamped(a, b, Clamp01(t));
}

Quat SlerpUnclamped(Quat a, Quat b, float t)
{
    const Quat near = OnSideOf(a, b);
    const float cosine = Dot(a, near);
    // So close that the arc is a line; the sine below would be 0.
    if (cosine > 0.9999f)
        return Normalised(Sum(Scaled(a, 1 - t), Scaled(near, t)));
    const float angle = std::acos(cosine);
    // The usual division by the sine of the angle is left to Normalised.
    return Normalised(Sum(Scaled(a, std::sin((1 - t) * angle)), Scaled(near, std::sin(t * angle))));
}

Quat Nlerp(Quat a, Quat b, float t)
{
    const float share = Clamp01(t);
    return Normalised(Sum(Scaled(a, 1 - share), Scaled(OnSideOf(a, b), share)));
}
