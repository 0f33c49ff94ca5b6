/*
 * Shows the beam at ignition and requests the target at each cast moment.
 */
#include "game/skills/spells/LaserEngine.h"

#include "game/skills/effects/LaserEffect.h"

namespace Qel {

void LaserEngine::OnIgnition()
{
    if (!RequireTarget())
        return;
    // OnInitEffect has added an entry even if there was no effect, so the list is not empty here.
    if (auto* laser = effects.front().Find<LaserEffect>())
    {
        const SceneObject* origin = GetOrigin();
        laser->Show();
        laser->Fire(origin ? *origin : Object(), PointOnTarget(GetHit()));
    }
    TurnToTarget();
}

void LaserEngine::Cast()
{
    if (const Life* target = GetTarget())
        CastTarget(*target);
    if (HasTargetChanges())
        HitTargets();
}

}
