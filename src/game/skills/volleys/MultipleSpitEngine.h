#pragma once

#include "game/skills/volleys/SquadVolleyEngine.h"

// Each member's effect stays at its origin for the cast time, then bursts on one of the target's members.
class MultipleSpitEngine final : public Qel::SquadVolleyEngine
{
    const SceneObject* MarkOn(int32_t member) const override;
    void OnIgnition() override;
    void Launch(Item& item) override;
    void Fly(Item& /*item*/) override {}
    void ShowImpact(Item& item) override { item.shot.Hit(item.target, {}); }
};
