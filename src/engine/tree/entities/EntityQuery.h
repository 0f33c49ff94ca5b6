/*
 * Walks the packed records of the First type and looks up the Rest types by each owner's index, so
 * the cost follows the number of First records. Without and WithShared return changed copies and
 * leave the query they are called on as it was. Each does the walk; Count, Entities and Records
 * are built on it.
 */
#pragma once

#include "engine/tree/entities/EntityWorld.h"

#include <optional>
#include <tuple>

// Walks over the entities that have all of some records. Name the rarest record first.
template <class First, class... Rest>
class EntityQuery<First, Rest...>
{
public:
    explicit EntityQuery(const EntityWorld& world) : world(world) {}

    // Up to four kinds of records in all.
    template <class... None>
    EntityQuery Without() const
    {
        // The count is copied along, so chained calls add up; at() throws std::out_of_range on a
        // fifth type.
        EntityQuery query = *this;
        ((query.none.at(query.noneCount++) = &world.Pool<None>()), ...);
        return query;
    }
    EntityQuery WithShared(uint8_t value) const
    {
        EntityQuery query = *this;
        query.shared = value;
        return query;
    }

    // Calls it with each entity's records, or with the entity and them.
    template <class Call>
    void Each(Call call) const
    {
        // The world holds its pools by pointer, so these references stay good even if the call
        // makes it add a pool for another type.
        auto& first = world.Pool<First>();
        const std::tuple<RecordPool<Rest>&...> rest(world.Pool<Rest>()...);
        const bool isFiltered = shared || noneCount > 0;
        const Walk walk(world);
        for (size_t i = 0; i < first.Count(); i++)
        {
            const Entity entity = first.OwnerAt(i);
            if (!(std::get<RecordPool<Rest>&>(rest).Has(entity.index) && ...))
                continue;
            if (isFiltered && !Passes(entity.index))
                continue;
            if constexpr (std::is_invocable_v<Call, Entity, First&, Rest&...>)
                call(entity, first.At(i), std::get<RecordPool<Rest>&>(rest).Of(entity.index)...);
            else
                call(first.At(i), std::get<RecordPool<Rest>&>(rest).Of(entity.index)...);
        }
    }

    size_t Count() const
    {
        size_t count = 0;
        Each([&count](Entity, const First&, const Rest&...) { count++; });
        return count;
    }
    // Copies, in the order of the query.
    std::vector<Entity> Entities() const
    {
        // The walk is over when this returns, so the caller can go through the copy and destroy
        // entities, unless another query is still running.
        std::vector<Entity> all;
        Each([&all](Entity entity, const First&, const Rest&...) { all.push_back(entity); });
        return all;
    }
    // T need not be one of the query's types, but Get throws std::logic_error at the first entity
    // without it.
    template <class T>
    std::vector<T> Records() const
    {
        std::vector<T> all;
        Each([&](Entity entity, const First&, const Rest&...) { all.push_back(world.Get<T>(entity)); });
        return all;
    }

private:
    // Nothing may come or go meanwhile.
    struct Walk
    {
        // A count and not a flag, because queries can be nested; the destructor lowers it also
        // when the call throws.
        explicit Walk(const EntityWorld& world) : world(world) { world.walks++; }
        ~Walk() { world.walks--; }
        const EntityWorld& world;
    };

    bool Passes(int32_t index) const
    {
        if (shared && world.slots[index].shared != *shared)
            return false;
        for (size_t i = 0; i < noneCount; i++)
            if (none[i]->Has(index))
                return false;
        return true;
    }

    // Not owned, like the pools below: a query must not outlive its world.
    const EntityWorld& world;
    std::array<const AnyRecordPool*, 4> none = {};
    size_t noneCount = 0;
    std::optional<uint8_t> shared;
};
