/*
 * Links graph nodes by edges that hold a cost and a plain pointer to the target. Edges made here
 * cost the Manhattan distance, so (1, 2) to (4, -2) costs 3 + 4 = 7. Existing edges are recognised
 * by the target's address, both when adding the missing ones and when disconnecting.
 */
#include "game/mapdata/grids/Node.h"

#include <algorithm>
#include <cmath>

namespace Qel::Pathfinding {

static Edge ManhattanEdge(const Node& from, Node& to)
{
    const Vec2i apart = to.Point - from.Point;
    return {static_cast<float>(std::abs(apart.x) + std::abs(apart.y)), &to};
}

static void AddEdgeIfMissing(Node& from, Node& to)
{
    if (std::ranges::count(from.Connections, &to, &Edge::ConnectedNode) == 0)
        from.Connections.push_back(ManhattanEdge(from, to));
}

double Node::StraightLineDistanceTo(const Node& end) const
{
    // Widened before the subtraction, so coordinates far apart cannot overflow.
    const double dx = static_cast<double>(Point.x) - end.Point.x;
    const double dy = static_cast<double>(Point.y) - end.Point.y;
    return std::sqrt(dx * dx + dy * dy);
}

void Node::ConnectSimplex(std::span<Node* const> nodes)
{
    for (Node* node : nodes)
        if (node->Point != Point)
            Connections.push_back(ManhattanEdge(*this, *node));
    // Sorts the older edges too; equal costs keep their order.
    std::ranges::stable_sort(Connections, {}, &Edge::Cost);
}

void Node::ConnectDuplex(std::span<Node* const> nodes)
{
    // A temporary node collects and sorts the targets, so new edges are appended nearest first
    // without moving those already here.
    Node candidates{.Point = Point};
    candidates.ConnectSimplex(nodes);
    for (const Edge& edge : candidates.Connections)
    {
        AddEdgeIfMissing(*this, *edge.ConnectedNode);
        AddEdgeIfMissing(*edge.ConnectedNode, *this);
    }
}

void Node::ConnectDuplex(Node& node)
{
    Connections.push_back(ManhattanEdge(*this, node));
    AddEdgeIfMissing(node, *this);
}

void Node::DisconnectSimplex(const Node& node)
{
    std::erase_if(Connections, [&](const Edge& edge) { return edge.ConnectedNode == &node; });
}

void Node::DisconnectDuplex(std::span<Node* const> nodes)
{
    for (Node* node : nodes)
    {
        node->DisconnectSimplex(*this);
        DisconnectSimplex(*node);
    }
}

}
