/*
 * Turns rows written as maps into arrays ordered by slot. While a NamedRows lives, RowReader asks
 * LayoutOf for the layout of each map it reads and fills in the slots; Positional then uses these
 * layouts, so the rows must be read first. The two sides meet through a pointer kept per thread
 * and through the address of a map's entries.
 */
#include "framework/core/tables/NamedRows.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"

#include <algorithm>

namespace Qel {

namespace {

// Set by the constructor and cleared, not restored, by the destructor, so a thread can have only
// one NamedRows at a time.
thread_local NamedRows* currentNamedRows = nullptr;

// Without this check a misspelt slot name would be lost and its slot filled with the left-out
// value.
void RefuseUnknownSlots(const Value& row, const RowLayout& layout)
{
    std::vector<std::string_view> names;
    for (const RowLayout::Slot& slot : layout.slots)
        names.push_back(slot.name);
    for (const auto& [key, value] : row.Entries())
    {
        if (std::ranges::find(names, key.TextView()) != names.end())
            continue;
        const std::string_view nearest = Text::Nearest(key.TextView(), names);
        throw DataError(Format("\"{0}\" is no slot of this row{1}", key.TextView(),
                               nearest.empty() ? "" : Format("; the nearest is \"{0}\"", nearest)));
    }
}

}

NamedRows::NamedRows()
{
    currentNamedRows = this;
}

NamedRows::~NamedRows()
{
    currentNamedRows = nullptr;
}

Value NamedRows::Positional(const Value& authored) const
{
    ValueArray cells;
    if (authored.IsArray())
    {
        for (const Value& item : authored.Items())
            cells.push_back(Positional(item));
        return cells;
    }
    if (authored.GetKind() != Value::Kind::Map)
        return authored;
    // Found by address, so the authored value must stay alive from the reading until here. A map
    // that was not read as a row has no layout and is returned as it is.
    const auto layout = layouts.find(authored.Entries().data());
    if (layout == layouts.end())
        return authored;

    RefuseUnknownSlots(authored, layout->second);
    for (const RowLayout::Slot& slot : layout->second.slots)
    {
        const Value* written = Find(authored.Entries(), slot.name);
        // With the slots id and name, where id is left out as 0, the map {name: "x"} becomes [0,
        // "x"]. Written cells are converted too, since they may be rows themselves.
        cells.push_back(written ? Positional(*written) : slot.leftOut);
    }
    return cells;
}

RowLayout* NamedRows::LayoutOf(const Value& row)
{
    if (!currentNamedRows || row.GetKind() != Value::Kind::Map)
        return nullptr;
    // Makes an empty layout at the first reading. The pointer stays valid while nested rows add
    // theirs, because unordered_map does not move its elements.
    return &currentNamedRows->layouts[row.Entries().data()];
}

const Value* NamedRows::Find(std::span<const ValueEntry> row, std::string_view name)
{
    const auto found =
        std::ranges::find_if(row, [name](const ValueEntry& entry) { return entry.first.TextView() == name; });
    return found == row.end() ? nullptr : &found->second;
}

}
