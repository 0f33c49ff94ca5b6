/*
 * Keeps an object's values by index and gathers the changed ones for sending. Write stores a value
 * and marks its index; TakeChanges hands out the marked values and clears the marks. Receive
 * stores without marking, so values from another client are not sent back.
 */
#include "framework/client/logic/sync/DataSlots.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

const Value* DataSlots::Find(uint16_t index) const
{
    if (const Value* slot = data.Find(index))
        return slot;
    const auto found = extensions.find(index);
    return found == extensions.end() ? nullptr : &found->second;
}

std::vector<uint16_t> DataSlots::ExtensionIndexes() const
{
    std::vector<uint16_t> indexes;
    for (const auto& [index, value] : extensions)
        indexes.push_back(index);
    return indexes;
}

// With four initial slots, index 3 replaces one of them and index 4 becomes an extension.
void DataSlots::Store(uint16_t index, Value value)
{
    (index < data.Size() ? data.EditItems()[index] : extensions[index]) = std::move(value);
}

void DataSlots::Write(uint16_t index, Value value)
{
    Store(index, std::move(value));
    changed.insert(index);
    isUrgent |= std::ranges::count(realtime, index) > 0;
}

void DataSlots::Receive(const Value& indexes, const Value& values)
{
    if (indexes.Size() != values.Size())
        throw DataError("data slots and their values are not equally many");
    // All indexes are converted before the first store, so a bad one throws while the slots are
    // still untouched.
    std::vector<uint16_t> checked;
    for (const Value& index : indexes.Items())
        checked.push_back(index.ToUInt16());
    for (size_t i = 0; i < checked.size(); i++)
        Store(checked[i], values.At(i));
}

Value DataSlots::TakeChanges(bool force)
{
    if (!IsDue(force))
        return {};
    ValueArray indexes;
    ValueArray values;
    // A slot written several times is in the set once and leaves with its latest value.
    for (const uint16_t index : std::exchange(changed, {}))
    {
        indexes.push_back(index);
        values.push_back(*Find(index));
    }
    isUrgent = false;
    return ValueArray{std::move(indexes), std::move(values)};
}

}
