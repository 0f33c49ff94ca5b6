/*
 * Keeps the entities' colliders as Solids in world space and runs sphere, cube and ray tests over
 * them. The casts read only this copy, so Refresh has to run again before they see a change in the
 * world. Each cast tries the bodies one by one.
 */
#include "engine/world/EntityHits.h"

#include "engine/tree/entities/EntityTransforms.h"
#include "engine/world/EntityCollider.h"

#include <algorithm>

void EntityHits::Refresh(const EntityWorld& world)
{
    bodies.clear();
    world.Query<EntityCollider>().Each([&](Entity entity, const EntityCollider& collider) {
        if (collider.type == ColliderType::None)
            return;
        const LocalTransform* found = world.Find<LocalTransform>(entity);
        const LocalTransform place = found ? *found : LocalTransform();
        // A capsule of height 2 gets its centre 1 above the entity and a half.y of 1. A box has
        // radius 0, by which Solid tells it from the round shapes.
        bodies.push_back({entity,
                          {place.position + place.rotation * collider.centre, place.rotation,
                           collider.size / 2, collider.radius}});
    });
}

std::vector<Entity> EntityHits::CastSphere(Vec3f from, Vec3f to, float radius) const
{
    std::vector<Entity> touched;
    for (const Body& body : bodies)
        if (SphereTouches(body.solid, from, to, radius))
            touched.push_back(body.entity);
    return touched;
}

std::vector<Entity> EntityHits::CastCube(Vec3f from, Vec3f to, float edge) const
{
    std::vector<Entity> touched;
    for (const Body& body : bodies)
        if (CubeTouches(body.solid, from, to, edge))
            touched.push_back(body.entity);
    return touched;
}

std::vector<EntityHits::Hit> EntityHits::CastRay(Vec3f from, Vec3f to) const
{
    // The direction is the whole way, so distance 1 is at `to` and anything beyond is no hit. From
    // x = 0 to x = 10, an entry at 0.4 is x = 4.
    const Ray ray = {from, to - from};
    std::vector<Hit> hits;
    for (const Body& body : bodies)
    {
        const std::optional<RayEntry> entry = Enter(ray, body.solid);
        if (!entry || entry->distance > 1)
            continue;
        if (entry->distance < 0)
            hits.push_back({body.entity, from, {}});
        else
            hits.push_back({body.entity, ray.At(entry->distance), entry->normal});
    }
    return hits;
}

std::optional<EntityHits::Hit> EntityHits::Nearest(Vec3f from, Vec3f to) const
{
    const std::vector<Hit> hits = CastRay(from, to);
    // std::ranges::min must not be given an empty range.
    if (hits.empty())
        return std::nullopt;
    return std::ranges::min(hits, {}, [from](const Hit& hit) { return Distance(from, hit.point); });
}
