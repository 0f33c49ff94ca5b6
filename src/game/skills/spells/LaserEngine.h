#pragma once

#include "game/skills/spells/SpellEngine.h"

namespace Qel {

// A beam from the origin to the target, as they stand at ignition. The cast reaches the target through
// CastSkillSystem, and through its target changes if it was given any.
class LaserEngine final : public SpellEngine
{
    void OnInit() override { sign = false; }
    void OnIgnition() override;
    void Cast() override;
};

}
