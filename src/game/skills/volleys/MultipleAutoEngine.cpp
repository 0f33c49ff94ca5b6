/*
 * Launches curved shots from the caster's members in turn, at the points that AimAtMembers stored.
 */
#include "game/skills/volleys/MultipleAutoEngine.h"

void MultipleAutoEngine::OnIgnition()
{
    TurnToTarget();
    AimAtMembers();
}

void MultipleAutoEngine::Launch(Item& item)
{
    const Qel::Pose origin = PoseOf(GetOrigin(NextMember()));
    item.shot.Launch(origin, Qel::Flight::Curved(origin, skill->distance, item.target, skill->speed));
}
