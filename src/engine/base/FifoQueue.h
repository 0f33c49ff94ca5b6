#pragma once

#include <mutex>
#include <optional>
#include <utility>
#include <vector>

// First in, first out; any thread puts in and takes out. Empty it costs nothing: many are asked every frame.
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
        std::optional<T> first = std::move(items[taken++]);
        // Now and then, so that each item is moved once at most.
        if (2 * taken >= items.size())
            DropTaken();
        return first;
    }

    // Everything that is there now, in order.
    std::vector<T> PopAll()
    {
        std::lock_guard lock(mutex);
        DropTaken();
        return std::exchange(items, {});
    }

    template <class Test>
    void Drop(Test test)
    {
        std::lock_guard lock(mutex);
        DropTaken();
        std::erase_if(items, test);
    }

    bool IsEmpty() const
    {
        std::lock_guard lock(mutex);
        return items.empty();
    }

private:
    void DropTaken()
    {
        items.erase(items.begin(), items.begin() + static_cast<ptrdiff_t>(taken));
        taken = 0;
    }

    mutable std::mutex mutex;
    std::vector<T> items; // at least one is not taken, or there are none
    size_t taken = 0;
};
