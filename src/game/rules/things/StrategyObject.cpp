/*
 * Routes reads, updates and checks of a field by its name. The object's own table is tried first;
 * otherwise the field definition of the kind names the property group that gets the call.
 */
#include "game/rules/things/StrategyObject.h"

#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/props/AbilityProp.h"

namespace Qel::MapData::Strategy {

DataType StrategyObject::GetDataType() const
{
    return GetFieldDefine().DataType;
}

Value StrategyObject::GetField(std::string_view key) const
{
    if (const PropField* own = FindField(OwnFields(), key))
        return own->get(*this);
    // The lookup is not const, but the group is only read through a const pointer.
    const UpdateProp* group = const_cast<StrategyObject*>(this)->GroupOf(key);
    return group ? group->GetField(key) : Value();
}

bool StrategyObject::UpdateField(std::string_view key, const Value& value, Value& old)
{
    // Cleared first, so that an unknown key does not leave the caller with a stale old value.
    old = {};
    if (const PropField* own = FindField(OwnFields(), key))
        return own->update(*this, value, old);
    UpdateProp* group = GroupOf(key);
    return group && group->UpdateField(key, value, old);
}

void StrategyObject::CheckField(std::string_view key, const Value& value) const
{
    if (const PropField* own = FindField(OwnFields(), key))
        own->check(value);
    else if (const UpdateProp* group = const_cast<StrategyObject*>(this)->GroupOf(key))
        group->CheckField(key, value);
}

UpdateProp* StrategyObject::Receive(std::string_view propType)
{
    if (propType == DefineType::MapPropType)
        return &MapProp;
    return propType == DefineType::InstancePropType ? this : FindProp(propType);
}

AbilityProp* StrategyObject::FindAbility()
{
    // The cast relies on each FindProp override returning an AbilityProp for this name.
    return static_cast<Strategy::AbilityProp*>(FindProp(DefineType::AbilityPropType));
}

std::span<const Value> StrategyObject::KeepRecord(const Value& record, size_t slots)
{
    Wire::Slots(record, slots);
    lastRecord = record;
    // A view into the kept copy, valid until the next record replaces it.
    return lastRecord.Items();
}

UpdateProp* StrategyObject::GroupOf(std::string_view key)
{
    const FieldDefine* field = GetFieldDefine().Find(key);
    UpdateProp* group = field ? Receive(field->PropType) : nullptr;
    // A field of the instance group leads back to this object. Passing it on would make GetField
    // call itself without end.
    return group == this ? nullptr : group;
}

}
