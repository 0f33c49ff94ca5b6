#pragma once

#include "engine/base/values/Value.h"

#include <concepts>
#include <memory>
#include <string>
#include <vector>

// All that travels to and from the map server is a positional record: an array whose slot order is the
// protocol. Reading one throws DataError; writing one that lacks a required part throws std::logic_error.
namespace Qel::MapData {

class SubmitData
{
public:
    virtual ~SubmitData() = default;
    // The positional form.
    virtual Value Object() const = 0;
};

class DuplexData : public SubmitData
{
public:
    // Fills the record from its positional form.
    virtual void Parse(const Value& form) = 0;
};

// A payload of named values; its form lists the values in the order of the keys.
class SubmitKeyData : public SubmitData
{
public:
    virtual std::vector<std::string> Keys() const = 0;
};

// The content of a task that carries nothing.
class TaskDemo : public DuplexData
{
public:
    Value Object() const override { return {}; }
    void Parse(const Value&) override {}
};

// A record that another one carries, or none. It takes a shared record, or a copy of a plain one.
class SubmitRef
{
public:
    SubmitRef() = default;
    SubmitRef(std::nullptr_t) {}
    template <std::derived_from<SubmitData> T>
    SubmitRef(std::shared_ptr<T> record) : record(std::move(record))
    {
    }
    template <std::derived_from<SubmitData> T>
    SubmitRef(T record) : record(std::make_shared<T>(std::move(record)))
    {
    }

    explicit operator bool() const { return record != nullptr; }
    // None when it is a record of another class.
    template <class T>
    const T* As() const
    {
        return dynamic_cast<const T*>(record.get());
    }

    // Nil for none.
    Value Object() const;
    // The form as MessagePack bytes; empty bytes for none.
    Value Packed() const;
    // Throws std::logic_error with this name when there is no record.
    const SubmitRef& Required(std::string_view name) const;

private:
    std::shared_ptr<const SubmitData> record;
};

namespace Wire {

// MessagePack, as a bytes value.
Value Pack(const Value& form);
// The array that such bytes hold.
Value Unpack(const Value& bytes);
Value EmptyBytes();
// An array stays as it is and nil becomes the empty one; all else is refused.
Value ArrayOrEmpty(const Value& array);
// The slots of a form that must have at least so many.
std::span<const Value> Slots(const Value& form, size_t count);
std::span<const Value> Slots(Value&& form, size_t count) = delete;

template <class Code>
    requires std::is_enum_v<Code>
Value Byte(Code code)
{
    return static_cast<uint8_t>(code);
}

// An array of what `write` makes of each item.
template <class List, class Write>
Value Each(const List& list, Write write)
{
    Value array = Value::Array(list.size());
    auto slot = array.EditItems().begin();
    for (const auto& item : list)
        *slot++ = write(item);
    return array;
}

// An array of numbers or texts.
template <class List>
Value Values(const List& list)
{
    return Each(list, [](const auto& item) { return Value(item); });
}

// An array of the records' forms.
template <class List>
Value Forms(const List& list)
{
    return Each(list, [](const auto& record) { return record.Object(); });
}

// The records made from an array of forms; nil gives none.
template <class T>
std::vector<T> Records(const Value& forms)
{
    return std::vector<T>(forms.Items().begin(), forms.Items().end());
}

}

// The base of records that also travel in lists.
template <class T>
struct ListedData : SubmitData
{
    static Value Array(const std::vector<T>& list) { return Wire::Forms(list); }
};

namespace DefineBaseType {

// Fills the record from the MessagePack bytes of its form.
void Parse(DuplexData& record, const Value& bytes);

}

}
