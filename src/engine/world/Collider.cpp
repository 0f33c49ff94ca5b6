/*
 * Tests rays and moving spheres against the boxes of the enabled colliders. OnEnable and OnDisable
 * keep the shared list that both searches walk from end to end. Nearest takes the ray into each
 * collider's own space through Meet, while SphereCast builds a Solid in world space and asks
 * SphereTouches.
 */
#include "engine/world/Collider.h"

#include "engine/tree/SceneObject.h"
#include "engine/world/Solid.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace {

std::vector<Collider*>& Active()
{
    static std::vector<Collider*> colliders;
    return colliders;
}

Solid SolidOf(const Collider& collider)
{
    const SceneObject& object = collider.Object();
    // A mirrored object has a negative scale, but half edges must not be negative: size 1 at scale
    // -2 gives a half of 1.
    const Vec3f scale = object.Scale(), size = collider.size;
    return {.centre = TransformPoint(object.LocalToWorld(), collider.centre),
            .rotation = object.Rotation(),
            .half =
                Vec3f{std::abs(size.x * scale.x), std::abs(size.y * scale.y), std::abs(size.z * scale.z)} /
                2};
}

}

const FieldTable& Collider::Fields()
{
    static const FieldTable table = FieldTable::Of<Collider>("Collider")
                                        .Add("centre", &Collider::centre, "The middle of the box")
                                        .Add("size", &Collider::size, "Width, height and depth");
    return table;
}

std::optional<float> Collider::Meet(const Ray& ray) const
{
    const Mat4 toOwn = Inverse(Object().LocalToWorld());
    const Vec3f start = TransformPoint(toOwn, ray.origin) - centre;
    // The direction is not normalised again, so the distance still counts in lengths of the world
    // ray and Nearest can compare it between objects of different scale.
    const Vec3f step = TransformDirection(toOwn, ray.direction);
    const std::optional<RayEntry> entry = EnterBox({start, step}, size / 2);
    if (entry && entry->distance >= 0)
        return entry->distance;
    return std::nullopt;
}

Collider* Collider::Nearest(const Ray& ray)
{
    Collider* nearest = nullptr;
    // Only a strictly smaller distance replaces the nearest, so of two equal ones the collider
    // enabled first wins.
    float least = std::numeric_limits<float>::infinity();
    for (Collider* collider : Active())
        if (const auto distance = collider->Meet(ray); distance && *distance < least)
        {
            nearest = collider;
            least = *distance;
        }
    return nearest;
}

Collider* Collider::SphereCast(Vec3f from, Vec3f to, float radius, int32_t layers)
{
    Collider* nearest = nullptr;
    for (Collider* collider : Active())
    {
        // The mask keeps the shift below 32, beyond which it would be undefined. Layer 3 needs the
        // bit of value 8.
        if (!(uint32_t(layers) >> (collider->Object().Layer() & 31) & 1))
            continue;
        const Solid box = SolidOf(*collider);
        if (!SphereTouches(box, from, to, radius) || SphereTouches(box, from, from, radius))
            continue;
        nearest = collider;
        // Shortens the way to the first touch, so that only nearer ones can follow.
        Vec3f clear = from;
        // The way up to `to` touches the box and the way up to `clear` does not. Twenty halvings
        // bring the two within about a millionth of the way.
        for (int i = 0; i < 20; i++)
        {
            const Vec3f middle = (clear + to) / 2;
            (SphereTouches(box, from, middle, radius) ? to : clear) = middle;
        }
    }
    return nearest;
}

void Collider::OnEnable()
{
    Active().push_back(this);
}

void Collider::OnDisable()
{
    std::erase(Active(), this);
}
