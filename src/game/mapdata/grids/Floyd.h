#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace Qel::Pathfinding {

// The shortest distances between all pairs of six nodes.
struct Floyd
{
    static constexpr size_t size = 6;

    // Turns the costs of the edges into those of the shortest ways.
    void Update()
    {
        for (size_t via = 0; via < size; ++via)
            for (auto& from : dist)
                for (size_t to = 0; to < size; ++to)
                    from[to] =
                        static_cast<int32_t>(std::min<int64_t>(from[to], int64_t{from[via]} + dist[via][to]));
    }

    std::array<std::array<int32_t, size>, size> dist{};
};

}
