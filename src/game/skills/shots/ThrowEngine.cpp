/*
 * Computes the throw at ignition to set the skin's angle, then restarts it at the cast moment from
 * the current origin with the skin's rotation.
 */
#include "game/skills/shots/ThrowEngine.h"

void ThrowEngine::OnIgnition()
{
    aimed = Qel::Flight::Thrown(Origin(), GetPosition(), skill->speed);
    if (Qel::CastSkin* skin = SkinOfCaster())
        skin->SetAngle(-aimed.Angle());
    TurnTo(GetPosition());
}

Qel::Flight ThrowEngine::Aim(const Qel::Pose& origin)
{
    const Qel::CastSkin* skin = SkinOfCaster();
    return aimed.ThrownFrom({origin.position, PoseOf(skin ? skin->GetSceneObject() : nullptr).rotation});
}

void ThrowEngine::Fly()
{
    // The impact is placed at the cast's position, whatever place the entity has reached.
    if (shot.IsPast())
        Land(GetPosition(), {0, 1, 0});
    else
        shot.Follow();
}
