#pragma once

#include "game/skills/volleys/SquadVolleyEngine.h"

// Blows instead of projectiles: each shows the skill's effect for the cast time.
class MultipleEngine final : public Qel::SquadVolleyEngine
{
    void OnIgnition() override;
    void Launch(Item& item) override;
    void Fly(Item& /*item*/) override {}
    void ShowImpact(Item& /*item*/) override {}
};
