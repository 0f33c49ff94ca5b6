/*
 * Keeps entries in buckets, one for each number of uses in rising order, and finds them by key
 * through a hash map of list iterators. A use moves the entry's node one bucket on, and eviction
 * takes the last entry of the first bucket, so neither has to search. Nodes are spliced, not
 * copied, which keeps the iterators in the map valid.
 */
#pragma once

#include "framework/core/stores/ICache.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace Qel::Cache {

// Drops the entry with the fewest uses; among equals the one that reached their number first.
template <class K, class V>
class LFUCache final : public ICache<K, V>
{
public:
    using RemoveCallback = std::function<void(const K&, const V&)>;

    explicit LFUCache(int32_t capacity, RemoveCallback onRemove = {})
        : capacity(size_t(capacity)), onRemove(std::move(onRemove))
    {
        // Must come before the reserve: as an unsigned size, a negative capacity would be
        // enormous.
        if (capacity < 0)
            throw std::logic_error("A cache can't have a negative capacity");
        map.reserve(this->capacity);
    }

    bool Get(const K& key, V& value) override
    {
        const auto found = map.find(key);
        if (found == map.end())
        {
            value = V();
            return false;
        }
        Promote(found->second);
        // The iterator still holds after Promote, which moves the node without making a new one.
        value = found->second->value;
        return true;
    }

    void Add(const K& key, V value) override
    {
        if (const auto found = map.find(key); found != map.end())
        {
            Promote(found->second);
            found->second->value = std::move(value);
            return;
        }
        // With a capacity of 0 there is nothing to evict, and the next check turns every new key
        // away.
        if (map.size() == capacity && capacity > 0)
            Evict();
        // A callback may have filled the place.
        if (map.size() >= capacity || map.contains(key))
            return;
        // A new entry starts with one use, so it needs a first bucket for that number, which may
        // be absent once the others have been used again.
        if (buckets.empty() || buckets.front().uses != 1)
            buckets.push_front({1, {}});
        Entries& entries = buckets.front().entries;
        // Put at the front, so that older entries with one use are nearer the back and go first.
        entries.push_front({key, std::move(value), buckets.begin()});
        map.emplace(key, entries.begin());
    }

    bool Contains(const K& key) const override { return map.contains(key); }

private:
    struct Bucket;
    using Buckets = std::list<Bucket>;
    struct Entry
    {
        // Kept here as well as in the map, because Evict starts from the list and needs the key to
        // erase the map's entry.
        K key;
        V value;
        typename Buckets::iterator bucket;
    };
    using Entries = std::list<Entry>;
    // Entries with the same number of uses, the one that reached it last first.
    struct Bucket
    {
        int64_t uses;
        Entries entries;
    };

    // With buckets for 1 and 4 uses, an entry from the first finds 4 where it needs 2, so a bucket
    // for 2 is inserted between them.
    void Promote(typename Entries::iterator entry)
    {
        const auto from = entry->bucket;
        auto to = std::next(from);
        if (to == buckets.end() || to->uses != from->uses + 1)
            to = buckets.insert(to, {from->uses + 1, {}});
        to->entries.splice(to->entries.begin(), from->entries, entry);
        entry->bucket = to;
        // Erased last, since the lines above still use it. Evict relies on the first bucket having
        // an entry.
        if (from->entries.empty())
            buckets.erase(from);
    }

    void Evict()
    {
        Entries& fewest = buckets.front().entries;
        // Moved out of the list, because the key and value are still needed after their node is
        // gone.
        const Entry evicted = std::move(fewest.back());
        fewest.pop_back();
        if (fewest.empty())
            buckets.pop_front();
        map.erase(evicted.key);
        // Called when the list and the map agree again, so the callback may use the cache itself.
        if (onRemove)
            onRemove(evicted.key, evicted.value);
    }

    const size_t capacity;
    // Told of evicted entries only, not of values that Add replaces.
    const RemoveCallback onRemove;
    // From the fewest uses upwards; none is empty.
    Buckets buckets;
    std::unordered_map<K, typename Entries::iterator> map;
};

}
