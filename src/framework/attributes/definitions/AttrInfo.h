#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/base/values/Value.h"
#include "framework/core/tables/RefInfo.h"

class SeededRandom;

namespace Qel {

// How a condition reads the value of an attribute.
enum class AttrInfoType : uint8_t
{
    BOOL = 0,
    PERCENT = 1,
    NUMBER = 2
};
std::span<const EnumName> NamesOf(AttrInfoType);

// One attribute that game objects have.
struct AttrInfo
{
    explicit AttrInfo(const Value& cells);

    // What a condition tests: 1 or 0 for a bool and for a chance, which is drawn; else the value itself. A
    // chance of 0 draws nothing.
    int32_t Compute(int32_t value, SeededRandom& random) const;

    std::string ToString() const;
    Value ToObject() const;

    RefInfo refInfo;
    AttrInfoType type = AttrInfoType::BOOL;
    bool isData = false;
    bool isBattle = false;
    // What new vectors start with, for battle attributes.
    int32_t Default = 0;
};

}
