#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// An effect at the cast's position.
class AreaEngine final : public SpellEngine
{
    void OnIgnition() override;
};

}
