#pragma once

#include "engine/base/maths/Transforms.h"

#include <optional>

// A shape in the world, for hit tests. With a radius it is a sphere, or a capsule round the line from
// -half.y to half.y on its own y axis. Without one it is a box with these half edges.
struct Solid
{
    Vec3f centre = {};
    Quat rotation = {};
    Vec3f half = {};
    float radius = 0;
};

// Whether a shape touches the solid anywhere on its way. The cube's edges run along the world's axes.
bool SphereTouches(const Solid& solid, Vec3f from, Vec3f to, float radius);
bool CubeTouches(const Solid& solid, Vec3f from, Vec3f to, float edge);

struct RayEntry
{
    float distance = 0; // in lengths of the ray's direction; negative when the ray starts inside
    Vec3f normal = {};
};
// Where a ray enters a shape. None when it misses, or when the shape lies behind it.
std::optional<RayEntry> Enter(const Ray& ray, const Solid& solid);
// The box lies round the origin, along the axes.
std::optional<RayEntry> EnterBox(const Ray& ray, Vec3f half);
