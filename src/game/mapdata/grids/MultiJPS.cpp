/*
 * Finds paths across a map that is split into overlapping polygon areas. AddArea turns connection
 * points into graph nodes and links them within the area. FindPath searches one grid when the same
 * area holds both ends; otherwise it finds a route over the nodes and then searches each leg in
 * its area's grid. Cell states are kept in the map, the grids and the nodes at once, so a later
 * change has to go through UpdateNode to reach them.
 */
#include "game/mapdata/grids/MultiJPS.h"

#include "framework/core/geometry/EngineTools.h"

#include <algorithm>
#include <utility>

namespace Qel::Pathfinding {

static RectI BoundsOfPolygon(const std::vector<Vec2i>& polygon)
{
    if (polygon.empty())
        return {};
    const auto [left, right] = std::ranges::minmax(polygon, {}, &Vec2i::x);
    const auto [bottom, top] = std::ranges::minmax(polygon, {}, &Vec2i::y);
    // Points from x = 2 to x = 10 give a width of 8, the columns 2 to 9.
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

static JPSGrid GridOfBounds(RectI bounds, const CellStates& navigable)
{
    JPSGrid grid(JPSGrid::States(bounds.width, std::vector<int32_t>(bounds.height)));
    grid.Origin = {bounds.x, bounds.y};
    for (int32_t x = 0; x < bounds.width; ++x)
        for (int32_t y = 0; y < bounds.height; ++y)
            if (const auto state = navigable.find(grid.Origin + Vec2i{x, y}); state != navigable.end())
                grid.Update({x, y}, state->second);
    return grid;
}

// Two nodes with an edge between them share one area, or both. Of two, the one that the route was not in
// counts.
static const MultiArea* AreaOfLeg(const MultiNode& from, const MultiNode& to, const MultiArea* avoided)
{
    const MultiArea* shared = nullptr;
    // If both nodes lie in A and B and the route came through A, A is taken first and then
    // replaced by B. Empty places are skipped, or two nodes with one area each would match on
    // them.
    for (const MultiArea* area : from.Areas)
        if (area && std::ranges::count(to.Areas, area) != 0 && (!shared || shared == avoided))
            shared = area;
    return shared;
}

// Members are set in the order of their declaration, so Polygon is filled before Start and Grid
// read it; the parameter has been moved from by then.
MultiArea::MultiArea(std::vector<Vec2i> polygon, const CellStates& navigable)
    : Polygon(std::move(polygon)), Start{BoundsOfPolygon(Polygon).x, BoundsOfPolygon(Polygon).y},
      Grid(GridOfBounds(BoundsOfPolygon(Polygon), navigable))
{
}

bool MultiArea::Contains(Vec2i position) const
{
    return EngineTools::IsPointInPolygon(Polygon,
                                         {static_cast<float>(position.x), static_cast<float>(position.y)});
}

void MultiArea::Restore(std::vector<Vec2i>& cells) const
{
    for (Vec2i& cell : cells)
        cell = cell + Start;
}

void MultiNode::Bind(MultiArea& area)
{
    // An area bound twice takes both places, so a point should be listed once per area.
    if (Areas[1])
        throw std::logic_error("Node only two area connect");
    Areas[Areas[0] ? 1 : 0] = &area;
}

MultiJPS::MultiJPS(const JPSInterface& instance, CellStates navigable)
    : navigable(std::move(navigable)), search(instance, 256)
{
}

int32_t MultiJPS::GetStatus(Vec2i point) const
{
    const auto state = navigable.find(point);
    return state == navigable.end() ? 0 : state->second;
}

void MultiJPS::UpdateNode(Vec2i point, int32_t status)
{
    SetStatus(point, status);
    if (const auto node = nodeAt.find(point); node != nodeAt.end())
        node->second->Status = status;
    // Areas overlap, and a wall must stand in all of them.
    for (MultiArea& area : areas)
        if (const Vec2i cell = area.Tailor(point); area.Grid.InBounds(cell.x, cell.y))
            area.Grid.Update(cell, status);
}

MultiArea& MultiJPS::AddArea(std::vector<Vec2i> polygon, std::span<const Vec2i> points)
{
    MultiArea& area = areas.emplace_back(std::move(polygon), navigable);
    for (const Vec2i point : points)
    {
        // A point known from an earlier area keeps its node and edges, which is what joins the
        // graphs of the two areas.
        MultiNode*& node = nodeAt[point];
        if (!node)
            node = &nodes.emplace_back(MultiNode{{GetStatus(point), point}});
        node->Bind(area);
        area.Nodes.push_back(node);
        // Links the node with those listed before it: for P, Q, R, the last call links R with P
        // and Q. Its own entry is passed over, being on the same point.
        node->ConnectDuplex(area.Nodes);
    }
    return area;
}

MultiArea* MultiJPS::AreaAt(Vec2i point)
{
    // Where areas overlap, the one added first is chosen.
    const auto area = std::ranges::find_if(areas, [&](const MultiArea& a) { return a.Contains(point); });
    return area == areas.end() ? nullptr : &*area;
}

bool MultiJPS::FindPath(Vec2i start, Vec2i end, int32_t mask, std::vector<Vec2i>& path)
{
    path.clear();
    MultiArea* startArea = AreaAt(start);
    MultiArea* endArea = AreaAt(end);
    if (!startArea || !endArea)
        return false;
    if (startArea == endArea)
        return SimpleFindPath(*startArea, start, end, mask, path);
    return MultiFindPath(*startArea, *endArea, start, end, mask, path);
}

bool MultiJPS::SimpleFindPath(const MultiArea& area, Vec2i start, Vec2i end, int32_t mask,
                              std::vector<Vec2i>& path)
{
    const bool found = search.FindPath(area.Grid, area.Tailor(start), area.Tailor(end), mask, path);
    area.Restore(path);
    return found;
}

bool MultiJPS::MultiFindPath(MultiArea& startArea, MultiArea& endArea, Vec2i start, Vec2i end, int32_t mask,
                             std::vector<Vec2i>& path)
{
    std::vector<Leg> legs;
    if (!NodePath(startArea, endArea, start, end, mask, legs))
        return false;
    // SimpleFindPath shifts its whole output by the area's Start, so a leg gets a list of its own;
    // the cells in the path are map cells already.
    std::vector<Vec2i> cells;
    for (const Leg& leg : legs)
    {
        // Passes the old start and makes this leg's end the start of the next.
        if (!SimpleFindPath(*leg.Area, std::exchange(start, leg.End), leg.End, mask, cells))
            return false;
        path.insert(path.end(), cells.begin(), cells.end());
    }
    return true;
}

MultiNode& MultiJPS::RouteEnd(MultiArea& area, Vec2i point, int32_t mask, MultiNode& spare)
{
    if (const auto node = nodeAt.find(point); node != nodeAt.end())
        return *node->second;
    spare.Point = point;
    // A search enters a node whose status equals the mask, so the spare one takes on the mask
    // itself.
    spare.Status = mask;
    spare.Bind(area);
    return spare;
}

bool MultiJPS::NodePath(MultiArea& startArea, MultiArea& endArea, Vec2i start, Vec2i end, int32_t mask,
                        std::vector<Leg>& legs)
{
    MultiNode spareStart;
    MultiNode spareEnd;
    MultiNode& from = RouteEnd(startArea, start, mask, spareStart);
    MultiNode& to = RouteEnd(endArea, end, mask, spareEnd);
    // Edges out of the start are enough. Nothing points back at it, so nothing has to be undone
    // afterwards.
    if (&from == &spareStart)
        from.ConnectSimplex(startArea.Nodes);
    if (&to == &spareEnd)
        to.ConnectDuplex(endArea.Nodes);

    std::vector<Node*> route;
    dijkstra.ToDijkstra(from, to, mask, route, Dijkstra::AStarCost);
    // The area's nodes outlive this call and would keep edges to a local node. When the end has a
    // connection node of its own, the spare has no edges and this changes nothing.
    spareEnd.DisconnectDuplex(endArea.Nodes);

    legs.clear();
    // A route S, P, E gives two legs, ending at P and at E.
    for (size_t i = 1; i < route.size(); ++i)
    {
        const auto& next = static_cast<const MultiNode&>(*route[i]);
        const MultiArea* before = legs.empty() ? nullptr : legs.back().Area;
        legs.push_back({next.Point, AreaOfLeg(static_cast<const MultiNode&>(*route[i - 1]), next, before)});
    }
    return dijkstra.Found();
}

}
