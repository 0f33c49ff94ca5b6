#pragma once

#include "game/skills/shots/ShotEngine.h"

// A throw in the direction of the origin. It sinks in a little before it bursts at the cast's position.
class WreckEngine final : public Qel::ShotEngine
{
    void OnInitEffect() override;
    Qel::Flight Aim(const Qel::Pose& origin) override;
    void Fly() override;

    Qel::Flight Elevate(const Qel::Pose& origin) const;
};
