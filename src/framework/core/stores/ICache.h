#pragma once

namespace Qel::Cache {

// A table that holds at most so many entries. No lock: one thread at a time.
template <class K, class V>
class ICache
{
public:
    virtual ~ICache() = default;

    // A hit counts as a use; a miss gives the default value.
    virtual bool Get(const K& key, V& value) = 0;
    // Replacing a value counts as a use. A new key in a full cache drops another one first.
    virtual void Add(const K& key, V value) = 0;
    // Counts as no use.
    virtual bool Contains(const K& key) const = 0;
};

}
