/*
 * Converts abilities between positional arrays and typed fields; reading and writing must keep the
 * same slot order.
 */
#include "game/rules/payloads/Ability.h"

#include "framework/core/tables/RowReader.h"

namespace Qel::MapData::Strategy {

// BuffExtend is built from the Extend member, which must therefore stay declared before it.
Ability::Ability(const Value& form)
    : Level(form.At(0).ToInt32()), Attr(RowReader::Items<int32_t>(form.At(1))),
      Buff(RowReader::Items<int32_t>(form.At(2))), DirectIds(RowReader::Items<int32_t>(form.At(3))),
      Extend(form.At(4)), BuffExtend(Extend)
{
}

Value Ability::Object() const
{
    return ValueArray{Level, Wire::Values(Attr), Wire::Values(Buff), Wire::Values(DirectIds), Extend};
}

void AbilityInfo::Parse(const ::Value& form)
{
    Key = form.At(0).ToByte();
    Value = form.At(1).ToInt32();
}

}
