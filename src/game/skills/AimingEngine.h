#pragma once

#include "framework/core/interfaces/GameObjects.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/skills/Pose.h"

namespace Qel {

// What all engines need to find their origin and aim, whether or not the caster has a skin and whether or not
// caster and target are still there.
class AimingEngine : public BaseEngine
{
protected:
    // Without an origin object: the caster's position, facing the target or position.
    Pose PoseOf(const SceneObject* origin) const;
    Pose Origin() const { return PoseOf(GetOrigin()); }
    // The position of the target's hit object, else of the target, else the last known one.
    Vec3f PointOnTarget(const SceneObject* hit, Vec3f lastKnown = {}) const;

    CastSkin* SkinOfCaster() const;
    void TurnTo(Vec3f position) const;
    void TurnToTarget() const;
    // Cancels the cast and returns false when there is no target.
    bool RequireTarget();
};

}
