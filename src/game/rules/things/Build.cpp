/*
 * Reads a build from its nine-slot record and serves its status as the only field of its own,
 * while the two unit lists are reached by relation name through ListId.
 */
#include "game/rules/things/Build.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/mapdata/wire/TimeTools.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

void Build::DefineField(FieldsDefine& fd)
{
    fd.BindNotice({DefineType::BuildStatus}).BindChess({DefineType::BuildStatus});
}

void Build::Read(const Value& record)
{
    const auto slots = KeepRecord(record, 9);
    ReadGroups(slots);
    // On a new build a nil slot leaves Status null, and then Has is false even for
    // BuildStatus::None.
    if (!slots[6].IsNil())
        PropTable::Convert(slots[6], Status);
    PropTable::Convert(slots[7], Units);
    PropTable::Convert(slots[8], AiUnits);
}

PropFields Build::OwnFields() const
{
    static constexpr PropField fields[] = {
        PropTable::Field<&Build::Status, PropTable::Always>(DefineType::BuildStatus),
    };
    return fields;
}

std::vector<std::string>* Build::ListId(std::string_view relation)
{
    if (relation == DefineType::UnitId)
        return &Units;
    return relation == DefineType::AiUnitId ? &AiUnits : nullptr;
}

bool Build::IsRunning(BuildStatus status) const
{
    // EndOf gives 0 for another status, which the first test rules out. With a Time of 5000, it
    // runs at 4999 but not at 5000.
    return EndOf(status) > 0 && TimeTools::CurrentMill() < EndOf(status);
}

}
