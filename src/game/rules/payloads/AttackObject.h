#pragma once

#include "game/mapdata/wire/BaseData.h"
#include "game/rules/battle/BattleBuff.h"

namespace Qel::MapData::Strategy {

// One party of a battle as it was when the task was made. It is held by shared_ptr: the results of a battle
// name the very snapshot that they are about.
struct AttackObject final : DefineData
{
    AttackObject() = default;
    explicit AttackObject(const Value& record);

    Value Object() const override { return ValueArray{DataType.Value(), Id}; }
    MapData::DataType GetDataType() const override { return DataType; }
    Value GetId() const override { return Id; }
    // A snapshot has no fields: throws std::logic_error.
    const FieldsDefine& GetFieldDefine() const override;

    MapData::DataType DataType;
    Value Id;
    int32_t AccountId = 0;
    int32_t Identity = 0;
    std::string Key;
    Vec2i Position;
    int32_t Visible = 0;
    Vec2i Direction;
    bool Readying = false;
    bool Crossed = false;
    bool BeCross = false;
    // Attribute id and value in turn.
    std::vector<int32_t> AttrAbility;
    // The ids of its innate buffs.
    std::vector<int32_t> BuffAbility;
    std::shared_ptr<const BattleBuff> BuffAbilityExtend = std::make_shared<BattleBuff>();
    // For each member of a squad its health, and its share of "allHealth" in percent. A single body has none.
    std::vector<int32_t> Healths;
    std::vector<int32_t> AllHealths;
};

// Damage, and whom it is credited to.
struct InjuryItem : SubmitData
{
    InjuryItem(const DefineData& data, int32_t score)
        : DataType(data.GetDataType()), Id(data.GetId()), Score(score)
    {
    }
    Value Object() const override { return ValueArray{DataType.Value(), Id, Score}; }

    MapData::DataType DataType;
    Value Id;
    int32_t Score;
};

}
