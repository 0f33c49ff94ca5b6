/*
 * Reads a unit from its eight-slot record and serves its id and move groups and its two own fields
 * by name. Other groups are left to BattleObject.
 */
#include "game/rules/things/Unit.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

void Unit::DefineField(FieldsDefine& fd)
{
    fd.BindNotice({DefineType::UnitStatus, DefineType::BuildId}).BindChess({DefineType::BuildId});
}

void Unit::Read(const Value& record)
{
    const auto slots = KeepRecord(record, 8);
    IdProp = Strategy::IdProp(slots[0]);
    MoveProp = Strategy::MoveProp(slots[2]);
    // Takes slots 1 and 3 to 5, and needs the id from slot 0 already in place.
    ReadSharedGroups(slots);
    if (!slots[6].IsNil())
        PropTable::Convert(slots[6], Status);
    // Tested first, since assigning an empty result would clear the build.
    if (const std::optional<PositionInt> build = PositionInt::Parse(slots[7]))
        Build = build;
}

PropFields Unit::OwnFields() const
{
    static constexpr PropField fields[] = {
        PropTable::Field<&Unit::Status, PropTable::Always>(DefineType::UnitStatus),
        PropTable::Field<&Unit::Build>(DefineType::BuildId),
    };
    return fields;
}

UpdateProp* Unit::FindProp(std::string_view propType)
{
    if (propType == DefineType::IdPropType)
        return &IdProp;
    return propType == DefineType::MovePropType ? &MoveProp : BattleObject::FindProp(propType);
}

}
