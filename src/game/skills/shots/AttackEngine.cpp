/*
 * Notes the target's hit point at ignition, refreshes it when aiming, flies there point to point
 * and lands once the flight time is past.
 */
#include "game/skills/shots/AttackEngine.h"

namespace Qel {

void AttackEngine::OnIgnition()
{
    if (RequireTarget())
        targetHit = PointOnTarget(GetHit());
}

Flight AttackEngine::Aim(const Pose& origin)
{
    targetHit = PointOnTarget(GetHit(), targetHit);
    Log("Cast");
    return Flight::PointToPoint(origin.position, targetHit, skill->speed);
}

void AttackEngine::Fly()
{
    if (!shot.IsPast())
        return shot.FollowUnturned();
    Log("Hit");
    Land(PointOnTarget(GetHit(), targetHit), ToEuler(shot.Place().rotation));
}

}
