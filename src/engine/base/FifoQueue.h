#pragma once

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

// First in, first out; any thread puts in and takes out.
template <class T>
class FifoQueue
{
public:
    void Push(T item)
    {
        std::lock_guard lock(mutex);
        items.push_back(std::move(item));
    }

    std::optional<T> Pop()
    {
        std::lock_guard lock(mutex);
        if (items.empty())
            return std::nullopt;
        std::optional<T> first = std::move(items.front());
        items.pop_front();
        return first;
    }

    // Everything that is there now, in order.
    std::deque<T> PopAll()
    {
        std::lock_guard lock(mutex);
        return std::exchange(items, {});
    }

    bool IsEmpty() const
    {
        std::lock_guard lock(mutex);
        return items.empty();
    }

private:
    mutable std::mutex mutex;
    std::deque<T> items;
};
