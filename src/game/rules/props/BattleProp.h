#pragma once

#include "game/rules/props/Prop.h"

namespace Qel::MapData::Strategy {

class BattleProp final : public Prop
{
public:
    BattleProp() = default;
    explicit BattleProp(const Value& record);
    static void DefineField(FieldsDefine& fd);

    int32_t Health = 0;
    // The limit to train to and to show. The attribute "allHealth" is not: a fight overwrites it.
    int32_t AllHealth = 0;
    // Local milliseconds.
    int64_t Combat = 0;
    bool Interfere = false;
    std::shared_ptr<const BaseData> AttackTarget;
    // Of the members of a squad.
    std::vector<int32_t> Healths;
    std::shared_ptr<const BaseData> LastBeAttackTarget;

private:
    PropFields Fields() const override;
};

}
