/*
 * Times two path searches over the same generated maps and the same routes: the JPS class, and a
 * plain A* written out here. Square and Hex each supply the rules that both searches walk by,
 * along with the estimate and step cost that only A* needs. The map functions and RouteEnds seed
 * their own generators, so both searches in a pair get the same work. Building the map, the route
 * ends and the JPS object happens before the timed loop, and one iteration covers all 32 routes.
 */
#include "framework/core/hex/HexCube.h"
#include "game/mapdata/grids/JPS.h"
#include "game/mapdata/grids/JPSInstances.h"

#include <benchmark/benchmark.h>

#include <queue>
#include <random>

// Routes between random cells of a map of 512 x 512, beside plain A* on the same map.
namespace {

using namespace Qel::Pathfinding;

constexpr int32_t side = 512;
constexpr int routeCount = 32;

struct Square
{
    SquareJPSInstance rules;
    static float Estimate(Vec2i from, Vec2i to)
    {
        // With the list form, minmax returns a pair of values, so nothing refers to the
        // temporaries. A distance of 3 by 5 is 3 diagonal steps and 2 straight ones: 3 * 0.414 + 5
        // = 6.24.
        const auto [shorter, longer] = std::minmax({std::abs(from.x - to.x), std::abs(from.y - to.y)});
        return shorter * (SquareJPSInstance::SQRT2 - 1) + longer;
    }
    static float StepCost(uint8_t dir)
    {
        return SquareJPSInstance::IsDiagonal(dir) ? SquareJPSInstance::SQRT2 : 1;
    }
};

struct Hex
{
    HexFPSInstance rules;
    static float Estimate(Vec2i from, Vec2i to)
    {
        return Qel::HexCube::Distance(Qel::HexCube::FromOffset(from), Qel::HexCube::FromOffset(to));
    }
    static float StepCost(uint8_t) { return 1; }
};

// Forty lakes.
JPSGrid OpenLand()
{
    JPSGrid grid(JPSGrid::States(side, std::vector(side, 1)));
    std::mt19937 random(1);
    for (int lake = 0; lake < 40; ++lake)
    {
        // Corners reach 487 and sizes 23, so the last cell of a lake is at most 487 + 22 = 509,
        // inside the map. Lakes may overlap.
        const Vec2i corner{int32_t(random() % (side - 24)), int32_t(random() % (side - 24))};
        const Vec2i size{int32_t(4 + random() % 20), int32_t(4 + random() % 20)};
        for (int32_t i = 0; i < size.x * size.y; ++i)
            grid.Update(corner + Vec2i{i % size.x, i / size.x}, 0);
    }
    return grid;
}

// Corridors three cells wide, with one way between any two places.
JPSGrid Maze()
{
    JPSGrid grid(JPSGrid::States(side, std::vector(side, 0)));
    std::mt19937 random(1);
    std::array<Vec2i, 4> steps = {{{4, 0}, {-4, 0}, {0, 4}, {0, -4}}};
    // A depth-first walk over rooms whose corners lie 4 cells apart: 3 cells of floor and 1 of
    // wall. The trail is the stack; a room without an uncarved neighbour is popped, and the walk
    // ends when it has backed out of the first room.
    for (std::vector<Vec2i> trail{{0, 0}}; !trail.empty();)
    {
        // This has to be a copy, because emplace_back below may move the trail's storage.
        const Vec2i room = trail.back();
        std::ranges::shuffle(steps, random);
        const auto step = std::ranges::find_if(steps, [&](Vec2i s) { return grid.N(room + s, 0); });
        if (step == steps.end())
        {
            trail.pop_back();
            continue;
        }
        const Vec2i next = trail.emplace_back(room + *step);
        // Carves both rooms and the wall between them: from {0, 0} to {4, 0} that is x 0 to 6 and
        // y 0 to 2.
        for (int32_t x = std::min(room.x, next.x); x < std::max(room.x, next.x) + 3; ++x)
            for (int32_t y = std::min(room.y, next.y); y < std::max(room.y, next.y) + 3; ++y)
                grid.Update({x, y}, 1);
    }
    return grid;
}

// Returns 33 cells for 32 routes, since each route starts where the one before it ended. It draws
// until enough cells pass the test, so the map must have some that do.
std::vector<Vec2i> RouteEnds(const JPSGrid& grid)
{
    std::mt19937 random(2);
    std::vector<Vec2i> ends;
    while (ends.size() <= routeCount)
        if (const Vec2i cell{int32_t(random() % side), int32_t(random() % side)}; grid.N(cell, 1))
            ends.push_back(cell);
    return ends;
}

// Returns the cells from the goal back to the one after the start. The result is empty if there is
// no route or if start and goal are the same.
template <class Layout>
std::vector<Vec2i> AStar(const Layout& layout, const JPSGrid& grid, Vec2i start, Vec2i goal)
{
    struct Open
    {
        float estimate;
        float cost;
        Vec2i cell;
        // Turned round, because priority_queue puts the largest element on top and the search
        // wants the smallest estimate.
        bool operator<(const Open& other) const { return estimate > other.estimate; }
    };
    static std::vector<float> costs;
    // Sized by the first call only, so later grids must have as many cells. Old entries do no
    // harm: the walk back from a reached goal meets only cells written in this call.
    static std::vector<Vec2i> parents(grid.CellCount());
    costs.assign(grid.CellCount(), INFINITY);
    costs[grid.Index(start)] = 0;

    std::priority_queue<Open> open;
    for (open.push({0, 0, start}); !open.empty() && open.top().cell != goal;)
    {
        const Open from = open.top();
        open.pop();
        // An improved cell is pushed again and its older entry stays queued. If a cell was queued
        // at cost 7 and then at 5, the entry with 7 no longer equals the stored cost and is
        // dropped without looking at its neighbours.
        for (uint8_t dir = 0;
             from.cost == costs[grid.Index(from.cell)] && dir < layout.rules.DirectionCount(); ++dir)
        {
            const Vec2i cell = grid.Neighbour(layout.rules, from.cell, dir);
            const float cost = from.cost + Layout::StepCost(dir);
            if (!grid.N(cell, 1) || cost >= costs[grid.Index(cell)])
                continue;
            costs[grid.Index(cell)] = cost;
            parents[grid.Index(cell)] = from.cell;
            open.push({cost + Layout::Estimate(cell, goal), cost, cell});
        }
    }
    std::vector<Vec2i> path;
    // A queue that is not empty means that the search stopped with the goal on top.
    for (Vec2i cell = goal; !open.empty() && cell != start; cell = parents[grid.Index(cell)])
        path.push_back(cell);
    return path;
}

template <class Layout, JPSGrid (*Map)()>
void Jumps(benchmark::State& state)
{
    const Layout layout;
    const JPSGrid grid = Map();
    const std::vector<Vec2i> ends = RouteEnds(grid);
    // Made once outside the loop, as is the path, so that constructing them is not timed.
    JPS search(layout.rules, 256);
    search.Diagnostics = false;
    std::vector<Vec2i> path;
    for (auto _ : state)
        for (int i = 0; i < routeCount; ++i)
            if (!search.FindPath(grid, ends[i], ends[i + 1], 1, path))
                state.SkipWithError("no path");
}

template <class Layout, JPSGrid (*Map)()>
void Reference(benchmark::State& state)
{
    const Layout layout;
    const JPSGrid grid = Map();
    const std::vector<Vec2i> ends = RouteEnds(grid);
    for (auto _ : state)
        for (int i = 0; i < routeCount; ++i)
            if (AStar(layout, grid, ends[i], ends[i + 1]).empty())
                state.SkipWithError("no path");
}

}

BENCHMARK(Jumps<Square, OpenLand>)->Name("SquareOpen/jumps");
BENCHMARK(Reference<Square, OpenLand>)->Name("SquareOpen/astar");
BENCHMARK(Jumps<Square, Maze>)->Name("SquareMaze/jumps");
BENCHMARK(Reference<Square, Maze>)->Name("SquareMaze/astar");
BENCHMARK(Jumps<Hex, OpenLand>)->Name("HexOpen/jumps");
BENCHMARK(Reference<Hex, OpenLand>)->Name("HexOpen/astar");
BENCHMARK(Jumps<Hex, Maze>)->Name("HexMaze/jumps");
BENCHMARK(Reference<Hex, Maze>)->Name("HexMaze/astar");
