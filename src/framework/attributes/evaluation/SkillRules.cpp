/*
 * Decides by life state, relation and distance whether a skill may be used on a target. The tests
 * are independent of each other and only read their arguments, so a caller may combine them in any
 * order.
 */
#include "framework/attributes/evaluation/SkillRules.h"

#include "engine/base/maths/Rounding.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/core/interfaces/GameObjects.h"

namespace Qel::EngineTools {

namespace {

float RoundedDistance(Vec3f a, Vec3f b)
{
    // Both range tests round here, so 5.004 counts as 5: within a skill distance of 5, but not
    // inside a radius of 5.
    return static_cast<float>(RoundEven(double(Distance(a, b)) * 100) / 100);
}

}

bool AllowStatus(const Skill& skill, const Life* target)
{
    if (!target)
        return false;
    switch (skill.targetStatus)
    {
    case TargetStatus::Live:
        return target->IsLive();
    case TargetStatus::Die:
        return !target->IsLive();
    }
    // Any other status makes no demand on the target.
    return true;
}

bool AllowCast(const Skill& skill, const RealObject* master, const RealObject* target)
{
    const DataObject* own = master ? master->GetData() : nullptr;
    const DataObject* other = target ? target->GetData() : nullptr;
    switch (skill.targetRelation)
    {
    case TargetRelation::None:
        return true;
    case TargetRelation::Self:
        return master == target;
    case TargetRelation::Partner:
        // Partner and enemy need the data of both sides; if either is missing, the answer is no.
        return own && other && own->IsPartner(other);
    case TargetRelation::Enemy:
        return own && other && own->IsEnemy(other);
    }
    return false;
}

bool AllowRange(Vec3f p1, Vec3f p2, float radius)
{
    return RoundedDistance(p1, p2) < radius;
}

bool AllowRange(const Skill& skill, const Cast& cast, Vec3f p)
{
    const float distance = RoundedDistance(cast.GetPosition(), p);
    return distance <= cast.GetCastRadius() && distance <= static_cast<float>(skill.distance);
}

}
