#pragma once

#include "game/mapdata/grids/JPSGrid.h"

#include <queue>

namespace Qel::Pathfinding {

// A cell that a search has reached, straight from its parent's cell in the direction Dir.
struct JPSNode
{
    static constexpr int32_t none = -1;

    Vec2i Location;
    int32_t Parent = none; // its number among the search's nodes
    uint8_t Dir = JPSInterface::anyDirection;
    double Cost = 0; // the length of the way from the start
};

// Jump point search: finds a shortest path. Of ways that are equally long it looks for the one that takes its
// diagonal steps first, so that straight ahead it can jump over all cells where such a way does not turn. One
// thread at a time.
class JPS
{
public:
    // The rules must outlive it. `cap` is the room it starts with.
    JPS(const JPSInterface& instance, int32_t cap) : rules(instance) { nodes.reserve(cap); }

    // The result runs from the start's neighbour to the goal; it is empty without a path.
    bool FindPath(const JPSGrid& grid, Vec2i start, Vec2i goal, int32_t mask, std::vector<Vec2i>& result);

    // Prints every expanded node, jump point and scanned cell to standard output.
    bool Diagnostics = true;

private:
    struct Query
    {
        const JPSGrid& grid;
        Vec2i goal;
        int32_t mask;
    };
    // A jump that is still to be made.
    struct Plan
    {
        double estimate; // no path that begins with it is shorter
        int32_t node;
        uint8_t dir;

        // The queue gives the shortest estimate first; of equal ones, the newest.
        bool operator<(const Plan& other) const
        {
            return estimate != other.estimate ? estimate > other.estimate : node < other.node;
        }
    };

    bool Search(const Query& query);
    void Expand(const Query& query, const JPSNode& node);
    std::optional<Vec2i> Jump(const Query& query, Vec2i from, uint8_t dir) const;
    void Trace(const JPSGrid& grid, std::vector<Vec2i>& result) const;
    // None for a cell that was not reached. When a shorter way is found, a new node takes the cell over.
    const JPSNode* NodeAt(const JPSGrid& grid, Vec2i cell) const;

    const JPSInterface& rules;
    std::vector<JPSNode> nodes;
    // By cell. Never cleared: a number counts only when that node exists and lies on the cell.
    std::vector<uint32_t> numbers;
    std::priority_queue<Plan> open;
};

}
