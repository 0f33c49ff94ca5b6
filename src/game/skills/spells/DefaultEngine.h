#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// An effect at the target, else at the cast's position, else at the caster.
class DefaultEngine final : public SpellEngine
{
    void OnInit() override;
    void OnInitEffect() override;
    void OnIgnition() override;
    void Cast() override;
};

}
