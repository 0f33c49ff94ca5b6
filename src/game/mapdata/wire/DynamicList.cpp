/*
 * Keeps an extension list as a dense vector that grows on writes, and converts integer lists to
 * and from packed bytes. Reads and writes differ at the edges: Get answers 0 for any number
 * outside the vector, while Set throws through CheckIndex. Bool and Int both read through Get and
 * then convert by the kind of the value, taking texts as well as integers.
 */
#include "game/mapdata/wire/DynamicList.h"

#include "engine/base/text/Format.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/fields/DefineBase.h"
#include "game/mapdata/wire/SubmitData.h"

#include <utility>

namespace Qel::MapData::Strategy {

void DynamicList::CheckIndex(int32_t index)
{
    if (index < 0 || index > maxIndex)
        throw DataError(::Format("{0} is out of range for the number of an element", index));
}

Value DynamicList::Get(int32_t index) const
{
    return index >= 0 && std::cmp_less(index, values.size()) ? values[index] : Value(0);
}

void DynamicList::Set(int32_t index, Value value)
{
    // Without this check a negative number would pass the size test below and index in front of
    // the vector.
    CheckIndex(index);
    // Setting number 3 in a list of one element resizes it to 4, and numbers 1 and 2 hold 0.
    if (std::cmp_greater_equal(index, values.size()))
        values.resize(index + 1, Value(0));
    values[index] = std::move(value);
}

void DynamicList::Reset(const std::vector<Corvane::Logic::ExtendItem>& items)
{
    // The items' own numbers are not used: items numbered 5 and 9 end up at 0 and 1.
    values.clear();
    for (const Corvane::Logic::ExtendItem& item : items)
        values.push_back(item.Value);
}

bool DynamicList::Bool(int32_t index) const
{
    const Value value = Get(index);
    // As a text only "1" is true, so "2" gives false although the integer 2 gives true.
    if (value.IsText())
        return value.TextView() == "1";
    if (value.IsInteger())
        return value.ToDouble() > 0;
    if (!value.IsNil() && value.GetKind() != Value::Kind::Bool)
        value.Refuse("a bool");
    return value.ToBool();
}

int32_t DynamicList::Int(int32_t index) const
{
    const Value value = Get(index);
    if (value.IsText())
        return value.TextView().empty() ? 0 : value.ToInt32();
    if (!value.IsNil() && !value.IsInteger())
        value.Refuse("an integer");
    return value.ToInt32();
}

std::vector<int32_t> DynamicIntArray::Parse(const Value& bytes)
{
    return DefineBase::ConvertToIntArray(Wire::Unpack(bytes));
}

Value DynamicIntArray::Format(const std::vector<int32_t>& values)
{
    return Wire::Pack(Wire::Values(values));
}

}
