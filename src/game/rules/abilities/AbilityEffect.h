#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Qel::Framework::Services {

// What a source of abilities grants. Only the game's rules know what is in it.
class AbilityEffect
{
public:
    virtual ~AbilityEffect() = default;

    // Both are empty for a kind that the effect does not have.
    virtual std::vector<int32_t> GetIds(std::string_view define) const = 0;
    virtual std::span<const int32_t> GetSlice(std::string_view define) const = 0;
    // Adds this effect to the given one, or to a new one for none, and returns that.
    virtual std::shared_ptr<AbilityEffect> MergeTo(std::shared_ptr<AbilityEffect> effect) const = 0;
    // Called when nothing more will be merged into it.
    virtual void Fix() {}
};

// Effects by the key of the objects they apply to, and such groups by the data type of the objects.
using AbilityGroup = OrderedMap<std::string, std::shared_ptr<AbilityEffect>>;
using AbilityTargets = OrderedMap<int32_t, AbilityGroup>;

}
