/*
 * Searches a graph in the order that a cost function sets: BaseCost goes by the way covered so
 * far, AStarCost adds the straight distance to the end. Search links each node it reaches to its
 * predecessor, and ToDijkstra follows these links back from the end to collect the path.
 */
#include "game/mapdata/grids/Dijkstra.h"

#include "framework/core/LogTools.h"

#include <algorithm>
#include <utility>

namespace Qel::Pathfinding {

double Dijkstra::BaseCost(const VisitedNode& node, const VisitedNode&)
{
    return node.MinCostToStart;
}

double Dijkstra::AStarCost(const VisitedNode& node, const VisitedNode& end)
{
    return node.MinCostToStart + node.Node->StraightLineDistanceTo(*end.Node);
}

float Dijkstra::ToDijkstra(Node& startNode, Node& endNode, int32_t mask, std::vector<Node*>& shortestPath,
                           const CostFunction& cost)
{
    entries.clear();
    // The queue and the links point to entries while more are added. An unordered_map leaves its
    // elements in place when it grows, so the pointers hold until the next clear.
    const VisitedNode& end = EntryOf(endNode);
    found = Search(EntryOf(startNode), end, mask, cost);
    LogTools::NotAnError("path:{0}", found);
    if (!found)
        return 0;

    float sum = 0;
    // The start has no predecessor and a cost of 0. If start and end share a point, the path is
    // that one node.
    for (const VisitedNode* entry = &end; entry; entry = entry->NearestToStart)
    {
        shortestPath.push_back(entry->Node);
        sum += entry->Cost;
    }
    std::ranges::reverse(shortestPath);
    return sum;
}

bool Dijkstra::Search(VisitedNode& start, const VisitedNode& end, int32_t mask, const CostFunction& cost)
{
    open.Clear();
    open.Enqueue(&start, 0);
    start.Reached = true;
    while (!open.IsEmpty())
    {
        VisitedNode& from = *open.Dequeue();
        // Tested here and not when an edge first reaches the end, so that a cheaper way found in
        // the meantime still counts.
        if (&from == &end)
            return true;
        from.Visited = true;

        edges = from.Node->Connections;
        std::ranges::stable_sort(edges, {}, &Edge::Cost);
        for (const Edge& edge : edges)
        {
            VisitedNode& to = EntryOf(*edge.ConnectedNode);
            const double total = from.MinCostToStart + edge.Cost;
            // The mask applies to nodes reached by an edge; the start's own status is not looked
            // at.
            if (to.Visited || edge.ConnectedNode->Status != mask ||
                (to.Reached && to.MinCostToStart <= total))
                continue;
            to.NearestToStart = &from;
            to.MinCostToStart = total;
            to.Cost = edge.Cost;
            if (!std::exchange(to.Reached, true))
                open.Enqueue(&to, cost(to, end));
        }
    }
    return false;
}

VisitedNode& Dijkstra::EntryOf(Node& node)
{
    return entries.try_emplace(node.Point, VisitedNode{&node}).first->second;
}

}
