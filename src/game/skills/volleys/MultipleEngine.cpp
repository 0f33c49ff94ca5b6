/*
 * Uses each shot's flight as a mere timer, at whose end the blow is applied.
 */
#include "game/skills/volleys/MultipleEngine.h"

void MultipleEngine::OnIgnition()
{
    TurnToTarget();
    RequireMembers();
}

void MultipleEngine::Launch(Item& item)
{
    item.shot.Launch({Object().Position()}, {skill->castTime});
    if (auto* effect = item.shot.Shown<Qel::BaseEffect>())
        effect->Show();
}
