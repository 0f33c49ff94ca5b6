#pragma once

#include "game/skills/shots/ShotEngine.h"

namespace Qel {

// A shot that finds out in flight what it hits, and applies the cast through requests on its entity. Unless
// the scene has CastColliderSystem and CastSkillSystem, it flies its time and does nothing.
class RayEngine : public ShotEngine
{
protected:
    // Moves the effect. Returns false when the flight is over.
    virtual bool FlyOn() = 0;
    // Returns whether the shot bursts there, and then requests the targets.
    virtual bool Accept(const RayHitData& hit, EntityType type) = 0;

private:
    void OnInit() final;
    void Fly() final;

    std::optional<RayHitData> accepted;
};

}
