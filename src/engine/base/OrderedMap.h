/*
 * Keeps the entries in a list, which gives the order, and a hash map from each key to its list
 * iterator, which gives the lookup. The two must always hold the same keys, so adding goes through
 * try_emplace and erasing by key goes through erasing by iterator. Each key is stored twice, once
 * in each container.
 */
#pragma once

#include <functional>
#include <list>
#include <unordered_map>
#include <utility>

// A hash map that is walked in the order in which its keys were added, so that a run repeats exactly. It has
// the names of the standard maps. Entries never move: adding or erasing one leaves the others' iterators
// valid.
template <class Key, class T, class Hash = std::hash<Key>, class Equal = std::equal_to<Key>>
class OrderedMap
{
public:
    using value_type = std::pair<const Key, T>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> first) { AddAll(first); }
    // Entries are added anew, because copied iterators would still point into the other map's
    // list.
    OrderedMap(const OrderedMap& other) { AddAll(other); }
    OrderedMap(OrderedMap&&) noexcept = default;
    // The argument is already a copy or a moved map, so swapping is enough. List iterators stay
    // valid through a swap and follow their entries.
    OrderedMap& operator=(OrderedMap other) noexcept
    {
        entries.swap(other.entries);
        places.swap(other.places);
        return *this;
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    bool contains(const Key& key) const { return places.contains(key); }
    iterator find(const Key& key)
    {
        const auto place = places.find(key);
        return place == places.end() ? end() : place->second;
    }
    const_iterator find(const Key& key) const { return const_cast<OrderedMap&>(*this).find(key); }
    // Throws std::out_of_range for a missing key, whereas operator[] adds a value-initialised T.
    T& at(const Key& key) { return places.at(key)->second; }
    const T& at(const Key& key) const { return places.at(key)->second; }
    T& operator[](const Key& key) { return try_emplace(key).first->second; }

    template <class... Args>
    std::pair<iterator, bool> try_emplace(const Key& key, Args&&... arguments)
    {
        if (const auto found = find(key); found != end())
            return {found, false};
        // Key and value are built in place, so T needs neither copy nor move. The arguments are
        // left untouched if the key was found above.
        entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key),
                             std::forward_as_tuple(std::forward<Args>(arguments)...));
        return {places.emplace(key, std::prev(end())).first->second, true};
    }
    // A key that is there already keeps its place.
    std::pair<iterator, bool> insert_or_assign(const Key& key, T value)
    {
        const auto found = find(key);
        if (found == end())
            return try_emplace(key, std::move(value));
        found->second = std::move(value);
        return {found, false};
    }

    iterator erase(const_iterator entry)
    {
        // The hash map goes first: the key is read from the list node, which the next line
        // destroys.
        places.erase(entry->first);
        return entries.erase(entry);
    }
    size_t erase(const Key& key)
    {
        const auto found = find(key);
        if (found == end())
            return 0;
        erase(found);
        return 1;
    }
    void clear()
    {
        places.clear();
        entries.clear();
    }

private:
    void AddAll(const auto& others)
    {
        // Of duplicate keys in an initializer list the first one wins, as try_emplace leaves an
        // existing entry alone.
        for (const auto& [key, value] : others)
            try_emplace(key, value);
    }

    std::list<value_type> entries;
    std::unordered_map<Key, iterator, Hash, Equal> places;
};
