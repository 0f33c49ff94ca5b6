#pragma once

#include "game/skills/volleys/SquadVolleyEngine.h"

// `number` curved shots for each member, at the places where the target's members stood at ignition.
class MultipleAutoEngine final : public Qel::SquadVolleyEngine
{
    int32_t ShotCount() const override { return skill->number * SquadVolleyEngine::ShotCount(); }
    void OnIgnition() override;
    void Launch(Item& item) override;
};
