#pragma once

#include "game/mapdata/fields/DataInfo.h"
#include "game/rules/props/DefineType.h"

namespace Qel::MapData::Strategy {

// One line of a table of fields; PropFields.h makes them.
struct PropField
{
    std::string_view key;
    Value (*get)(const BaseProp& holder);
    void (*read)(BaseProp& holder, const Value& wire);
    bool (*update)(BaseProp& holder, const Value& wire, Value& old);
    void (*check)(const Value& wire);
};
using PropFields = std::span<const PropField>;

// Null for an unknown key.
const PropField* FindField(PropFields fields, std::string_view key);
// Reads the slots from `first` on into the fields, in the order of the table. The record must have a slot for
// each of the first `required` fields. Throws DataError that names the field.
void ReadFields(BaseProp& holder, PropFields fields, const Value& record, size_t required, size_t first = 0);

// A property group: a few fields of a map object. Its table of fields says how they are read from its record
// and updated by key. A nil record gives the empty group.
//
// GetField and the old values of a change set give numbers and texts as they are, a cell or a position as a
// cell, lists as arrays, records as object values (`value.As<Sustain>()`), and nil for none.
class Prop : public UpdateProp
{
public:
    Value GetField(std::string_view key) const override;
    bool UpdateField(std::string_view key, const Value& value, Value& old) override;
    void CheckField(std::string_view key, const Value& value) const override;
    // Throws std::logic_error in a group without extension lists.
    void UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total,
                      UpdateResult& result) override;

protected:
    virtual PropFields Fields() const = 0;
    void Read(const Value& record, size_t required);
};

}
