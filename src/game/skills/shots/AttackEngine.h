#pragma once

#include "game/skills/shots/ShotEngine.h"

namespace Qel {

// A shot at the point where the target is at the cast moment. It hits even if the target has moved on.
class AttackEngine final : public ShotEngine
{
    void OnIgnition() override;
    Flight Aim(const Pose& origin) override;
    void Fly() override;

    Vec3f targetHit;
};

}
