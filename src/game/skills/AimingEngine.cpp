/*
 * Works out where a cast starts and where it aims, and turns the caster's skin, with a fallback
 * wherever caster, skin, origin object or target may be null.
 */
#include "game/skills/AimingEngine.h"

#include "engine/tree/SceneObject.h"

namespace Qel {

Pose AimingEngine::PoseOf(const SceneObject* origin) const
{
    if (origin)
        return {origin->Position(), origin->Rotation()};
    const Vec3f position = Caster() ? Caster()->GetPosition() : Object().Position();
    // A given position wins over the target. Height is dropped to keep the pose level: from (0, 2,
    // 0) to (3, 5, 4) it faces along (3, 0, 4).
    const Vec3f way = (HasPosition() || !GetTarget() ? GetPosition() : GetTarget()->GetPosition()) - position;
    return {position, LookRotation({way.x, 0, way.z})};
}

Vec3f AimingEngine::PointOnTarget(const SceneObject* hit, Vec3f lastKnown) const
{
    const Life* target = GetTarget();
    if (!target)
        return lastKnown;
    return hit ? hit->Position() : target->GetPosition();
}

CastSkin* AimingEngine::SkinOfCaster() const
{
    return Caster() ? Caster()->GetCastObject() : nullptr;
}

void AimingEngine::TurnTo(Vec3f position) const
{
    if (CastSkin* skin = SkinOfCaster())
        skin->LookAt(position);
}

void AimingEngine::TurnToTarget() const
{
    if (const Life* target = GetTarget())
        TurnTo(target->GetPosition());
}

bool AimingEngine::RequireTarget()
{
    if (GetTarget())
        return true;
    Cancel();
    return false;
}

}
