/*
 * Runs small fixed examples of the grid searches and the hex arithmetic. Each demo builds its own
 * data, calls the code it shows and hands the resulting cells to PrintDemoCells, which writes them
 * on one line after a heading. The demos share no state and can run in any order.
 */
#include "game/mapdata/grids/Demo.h"

#include "engine/base/text/Format.h"
#include "framework/core/hex/HexCube.h"
#include "game/mapdata/grids/JPSInstances.h"
#include "game/mapdata/grids/MultiJPS.h"

#include <algorithm>
#include <cstdio>

namespace Qel {

static void PrintDemoCells(std::string line, std::span<const Vec2i> cells)
{
    for (const Vec2i cell : cells)
        line += ::Format(" {0}", cell);
    std::puts(line.c_str());
}

void Pathfinding::Demo::Jps()
{
    JPSGrid grid(JPSGrid::States(10, std::vector(10, 1)));
    // The wall fills column 4 from y = 0 to 6. The search passes cells of state 1, so its path has
    // to cross that column at y = 7, 8 or 9.
    for (int32_t y = 0; y < 7; ++y)
        grid.Update({4, y}, 0);

    const SquareJPSInstance rules;
    std::vector<Vec2i> path;
    const bool found = JPS(rules, 256).FindPath(grid, {1, 1}, {7, 8}, 1, path);
    PrintDemoCells(::Format("found: {0}", found), path);
}

void Pathfinding::Demo::Dijkstra()
{
    const HexFPSInstance rules;
    MultiJPS map(rules);
    const auto add = [&](Vec2i low, Vec2i high, std::vector<Vec2i> points) -> MultiArea& {
        return map.AddArea({low, {high.x, low.y}, high, {low.x, high.y}}, points);
    };
    // Overlapping areas list the same connection point: (5, 2) lies both in x 0 to 6 and in x 5 to
    // 11. The reference is used after later calls, so AddArea must keep earlier areas in place.
    MultiArea& first = add({0, 0}, {6, 6}, {{5, 2}, {2, 5}});
    add({5, 0}, {11, 6}, {{5, 2}, {10, 3}, {8, 5}});
    MultiArea& last = add({10, 0}, {16, 6}, {{10, 3}});
    add({0, 5}, {6, 11}, {{2, 5}, {5, 8}});
    add({5, 5}, {11, 11}, {{5, 8}, {8, 5}});

    std::vector<MultiJPS::Leg> legs;
    map.NodePath(first, last, {1, 1}, {12, 3}, 0, legs);
    // Sized beforehand, since transform writes over elements and does not append.
    std::vector<Vec2i> points(legs.size());
    std::ranges::transform(legs, points.begin(), &MultiJPS::Leg::End);
    PrintDemoCells("route:", points);
}

void HexMap::Demo()
{
    const std::array<Vec2i, 6> neighbours = HexCube::BaseRange({0, 0});
    PrintDemoCells("north:", std::array{HexCube::AddDirection({0, 2}, HexDirectionRow::N)});
    PrintDemoCells("neighbours:", neighbours);
    PrintDemoCells("turned:", HexCube::Rotate({0, 0}, neighbours, 60));
    PrintDemoCells("ring:", HexCube::DistanceRing({0, 0}, 2));

    const HexCube corner = HexCube::FromOffset({0, 1});
    // Both steps meet in the corner (0, 1): one enters it from (0, 0), the other leaves it for (1,
    // 2).
    const uint8_t enter = HexCube::ToDirection(HexCube::FromOffset({0, 0}), corner);
    const uint8_t exit = HexCube::ToDirection(corner, HexCube::FromOffset({1, 2}));
    std::puts(::Format("turn: {0}", HexDirectionExtensions::Offset(enter, exit)).c_str());
}

}
