#include "bench/Allocations.h"
#include "framework/core/hex/HexCube.h"

#include <algorithm>
#include <benchmark/benchmark.h>

// The cells around one, as computer players, skills and overlays ask for them, beside a plain loop over the
// surrounding rectangle that keeps what is near enough. Once the list has its size nothing is allocated.
namespace {

constexpr int32_t distance = 12;

template <class Fill>
void Measure(benchmark::State& state, Fill fill)
{
    std::vector<Vec2i> cells;
    fill(cells, Vec2i());
    AllocationCount count(state);
    Vec2i centre;
    for (auto _ : state)
    {
        centre.x = (centre.x + 1) % 512;
        fill(cells, centre);
        benchmark::DoNotOptimize(cells.data());
        benchmark::ClobberMemory();
    }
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
