#include "framework/attributes/definitions/Buff.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

Buff::Buff(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("ID");
    effect = row.Text("EFFECT");
    intervalTime = row.Integer("INTERVAL_TIME");
    sustainedTime = row.Integer("SUSTAINED_TIME");
    overlying = row.Boolean("OVERLYING");
    attrEffect = row.Record<AttrEffectList>("ATTR_EFFECT");
    openEvent = row.Boolean("OPEN_EVENT");
    attrEvent = row.Record<AttrEventList>("ATTR_EVENT");
    casterAttr = row.Record<AttrEffectList>("CAST_ATTR");
    targetAttr = row.Record<AttrEffectList>("TARGET_ATTR");
    define = row.Integer("DEFINE");
    defineLevel = row.Integer("DEFINE_LEVEL");
    group = row.List<int32_t>("GROUP");
    isDeathClear = row.Boolean("IS_DEATH_CLEAR");
    isSave = row.Boolean("IS_SAVE");
    isReset = row.Boolean("IS_RESET");
    casterDefine = row.ConvertedByte("CAST_DEFINE");
    targetDefine = row.ConvertedByte("TARGET_DEFINE");
}

std::string Buff::ToString() const
{
    return Format("Buff:{0} effect->{1} intervalTime->{2} sustainedTime->{3} attrEffect->{4} attrEvent->{5} "
                  "openEvent->{6} casterAttr->{7} targetAttr->{8}",
                  refInfo.ToString(), effect, intervalTime, sustainedTime, attrEffect.ToString(),
                  attrEvent.ToString(), openEvent, casterAttr.ToString(), targetAttr.ToString());
}

Value Buff::ToObject() const
{
    return ValueArray{refInfo.id,
                      effect,
                      intervalTime,
                      sustainedTime,
                      overlying,
                      attrEffect.ToObject(),
                      openEvent,
                      attrEvent.ToObject(),
                      casterAttr.ToObject(),
                      targetAttr.ToObject()};
}

}
