#pragma once

#include "engine/base/maths/Mat4.h"
#include "engine/base/maths/Quat.h"
#include "engine/base/maths/Vectors.h"

// Space: y up, x to the right, z away from the viewer at yaw 0. Positive yaw turns +z towards +x.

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
