#pragma once

#include "engine/tree/entities/EntitySystems.h"

// Moves and turns the entities that have the records of ActionData.h. Places change at once; a status that
// ends because its target is gone changes at the start of the next frame.
class MoveSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Simulation;

    void OnUpdate(EntityWorld& world) override;
};

// Ends freezes and automatic holds, and turns what a block has hit into holds. It is not in the default
// world: a scene that needs it adds it, together with CastColliderSystem.
class MoveSystemLater : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Presentation;

    void OnUpdate(EntityWorld& world) override;
};
