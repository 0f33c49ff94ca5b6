#pragma once

#include "game/skills/volleys/VolleyEngine.h"

// Curved shots that home in on the target's members in turn.
class AutoEngine final : public Qel::VolleyEngine
{
    void OnIgnition() override;
    void Launch(Item& item) override;
    void Fly(Item& item) override;
    void ShowImpact(Item& item) override;

    void Track(Item& item) const;
};
