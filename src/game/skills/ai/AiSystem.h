#pragma once

#include "engine/tree/entities/EntitySystems.h"

// Thinks for AI units: gathers them round leaders, lets the leaders scan, and chooses a command for each
// unit. What it changes takes effect at the start of the next frame. It is not in the default world: a scene
// with AI adds it, AiExecSystem and CastColliderSystem.
class AiSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Simulation;

    void OnUpdate(EntityWorld& world) override;
    std::vector<std::type_index> After() const override;
    std::vector<std::type_index> Before() const override;
};
