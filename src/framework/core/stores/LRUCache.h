/*
 * Keeps up to a fixed number of entries and gives up the one whose last use lies furthest back.
 * The list holds the pairs in order of use and the map finds a key's place in it, so no operation
 * walks the list. An entry must join and leave both together. With a capacity of 2, adding a and
 * b, reading a and then adding c drops b.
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

// Drops the entry whose last use is longest ago.
template <class K, class V>
class LRUCache final : public ICache<K, V>
{
public:
    using RemoveCallback = std::function<void(const K&, const V&)>;

    LRUCache(int32_t capacity, RemoveCallback onRemove)
        : capacity(size_t(capacity)), onRemove(std::move(onRemove))
    {
        // Tests the parameter, because the member is unsigned and already holds a huge number for
        // -1.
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
        Use(found->second);
        value = found->second->second;
        return true;
    }

    void Add(const K& key, V value) override
    {
        if (const auto found = map.find(key); found != map.end())
        {
            // A replaced value counts as a use, and onRemove is not called for the old one.
            Use(found->second);
            found->second->second = std::move(value);
            return;
        }
        // A capacity of 0 has nothing to evict; the test below then returns without storing.
        if (map.size() == capacity && capacity > 0)
            Evict();
        // A callback may have filled the place.
        if (map.size() >= capacity || map.contains(key))
            return;
        entries.emplace_front(key, std::move(value));
        map.emplace(key, entries.begin());
    }

    bool Contains(const K& key) const override { return map.contains(key); }

private:
    using Entries = std::list<std::pair<K, V>>;

    // Relinks the node without copying it, so the iterators in the map stay valid.
    void Use(typename Entries::iterator entry) { entries.splice(entries.begin(), entries, entry); }

    void Evict()
    {
        // The entry is out of both containers before the callback runs, so a callback that uses
        // the cache finds them in step.
        const std::pair<K, V> evicted = std::move(entries.back());
        entries.pop_back();
        map.erase(evicted.first);
        if (onRemove)
            onRemove(evicted.first, evicted.second);
    }

    const size_t capacity;
    const RemoveCallback onRemove;
    // The last used first.
    Entries entries;
    std::unordered_map<K, typename Entries::iterator> map;
};

}
