/*
 * Passes items between threads under one mutex; nothing here waits for an item to arrive.
 */
#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

// First in, first out, for any number of threads.
template <class T>
class Queue
{
public:
    void Push(T item)
    {
        std::lock_guard lock(mutex);
        items.push_back(std::move(item));
    }
    std::optional<T> Pop()
    {
        // The check and the removal share one lock, so no two threads get the same item.
        std::lock_guard lock(mutex);
        if (items.empty())
            return std::nullopt;
        std::optional<T> first(std::move(items.front()));
        items.pop_front();
        return first;
    }
    std::deque<T> TakeAll()
    {
        std::lock_guard lock(mutex);
        // Leaves an empty deque behind, so the caller can go through the items without the lock.
        return std::exchange(items, {});
    }
    size_t Count() const
    {
        std::lock_guard lock(mutex);
        return items.size();
    }

private:
    mutable std::mutex mutex;
    std::deque<T> items;
};
