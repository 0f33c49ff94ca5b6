#pragma once

#include "engine/base/maths/Vectors.h"

#include <span>
#include <vector>

// Circles, squares and lines on a square grid.
namespace Qel::Framework::Scripts::MapData::HotGrid {

// The points of a circle round p, quadrant after quadrant.
std::vector<Vec2f> GetEdge(Vec2i p, int32_t r);
// Appends the square that reaches r from p, and its border; neither has repeats within itself.
void Fill(Vec2i p, int32_t r, std::vector<Vec2i>& cells, std::vector<Vec2i>& edges);
// From a towards b, without b.
std::vector<Vec2i> setLine(Vec2i a, Vec2i b);
std::vector<Vec2i> GetPayloy(std::span<const Vec2i> polyline);

}
