#pragma once

#include "engine/base/maths/Transforms.h"
#include "engine/tree/entities/EntitySystems.h"

// Where an entity is: within its parent, or in the world when it has none.
struct LocalTransform
{
    Vec3f position = {};
    float scale = 1;
    Quat rotation = {};
};

struct EntityParent
{
    Entity parent;
};

// Follows from the local transforms of an entity and its parents.
struct LocalToWorld
{
    Mat4 matrix;
};

class EntityTransforms : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::LateSimulation;

    void OnUpdate(EntityWorld& world) override;
    // So that LocalToWorld shows what the other systems did in this frame.
    bool IsLast() const override { return true; }
};
