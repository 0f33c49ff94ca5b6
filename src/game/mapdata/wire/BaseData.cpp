/*
 * Compares, prints and packs references to map objects, which consist of a type and an id. A cell
 * can be written as an id in three forms; CellNamedBy brings them to one, so that IdText, SameId
 * and Bytes treat them alike.
 */
#include "game/mapdata/wire/BaseData.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/wire/CellId.h"

#include <algorithm>
#include <cmath>

namespace Qel::MapData {

std::optional<Vec2i> CellNamedBy(const Value& id)
{
    if (id.GetKind() == Value::Kind::Cell)
        return id.ToCell();
    if (id.GetKind() == Value::Kind::Bytes && id.BytesView().size() >= 2)
        return Corvane::Logic::SerializeInt::Byte2Vector(id);

    const auto isCoordinate = [](const Value& number) {
        // Compared as a double, so that abs cannot overflow on a large integer; INT32_MIN is
        // refused.
        return number.IsInteger() && std::abs(number.ToDouble()) <= INT32_MAX;
    };
    if (id.IsArray() && id.Size() == 2 && std::ranges::all_of(id.Items(), isCoordinate))
        return Vec2i{id.At(0).ToInt32(), id.At(1).ToInt32()};
    return std::nullopt;
}

BaseData BaseData::Get(const Value& form)
{
    return {MapData::DataType(form.At(0).ToByte()), form.At(1)};
}

std::string BaseData::IdText(const Value& id)
{
    if (const std::optional<Vec2i> cell = CellNamedBy(id))
        return Value(*cell).ToText();
    // Relies on the order of the kinds: those after Text are printed masked.
    return id.GetKind() <= Value::Kind::Text ? id.ToText() : id.MaskedText();
}

bool BaseData::SameId(const Value& a, const Value& b)
{
    // If the other id names no cell, its side is empty and the two differ.
    if (const std::optional<Vec2i> cell = CellNamedBy(a))
        return cell == CellNamedBy(b);
    return Equivalent(a, b);
}

Value BaseData::Object() const
{
    return ValueArray{int32_t{DataType.Value()}, Id};
}

Value BaseData::Bytes() const
{
    // Packs the id as text, unlike Object, so the array [3, 4] and the cell (3, 4) give the same
    // bytes.
    return Wire::Pack(BaseData(DataType, IdText(Id)).Object());
}

const FieldsDefine& BaseData::GetFieldDefine() const
{
    throw std::logic_error("GetFieldDefine is not implemented for a bare reference");
}

bool BaseData::Equals(const DefineData& other) const
{
    return DataType == other.GetDataType() && SameId(Id, other.GetId());
}

const DefineData& DataRef::operator*() const
{
    if (!data)
        throw std::logic_error("A map object is required, but none is named");
    return *data;
}

}
