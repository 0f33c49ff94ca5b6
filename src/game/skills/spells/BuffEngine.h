#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// An effect on the target or, for a skill on oneself, on each living member of the caster.
class BuffEngine final : public SpellEngine
{
    void OnInitEffect() override {}
    void OnIgnition() override;

    void DressMembers();
};

}
