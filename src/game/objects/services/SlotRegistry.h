#pragma once

#include "engine/base/Ref.h"
#include "engine/tree/entities/Entity.h"
#include "framework/attributes/definitions/ObjectInfo.h"

#include <deque>
#include <unordered_map>
#include <vector>

namespace Qel {

// Rows of object definitions by id. Adding an id twice, or asking for an unknown one, throws
// std::logic_error.
class DefinitionRows
{
public:
    void Add(const Value& row);
    ObjectInfo Get(int32_t id) const;

private:
    std::unordered_map<int32_t, Value> rows;
};

// The slot in the entity's EntityData, or -1 if it has none.
int32_t SlotOfEntity(Entity entity);

// The live objects of one kind, each in a numbered slot, and their definitions.
template <class T>
class SlotRegistry
{
public:
    // Takes the oldest freed slot; without one, returns the number of a new slot at the end.
    int32_t GetIndex()
    {
        if (freed.empty())
            return int32_t(list.size());
        const int32_t slot = freed.front();
        freed.pop_front();
        return slot;
    }
    int32_t Add(T& object)
    {
        const int32_t slot = GetIndex();
        if (size_t(slot) == list.size())
            list.emplace_back();
        list[slot] = &object;
        return slot;
    }
    // Frees the slot only if this very object holds it: one of an earlier scene names a slot too.
    void Remove(T& object)
    {
        const int32_t slot = object.GetIndex();
        if (At(slot) != &object)
            return;
        list[slot] = nullptr;
        freed.push_back(slot);
    }

    // None for a free slot.
    T* At(int32_t slot) const { return size_t(slot) < list.size() ? list[slot].Get() : nullptr; }
    T* Get(Entity entity) const { return At(SlotOfEntity(entity)); }
    int32_t SlotCount() const { return int32_t(list.size()); }

    void SetObjects(const Value& rows)
    {
        for (const Value& row : rows.Items())
            SetObject(row);
    }
    void SetObject(const Value& row) { definitions.Add(row); }
    ObjectInfo GetObject(int32_t objectId) const { return definitions.Get(objectId); }

protected:
    void Reset() { *this = {}; }

private:
    std::vector<Ref<T>> list;
    std::deque<int32_t> freed;
    DefinitionRows definitions;
};

}
