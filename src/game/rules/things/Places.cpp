/*
 * Reads fortresses, regions and puts from their records, each with its map group in slot 0. A
 * fortress then fills four lists, which are reached by relation name; a region and a put fill
 * single fields through the tables in OwnFields, which also serve reads and updates by name.
 */
#include "game/rules/things/Places.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

void Fortress::Read(const Value& record)
{
    const auto slots = KeepRecord(record, 5);
    MapProp = Strategy::MapProp(slots[0]);
    PropTable::Convert(slots[1], Units);
    PropTable::Convert(slots[2], AiUnits);
    // Assigned as a whole, so a new record replaces the nodes of the last one and adds nothing to
    // them.
    Builds = Wire::Records<MapNode>(slots[3]);
    AiBuilds = Wire::Records<MapNode>(slots[4]);
}

std::vector<std::string>* Fortress::ListId(std::string_view relation)
{
    if (relation == DefineType::UnitId)
        return &Units;
    // Null for the build relations too: those lists hold map nodes and go through ListNode.
    return relation == DefineType::AiUnitId ? &AiUnits : nullptr;
}

std::vector<MapNode>* Fortress::ListNode(std::string_view relation)
{
    if (relation == DefineType::BuildId)
        return &Builds;
    return relation == DefineType::AiBuildId ? &AiBuilds : nullptr;
}

void Region::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    fd.BindNotice({K::DispatchTime, K::DispatchTarget, K::ManualTarget, K::RefreshDefend, K::BuildId,
                   K::Battle, K::BattleStartIdentity});
}

void Region::Read(const Value& record)
{
    MapProp = Strategy::MapProp(KeepRecord(record, 8)[0]);
    ReadFields(*this, OwnFields(), record, 7, 1);
}

PropFields Region::OwnFields() const
{
    using PropTable::Field;
    // The order is that of slots 1 to 7 in the record, so an entry put in the middle would shift
    // the ones after it.
    static constexpr PropField fields[] = {
        Field<&Region::DispatchTime>(DefineType::DispatchTime),
        Field<&Region::DispatchTarget>(DefineType::DispatchTarget),
        Field<&Region::ManualTarget>(DefineType::ManualTarget),
        Field<&Region::RefreshDefend>(DefineType::RefreshDefend),
        Field<&Region::Build>(DefineType::BuildId),
        Field<&Region::Battle>(DefineType::Battle),
        Field<&Region::BattleStartIdentity>(DefineType::BattleStartIdentity),
    };
    return fields;
}

void Put::DefineField(FieldsDefine& fd)
{
    fd.BindNotice({DefineType::Range});
}

void Put::Read(const Value& record)
{
    MapProp = Strategy::MapProp(KeepRecord(record, 3)[0]);
    ReadFields(*this, OwnFields(), record, 2, 1);
}

PropFields Put::OwnFields() const
{
    // ServerTime gives EndTime as local time, while the times of a region are stored without it
    // and stay the server's.
    static constexpr PropField fields[] = {
        PropTable::Field<&Put::Range>(DefineType::Range),
        PropTable::Field<&Put::EndTime, PropTable::ServerTime>(DefineType::EndTime),
    };
    return fields;
}

}
