/*
 * Ends a cast's hold on its effect: the projectile is cleared and the effect hidden before the
 * pool takes the object back.
 */
#include "game/skills/CastEffect.h"

#include "framework/core/interfaces/Effects.h"
#include "framework/shell/pool/ObjectService.h"

namespace Qel {

void CastEffect::Release()
{
    if (!object)
        return;
    if (auto* projectile = Find<LaunchEffect>())
        projectile->Clear();
    if (auto* shown = Find<BaseEffect>())
        shown->Hide();
    ObjectService::single()->DestroyObj(object.Get());
}

}
