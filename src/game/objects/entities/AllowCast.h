#pragma once

#include "game/objects/entities/CastData.h"
#include "game/objects/entities/EntityData.h"

namespace Qel::EngineTools {

// Whether the target is the caster, a partner or an enemy, as the skill wants it.
constexpr bool AllowCast(const SkillData& skill, const EntityData& master, const EntityData& target)
{
    switch (skill.targetRelation)
    {
    case TargetRelation::None:
        return true;
    case TargetRelation::Self:
        return master.id == target.id;
    case TargetRelation::Partner:
        return master.IsPartner(target);
    case TargetRelation::Enemy:
        return master.IsEnemy(target);
    }
    return false;
}

}
