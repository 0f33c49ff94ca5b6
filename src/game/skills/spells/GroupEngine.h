#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// An effect at the cast's position that applies nothing.
class GroupEngine final : public SpellEngine
{
    void OnInit() override { sign = false; }
    void OnIgnition() override { MoveEffects(GetPosition()); }
    void Cast() override { ShowEffects(); }
};

}
