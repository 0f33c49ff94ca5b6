#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/base/values/Value.h"

class SeededRandom;

namespace Qel {

enum class AttrComputeAction : uint8_t
{
    Add = 0,
    Subtract = 1,
    Multiply = 2,
    Divide = 3,
    AddPercent = 4,
    SubtractPercent = 5,
    Percent = 6,
    Min = 7,
    Max = 8,
    Equal = 9,
    AddRandomPercent = 10,
    SubtractRandomPercent = 11,
    RandomPercent = 12,
    Lerp = 13
};
std::span<const EnumName> NamesOf(AttrComputeAction);

// One computation of a rule: it changes a variable by an operand.
struct AttrCompute
{
    explicit AttrCompute(const Value& cells);

    // In 32 bits that wrap. The random actions draw one number each and refuse an operand below 0.
    int32_t Compute(int32_t source, int32_t other, SeededRandom& random) const;

    std::string ToString() const;
    Value ToObject() const;

    // The variable.
    uint8_t index = 0;
    AttrComputeAction action = AttrComputeAction::Add;
    // Where the operand comes from, and its number there: the game's rules know the codes.
    uint8_t target = 0;
    int32_t value = 0;
};

using AttrComputeList = std::vector<AttrCompute>;

}
