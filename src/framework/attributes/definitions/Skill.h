#pragma once

#include "framework/attributes/definitions/AttrEffect.h"
#include "framework/attributes/definitions/AttrEvent.h"
#include "framework/core/geometry/EaseType.h"
#include "framework/core/interfaces/ObjectKinds.h"
#include "framework/core/tables/RefInfo.h"

namespace Qel {

// What a skill is. Built with its table and never changed after.
class Skill
{
public:
    explicit Skill(const Value& cells);

    std::string ToString() const;
    // The slots of the row, the events without their parameters.
    Value ToObject() const;

    RefInfo refInfo;
    std::string effect;
    int32_t distance = 0;
    int32_t range = 0;
    int32_t speed = 0;
    int32_t angle = 0;
    // The most targets or points of one cast.
    int32_t number = 0;
    float readyTime = 0;
    float castTime = 0;
    float coolTime = 0;
    float intervalTime = 0;
    float sustainedTime = 0;
    EaseType ease = EaseType();
    SkillHandleType handleType = SkillHandleType::Default;
    TargetRelation targetRelation = TargetRelation::None;
    TargetStatus targetStatus = TargetStatus::Live;
    SkillCastNeed caseNeed = SkillCastNeed::None;
    // Selects the engine that carries it out.
    int32_t skillPlan = 0;
    SkillCastType castType = SkillCastType::Now;
    int32_t call = 0;
    int32_t callNumber = 0;
    bool openEvent = false;
    AttrEventList attrEvent;
    AttrEffectList casterAttr;
    AttrEffectList targetAttr;
};

}
