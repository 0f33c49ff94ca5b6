/*
 * Turns cells or world points into smooth polylines by appending samples of quadratic curves.
 * AddRest slides a window of three cells along a path; the cell version of AddLine sends turns to
 * the curved version and gives straight passages a single midpoint. Each piece ends on the border
 * where the next begins, so the caller supplies whatever comes before the first one.
 */
#include "game/battlefield/ground/PathCurves.h"

#include "framework/core/geometry/MathTools.h"
#include "game/terrain/looks/HexShape.h"

namespace PathCurves {

namespace {

namespace MathTools = Qel::MathTools;

// The points between the ends of a curve of so many steps.
void AddBend(Line& line, Vec3f start, Vec3f control, Vec3f end, int steps)
{
    // Both ends are left out: 4 steps give the points at t = 0.25, 0.5 and 0.75.
    for (int i = 1; i < steps; i++)
    {
        const float t = float(i) / float(steps);
        line.push_back(Lerp(Lerp(start, control, t), Lerp(control, end, t), t));
    }
}

}

void AddLine(Line& line, Vec3f a, Vec3f b, Vec3f c)
{
    AddBend(line, MathTools::Midpoint(a, b), b, MathTools::Midpoint(b, c), 4);
    line.push_back(MathTools::Midpoint(b, c));
}

void AddLine(Line& line, Vec2i pre, Vec2i p, Vec2i next)
{
    using HexShape::Centre;
    if (MathTools::IsTurn(pre, p, next))
        AddLine(line, Centre(pre), Centre(p), Centre(next));
    else
        line.push_back(MathTools::Midpoint(Centre(p), Centre(next)));
}

void AddRest(Line& line, std::span<const Vec2i> path)
{
    // A path of one cell skips the loop and adds just its centre.
    for (size_t i = 2; i < path.size(); i++)
        AddLine(line, path[i - 2], path[i - 1], path[i]);
    if (!path.empty())
        line.push_back(HexShape::Centre(path.back()));
}

void AddCorner(Line& line, Vec3f a, Vec3f b, Vec3f c)
{
    using MathTools::GetPoint;
    const float angle = MathTools::GetAngle(a, b, c);
    // Negating the range also sends a NaN angle, which fails both comparisons, to the plain bend.
    if (!(angle > 0 && angle < 45))
        return AddBend(line, GetPoint(b, a, 0.86f), b, GetPoint(b, c, 0.86f), 4);
    const Vec3f aside = GetPoint(b, MathTools::RotationPoint(b, a, -90), 0.86f);
    AddBend(line, GetPoint(b, a, 1), GetPoint(b, aside, 0.43f), GetPoint(aside, c, 1), 5);
}

}
