#pragma once

// Short examples that print what they work out to standard output.
namespace Qel::Pathfinding::Demo {

// A path round a wall on a square grid.
void Jps();
// The connection points of a route over five areas.
void Dijkstra();

}

namespace Qel::HexMap {

// Neighbours, turns and rings on the hex grid.
void Demo();

}
