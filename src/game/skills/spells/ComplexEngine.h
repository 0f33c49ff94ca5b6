#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// An effect at the caster that shows from ignition on.
class ComplexEngine final : public SpellEngine
{
    void OnIgnition() override { ShowEffects(); }
    void Cast() override { HitTargets(); }
};

}
