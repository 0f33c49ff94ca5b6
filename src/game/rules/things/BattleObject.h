#pragma once

#include "game/rules/props/AbilityProp.h"
#include "game/rules/props/BattleProp.h"
#include "game/rules/props/MoveProp.h"
#include "game/rules/things/DataRender.h"

namespace Qel::MapData::Strategy {

// A map object with abilities and health: a unit, a build or an item.
class BattleObject : public DataRender
{
public:
    Strategy::AbilityProp AbilityProp{*this};
    Strategy::BattleProp BattleProp;

protected:
    UpdateProp* FindProp(std::string_view propType) override
    {
        if (propType == DefineType::AbilityPropType)
            return &AbilityProp;
        return propType == DefineType::BattlePropType ? &BattleProp : DataRender::FindProp(propType);
    }

    // Slots 0 and 2 differ by kind. The id in slot 0 must have been read: the buffs name their owner by it.
    void ReadSharedGroups(std::span<const Value> slots)
    {
        MapProp = Strategy::MapProp(slots[1]);
        AbilityProp.Parse(slots[3]);
        BattleProp = Strategy::BattleProp(slots[4]);
        SyncProp = Strategy::SyncProp(slots[5]);
    }
};

// One that stands on a cell and is named by it: a build or an item.
class FixedObject : public BattleObject
{
public:
    Value GetId() const final { return NodeProp.Id; }

    Strategy::NodeProp NodeProp;
    Strategy::FixProp FixProp;

protected:
    explicit FixedObject(Vec2i cell = {})
    {
        NodeProp.Id = cell;
        MapProp.Position = PositionInt::FromVector(cell);
    }

    const OwnerProp& Owners() const final { return NodeProp; }
    UpdateProp* FindProp(std::string_view propType) final
    {
        if (propType == DefineType::NodePropType)
            return &NodeProp;
        return propType == DefineType::FixPropType ? &FixProp : BattleObject::FindProp(propType);
    }

    void ReadGroups(std::span<const Value> slots)
    {
        NodeProp = Strategy::NodeProp(slots[0]);
        FixProp = Strategy::FixProp(slots[2]);
        ReadSharedGroups(slots);
    }
};

}
