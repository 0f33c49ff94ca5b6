#pragma once

#include "game/mapdata/grids/Node.h"
#include "game/mapdata/grids/NodePriorityQueue.h"

#include <unordered_map>

namespace Qel::Pathfinding {

// What a search knows of one node.
struct VisitedNode
{
    Pathfinding::Node* Node = nullptr;
    // One below the sum of the edges from the start, which is the same for all nodes.
    double MinCostToStart = -1;
    const VisitedNode* NearestToStart = nullptr;
    float Cost = 0; // of the edge by which it was reached
    bool Reached = false;
    bool Visited = false;
};

// The search of a graph. Nodes are told apart by their points. A node that is reached again more cheaply
// keeps its place in the queue, so now and then the path is not the cheapest.
class Dijkstra
{
public:
    // The priority of a node.
    using CostFunction = std::function<double(const VisitedNode& node, const VisitedNode& end)>;
    static double BaseCost(const VisitedNode& node, const VisitedNode& end);
    static double AStarCost(const VisitedNode& node, const VisitedNode& end);

    // Fills an empty list with the nodes from start to end, and returns the sum of their edges. Without a
    // path the list stays as it is and the sum is 0; Found tells that from a path that costs nothing.
    float ToDijkstra(Node& startNode, Node& endNode, int32_t mask, std::vector<Node*>& shortestPath,
                     const CostFunction& cost);
    bool Found() const { return found; }

private:
    bool Search(VisitedNode& start, const VisitedNode& end, int32_t mask, const CostFunction& cost);
    VisitedNode& EntryOf(Node& node);

    std::unordered_map<Vec2i, VisitedNode> entries;
    NodePriorityQueue<VisitedNode*> open;
    std::vector<Edge> edges;
    bool found = false;
};

}
