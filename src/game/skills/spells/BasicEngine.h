#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// An effect at the origin, facing as that does.
class BasicEngine final : public SpellEngine
{
    void OnInitEffect() override;
    void OnIgnition() override;
};

}
