/*
 * Does the work that is common to the property groups: it finds a field in the table that Fields
 * returns and lets that line get, read, update or check the value. A record is read by position,
 * an update by key.
 */
#include "game/rules/props/Prop.h"

#include "engine/base/text/Format.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

const PropField* FindField(PropFields fields, std::string_view key)
{
    const auto found = std::ranges::find(fields, key, &PropField::key);
    // Points into the caller's table, so it is valid only as long as that table.
    return found == fields.end() ? nullptr : &*found;
}

void ReadFields(BaseProp& holder, PropFields fields, const Value& record, size_t required, size_t first)
{
    // With first = 2 and required = 3 the record needs 5 slots, and slots[0] is its slot 2.
    const std::span<const Value> slots = Wire::Slots(record, first + required).subspan(first);
    // Slots beyond the table are ignored, and fields beyond the record keep their values.
    for (size_t i = 0; i < std::min(fields.size(), slots.size()); i++)
        try
        {
            fields[i].read(holder, slots[i]);
        }
        catch (const DataError& error)
        {
            throw DataError(Format("{0}: {1}", fields[i].key, error.what()));
        }
}

Value Prop::GetField(std::string_view key) const
{
    const PropField* field = FindField(Fields(), key);
    return field ? field->get(*this) : Value();
}

bool Prop::UpdateField(std::string_view key, const Value& value, Value& old)
{
    // Cleared first, so an unknown key or an unchanged value leaves nil here.
    old = {};
    const PropField* field = FindField(Fields(), key);
    return field && field->update(*this, value, old);
}

void Prop::CheckField(std::string_view key, const Value& value) const
{
    // An unknown key passes without an error.
    if (const PropField* field = FindField(Fields(), key))
        field->check(value);
}

void Prop::UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal&, UpdateResult&)
{
    throw std::logic_error(Format("UpdateExtend is not implemented for the group of {0}", extend));
}

// The virtual Fields() works here because the constructors of the final groups call this; in the
// constructor of a base such as OwnerProp it would still be pure.
void Prop::Read(const Value& record, size_t required)
{
    if (!record.IsNil())
        ReadFields(*this, Fields(), record, required);
}

}
