/*
 * Compares two rows by the number in one column, for sorting in ascending order.
 */
#include "framework/core/tables/AsceOrder.h"

#include "engine/base/Log.h"

namespace Qel {

int32_t AsceOrder::Compare(const Value& x, const Value& y) const
{
    const Value& a = x.At(size_t(index));
    const Value& b = y.At(size_t(index));
    Log::NotAnError("{0} {1}", a, b);
    const int32_t first = a.ToInt32();
    const int32_t second = b.ToInt32();
    // Gives -1, 0 or 1 without subtracting the numbers, which could overflow for 2147483647 and
    // -1.
    return (first > second) - (first < second);
}

}
