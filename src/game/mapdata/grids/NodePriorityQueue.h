/*
 * A heap in a vector, with an arrival number to settle ties, since the standard heap functions
 * promise no order among equal entries.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

namespace Qel::Pathfinding {

// Gives the item of the smallest priority first; of equal ones, the one that came first.
template <class T, class Less = std::less<double>>
class NodePriorityQueue
{
public:
    explicit NodePriorityQueue(Less less = {}) : later{std::move(less)} {}

    bool IsEmpty() const { return heap.empty(); }
    void Clear() { heap.clear(); }

    void Enqueue(T item, double priority)
    {
        heap.push_back({priority, arrivals++, std::move(item)});
        std::push_heap(heap.begin(), heap.end(), later);
    }

    // The queue must not be empty.
    T Dequeue()
    {
        // Moves the first entry to the back, where it can be taken off without upsetting the heap.
        std::pop_heap(heap.begin(), heap.end(), later);
        T item = std::move(heap.back().item);
        heap.pop_back();
        return item;
    }

private:
    struct Entry
    {
        double priority;
        uint64_t arrival;
        T item;
    };
    struct Later
    {
        bool operator()(const Entry& a, const Entry& b) const
        {
            // The standard heap keeps the greatest in front, so the test is reversed: priorities
            // 5, 3, 3 come out as the first 3, the second 3, then 5.
            return less(b.priority, a.priority) || (!less(a.priority, b.priority) && a.arrival > b.arrival);
        }
        Less less;
    };

    std::vector<Entry> heap;
    uint64_t arrivals = 0;
    Later later;
};

}
