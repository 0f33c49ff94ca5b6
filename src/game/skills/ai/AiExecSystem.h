#pragma once

#include "engine/tree/entities/EntitySystems.h"

// Starts the commands that AiSystem chose and refreshes the running ones, at most ten of each in a frame.
class AiExecSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Simulation;

    void OnUpdate(EntityWorld& world) override;

private:
    static constexpr uint8_t batch = 10;

    static void Execute(const EntityWorld& world);
    void Refresh(const EntityWorld& world);

    uint8_t part = 1; // where the window of refreshed units starts
};
