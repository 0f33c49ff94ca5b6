#pragma once

#include "game/rules/battle/BattleBuff.h"

namespace Qel::MapData::Strategy {

// What an object can do, as the server's tasks carry it.
struct Ability : SubmitData
{
    Ability() = default;
    explicit Ability(const Value& form);
    Value Object() const override;

    int32_t Level = 0;
    // Attribute id and value in turn.
    std::vector<int32_t> Attr;
    std::vector<int32_t> Buff;
    std::vector<int32_t> DirectIds;
    // The buff list as it was received, which is how it is written back, and as it is read.
    Value Extend;
    BattleBuff BuffExtend;
};

struct AbilityInfo : DuplexData
{
    ::Value Object() const override { return ValueArray{Key, Value}; }
    void Parse(const ::Value& form) override;

    uint8_t Key = 0;
    int32_t Value = 0;
};

}
