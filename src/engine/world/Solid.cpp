#include "engine/world/Solid.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace {

constexpr float endless = std::numeric_limits<float>::infinity();

// From a point to a box round the origin.
float DistanceToBox(Vec3f point, Vec3f half)
{
    return Length(Vec3f{std::max(std::abs(point.x) - half.x, 0.0f),
                        std::max(std::abs(point.y) - half.y, 0.0f),
                        std::max(std::abs(point.z) - half.z, 0.0f)});
}

// The least value of a convex function, such as the distance to a box, on the line between two points.
template <class Function>
float LeastAlong(Vec3f from, Vec3f to, const Function& function)
{
    if (Identical(from, to))
        return function(from);
    float low = 0, high = 1;
    for (int i = 0; i < 32; i++)
    {
        const float third = (high - low) / 3;
        if (function(LerpUnclamped(from, to, low + third)) < function(LerpUnclamped(from, to, high - third)))
            high -= third;
        else
            low += third;
    }
    return std::min({function(from), function(to), function(LerpUnclamped(from, to, low))});
}

// A quick test with spheres round both, which settles most pairs.
bool IsFarOff(const Solid& solid, Vec3f from, Vec3f to, float reach)
{
    const Vec3f way = to - from;
    const float length = Dot(way, way);
    const Vec3f nearest = length > 0 ? Lerp(from, to, Dot(solid.centre - from, way) / length) : from;
    return !(Distance(nearest, solid.centre) <= reach + solid.radius + Length(solid.half));
}

// All places of the cube's centre at which it touches the box are sums of seven half edges: three of each
// shape and one of the way. A point is outside that sum if a plane through two of them separates it.
bool CubeTouchesBox(const Solid& box, Vec3f from, Vec3f to, float half)
{
    const std::array<Vec3f, 7> edges = {Vec3f{half, 0, 0},
                                        Vec3f{0, half, 0},
                                        Vec3f{0, 0, half},
                                        box.rotation * Vec3f{box.half.x, 0, 0},
                                        box.rotation * Vec3f{0, box.half.y, 0},
                                        box.rotation * Vec3f{0, 0, box.half.z},
                                        (to - from) / 2};
    const Vec3f apart = box.centre - (from + to) / 2;
    for (size_t a = 0; a < edges.size(); a++)
        for (size_t b = 0; b < a; b++)
        {
            const Vec3f axis = Cross(edges[a], edges[b]);
            float reach = 0;
            for (const Vec3f edge : edges)
                reach += std::abs(Dot(edge, axis));
            if (std::abs(Dot(apart, axis)) > reach)
                return false;
        }
    return true;
}

// The part of a ray that lies within a shape.
struct Passage
{
    RayEntry entry = {-endless, {}};
    float exit = endless;

    bool IsEmpty() const { return entry.distance > exit; }

    // Keeps what is no more than `half` away from the origin along an axis.
    void CutToSlab(const Ray& ray, Vec3f axis, float half)
    {
        const float start = Dot(ray.origin, axis), step = Dot(ray.direction, axis);
        if (step == 0)
        {
            if (std::abs(start) > half)
                *this = Empty();
            return;
        }
        const float side = step > 0 ? -1 : 1;
        if (const float enter = (side * half - start) / step; enter > entry.distance)
            entry = {enter, axis * side};
        exit = std::min(exit, (-side * half - start) / step);
    }

    // Through a sphere round the origin.
    static Passage Round(Vec3f start, Vec3f step, float radius)
    {
        const float speed = Dot(step, step);
        const float nearest = speed > 0 ? -Dot(start, step) / speed : 0;
        const Vec3f aside = start + step * nearest;
        const float depth = radius * radius - Dot(aside, aside);
        if (depth < 0)
            return Empty();
        if (speed == 0)
            return {};
        const float half = std::sqrt(depth / speed);
        return {{nearest - half, Normalised(start + step * (nearest - half))}, nearest + half};
    }
    static Passage Empty() { return {{endless, {}}, -endless}; }

    std::optional<RayEntry> Ahead() const
    {
        return entry.distance <= exit && exit >= 0 ? std::optional(entry) : std::nullopt;
    }
};

// A capsule is a cylinder and two spheres.
std::optional<RayEntry> EnterCapsule(const Ray& ray, float half, float radius)
{
    const Vec3f start = ray.origin, step = ray.direction, up = {0, half, 0};
    Passage tube = Passage::Round({start.x, 0, start.z}, {step.x, 0, step.z}, radius);
    tube.CutToSlab(ray, {0, 1, 0}, half);
    Passage whole = Passage::Empty();
    for (const Passage& part :
         {Passage::Round(start - up, step, radius), Passage::Round(start + up, step, radius), tube})
    {
        if (part.IsEmpty())
            continue;
        if (part.entry.distance < whole.entry.distance)
            whole.entry = part.entry;
        whole.exit = std::max(whole.exit, part.exit);
    }
    return whole.Ahead();
}

}

bool SphereTouches(const Solid& solid, Vec3f from, Vec3f to, float radius)
{
    if (IsFarOff(solid, from, to, radius))
        return false;
    const Quat toOwn = Inverse(solid.rotation);
    return LeastAlong(toOwn * (from - solid.centre), toOwn * (to - solid.centre),
                      [&](Vec3f point) { return DistanceToBox(point, solid.half); }) <= radius + solid.radius;
}

bool CubeTouches(const Solid& solid, Vec3f from, Vec3f to, float edge)
{
    const Vec3f half = Vec3f{edge, edge, edge} / 2;
    if (IsFarOff(solid, from, to, Length(half)))
        return false;
    if (solid.radius <= 0)
        return CubeTouchesBox(solid, from, to, half.x);
    const Vec3f axis = solid.rotation * solid.half;
    return LeastAlong(from, to, [&](Vec3f cube) {
               return LeastAlong(solid.centre - axis, solid.centre + axis,
                                 [&](Vec3f point) { return DistanceToBox(point - cube, half); });
           }) <= solid.radius;
}

std::optional<RayEntry> EnterBox(const Ray& ray, Vec3f half)
{
    Passage inside;
    inside.CutToSlab(ray, {1, 0, 0}, half.x);
    inside.CutToSlab(ray, {0, 1, 0}, half.y);
    inside.CutToSlab(ray, {0, 0, 1}, half.z);
    return inside.Ahead();
}

std::optional<RayEntry> Enter(const Ray& ray, const Solid& solid)
{
    const Quat toOwn = Inverse(solid.rotation);
    const Ray own = {toOwn * (ray.origin - solid.centre), toOwn * ray.direction};
    std::optional<RayEntry> entry =
        solid.radius > 0 ? EnterCapsule(own, solid.half.y, solid.radius) : EnterBox(own, solid.half);
    if (entry)
        entry->normal = solid.rotation * entry->normal;
    return entry;
}
