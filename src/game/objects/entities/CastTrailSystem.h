#pragma once

#include "engine/tree/entities/EntitySystems.h"

// Moves projectiles along the trails of TrailData.h and turns them into their direction of flight.
class CastTrailSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Simulation;

    void OnUpdate(EntityWorld& world) override;
};
