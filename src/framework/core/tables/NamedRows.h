#pragma once

#include "engine/base/values/Value.h"

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Qel {

struct RowLayout
{
    struct Slot
    {
        std::string name;
        Value leftOut;
    };
    std::vector<Slot> slots;
};

// Authors write a row as a map from slot names to values; the game reads it by position. The order and the
// names come from the row's own constructor, so they are written down once: while a NamedRows exists, each
// RowReader of its thread also takes maps and notes which slots it was asked for.
//
//     NamedRows names;
//     Skill skill(authored);
//     Value packed = names.Positional(authored);
//
// Where two classes read one row, the first names the slots, and the second those beyond them.
class NamedRows
{
public:
    NamedRows();
    ~NamedRows();
    NamedRows(const NamedRows&) = delete;
    NamedRows& operator=(const NamedRows&) = delete;

    // Turns each map that was read as a row, at any depth, into an array. A slot that is left out becomes 0,
    // false, "" or nil. Throws DataError for a name that is no slot.
    Value Positional(const Value& authored) const;

    // For RowReader. Null for what is no map, and while there is no NamedRows.
    static RowLayout* LayoutOf(const Value& row);
    static const Value* Find(std::span<const ValueEntry> row, std::string_view name);

private:
    // By the address of a map's entries, which its copies share.
    std::unordered_map<const void*, RowLayout> layouts;
};

}
