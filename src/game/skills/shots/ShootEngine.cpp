/*
 * Aims at the target's hit point and corrects the end of the flight in each frame until the shot
 * is due.
 */
#include "game/skills/shots/ShootEngine.h"

void ShootEngine::OnIgnition()
{
    if (RequireTarget())
        targetHit = PointOnTarget(GetHit());
}

void ShootEngine::ShowCharge(Qel::PowerLaunchEffect& effect, const Qel::Pose& origin)
{
    effect.Size(power);
    effect.Move(origin.position, origin.rotation);
}

Qel::Flight ShootEngine::Aim(const Qel::Pose& origin)
{
    return Qel::Flight::PointToPoint(origin.position, targetHit, skill->speed);
}

void ShootEngine::Fly()
{
    if (shot.IsDue())
    {
        Log("Hit");
        return Land(shot.Place().position, ToEuler(shot.Place().rotation));
    }
    shot.Follow();
    // The previous point is the fallback, so the shot flies on to it when there is no hit object.
    targetHit = PointOnTarget(GetHit(), targetHit);
    shot.Retarget(targetHit);
}
