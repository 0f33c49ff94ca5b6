#pragma once

#include "engine/base/maths/Vectors.h"

#include <functional>
#include <span>
#include <vector>

namespace Qel::Framework::Scripts::MapData {

// A closed walk over edge cells: x and y are the cell, z is the direction of the step that enters it.
using Ring = std::vector<Vec3i>;

// Rings are a rough tool: one closes at its first return to its start, and inner rings need an impassable
// cell beside every step. Exact borders come from TraceBorders.
namespace EdgeRings {

// The candidates that have a neighbour outside the cells, each once.
std::vector<Vec2i> FilterEdges(std::span<const Vec2i> candidates, std::span<const Vec2i> cells);
// The outer ring, then the inner ones. Throws DataError when a walk can't be closed.
std::vector<Ring> SortEdge(std::span<const Vec2i> edges, const std::function<bool(Vec2i)>& isPassable);

}

}
