/*
 * Launches a straight shot that keeps its launch rotation, as FlyOn moves the effect without
 * turning it, and requests its targets where an enemy or terrain stops it.
 */
#include "game/skills/shots/RayShootEngine.h"

void RayShootEngine::ShowCharge(Qel::PowerLaunchEffect& effect, const Qel::Pose& origin)
{
    effect.Size(power + 1);
    effect.Move(origin.position);
}

Qel::Flight RayShootEngine::Aim(const Qel::Pose& origin)
{
    const Vec3f forward = PoseOf(Caster() ? Caster()->GetSceneObject() : nullptr).Forward();
    const Vec3f ahead = origin.position + forward * float(skill->distance);
    return Qel::Flight::Straight(origin.position, PointOnTarget(GetHit(), ahead), skill->speed);
}

bool RayShootEngine::FlyOn()
{
    shot.FollowUnturned();
    return !shot.IsPast();
}

bool RayShootEngine::Accept(const Qel::RayHitData& hit, Qel::EntityType type)
{
    if (!type.enemy && !type.terrain)
        return false;
    // A range selects targets by the point of impact. Without one, an enemy is requested directly,
    // while terrain ends the flight and requests nothing.
    if (skill->range > 0)
        CastTarget(hit.point);
    else if (type.enemy)
        CastTarget(hit.entity);
    return true;
}
