#include "game/mapdata/grids/JPS.h"

#include "engine/base/text/Format.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace Qel::Pathfinding {

bool JPS::FindPath(const JPSGrid& grid, Vec2i start, Vec2i goal, int32_t mask, std::vector<Vec2i>& result)
{
    result.clear();
    fellBack = false;
    if (!grid.N(start, mask) || !grid.N(goal, mask))
        return false;
    if (start == goal)
        return true;

    const Query query{grid, start, goal, mask};
    fellBack = !SearchJumps(query);
    if (fellBack && !SearchBreadthFirst(query))
        return false;
    Trace(grid, result);
    return true;
}

bool JPS::SearchJumps(const Query& query)
{
    Restart(query);
    open.Clear();
    open.Enqueue(0, 0);
    while (!open.IsEmpty())
    {
        // A node whose cost was lowered stands in the queue twice.
        const int32_t number = open.Dequeue();
        if (!std::exchange(nodes[number].Closed, true) && Expand(query, number))
            return true;
    }
    return false;
}

bool JPS::Expand(const Query& query, int32_t number)
{
    const JPSGrid& grid = query.grid;
    const JPSNode from = nodes[number];
    const uint8_t dirs =
        rules.NaturalNeighbours(from.Dir) | rules.ForcedNeighbours(grid, from.Location, from.Dir, query.mask);
    if (Diagnostics)
        std::puts(Format("{0}:{1}:{2}", from.Location, from.Dir, dirs).c_str());

    const std::vector<uint8_t> sides = rules.ExtendDir(from.Dir, from.Dir);
    for (uint8_t dir = 0; dir < rules.DirectionCount(); ++dir)
    {
        if ((dirs >> dir & 1) == 0)
            continue;
        const Vec2i first = grid.Neighbour(rules, from.Location, dir);
        if (const JPSNode* known = NodeAt(grid, first); known && known->Closed)
            continue;
        const std::optional<Vec2i> landing = Jump(query, from, dir, sides);
        if (!landing)
            continue;
        if (Diagnostics)
            std::puts(Format("index:{0},dir:{1}", *landing, dir).c_str());
        Offer(grid, {*landing, number, rules.Distance(first, from.Location), from.Step + 1, dir});
        if (*landing == query.goal)
            return true;
    }
    return false;
}

std::optional<Vec2i> JPS::Jump(const Query& query, const JPSNode& from, uint8_t dir,
                               std::span<const uint8_t> sides) const
{
    const JPSGrid& grid = query.grid;
    for (Vec2i cell = from.Location;;)
    {
        cell = grid.Neighbour(rules, cell, dir);
        if (Diagnostics)
            std::puts(Format("{0}:{1},{2}", from.Location, cell, dir).c_str());
        if (!grid.N(cell, query.mask))
            return std::nullopt;
        const auto leadsOn = [&](uint8_t side) {
            return grid.GetJumpPoint(rules, cell, query.goal, side, query.mask).has_value();
        };
        if (cell == query.goal || rules.ForcedNeighbours(grid, cell, dir, query.mask) != 0 ||
            std::ranges::any_of(sides, leadsOn))
            return cell;
    }
}

void JPS::Offer(const JPSGrid& grid, const JPSNode& node)
{
    JPSNode* known = NodeAt(grid, node.Location);
    if (!known)
        open.Enqueue(Add(grid, node), node.Cost());
    else if (!known->Closed && known->Cost() > node.Cost())
    {
        // It keeps its parent: the path follows the first arrival.
        known->Step = node.Step;
        known->Distance = node.Distance;
        open.Enqueue(static_cast<int32_t>(known - nodes.data()), node.Cost());
    }
}

bool JPS::SearchBreadthFirst(const Query& query)
{
    Restart(query);
    const int32_t directions = rules.DirectionCount();
    for (int32_t number = 0; std::cmp_less(number, nodes.size()); ++number)
        for (uint8_t dir = 0; dir < directions; ++dir)
        {
            const Vec2i cell = query.grid.Neighbour(rules, nodes[number].Location, dir);
            if (!query.grid.N(cell, query.mask) || NodeAt(query.grid, cell))
                continue;
            Add(query.grid, {.Location = cell, .Parent = number, .Dir = dir});
            if (cell == query.goal)
                return true;
        }
    return false;
}

void JPS::Trace(const JPSGrid& grid, std::vector<Vec2i>& result) const
{
    for (const JPSNode* node = &nodes.back(); node->Parent != JPSNode::none; node = &nodes[node->Parent])
    {
        const ptrdiff_t jumpStart = std::ssize(result);
        for (Vec2i cell = nodes[node->Parent].Location; cell != node->Location;)
            result.push_back(cell = grid.Neighbour(rules, cell, node->Dir));
        std::reverse(result.begin() + jumpStart, result.end());
    }
    std::ranges::reverse(result);
}

void JPS::Restart(const Query& query)
{
    nodes.clear();
    numbers.resize(std::max(numbers.size(), query.grid.CellCount()));
    Add(query.grid, {.Location = query.start});
}

JPSNode* JPS::NodeAt(const JPSGrid& grid, Vec2i cell)
{
    if (!grid.InBounds(cell.x, cell.y))
        return nullptr;
    const uint32_t number = numbers[grid.Index(cell)];
    return number < nodes.size() && nodes[number].Location == cell ? &nodes[number] : nullptr;
}

int32_t JPS::Add(const JPSGrid& grid, const JPSNode& node)
{
    numbers[grid.Index(node.Location)] = static_cast<uint32_t>(nodes.size());
    nodes.push_back(node);
    return static_cast<int32_t>(nodes.size()) - 1;
}

}
