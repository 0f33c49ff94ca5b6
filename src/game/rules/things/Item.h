#pragma once

#include "game/rules/things/BattleObject.h"

namespace Qel::MapData::Strategy {

// Something that lies on the map to be picked up.
class Item final : public FixedObject
{
public:
    explicit Item(Vec2i cell) : FixedObject(cell) {}
    explicit Item(const Value& record) { ReadGroups(KeepRecord(record, 6)); }

    // Reads the other's last record.
    void CopyFrom(const Item& other) { ReadGroups(KeepRecord(other.LastRecord(), 6)); }

    const FieldsDefine& GetFieldDefine() const override { return DefineType::ItemField(); }
};

}
