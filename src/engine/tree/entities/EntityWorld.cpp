/*
 * Hands out entities as a slot index with a version and recognises stale ones by comparing
 * versions. Create makes a slot's version odd and Destroy makes it even, so an old Entity doesn't
 * match once its slot is reused.
 */
#include "engine/tree/entities/EntityWorld.h"

#include <atomic>

EntityWorld::EntityWorld() = default;
EntityWorld::~EntityWorld() = default;

Entity EntityWorld::Create()
{
    if (freeSlots.empty())
    {
        freeSlots.push_back(static_cast<int32_t>(slots.size()));
        slots.emplace_back();
    }
    const int32_t index = freeSlots.back();
    freeSlots.pop_back();
    slots[index].shared = 0;
    // A new slot starts with version 1; Destroy makes it 2 and the next entity there gets 3.
    return {index, ++slots[index].version};
}

void EntityWorld::Destroy(Entity entity)
{
    // Checked first, so this throws during a query even for an entity that is gone.
    CheckNotWalking();
    if (!Exists(entity))
        return;
    for (const auto& pool : pools)
        if (pool)
            pool->Remove(entity.index);
    // A slot whose versions are used up is left alone.
    if (++slots[entity.index].version < INT32_MAX - 1)
        freeSlots.push_back(entity.index);
}

bool EntityWorld::Exists(Entity entity) const
{
    // The default {0, 0} fails on its even version, and a negative index turns huge in the cast
    // and fails the range check.
    return entity.version % 2 == 1 && size_t(entity.index) < slots.size() &&
           slots[entity.index].version == entity.version;
}

void EntityWorld::SetShared(Entity entity, uint8_t value)
{
    CheckExists(entity);
    slots[entity.index].shared = value;
}

uint8_t EntityWorld::Shared(Entity entity) const
{
    return Exists(entity) ? slots[entity.index].shared : 0;
}

void EntityWorld::PlayBack(Moment moment)
{
    commands[size_t(moment)].PlayBack(*this);
}

size_t EntityWorld::NextRecordType()
{
    static std::atomic<size_t> last = 0;
    // One count for all worlds, so a record type has the same pool index in each.
    return last++;
}

void EntityWorld::CheckExists(Entity entity) const
{
    if (!Exists(entity))
        throw std::logic_error("the entity does not exist");
}

void EntityWorld::CheckNotWalking() const
{
    if (walks > 0)
        throw std::logic_error("entities and records come and go after a query, not during it");
}
