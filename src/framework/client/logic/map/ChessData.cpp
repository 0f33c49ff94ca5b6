/*
 * Turns positional wire arrays into the full record and the change set of a map object. ChessData
 * reads a whole object and UpdatePublicData its changes; both read list members through
 * ReadListMember, so a text, number or position is treated alike in either. ParseExtend then
 * regroups changes that were already read and touches no wire data.
 */
#include "framework/client/logic/map/ChessData.h"

#include "framework/client/logic/map/Slots.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

namespace {

template <class T>
T ReadListMember(const Value& slot)
{
    if constexpr (std::same_as<T, std::string>)
        return slot.ToText();
    else if constexpr (std::same_as<T, int32_t>)
        return slot.ToInt32();
    else if constexpr (std::same_as<T, Value>)
        return Slots::BytesOrNil(slot);
    else
        return T(slot);
}

template <class T>
ChessData::Lists<T> ReadChessLists(const Value& lists)
{
    // Nil becomes nullopt and an empty list an empty vector, so the two stay apart and later lists
    // keep their index.
    return Slots::Each(lists, [](const Value& list) {
        return list.IsNil() ? std::nullopt : std::optional(Slots::Each(list, ReadListMember<T>));
    });
}

}

Value ExtendItem::ToArray(std::span<const ExtendItem> data)
{
    ::Value forms = ::Value::Array(data.size());
    std::ranges::transform(data, forms.EditItems().begin(), &ExtendItem::Object);
    return forms;
}

std::vector<ExtendItem> ExtendItem::Array(const ::Value& data)
{
    return Slots::Records<ExtendItem>(data);
}

ChessData::ChessData(const Value& data, int64_t t)
    : Extends(ReadChessLists<ExtendItem>(data.At(3))), ListId(ReadChessLists<std::string>(data.At(4))),
      ListNo(ReadChessLists<int32_t>(data.At(5))), ListNode(ReadChessLists<Value>(data.At(6))),
      Message(EventMessage::OrNone(data.At(7))), Position(Slots::Position(data.At(1))),
      Props(Slots::ArrayOrNil(data.At(2))), Range(data.At(0).ToUInt16()), Time(t)
{
}

ResetExtend::ResetExtend(const Value& data) : Index(data.At(0).ToByte())
{
    if (data.At(1).IsNil())
        return;
    // From here List has a value even if no entry follows: an empty array gives an empty list,
    // while nil leaves nullopt.
    List.emplace();
    for (const Value& item : data.At(1).Items())
        if (!item.IsNil())
            List->emplace_back(item);
}

UpdateExtend::UpdateExtend(const ::Value& data)
    : Index(data.At(0).ToByte()), Key(data.At(1).ToInt32()), No(data.At(2).ToInt32()), Value(data.At(3))
{
}

template <class T>
UpdateList<T>::UpdateList(const ::Value& data)
    : Key(data.At(0).ToInt32()), Logic(data.At(1).ToBool()), Value(ReadListMember<T>(data.At(2)))
{
}
// The constructor is defined in this source file, so other files can link only the member types
// instantiated here.
template struct UpdateList<std::string>;
template struct UpdateList<int32_t>;
template struct UpdateList<Value>;

UpdatePublicData::UpdatePublicData(const Value& data) : IsExist(!data.IsNil())
{
    if (!IsExist)
        return;
    Props = Slots::Records<UpdateProp>(data.At(0));
    Reset = Slots::Records<ResetExtend>(data.At(1));
    Extend = Slots::Records<UpdateExtend>(data.At(2));
    ListId = Slots::Records<UpdateListId>(data.At(3));
    ListNo = Slots::Records<UpdateListNo>(data.At(4));
    ListNode = Slots::Records<UpdateListNode>(data.At(5));
    Message = EventMessage::OrNone(data.At(6));
}

// Resets are entered first, so their indexes lead the result. A reset of list 2 with changes of
// lists 1 and 2 gives list 2 with its reset and one change, then list 1 with one change.
std::vector<std::pair<uint8_t, UpdateExtendTotal>> UpdatePublicData::ParseExtend() const
{
    std::vector<std::pair<uint8_t, UpdateExtendTotal>> totals;
    const auto totalOf = [&](uint8_t index) -> UpdateExtendTotal& {
        const auto found =
            std::ranges::find_if(totals, [&](const auto& entry) { return entry.first == index; });
        // The reference holds only until the next call, since emplace_back may move the entries.
        return found != totals.end() ? found->second : totals.emplace_back(index, UpdateExtendTotal()).second;
    };
    // A second reset of the same index replaces the first.
    for (const ResetExtend& reset : Reset)
        totalOf(reset.Index).Reset = reset.List;
    for (const UpdateExtend& change : Extend)
        totalOf(change.Index).List.push_back(change);
    return totals;
}

}
