/*
 * Moves the standing effects to the cast's position at ignition and turns that way.
 */
#include "game/skills/spells/AreaEngine.h"

namespace Qel {

void AreaEngine::OnIgnition()
{
    MoveEffects(GetPosition());
    TurnTo(GetPosition());
}

}
