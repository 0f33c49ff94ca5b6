/*
 * Unpacks one party of a battle from a positional record, converting each slot by its fixed index.
 * Object writes back just the type and id, so the full record cannot be rebuilt from a snapshot.
 */
#include "game/rules/payloads/AttackObject.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/tables/RowReader.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::SerializeInt::Byte2Vector;

AttackObject::AttackObject(const Value& record)
{
    // Slots 0 to 13 are read without a check, hence the 14.
    const auto slots = Wire::Slots(record, 14);
    DataType = MapData::DataType(slots[0].ToByte());
    Id = slots[1];
    AccountId = slots[2].ToInt32();
    Identity = slots[3].ToInt32();
    Key = slots[4].ToText();
    Position = Byte2Vector(slots[5]);
    Visible = slots[6].ToInt32();
    Direction = Byte2Vector(slots[7].BytesView());
    Readying = slots[8].ToBool();
    Crossed = slots[9].ToBool();
    BeCross = slots[10].ToBool();
    AttrAbility = RowReader::Items<int32_t>(slots[11]);
    BuffAbility = RowReader::Items<int32_t>(slots[12]);
    BuffAbilityExtend = std::make_shared<BattleBuff>(slots[13]);
    // The two lists are optional one by one: a record of 15 slots fills Healths and leaves
    // AllHealths empty.
    if (slots.size() > 14)
        Healths = RowReader::Items<int32_t>(slots[14]);
    if (slots.size() > 15)
        AllHealths = RowReader::Items<int32_t>(slots[15]);
}

const FieldsDefine& AttackObject::GetFieldDefine() const
{
    throw std::logic_error("AttackObject.GetFieldDefine is not implemented");
}

}
