#pragma once

#include "engine/tree/entities/EntitySystems.h"

namespace Qel {

// Moves the ends of linked translations to their entities.
class AnimationDataSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::LateSimulation;

    void OnUpdate(EntityWorld& world) override;
};

// Advances every AnimationData and applies it to its entity's transform.
class AnimationSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::LateSimulation;

    void OnUpdate(EntityWorld& world) override;
    std::vector<std::type_index> After() const override { return {typeid(AnimationDataSystem)}; }
};

}
