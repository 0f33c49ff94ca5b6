#pragma once

#include "engine/base/Result.h"
#include "engine/base/text/Format.h"

#include <cstdint>
#include <span>
#include <string_view>

namespace Qel {

// Rules name variables and parameters by number. A number that is not there ends the run.
template <class T>
T& RuleSlot(std::string_view kind, std::span<T> slots, int32_t index)
{
    if (index < 0 || static_cast<size_t>(index) >= slots.size())
        throw DataError(Format("there is no {0} {1}, only {2} of them", kind, index, slots.size()));
    return slots[static_cast<size_t>(index)];
}

}
