#pragma once

#include "engine/tree/entities/EntityCommands.h"
#include "engine/tree/entities/RecordPool.h"

#include <array>
#include <memory>
#include <stdexcept>
#include <vector>

template <class... All>
class EntityQuery;

// Entities and their records, for what is moved in thousands. A record is any plain struct; one without
// fields is a tag, a std::vector an ordered buffer. Main thread only.
class EntityWorld
{
public:
    EntityWorld();
    ~EntityWorld();

    Entity Create();
    // With all records.
    void Destroy(Entity entity);
    bool Exists(Entity entity) const;

    // Adds or overwrites the whole record.
    template <class T>
    void Set(Entity entity, T record = {})
    {
        CheckExists(entity);
        RecordPool<T>& pool = Pool<T>();
        if (!pool.Has(entity.index))
            CheckNotWalking();
        pool.Set(entity, std::move(record));
    }
    template <class T>
    bool Has(Entity entity) const
    {
        return Exists(entity) && Pool<T>().Has(entity.index);
    }
    // None when it is absent.
    template <class T>
    T* Find(Entity entity) const
    {
        return Has<T>(entity) ? &Pool<T>().Of(entity.index) : nullptr;
    }
    // Asking for an absent one is a wrong call.
    template <class T>
    T& Get(Entity entity) const
    {
        if (T* found = Find<T>(entity))
            return *found;
        throw std::logic_error("the entity has no such record");
    }
    template <class T>
    void Remove(Entity entity)
    {
        CheckNotWalking();
        if (Has<T>(entity))
            Pool<T>().Remove(entity.index);
    }

    // One byte an entity, by which queries can choose.
    void SetShared(Entity entity, uint8_t value);
    uint8_t Shared(Entity entity) const;

    // All entities that have these records. Their order is that of the first one's records, and stable while
    // none is added or removed.
    template <class... All>
    EntityQuery<All...> Query() const
    {
        return EntityQuery<All...>(*this);
    }

    // While a query runs, no entity or record may be added or removed.
    bool IsWalking() const { return walks > 0; }

    // Changes that wait: systems ask for them while a query runs.
    enum class Moment
    {
        NextInitialisation,
        NextSimulation,
        EndOfSimulation
    };
    EntityCommands& At(Moment moment) { return commands[size_t(moment)]; }
    void PlayBack(Moment moment);

private:
    template <class... All>
    friend class EntityQuery;

    struct Slot
    {
        int32_t version = 0; // odd while the entity lives
        uint8_t shared = 0;
    };

    static size_t NextRecordType();
    template <class T>
    static size_t RecordType()
    {
        static const size_t type = NextRecordType();
        return type;
    }
    template <class T>
    RecordPool<T>& Pool() const
    {
        const size_t type = RecordType<T>();
        if (type >= pools.size())
            pools.resize(type + 1);
        if (!pools[type])
            pools[type] = std::make_unique<RecordPool<T>>();
        return static_cast<RecordPool<T>&>(*pools[type]);
    }
    void CheckExists(Entity entity) const;
    void CheckNotWalking() const;

    std::vector<Slot> slots;
    std::vector<int32_t> freeSlots;
    mutable std::vector<std::unique_ptr<AnyRecordPool>> pools; // by record type, made when first asked for
    mutable int walks = 0;
    std::array<EntityCommands, 3> commands;
};

#include "engine/tree/entities/EntityQuery.h"
