#pragma once

#include "framework/client/logic/streams/SerializeInt.h"

// Checked readers for the slots of the map server's records. All throw DataError.
namespace Qel::Corvane::Logic::Slots {

inline const Value& ArrayOrNil(const Value& slot)
{
    if (!slot.IsNil() && !slot.IsArray())
        slot.Refuse("an array");
    return slot;
}

inline const Value& BytesOrNil(const Value& slot)
{
    if (!slot.IsNil() && slot.GetKind() != Value::Kind::Bytes)
        slot.Refuse("bytes");
    return slot;
}

inline Vec2i Position(const Value& slot)
{
    if (slot.GetKind() != Value::Kind::Bytes)
        slot.Refuse("a position");
    return SerializeInt::Byte2Vector(slot);
}

// One result for each element; nil gives none.
template <class Read>
auto Each(const Value& list, Read read)
{
    std::vector<std::remove_cvref_t<decltype(read(list))>> items;
    items.reserve(list.Size());
    for (const Value& item : list.Items())
        items.push_back(read(item));
    return items;
}

template <class Record>
std::vector<Record> Records(const Value& list)
{
    return Each(list, [](const Value& item) { return Record(item); });
}

}
