#pragma once

#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

// Counts what the program allocates. It replaces the global operators, so one file of a program includes it.
inline std::atomic<int64_t> allocations = 0;

void* operator new(size_t size)
{
    // A locked increment would show in the times; that two threads may lose a count does not matter.
    allocations.store(allocations.load(std::memory_order_relaxed) + 1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

// Reports the allocations of one iteration, or of each of its items. Make it right before the loop.
class AllocationCount
{
public:
    explicit AllocationCount(benchmark::State& state, double items = 1) : state(state), items(items) {}
    ~AllocationCount()
    {
        state.counters["allocations"] =
            benchmark::Counter(double(allocations - before) / items, benchmark::Counter::kAvgIterations);
    }

private:
    benchmark::State& state;
    const double items;
    const int64_t before = allocations;
};
