#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/base/values/Value.h"

namespace Qel {

// Where the tested value comes from: an attribute of an object, a variable, or a chance in a variable.
enum class AttrConditionTarget : uint8_t
{
    First = 0,
    Second = 1,
    Var = 2,
    VarPercent = 3
};

// The VAR forms compare with a variable, the others with a constant.
enum class AttrConditionCompute : uint8_t
{
    EQUAL = 0,
    GREATER = 1,
    LESS = 2,
    GREATER_EQUAL = 3,
    LESS_EQUAL = 4,
    MULTIPLE = 5,
    EQUAL_VAR = 6,
    GREATER_VAR = 7,
    LESS_VAR = 8,
    GREATER_EQUAL_VAR = 9,
    LESS_EQUAL_VAR = 10,
    MULTIPLE_VAR = 11,
    NO_EQUAL_VAR = 12,
    NO_EQUAL = 13
};
std::span<const EnumName> NamesOf(AttrConditionCompute);

// One test of a rule.
struct AttrCondition
{
    explicit AttrCondition(const Value& cells);

    // Whether the tested value passes. An unknown comparison never does.
    bool Compute(std::span<const int32_t> vars, int32_t v) const;

    std::string ToString() const;
    Value ToObject() const;

    AttrConditionTarget target = AttrConditionTarget::First;
    // The id of an attribute or the number of a variable.
    uint8_t index = 0;
    AttrConditionCompute compute = AttrConditionCompute::EQUAL;
    int32_t value = 0;
};

// All of them must pass.
using AttrConditionList = std::vector<AttrCondition>;

}
