#pragma once

#include "game/skills/volleys/SquadVolleyEngine.h"

// Each member throws at the cast's position.
class MultipleThrowEngine final : public Qel::SquadVolleyEngine
{
    void OnIgnition() override { TurnTo(GetPosition()); }
    void Launch(Item& item) override;
};
