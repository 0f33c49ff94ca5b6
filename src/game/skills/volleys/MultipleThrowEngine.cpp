/*
 * Launches from the members' origins in turn, all towards one point.
 */
#include "game/skills/volleys/MultipleThrowEngine.h"

void MultipleThrowEngine::Launch(Item& item)
{
    const Qel::Pose origin = PoseOf(GetOrigin(NextMember()));
    item.target = GetPosition();
    item.shot.Launch(origin, Qel::Flight::Thrown(origin, item.target, skill->speed));
}
