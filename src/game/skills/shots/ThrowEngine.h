#pragma once

#include "game/skills/shots/ShotEngine.h"

// A throw at the cast's position. The caster's skin aims at ignition and throws where it faces.
class ThrowEngine final : public Qel::ShotEngine
{
    void OnIgnition() override;
    Qel::Flight Aim(const Qel::Pose& origin) override;
    void Fly() override;

    Qel::Flight aimed;
};
