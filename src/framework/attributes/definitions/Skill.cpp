#include "framework/attributes/definitions/Skill.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

Skill::Skill(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("ID");
    effect = row.Text("EFFECT");
    distance = row.Integer("DISTANCE");
    range = row.Integer("RANGE");
    speed = row.Integer("SPEED");
    angle = row.Integer("ANGLE");
    number = row.Integer("NUMBER");
    ease = static_cast<EaseType>(row.Integer("EASE"));
    readyTime = row.Float("READY_TIME");
    castTime = row.Float("CAST_TIME");
    coolTime = row.Float("COOL_TIME");
    intervalTime = row.Float("INTERVAL_TIME");
    sustainedTime = row.Float("SUSTAINED_TIME");
    handleType = row.Code<SkillHandleType>("HANDLE_TYPE");
    targetRelation = row.Code<TargetRelation>("TARGET_RELATION");
    targetStatus = row.Code<TargetStatus>("TARGET_STATUS");
    caseNeed = row.Code<SkillCastNeed>("CAST_NEED");
    skillPlan = row.Integer("SKILL_PLAN");
    castType = row.Code<SkillCastType>("CAST_TYPE");
    call = row.Integer("CALL");
    callNumber = row.Integer("CALL_NUMBER");
    openEvent = row.Boolean("OPEN_EVENT");
    attrEvent = row.Record<AttrEventList>("ATTR_EVENT");
    casterAttr = row.Record<AttrEffectList>("CAST_ATTR");
    targetAttr = row.Record<AttrEffectList>("TARGET_ATTR");
}

std::string Skill::ToString() const
{
    return Format("Skill:{0} effect->{1} distance->{2} range->{3} speed->{4} angle->{5} number->{6} "
                  "ease->{7} readyTime->{8} castTime->{9} coolTime->{10} intervalTime->{11} "
                  "sustainedTime->{12} handleType->{13} targetRelation->{14} targetStatus->{15} "
                  "skillPlan->{16} caseNeed->{17} castType->{18} call->{19} callNumber->{20} "
                  "openEvent->{21} attrEvent->{22} casterAttr->{23} targetAttr->{24}",
                  refInfo.ToString(), effect, distance, range, speed, angle, number, ease, readyTime,
                  castTime, coolTime, intervalTime, sustainedTime, handleType, targetRelation, targetStatus,
                  skillPlan, caseNeed, castType, call, callNumber, openEvent, attrEvent.ToString(),
                  casterAttr.ToString(), targetAttr.ToString());
}

Value Skill::ToObject() const
{
    const auto code = [](auto value) { return static_cast<uint8_t>(value); };
    return ValueArray{refInfo.id,
                      effect,
                      distance,
                      range,
                      speed,
                      angle,
                      number,
                      static_cast<int32_t>(ease),
                      readyTime,
                      castTime,
                      coolTime,
                      intervalTime,
                      sustainedTime,
                      code(handleType),
                      code(targetRelation),
                      code(targetStatus),
                      code(caseNeed),
                      skillPlan,
                      code(castType),
                      call,
                      callNumber,
                      openEvent,
                      attrEvent.ToObject(),
                      casterAttr.ToObject(),
                      targetAttr.ToObject()};
}

}
