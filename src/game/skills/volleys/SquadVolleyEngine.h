#pragma once

#include "game/skills/volleys/VolleyEngine.h"

namespace Qel {

// A volley with one shot for each living member of the caster. Shot i applies change i of each target, and
// the cast ends when all have arrived. Once the caster has no members left, the remaining shots miss.
class SquadVolleyEngine : public VolleyEngine
{
protected:
    // Cancels the cast and returns false unless the target has living members.
    bool RequireMembers();
    // The same, and gives the shots the target's members in turn.
    bool AimAtMembers();
    virtual const SceneObject* MarkOn(int32_t member) const { return GetHit(member); }

    int32_t ShotCount() const override { return members; }
    void ShowImpact(Item& item) override { item.shot.Hit(item.target, ToEuler(item.shot.Place().rotation)); }

private:
    void OnInit() final;
    bool CanFire() const final { return GetNumber() > 0; }
    void Apply(int32_t index, bool hit) final { HitTarget(index, hit); }
    bool IsComplete(int32_t /*index*/) const final { return finished == items.size(); }

    int32_t members = 0; // when the cast was set up, which is when its changes were decided
};

}
