#pragma once

#include "game/skills/shots/ShotEngine.h"

// A shot that homes in on its target.
class ShootEngine final : public Qel::ShotEngine
{
    void OnIgnition() override;
    void ShowCharge(Qel::PowerLaunchEffect& effect, const Qel::Pose& origin) override;
    Qel::Flight Aim(const Qel::Pose& origin) override;
    void Fly() override;

    Vec3f targetHit;
};
