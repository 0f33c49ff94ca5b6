#include "engine/world/Collider.h"

#include "engine/tree/SceneObject.h"

#include <algorithm>
#include <limits>
#include <vector>

namespace {

std::vector<Collider*>& Active()
{
    static std::vector<Collider*> colliders;
    return colliders;
}

// The part of a ray that lies within a box.
struct Stretch
{
    float from = -std::numeric_limits<float>::infinity();
    float to = std::numeric_limits<float>::infinity();

    // Cuts off what is more than half a side away from the middle along one axis.
    void Cut(float start, float step, float half)
    {
        const auto [enter, leave] = std::minmax({(-half - start) / step, (half - start) / step});
        from = std::max(from, enter);
        to = std::min(to, leave);
    }
};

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
    const Vec3f step = TransformDirection(toOwn, ray.direction);
    Stretch inside;
    inside.Cut(start.x, step.x, size.x / 2);
    inside.Cut(start.y, step.y, size.y / 2);
    inside.Cut(start.z, step.z, size.z / 2);
    if (inside.from >= 0 && inside.from <= inside.to)
        return inside.from;
    return std::nullopt;
}

Collider* Collider::Nearest(const Ray& ray)
{
    Collider* nearest = nullptr;
    float least = std::numeric_limits<float>::infinity();
    for (Collider* collider : Active())
        if (const auto distance = collider->Meet(ray); distance && *distance < least)
        {
            nearest = collider;
            least = *distance;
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
