/*
 * Reads accounts and legions from a full or a short record and finds their property groups and
 * lists by name. Both forms start with the open and map groups, which ReadGroups handles, but the
 * later slots differ, so a record must go to the reader for its form. KeepRecord gives the slots.
 */
#include "game/rules/things/Account.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

UpdateProp* OwningObject::FindProp(std::string_view propType)
{
    if (propType == DefineType::OpenPropType)
        return &OpenProp;
    return propType == DefineType::AbilityPropType ? &AbilityProp : nullptr;
}

void OwningObject::ReadGroups(std::span<const Value> slots, const Value& ability)
{
    OpenProp = Strategy::OpenProp(slots[0]);
    MapProp = Strategy::MapProp(slots[1]);
    // Parsed in place and not assigned anew like the two above, because AbilityProp is constructed
    // with its owner.
    AbilityProp.Parse(ability);
}

std::shared_ptr<Account> Account::AccountSimple(const Value& shortRecord)
{
    auto account = std::make_shared<Account>();
    account->ReadSimple(shortRecord);
    return account;
}

void Account::DefineField(FieldsDefine& fd)
{
    fd.BindNotice({DefineType::LegionId});
}

void Account::Read(const Value& record)
{
    const auto slots = KeepRecord(record, 9);
    ReadGroups(slots, slots[2]);
    PropTable::Convert(slots[3], Units);
    Builds = Wire::Records<MapNode>(slots[4]);
    Nodes = Wire::Records<MapNode>(slots[5]);
    Items = Wire::Records<MapNode>(slots[6]);
    LegionId = slots[7].ToInt32();
    Name = slots[8].ToText();
}

void Account::ReadSimple(const Value& record)
{
    // Without the ability group and the lists, legion and name move from slots 7 and 8 to 2 and 3.
    const auto slots = KeepRecord(record, 4);
    ReadGroups(slots, {});
    // An earlier full record may have filled the lists, and this form has nothing to replace them
    // with.
    Units.clear();
    Builds = Nodes = Items = {};
    LegionId = slots[2].ToInt32();
    Name = slots[3].ToText();
}

PropFields Account::OwnFields() const
{
    // Static, so the result may refer to the array after the call.
    static constexpr PropField fields[] = {PropTable::Field<&Account::LegionId>(DefineType::LegionId)};
    return fields;
}

// Units are held as string ids, so they are found here and not through ListNode. The pointer leads
// to the account's own list, and changes through it change the account.
std::vector<std::string>* Account::ListId(std::string_view relation)
{
    return relation == DefineType::UnitId ? &Units : nullptr;
}

std::vector<MapNode>* Account::ListNode(std::string_view relation)
{
    if (relation == DefineType::BuildId)
        return &Builds;
    if (relation == DefineType::NodeId)
        return &Nodes;
    return relation == DefineType::ItemId ? &Items : nullptr;
}

std::shared_ptr<Legion> Legion::LegionSimple(const Value& shortRecord)
{
    auto legion = std::make_shared<Legion>();
    legion->ReadSimple(shortRecord);
    return legion;
}

void Legion::Read(const Value& record)
{
    const auto slots = KeepRecord(record, 6);
    ReadGroups(slots, slots[2]);
    Regions = Wire::Records<MapNode>(slots[3]);
    Name = slots[4].ToText();
    IsOffice = slots[5].ToBool();
}

void Legion::ReadSimple(const Value& record)
{
    const auto slots = KeepRecord(record, 4);
    ReadGroups(slots, {});
    Regions.clear();
    Name = slots[2].ToText();
    // A number in this form, where the full one has a boolean: 1 gives true, 0 gives false.
    IsOffice = slots[3].ToInt32() > 0;
}

std::vector<MapNode>* Legion::ListNode(std::string_view relation)
{
    return relation == DefineType::RegionId ? &Regions : nullptr;
}

}
