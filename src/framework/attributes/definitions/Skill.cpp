/*
 * Turns one table row into a skill definition and gives it back as log text or as an array. The
 * constructor fills all fields by column name, and both outputs carry every one of them. The
 * nested event and effect lists convert themselves through their own ToString and ToObject. A new
 * field therefore has to be added in three places to stay complete: the constructor, the text with
 * its numbered placeholders, and the array.
 */
#include "framework/attributes/definitions/Skill.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

Skill::Skill(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("id");
    effect = row.Text("effect");
    distance = row.Integer("distance");
    range = row.Integer("range");
    speed = row.Integer("speed");
    angle = row.Integer("angle");
    number = row.Integer("number");
    // The ease comes from an integer column and is cast directly, so this line does no check that
    // the number names a member of the enum.
    ease = static_cast<EaseType>(row.Integer("ease"));
    // The times of a skill may have fractions, whereas those of a buff are whole numbers.
    readyTime = row.Float("readyTime");
    castTime = row.Float("castTime");
    coolTime = row.Float("coolTime");
    intervalTime = row.Float("intervalTime");
    sustainedTime = row.Float("sustainedTime");
    handleType = row.Code<SkillHandleType>("handleType");
    targetRelation = row.Code<TargetRelation>("targetRelation");
    targetStatus = row.Code<TargetStatus>("targetStatus");
    // The column is castNeed, the field caseNeed.
    caseNeed = row.Code<SkillCastNeed>("castNeed");
    skillPlan = row.Integer("skillPlan");
    castType = row.Code<SkillCastType>("castType");
    call = row.Integer("call");
    callNumber = row.Integer("callNumber");
    openEvent = row.Boolean("openEvent");
    attrEvent = row.Record<AttrEventList>("attrEvent");
    casterAttr = row.Record<AttrEffectList>("castAttr");
    targetAttr = row.Record<AttrEffectList>("targetAttr");
}

std::string Skill::ToString() const
{
    // The placeholders count through the arguments, so both lists must change together. Here
    // skillPlan is 16 and caseNeed 17; the array has them the other way round.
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
    // Narrows an enum to one byte for the array. The ease doesn't go through it and keeps its 32
    // bits, as it was read.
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
