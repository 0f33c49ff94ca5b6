#pragma once

#include "game/skills/shots/RayEngine.h"

// A throw that bursts on terrain or a shield and hits all within its range.
class RayThrowEngine final : public Qel::RayEngine
{
    bool CanCharge() const override { return false; }
    Qel::Flight Aim(const Qel::Pose& origin) override;
    bool FlyOn() override;
    bool Accept(const Qel::RayHitData& hit, Qel::EntityType type) override;
};
