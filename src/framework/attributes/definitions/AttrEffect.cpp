/*
 * Reads fixed amounts from rows and adds them to the attributes of an object. The list applies its
 * entries in order, each on top of what the one before has stored, so two entries for one
 * attribute add up.
 */
#include "framework/attributes/definitions/AttrEffect.h"

#include "engine/base/maths/Rounding.h"
#include "framework/attributes/AttrManager.h"
#include "framework/attributes/definitions/RecordTexts.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

AttrEffect::AttrEffect(const Value& cells)
{
    RowReader row(cells);
    index = row.Byte("index");
    value = row.Integer("value");
}

std::string AttrEffect::ToString() const
{
    return Format("AttrEffect: index->{0} value->{1}", index, value);
}

Value AttrEffect::ToObject() const
{
    return ValueArray{index, value};
}

AttrEffectList::AttrEffectList(const Value& cells) : attrEffects(RowReader::Items<AttrEffect>(cells))
{
}

void AttrEffectList::Effect(ObjectAttrInf& attrData, int32_t times) const
{
    for (const AttrEffect& effect : attrEffects)
    {
        const int32_t place = attrData.Manager().AttrIndex(effect.index);
        // The product and the sum are both formed in 64 bits and brought back to 32 after each
        // step. A value of 30 gives 60 for times 2 and -30 for times -1.
        const int64_t amount = WrapInt32(int64_t(times) * effect.value);
        attrData.SetWithIndex(place, WrapInt32(attrData.GetWithIndex(place) + amount));
    }
}

std::string AttrEffectList::ToString() const
{
    return RecordTexts::ToString("AttrEffectList", attrEffects);
}

Value AttrEffectList::ToObject() const
{
    return RecordTexts::ToObject(attrEffects);
}

}
