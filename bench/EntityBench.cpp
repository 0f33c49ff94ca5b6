/*
 * Adds the same offset to 20,000 transforms in each iteration, once through a query of an entity
 * world and once through a vector. Both hand the same Move to their loop, so the figures differ by
 * how the records are reached.
 */
#include "engine/tree/entities/EntityTransforms.h"

#include <benchmark/benchmark.h>

// One record moved for each of many entities, beside the same work on a plain array.
namespace {

constexpr int count = 20'000;

void Move(LocalTransform& transform)
{
    transform.position += Vec3f{0.25f, 0, 0.5f};
}

void InPlainArray(benchmark::State& state)
{
    std::vector<LocalTransform> transforms(count);
    for (auto _ : state)
    {
        for (LocalTransform& transform : transforms)
            Move(transform);
        benchmark::ClobberMemory();
    }
}

void InEntityWorld(benchmark::State& state)
{
    EntityWorld world;
    for (int i = 0; i < count; i++)
        world.Set(world.Create(), LocalTransform());
    for (auto _ : state)
    {
        world.Query<LocalTransform>().Each(Move);
        benchmark::ClobberMemory();
    }
}

}

BENCHMARK(InEntityWorld)->Name("Move/world");
BENCHMARK(InPlainArray)->Name("Move/array");
