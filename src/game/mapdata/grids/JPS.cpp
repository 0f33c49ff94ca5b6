/*
 * Searches a grid by jumps between the cells where a path may turn. Expand stores a reached cell
 * as a node and queues a plan for each direction worth trying; Search takes the plan with the
 * lowest estimate, lets Jump find where it lands, and expands that cell in turn. Once the goal is
 * reached, Trace fills in the cells between the nodes. Nodes refer to their parents by number, so
 * none is removed during a search.
 */
#include "game/mapdata/grids/JPS.h"

#include "engine/base/text/Format.h"

#include <algorithm>
#include <cstdio>

namespace Qel::Pathfinding {

bool JPS::FindPath(const JPSGrid& grid, Vec2i start, Vec2i goal, int32_t mask, std::vector<Vec2i>& result)
{
    result.clear();
    if (!grid.N(start, mask) || !grid.N(goal, mask))
        return false;
    if (start == goal)
        return true;

    nodes.clear();
    numbers.resize(std::max(numbers.size(), grid.CellCount()));
    // A search that reached the goal may leave plans behind, and their numbers would point to the
    // wrong nodes in the new list.
    open = {};
    const Query query{grid, goal, mask};
    Expand(query, {.Location = start});
    if (!Search(query))
        return false;
    Trace(grid, result);
    return true;
}

// Leaves the goal as the last node when it returns true.
bool JPS::Search(const Query& query)
{
    while (!open.empty())
    {
        const auto [estimate, number, dir] = open.top();
        open.pop();
        const JPSNode& from = nodes[number];
        // A cheaper node has taken the cell over since this plan was queued.
        if (&from != NodeAt(query.grid, from.Location))
            continue;
        const std::optional<Vec2i> landing = Jump(query, from.Location, dir);
        if (!landing)
            continue;
        if (Diagnostics)
            std::puts(Format("index:{0},dir:{1}", *landing, dir).c_str());
        const double cost = from.Cost + query.grid.Distance(rules, from.Location, *landing);
        if (const JPSNode* known = NodeAt(query.grid, *landing); known && known->Cost <= cost)
            continue;
        Expand(query, {*landing, number, dir, cost});
        // A jump that ends on the goal costs as much as its estimate, and the queue holds no lower
        // one, so the first arrival is already a shortest path.
        if (*landing == query.goal)
            return true;
    }
    return false;
}

void JPS::Expand(const Query& query, const JPSNode& node)
{
    const auto& [grid, goal, mask] = query;
    const auto number = static_cast<int32_t>(nodes.size());
    numbers[grid.Index(node.Location)] = number;
    nodes.push_back(node);

    const uint8_t dirs =
        rules.NaturalNeighbours(node.Dir) | rules.ForcedNeighbours(grid, node.Location, node.Dir, mask);
    if (Diagnostics)
        std::puts(Format("{0}:{1}:{2}", node.Location, node.Dir, dirs).c_str());
    for (uint8_t dir = 0; dir < rules.DirectionCount(); ++dir)
    {
        if ((dirs >> dir & 1) == 0)
            continue;
        const Vec2i next = grid.Neighbour(rules, node.Location, dir);
        // The first step plus the open-grid distance from there. With a cost of 2 so far, a step
        // of 1 and 4 still to go, the estimate is 7.
        const double ahead = grid.Distance(rules, node.Location, next) + grid.Distance(rules, next, goal);
        if (grid.N(next, mask))
            open.push({node.Cost + ahead, number, dir});
    }
}

std::optional<Vec2i> JPS::Jump(const Query& query, Vec2i from, uint8_t dir) const
{
    for (Vec2i cell = from;;)
    {
        cell = query.grid.Neighbour(rules, cell, dir);
        if (Diagnostics)
            std::puts(Format("{0}:{1},{2}", from, cell, dir).c_str());
        // Cells outside the grid are impassable too, which ends a run that meets no obstacle.
        if (!query.grid.N(cell, query.mask))
            return std::nullopt;
        if (rules.IsDiagonal(dir) || cell == query.goal ||
            rules.ForcedNeighbours(query.grid, cell, dir, query.mask) != 0)
            return cell;
    }
}

void JPS::Trace(const JPSGrid& grid, std::vector<Vec2i>& result) const
{
    for (const JPSNode* node = &nodes.back(); node->Parent != JPSNode::none; node = &nodes[node->Parent])
    {
        const ptrdiff_t jumpStart = std::ssize(result);
        // The steps are repeated forwards from the parent, because on a hex grid a step depends on
        // the cell it leaves. Each jump is therefore reversed by itself before the whole list is:
        // for the jumps a b and c the list grows from c to c b a and ends as a b c.
        for (Vec2i cell = nodes[node->Parent].Location; cell != node->Location;)
            result.push_back(cell = grid.Neighbour(rules, cell, node->Dir));
        std::reverse(result.begin() + jumpStart, result.end());
    }
    std::ranges::reverse(result);
}

const JPSNode* JPS::NodeAt(const JPSGrid& grid, Vec2i cell) const
{
    const uint32_t number = numbers[grid.Index(cell)];
    return number < nodes.size() && nodes[number].Location == cell ? &nodes[number] : nullptr;
}

}
