#pragma once

#include "engine/tree/entities/Entity.h"
#include "engine/world/Solid.h"

#include <optional>
#include <vector>

class EntityWorld;

// Hit tests against the entities that have an EntityCollider, as they stood at the last Refresh. Results come
// in the order of the colliders.
class EntityHits
{
public:
    struct Hit
    {
        Entity entity;
        Vec3f point;
        Vec3f normal; // zero when the ray starts inside, which counts as a hit at its start
    };

    void Refresh(const EntityWorld& world);

    // All that the shape touches on its way. A way of no length is an overlap test.
    std::vector<Entity> CastSphere(Vec3f from, Vec3f to, float radius) const;
    std::vector<Entity> CastCube(Vec3f from, Vec3f to, float edge) const;

    std::vector<Hit> CastRay(Vec3f from, Vec3f to) const;
    std::optional<Hit> Nearest(Vec3f from, Vec3f to) const;

private:
    struct Body
    {
        Entity entity;
        Solid solid;
    };
    std::vector<Body> bodies;
};
