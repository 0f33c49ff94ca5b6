/*
 * Launches each shot from the next member's origin.
 */
#include "game/skills/volleys/MultipleShootEngine.h"

void MultipleShootEngine::Launch(Item& item)
{
    const int32_t member = NextMember();
    if (Qel::CastSkin* skin = Caster()->GetCastObject(member))
        skin->LookAt(item.target);
    // Read after LookAt, so that the member's turn can show in its origin.
    const Qel::Pose origin = PoseOf(GetOrigin(member));
    item.shot.Launch(origin, Qel::Flight::PointToPoint(origin.position, item.target, skill->speed));
}
