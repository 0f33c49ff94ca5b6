#pragma once

#include "game/mapdata/grids/Dijkstra.h"
#include "game/mapdata/grids/JPS.h"

#include <array>
#include <deque>

namespace Qel::Pathfinding {

// The states of a map's cells; one that is missing has the state 0.
using CellStates = std::unordered_map<Vec2i, int32_t>;

// A polygon with a grid of its own. The grid ends before the polygon's largest x and y, so neighbouring areas
// must overlap at the points that connect them.
struct MultiArea
{
    MultiArea(std::vector<Vec2i> polygon, const CellStates& navigable);

    bool Contains(Vec2i position) const;
    // From the map's cells to the grid's, and back.
    Vec2i Tailor(Vec2i point) const { return point - Start; }
    void Restore(std::vector<Vec2i>& cells) const;

    const std::vector<Vec2i> Polygon;
    const Vec2i Start;
    JPSGrid Grid;
    std::vector<Node*> Nodes; // its connection points
};

// A point that connects two areas.
struct MultiNode : Node
{
    // Throws std::logic_error for a third area.
    void Bind(MultiArea& area);

    std::array<MultiArea*, 2> Areas = {};
};

// Walks the nodes of a graph.
class Map
{
public:
    virtual ~Map() = default;
    virtual bool MoveNext() = 0;
    virtual Node* Current() = 0;
    // The next MoveNext starts again.
    virtual void Dispose() = 0;
};

// Routes on a map of areas: by a graph search from one connection point to the next, and by a jump point
// search within each area. One thread at a time.
class MultiJPS : public Map
{
public:
    // One part of a route: the point at which it ends, and the area in which it runs.
    struct Leg
    {
        Vec2i End;
        const MultiArea* Area;
    };

    // The rules must outlive it.
    explicit MultiJPS(const JPSInterface& instance, CellStates navigable = {});
    MultiJPS(const MultiJPS&) = delete;
    void SetDiagnostics(bool on) { search.Diagnostics = on; }

    int32_t GetStatus(Vec2i point) const;
    // For areas that are added later; UpdateNode also changes those that exist.
    void SetStatus(Vec2i point, int32_t status) { navigable[point] = status; }
    void UpdateNode(Vec2i point, int32_t status);
    MultiArea& AddArea(std::vector<Vec2i> polygon, std::span<const Vec2i> points);

    // The path runs from the start's neighbour to the end. When a leg fails, it holds the legs before that
    // one.
    bool FindPath(Vec2i start, Vec2i end, int32_t mask, std::vector<Vec2i>& path);
    bool SimpleFindPath(const MultiArea& area, Vec2i start, Vec2i end, int32_t mask,
                        std::vector<Vec2i>& path);
    bool MultiFindPath(MultiArea& startArea, MultiArea& endArea, Vec2i start, Vec2i end, int32_t mask,
                       std::vector<Vec2i>& path);
    bool NodePath(MultiArea& startArea, MultiArea& endArea, Vec2i start, Vec2i end, int32_t mask,
                  std::vector<Leg>& legs);

    // Over the connection points, in the order in which they were added.
    bool MoveNext() override { return ++walked <= nodes.size(); }
    Node* Current() override { return walked >= 1 && walked <= nodes.size() ? &nodes[walked - 1] : nullptr; }
    void Dispose() override { walked = 0; }

private:
    MultiArea* AreaAt(Vec2i point);
    // The connection node on the point, or else the spare node, placed there in the area.
    MultiNode& RouteEnd(MultiArea& area, Vec2i point, int32_t mask, MultiNode& spare);

    CellStates navigable;
    // Deques, since areas and nodes point at each other.
    std::deque<MultiArea> areas;
    std::deque<MultiNode> nodes;
    std::unordered_map<Vec2i, MultiNode*> nodeAt;
    size_t walked = 0;
    Dijkstra dijkstra;
    JPS search;
};

}
