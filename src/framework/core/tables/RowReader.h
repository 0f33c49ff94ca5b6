#pragma once

#include "engine/base/values/Value.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Qel {

struct RowLayout;

// Reads a row of a design table slot by slot, in order. A value of the wrong kind, or a row that ends too
// early, throws DataError with the number and name of the slot. Authors write the slots under these names:
// see NamedRows.
class RowReader
{
public:
    explicit RowReader(const Value& row);
    explicit RowReader(Value&& row) = delete;

    // Any number, halves to the even neighbour; nil gives 0.
    int32_t Integer(std::string_view name);
    // The same, of which a code keeps the lowest byte.
    template <class Enum>
    Enum Code(std::string_view name);
    // An integer from 0 to 255, nothing else.
    uint8_t Byte(std::string_view name);
    // Any number from 0 to 65535; nil gives 0.
    uint16_t UInt16(std::string_view name);
    // Any number from 0 to 255; nil gives 0.
    uint8_t ConvertedByte(std::string_view name);
    // Any number; nil gives 0.
    float Float(std::string_view name);
    // A number of single precision, nothing else.
    float Float32(std::string_view name);
    // A bool or a number; nil gives false.
    bool Boolean(std::string_view name);
    // A text or nil.
    std::string Text(std::string_view name);
    // Whatever can be put into words.
    std::string AnyText(std::string_view name);
    // An array as it stands, or nil.
    Value Array(std::string_view name);

    // Any value, as it stands.
    Value Raw(std::string_view name);
    // A slot that only another reader of the table needs.
    void Skip(std::string_view name) { Raw(name); }
    // For slots at the end that a row may lack.
    bool HasMore() const;

    // An array of integers, of texts, or of rows that Item is made from; nil gives an empty list.
    template <class Item>
    std::vector<Item> List(std::string_view name);
    // A record that is made from the array in this slot; nil gives none, or an empty record.
    template <class T>
    std::optional<T> Optional(std::string_view name);
    template <class T>
    T Record(std::string_view name)
    {
        return Optional<T>(name).value_or(T());
    }

    // The same for an array that is no slot. An error says which item, by this word and its number.
    template <class Item>
    static std::vector<Item> Items(const Value& array, std::string_view word = "item");

private:
    static int32_t ToInteger(const Value& cell);
    [[noreturn]] static void Fail(std::string_view word, size_t number, std::string_view name,
                                  const DataError& error);

    // Only a row that is written by names may leave a slot out.
    const Value& Cell(size_t slot, std::string_view name, const Value& leftOut);

    template <class Read>
    auto Next(std::string_view name, Read read, const Value& leftOut = {})
    {
        const size_t slot = next++;
        try
        {
            return read(Cell(slot, name, leftOut));
        }
        catch (const DataError& error)
        {
            Fail("slot", slot, name, error);
        }
    }

    std::span<const Value> cells;
    size_t next = 0;
    // Of a row that is written by names.
    std::span<const ValueEntry> named;
    size_t namedRead = 0;
    RowLayout* layout = nullptr;
};

template <class Enum>
Enum RowReader::Code(std::string_view name)
{
    return static_cast<Enum>(static_cast<uint8_t>(Integer(name)));
}

template <class Item>
std::vector<Item> RowReader::List(std::string_view name)
{
    return Next(name, [](const Value& cell) { return Items<Item>(cell); });
}

template <class T>
std::optional<T> RowReader::Optional(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        return cell.IsNil() ? std::nullopt : std::optional<T>(std::in_place, cell);
    });
}

template <class Item>
std::vector<Item> RowReader::Items(const Value& array, std::string_view word)
{
    std::vector<Item> items;
    items.reserve(array.Size());
    for (const Value& cell : array.Items())
        try
        {
            if constexpr (std::same_as<Item, int32_t>)
                items.push_back(ToInteger(cell));
            else if constexpr (std::same_as<Item, std::string>)
                items.push_back(cell.ToText());
            else
                items.emplace_back(cell);
        }
        catch (const DataError& error)
        {
            Fail(word, items.size(), {}, error);
        }
    return items;
}

}
