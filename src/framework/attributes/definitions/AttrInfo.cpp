/*
 * Reads the definition of an attribute and turns its raw value into what a condition tests.
 */
#include "framework/attributes/definitions/AttrInfo.h"

#include "engine/base/text/Format.h"
#include "framework/core/geometry/EngineTools.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

std::span<const EnumName> NamesOf(AttrInfoType)
{
    // Static, because the returned span points into the array and outlives the call. The parameter
    // just selects the overload.
    static constexpr EnumName names[] = {{0, "BOOL"}, {1, "PERCENT"}, {2, "NUMBER"}};
    return names;
}

AttrInfo::AttrInfo(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("id");
    type = static_cast<AttrInfoType>(row.Byte("type"));
    refInfo.key = row.AnyText("key");
    isData = row.Boolean("isData");
    isBattle = row.Boolean("isBattle");
    Default = row.Integer("default");
}

int32_t AttrInfo::Compute(int32_t value, SeededRandom& random) const
{
    switch (type)
    {
    case AttrInfoType::BOOL:
        // Negative values count as false: 5 gives 1, while 0 and -3 give 0.
        return value > 0;
    case AttrInfoType::PERCENT:
        // May advance the caller's random generator, so an extra call can change later draws.
        return EngineTools::IsOk(random, static_cast<float>(value));
    // Numbers and types outside the enum both end here, unchanged.
    default:
        return value;
    }
}

std::string AttrInfo::ToString() const
{
    return Format("AttrInfo:{0} type->{1}", refInfo.ToString(), type);
}

Value AttrInfo::ToObject() const
{
    return ValueArray{refInfo.id, static_cast<uint8_t>(type)};
}

}
