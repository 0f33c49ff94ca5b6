/*
 * Logs each step and hands it on to SpellEngine, except ignition, where it places the effect
 * itself.
 */
#include "game/skills/spells/DefaultEngine.h"

namespace Qel {

void DefaultEngine::OnInit()
{
    Log("OnInit");
    SpellEngine::OnInit();
}

void DefaultEngine::OnInitEffect()
{
    Log("OnInitEffect");
    SpellEngine::OnInitEffect();
}

void DefaultEngine::OnIgnition()
{
    Log("OnIgnition");
    // With neither, the effect stays where OnInitEffect left it.
    if (!GetTarget() && !HasPosition())
        return;
    const Vec3f place = PointOnTarget(nullptr, GetPosition());
    TurnTo(place);
    MoveEffects(place);
}

void DefaultEngine::Cast()
{
    Log("Cast");
    SpellEngine::Cast();
}

}
