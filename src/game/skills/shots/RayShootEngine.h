#pragma once

#include "game/skills/shots/RayEngine.h"

// A straight shot, at the target or else ahead, that bursts on the first enemy or terrain.
class RayShootEngine final : public Qel::RayEngine
{
    void ShowCharge(Qel::PowerLaunchEffect& effect, const Qel::Pose& origin) override;
    Qel::Flight Aim(const Qel::Pose& origin) override;
    bool FlyOn() override;
    bool Accept(const Qel::RayHitData& hit, Qel::EntityType type) override;
};
