/*
 * Keeps a record of what changed in an object and answers questions about it. The adders and the
 * queries share one linear search by name, so an adder enters a name once and later calls find
 * that entry. The three relation lists are only cleared, searched and printed here; Clear empties
 * everything for the next update.
 */
#include "game/mapdata/fields/UpdateResult.h"

#include "game/mapdata/wire/SubmitData.h"

#include <algorithm>

namespace Qel::MapData {

// Works on const and mutable lists alike. The pointer leads into the vector, so the next new entry
// may leave it dangling.
template <class Changes>
static auto* ChangeNamed(Changes& changes, std::string_view name)
{
    const auto found =
        std::ranges::find_if(changes, [&](const auto& change) { return change.first == name; });
    return found == changes.end() ? nullptr : &found->second;
}

static bool HasIndex(const std::vector<uint8_t>& indexes, uint8_t index)
{
    return std::ranges::find(indexes, index) != indexes.end();
}

void UpdateResult::Clear()
{
    ChangeFields.clear();
    ChangeExtend.clear();
    DependId.clear();
    DependNo.clear();
    DependNode.clear();
}

void UpdateResult::AddField(std::string_view field, Value old)
{
    if (!IsChangeField(field))
        ChangeFields.emplace_back(field, std::move(old));
}

// An empty span copies nothing, yet Indexes still enters the extension, which then counts as
// replaced whole. Repeated indexes are kept.
void UpdateResult::AddExtend(std::string_view extend, std::span<const uint8_t> indexes)
{
    std::ranges::copy(indexes, std::back_inserter(Indexes(extend)));
}

std::vector<uint8_t>& UpdateResult::Indexes(std::string_view extend)
{
    if (std::vector<uint8_t>* indexes = ChangeNamed(ChangeExtend, extend))
        return *indexes;
    return ChangeExtend.emplace_back(extend, std::vector<uint8_t>()).second;
}

bool UpdateResult::IsChangeField(std::string_view field) const
{
    return ChangeNamed(ChangeFields, field) != nullptr;
}

bool UpdateResult::IsChangeField(std::string_view field, Value& old) const
{
    const Value* former = ChangeNamed(ChangeFields, field);
    // Overwritten in either case, so that a value from an earlier query can't linger.
    old = former ? *former : Value();
    return former != nullptr;
}

bool UpdateResult::IsChangeExtend(std::string_view extend) const
{
    return ChangeNamed(ChangeExtend, extend) != nullptr;
}

bool UpdateResult::IsChangeExtend(std::string_view extend, uint8_t index) const
{
    const std::vector<uint8_t>* indexes = ChangeNamed(ChangeExtend, extend);
    // An empty list stands for the whole extension and matches whatever index is asked: {} matches
    // 3, {1, 2} does not.
    return indexes && (indexes->empty() || HasIndex(*indexes, index));
}

bool UpdateResult::IsChangeId(DataType kind) const
{
    return HasIndex(DependId, kind.Value());
}

bool UpdateResult::IsChangeNo(DataType kind) const
{
    return HasIndex(DependNo, kind.Value());
}

bool UpdateResult::IsChangeOwnNode(DataType kind) const
{
    return HasIndex(DependNode, kind.Value());
}

std::string UpdateResult::ToString() const
{
    std::string text;
    for (const auto& [field, old] : ChangeFields)
        text += field + "->" + old.MaskedText() + " ";
    text += ":";
    for (const auto& [extend, indexes] : ChangeExtend)
        text += extend + "->" + Wire::Values(indexes).MaskedText() + " ";
    // The order is ids, numbers, nodes, with a colon before each list even when it is empty.
    for (const std::vector<uint8_t>* relations : {&DependId, &DependNo, &DependNode})
        text += ":" + Wire::Values(*relations).MaskedText();
    return text;
}

}
