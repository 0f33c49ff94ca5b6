#pragma once

#include "engine/base/values/Value.h"

namespace Qel {

// Sorts rows by one column of whole numbers, the lowest first.
struct AsceOrder
{
    int32_t index = 0;

    // Below 0 when x comes first, 0 when they are level.
    int32_t Compare(const Value& x, const Value& y) const;
};

}
