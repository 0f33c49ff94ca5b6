#pragma once

#include "engine/tree/entities/EntitySystems.h"

// Applies skills through the entity world: it turns the target requests and hit answers on the entities of
// engines into calls of Life::OnSkill. It is not in the default world: a scene that needs it adds it.
class CastSkillSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Simulation;

    void OnUpdate(EntityWorld& world) override;
};
