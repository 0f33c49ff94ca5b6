/*
 * Turns one table row into a buff definition and gives it back as log text or as an array. The
 * constructor finds its values by column name, while ToObject hands them on by position, so the
 * two needn't follow the same order. Text and array each carry only part of the fields.
 */
#include "framework/attributes/definitions/Buff.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

Buff::Buff(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("id");
    effect = row.Text("effect");
    intervalTime = row.Integer("intervalTime");
    sustainedTime = row.Integer("sustainedTime");
    overlying = row.Boolean("overlying");
    attrEffect = row.Record<AttrEffectList>("attrEffect");
    openEvent = row.Boolean("openEvent");
    attrEvent = row.Record<AttrEventList>("attrEvent");
    // The column is castAttr although the field says caster; castDefine below differs in the same
    // way.
    casterAttr = row.Record<AttrEffectList>("castAttr");
    targetAttr = row.Record<AttrEffectList>("targetAttr");
    define = row.Integer("define");
    defineLevel = row.Integer("defineLevel");
    group = row.List<int32_t>("group");
    isDeathClear = row.Boolean("isDeathClear");
    isSave = row.Boolean("isSave");
    isReset = row.Boolean("isReset");
    casterDefine = row.ConvertedByte("castDefine");
    targetDefine = row.ConvertedByte("targetDefine");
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
    // Position is the only key here: counted from 0, overlying is slot 4 and openEvent slot 6. The
    // fields from define on stay out.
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
