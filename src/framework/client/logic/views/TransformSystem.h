#pragma once

#include "engine/tree/entities/EntitySystems.h"

namespace Qel::Corvane::Scripts {

// Moves the entities of the networked objects that other clients act for, in the sync service's world. The
// first transform view of an entity adds it.
class TransformSystem final : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::LateSimulation;

    void OnUpdate(EntityWorld& world) override;
};

}
