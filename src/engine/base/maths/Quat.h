#pragma once

#include "engine/base/maths/Vectors.h"

#include <optional>

// A rotation. Positive yaw turns +z towards +x.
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
