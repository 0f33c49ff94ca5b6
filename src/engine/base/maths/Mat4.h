#pragma once

#include "engine/base/maths/Quat.h"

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
