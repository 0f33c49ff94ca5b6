#include "framework/core/HexCube.h"

#include <algorithm>
#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

// The cells around one, as computer players, skills and overlays ask for them, beside a plain loop over the
// surrounding rectangle that keeps what is near enough. Allocations are counted: once the list has its size
// there are none.
namespace {

std::atomic<int64_t> allocations = 0;

}

void* operator new(size_t size)
{
    allocations++;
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

namespace {

constexpr int32_t distance = 12;

template <class Fill>
void Measure(benchmark::State& state, Fill fill)
{
    std::vector<Vec2i> cells;
    fill(cells, Vec2i());
    int64_t counted = 0;
    Vec2i centre;
    for (auto _ : state)
    {
        const int64_t before = allocations;
        centre.x = (centre.x + 1) % 512;
        fill(cells, centre);
        benchmark::DoNotOptimize(cells.data());
        benchmark::ClobberMemory();
        counted += allocations - before;
    }
    state.counters["allocations"] = benchmark::Counter(double(counted), benchmark::Counter::kAvgIterations);
}

void Own(benchmark::State& state)
{
    Measure(state, [](std::vector<Vec2i>& cells, Vec2i centre) {
        Qel::HexCube::DistanceRange(cells, centre, distance);
    });
}

void Plain(benchmark::State& state)
{
    Measure(state, [](std::vector<Vec2i>& cells, Vec2i centre) {
        cells.clear();
        const int32_t r = centre.y - (centre.x + 1) / 2;
        for (int32_t x = centre.x - distance; x <= centre.x + distance; x++)
            for (int32_t y = centre.y - distance; y <= centre.y + distance; y++)
            {
                const int32_t dq = x - centre.x;
                const int32_t dr = y - ((x + 1) >> 1) - r;
                if (std::max({std::abs(dq), std::abs(dr), std::abs(dq + dr)}) <= distance)
                    cells.push_back({x, y});
            }
    });
}

BENCHMARK(Own)->Name("Range/own");
BENCHMARK(Plain)->Name("Range/plain");

}
