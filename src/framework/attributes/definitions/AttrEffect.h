#pragma once

#include "engine/base/values/Value.h"

namespace Qel {

class ObjectAttrInf;

// A fixed amount for one attribute.
struct AttrEffect
{
    explicit AttrEffect(const Value& cells);

    std::string ToString() const;
    Value ToObject() const;

    // The id of the attribute.
    uint8_t index = 0;
    int32_t value = 0;
};

struct AttrEffectList
{
    AttrEffectList() = default;
    explicit AttrEffectList(const Value& cells);

    // Adds the amounts so many times: -1 takes them off again.
    void Effect(ObjectAttrInf& attrData, int32_t times) const;

    std::string ToString() const;
    // In the form of the rows.
    Value ToObject() const;

    std::vector<AttrEffect> attrEffects;
};

}
