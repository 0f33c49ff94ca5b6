/*
 * Computes each LocalToWorld afresh from the local transforms up the parent chain. No parent's
 * result is reused, so the order in which entities are visited doesn't matter.
 */
#include "engine/tree/entities/EntityTransforms.h"

namespace {

// A parent chain that is longer, or closed by mistake, is cut.
constexpr int deepest = 64;

Mat4 Place(const EntityWorld& world, Entity entity, const LocalTransform& local, int depth)
{
    const Mat4 own = Placement(local.position, local.rotation, {local.scale, local.scale, local.scale});
    const auto parent = world.Find<EntityParent>(entity);
    const auto above = parent ? world.Find<LocalTransform>(parent->parent) : nullptr;
    // A parent that is gone or has no LocalTransform ends the chain; otherwise at most 64
    // ancestors count.
    return above && depth < deepest ? Place(world, parent->parent, *above, depth + 1) * own : own;
}

}

void EntityTransforms::OnUpdate(EntityWorld& world)
{
    world.Query<LocalToWorld, LocalTransform>().Each(
        [&world](Entity entity, LocalToWorld& place, const LocalTransform& local) {
            place.matrix = Place(world, entity, local, 0);
        });
}
