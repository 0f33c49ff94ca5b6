#pragma once

#include "engine/base/maths/Vectors.h"

#include <span>
#include <vector>

// The curves that roads and routes are drawn with. All append to a line of world points.
namespace PathCurves {

using Line = std::vector<Vec3f>;

// Four points: round b, from half way to it to half way to c.
void AddLine(Line& line, Vec3f a, Vec3f b, Vec3f c);
// Through the cell p to the border with the next: a curve where the path turns, else one point.
void AddLine(Line& line, Vec2i pre, Vec2i p, Vec2i next);
// Through all cells between the first and the last, and then to the middle of the last.
void AddRest(Line& line, std::span<const Vec2i> path);
// A wide corner at b of a plan; where the plan nearly doubles back, a loop to the side.
void AddCorner(Line& line, Vec3f a, Vec3f b, Vec3f c);

}
