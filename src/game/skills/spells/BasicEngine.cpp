/*
 * Places its effect once, in OnInitEffect. Ignition only turns to the required target and leaves
 * the effect where it is.
 */
#include "game/skills/spells/BasicEngine.h"

#include "framework/core/LogTools.h"

namespace Qel {

void BasicEngine::OnInitEffect()
{
    const Pose origin = Origin();
    LogTools::Log("OnInitEffect {0} {1}", origin.position, origin.Forward());
    if (SceneObject* effect = TakeEffect().Get())
        effect->SetPlace(origin.position, LookRotation(origin.Forward()));
}

void BasicEngine::OnIgnition()
{
    if (RequireTarget())
        TurnToTarget();
}

}
