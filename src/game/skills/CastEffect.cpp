#include "game/skills/CastEffect.h"

#include "framework/core/interfaces/Effects.h"
#include "framework/shell/pool/ObjectService.h"

namespace Qel {

CastEffect::CastEffect(SceneObject* taken) : object(taken), scale(taken ? taken->LocalScale() : Vec3f())
{
}

void CastEffect::Release()
{
    SceneObject* const held = object.Get();
    if (!held)
        return;
    if (auto* projectile = Find<LaunchEffect>())
        projectile->Clear();
    if (auto* shown = Find<BaseEffect>())
        shown->Hide();
    ObjectService::single()->DestroyObj(object.Get());
    // Leaving a scaled parent changes it, and the change would add up from cast to cast.
    held->SetLocalScale(scale);
}

}
