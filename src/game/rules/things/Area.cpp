/*
 * Fills an area from a record: three property groups come from slots 0 to 2, then the area's own
 * four fields through the table in OwnFields. The same table serves reads and updates by field
 * name in the base.
 */
#include "game/rules/things/Area.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

void Area::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    const FieldNames names = {K::StartTime, K::EndTime, K::LogicMode, K::IntervalTime};
    fd.BindNotice(names).BindChess(names);
}

void Area::Read(const Value& record)
{
    const auto slots = KeepRecord(record, 7);
    IdProp = Strategy::IdProp(slots[0]);
    MapProp = Strategy::MapProp(slots[1]);
    SyncProp = Strategy::SyncProp(slots[2]);
    // Four fields from slot 3 on, in table order: StartTime is slot 3 and IntervalTime slot 6, the
    // last of the seven.
    ReadFields(*this, OwnFields(), record, 4, 3);
}

PropFields Area::OwnFields() const
{
    using PropTable::Field, PropTable::ServerTime;
    static constexpr PropField fields[] = {
        Field<&Area::StartTime, ServerTime>(DefineType::StartTime),
        Field<&Area::EndTime, ServerTime>(DefineType::EndTime),
        Field<&Area::LogicMode>(DefineType::LogicMode),
        Field<&Area::IntervalTime>(DefineType::IntervalTime),
    };
    return fields;
}

UpdateProp* Area::FindProp(std::string_view propType)
{
    return propType == DefineType::IdPropType ? &IdProp : DataRender::FindProp(propType);
}

}
