#pragma once

#include "game/skills/volleys/SquadVolleyEngine.h"

// Each member turns and shoots at the place where one of the target's members stood at ignition.
class MultipleShootEngine final : public Qel::SquadVolleyEngine
{
    void OnIgnition() override { AimAtMembers(); }
    void Launch(Item& item) override;
};
