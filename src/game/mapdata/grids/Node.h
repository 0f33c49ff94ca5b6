#pragma once

#include "engine/base/maths/Vectors.h"

#include <span>
#include <vector>

namespace Qel::Pathfinding {

struct Node;

// One way only.
struct Edge
{
    float Cost = 0;
    Node* ConnectedNode = nullptr;
};

// A node of a graph. Edges point at nodes, so their owner keeps them in place and disconnects one that goes.
struct Node
{
    double StraightLineDistanceTo(const Node& end) const;

    void ConnectedNode(Node& node, int32_t cost) { Connections.push_back({static_cast<float>(cost), &node}); }

    // These edges cost the Manhattan distance. Listed nodes on this node's own point are passed over.
    void ConnectSimplex(std::span<Node* const> nodes);
    // Both ways, where an edge is still missing.
    void ConnectDuplex(std::span<Node* const> nodes);
    // Always adds the edge to the node; the one back only when it is missing.
    void ConnectDuplex(Node& node);

    void DisconnectSimplex(const Node& node);
    void DisconnectDuplex(std::span<Node* const> nodes);

    int32_t Status = 0; // a search enters it when its mask equals this
    Vec2i Point;
    std::vector<Edge> Connections = {};
};

}
