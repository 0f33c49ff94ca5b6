#pragma once

#include "engine/tree/entities/Entity.h"

#include <cstddef>
#include <vector>

// What a world needs of a pool whatever its records are.
class AnyRecordPool
{
public:
    virtual ~AnyRecordPool() = default;

    bool Has(int32_t entity) const { return size_t(entity) < places.size() && places[entity] >= 0; }
    virtual void Remove(int32_t entity) = 0;

protected:
    std::vector<int32_t> places; // by index of the entity; -1 for none
};

// All records of one type, packed, each beside its entity.
template <class T>
class RecordPool final : public AnyRecordPool
{
public:
    size_t Count() const { return records.size(); }
    T& At(size_t place) { return records[place]; }
    Entity OwnerAt(size_t place) const { return owners[place]; }
    T& Of(int32_t entity) { return records[places[entity]]; }

    void Set(Entity entity, T record)
    {
        if (Has(entity.index))
        {
            Of(entity.index) = std::move(record);
            return;
        }
        if (places.size() <= size_t(entity.index))
            places.resize(entity.index + 1, -1);
        places[entity.index] = static_cast<int32_t>(records.size());
        records.push_back(std::move(record));
        owners.push_back(entity);
    }

    // The last record takes the free place.
    void Remove(int32_t entity) override
    {
        if (!Has(entity))
            return;
        const int32_t place = places[entity];
        places[owners.back().index] = place;
        places[entity] = -1;
        if (size_t(place) + 1 < records.size())
        {
            records[place] = std::move(records.back());
            owners[place] = owners.back();
        }
        records.pop_back();
        owners.pop_back();
    }

private:
    std::vector<T> records;
    std::vector<Entity> owners;
};
