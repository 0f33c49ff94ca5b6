/*
 * Turns tests on map objects into the nested arrays of the wire form and reads them back, so each
 * Object and its matching constructor must keep the same slot order.
 */
#include "game/mapdata/changes/CheckData.h"

namespace Qel::MapData {

CheckContent::CheckContent(MapData::CheckType type, std::string_view key, int32_t index, ::Value value)
    : CheckType(type), Key(key), Index(index), Value(std::move(value))
{
}

CheckContent::CheckContent(const ::Value& form)
    : CheckType(static_cast<MapData::CheckType>(form.At(0).ToByte())), Key(form.At(1).ToText()),
      Index(form.At(2).ToInt32()), Value(form.At(3))
{
}

Value CheckContent::Object() const
{
    return ValueArray{Wire::Byte(CheckType), Key, Index, Value};
}

CheckData::CheckData(const Value& form) : Data(BaseData::Get(form.At(0)))
{
    // A single test must still come as an array of one; Refuse reports another shape before
    // Records reads it.
    if (!form.At(1).IsArray())
        form.At(1).Refuse("an array of tests");
    Checks = Wire::Records<CheckContent>(form.At(1));
}

Value CheckData::Object() const
{
    return ValueArray{Data.Object(), CheckContent::Array(Checks)};
}

Value CheckData::TwoArray(const CheckLists& groups)
{
    return Wire::Each(groups, Array);
}

}
