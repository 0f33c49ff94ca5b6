#pragma once

#include "game/mapdata/grids/JPSGrid.h"
#include "game/mapdata/grids/NodePriorityQueue.h"

namespace Qel::Pathfinding {

// A cell that a search has reached. Its jump led straight from its parent's cell in the direction Dir.
struct JPSNode
{
    static constexpr int32_t none = -1;

    // Only the first step of a jump counts.
    float Cost() const { return Distance + static_cast<float>(Step); }

    Vec2i Location;
    int32_t Parent = none; // its number among the search's nodes
    float Distance = 0;
    int32_t Step = 0; // jumps from the start
    uint8_t Dir = JPSInterface::anyDirection;
    bool Closed = false;
};

// Jump point search. It looks for few jumps, so its paths are not always the shortest. Its jumps can miss a
// goal; a breadth-first search then gives the answer. One thread at a time; it keeps its memory between
// searches.
class JPS
{
public:
    // The rules must outlive it. `cap` is the room it starts with.
    JPS(const JPSInterface& instance, int32_t cap) : rules(instance) { nodes.reserve(cap); }

    // The result runs from the start's neighbour to the goal; it is empty without a path.
    bool FindPath(const JPSGrid& grid, Vec2i start, Vec2i goal, int32_t mask, std::vector<Vec2i>& result);
    // Whether the jumps failed in the last search.
    bool FellBack() const { return fellBack; }

    // Prints every expanded node, jump point and scanned cell to standard output.
    bool Diagnostics = true;

private:
    struct Query
    {
        const JPSGrid& grid;
        Vec2i start;
        Vec2i goal;
        int32_t mask;
    };

    // Both leave the goal as the last node when they return true.
    bool SearchJumps(const Query& query);
    bool SearchBreadthFirst(const Query& query);

    bool Expand(const Query& query, int32_t number);
    std::optional<Vec2i> Jump(const Query& query, const JPSNode& from, uint8_t dir,
                              std::span<const uint8_t> sides) const;
    void Offer(const JPSGrid& grid, const JPSNode& node);
    void Trace(const JPSGrid& grid, std::vector<Vec2i>& result) const;

    void Restart(const Query& query);
    // None for a cell that was not reached.
    JPSNode* NodeAt(const JPSGrid& grid, Vec2i cell);
    int32_t Add(const JPSGrid& grid, const JPSNode& node);

    const JPSInterface& rules;
    std::vector<JPSNode> nodes;
    // By cell. Never cleared: a number counts only when that node exists and lies on the cell.
    std::vector<uint32_t> numbers;
    NodePriorityQueue<int32_t> open;
    bool fellBack = false;
};

}
