#pragma once

#include "framework/client/logic/map/EventMessage.h"

// The full record and the change set of a map object. The constructors from a Value read the positional forms
// of the wire and throw DataError. A list that is nil on the wire is empty, unless it is an optional here.
namespace Qel::Corvane::Logic {

// One entry of an extension list.
struct ExtendItem
{
    ExtendItem() = default;
    ExtendItem(int32_t no, ::Value value) : No(no), Value(std::move(value)) {}
    explicit ExtendItem(const ::Value& data) : No(data.At(0).ToInt32()), Value(data.At(1)) {}

    ::Value Object() const { return ValueArray{No, Value}; }
    static ::Value ToArray(std::span<const ExtendItem> data);
    static std::vector<ExtendItem> Array(const ::Value& data);

    int32_t No = 0;
    ::Value Value;
};

struct ChessData
{
    // By list index; an entry is none where the server sent nil.
    template <class T>
    using Lists = std::vector<std::optional<std::vector<T>>>;

    ChessData() = default;
    ChessData(const Value& data, int64_t t);

    Lists<ExtendItem> Extends;
    Lists<std::string> ListId;
    Lists<int32_t> ListNo;
    Lists<Value> ListNode; // packed positions, or nil
    std::optional<EventMessage> Message;
    Vec2i Position;
    Value Props; // an array by property index, or nil
    uint16_t Range = 0;
    int64_t Time = 0;
};

struct UpdateProp
{
    UpdateProp(uint8_t key, ::Value value) : Key(key), Value(std::move(value)) {}
    explicit UpdateProp(const ::Value& data) : Key(data.At(0).ToByte()), Value(data.At(1)) {}

    uint8_t Key;
    ::Value Value;
};

// Replaces one whole extension list. Entries that are nil on the wire are left out.
struct ResetExtend
{
    explicit ResetExtend(const Value& data);

    uint8_t Index;
    std::optional<std::vector<ExtendItem>> List;
};

// Changes one entry of an extension list.
struct UpdateExtend
{
    explicit UpdateExtend(const ::Value& data);

    uint8_t Index;
    int32_t Key;
    int32_t No;
    ::Value Value;
};

// Adds a member to the list with the index Key, or removes it.
template <class T>
struct UpdateList
{
    explicit UpdateList(const ::Value& data);

    int32_t Key;
    bool Logic; // true adds
    T Value;
};
using UpdateListId = UpdateList<std::string>;
using UpdateListNo = UpdateList<int32_t>;
using UpdateListNode = UpdateList<Value>; // a packed position, or nil

// All changes of one extension list. The reset is applied first.
struct UpdateExtendTotal
{
    std::vector<UpdateExtend> List;
    std::optional<std::vector<ExtendItem>> Reset;
};

struct UpdatePublicData
{
    UpdatePublicData() = default;
    // Nil gives an empty change set.
    explicit UpdatePublicData(const Value& data);

    // By extension index, in the order in which the indexes first occur.
    std::vector<std::pair<uint8_t, UpdateExtendTotal>> ParseExtend() const;

    std::vector<UpdateExtend> Extend;
    bool IsExist = false; // it was read from an array
    std::vector<UpdateListId> ListId;
    std::vector<UpdateListNo> ListNo;
    std::vector<UpdateListNode> ListNode;
    std::optional<EventMessage> Message;
    std::vector<UpdateProp> Props;
    std::vector<ResetExtend> Reset;
};

enum class UpdateMode : uint8_t
{
    Change,
    Incr,
    IncrGreater,
    IncrLesser
};

}
