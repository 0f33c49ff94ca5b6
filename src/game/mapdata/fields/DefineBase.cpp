/*
 * Provides the shared field manager and two conversions of integer arrays.
 */
#include "game/mapdata/fields/DefineBase.h"

#include "game/mapdata/fields/FieldsDefine.h"

#include <algorithm>

namespace Qel::MapData {

FieldsDefineManager& DefineBase::FDM()
{
    // Never deleted, so the reference stays valid even during static destruction.
    static auto& shared = *new FieldsDefineManager;
    return shared;
}

int32_t DefineBase::ConvertArrayToInt(std::span<const int32_t> values)
{
    uint32_t bits = 0;
    // {1, 0, 1} gives 1 | 4 = 5; element 32 lands on bit 0 again.
    for (size_t i = 0; i < values.size(); ++i)
        bits |= static_cast<uint32_t>(values[i]) << i % 32;
    return static_cast<int32_t>(bits);
}

std::vector<int32_t> DefineBase::ConvertToIntArray(const Value& array)
{
    std::vector<int32_t> numbers(array.Size());
    std::ranges::transform(array.Items(), numbers.begin(), &Value::ToInt32);
    return numbers;
}

}
