#pragma once

#include "framework/attributes/definitions/AttrEffect.h"
#include "framework/attributes/definitions/AttrEvent.h"
#include "framework/core/tables/RefInfo.h"

namespace Qel {

// What a buff is. Built with its table and never changed after. Times are seconds.
class Buff
{
public:
    explicit Buff(const Value& cells);

    std::string ToString() const;
    // The first ten slots of the row.
    Value ToObject() const;

    RefInfo refInfo;
    std::string effect;
    int32_t intervalTime = 0;
    int32_t sustainedTime = 0;
    // It stacks, and its attribute effects follow the height of the stack.
    bool overlying = false;
    bool openEvent = false;
    // For whom carries it, as long as it runs.
    AttrEffectList attrEffect;
    AttrEventList attrEvent;
    AttrEffectList casterAttr;
    AttrEffectList targetAttr;
    // The group whose buffs exclude each other, and the rank within it.
    int32_t define = 0;
    int32_t defineLevel = 0;
    std::vector<int32_t> group;
    bool isDeathClear = false;
    bool isSave = false;
    bool isReset = false;
    // When the effects on caster and target count; 0 is never.
    uint8_t casterDefine = 0;
    uint8_t targetDefine = 0;
};

}
