#pragma once

#include "engine/base/Vectors.h"

#include <optional>

// Space: y up, x to the right, z away from the viewer at yaw 0. Positive yaw turns +z towards +x.

struct Quat
{
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    // First b, then a.
    friend Quat operator*(Quat a, Quat b);
    friend Vec3f operator*(Quat turn, Vec3f v);
};

float Dot(Quat a, Quat b);
// Of a normalised rotation.
Quat Inverse(Quat turn);
Quat Normalised(Quat turn);
// Degrees between two rotations.
float AngleBetween(Quat a, Quat b);

// Degrees about z, then x, then y.
Quat FromEuler(Vec3f degrees);
// Each angle in [0, 360).
Vec3f ToEuler(Quat turn);
// Pitch and roll are kept.
Quat WithYaw(Quat turn, float degrees);
Quat AboutAxis(float degrees, Vec3f axis);
Quat FromTo(Vec3f from, Vec3f to);

// Forward onto the direction, up as close as possible; identity for a zero direction.
Quat LookRotation(Vec3f direction, Vec3f up = {0, 1, 0});
// None for a zero direction: the caller leaves its rotation alone.
std::optional<Quat> TryLookRotation(Vec3f direction, Vec3f up = {0, 1, 0});

Quat Slerp(Quat a, Quat b, float t);
Quat SlerpUnclamped(Quat a, Quat b, float t);
// Normalised lerp: cheaper, not of constant speed.
Quat Nlerp(Quat a, Quat b, float t);

// Column vectors: m[column * 4 + row], as the renderer takes it.
struct Mat4
{
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    friend Mat4 operator*(const Mat4& a, const Mat4& b);
};

Mat4 Placement(Vec3f position, Quat rotation, Vec3f scale);
// All zero for a matrix without one, such as that of an object scaled to nothing.
Mat4 Inverse(const Mat4& matrix);
// Perspective included.
Vec3f TransformPoint(const Mat4& matrix, Vec3f point);
Vec3f TransformDirection(const Mat4& matrix, Vec3f direction);

struct Ray
{
    Vec3f origin;
    Vec3f direction;

    Vec3f At(float distance) const { return origin + direction * distance; }
};

struct Plane
{
    Vec3f normal;
    float distance = 0; // of the plane from the origin, against the normal
};

struct Bounds
{
    Vec3f min;
    Vec3f max;

    Vec3f Centre() const { return (min + max) * 0.5f; }
    Vec3f Size() const { return max - min; }
    void Include(Vec3f point);
};
