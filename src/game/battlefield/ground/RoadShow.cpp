/*
 * Draws one leg of a route with two renderers that share the same raised points. Callers come in
 * through ShowPath and leave through HidePath, and `total` counts them, so only the first sets the
 * points and only the last switches the line off. SetPath goes past that count.
 */
#include "game/battlefield/ground/RoadShow.h"

#include "engine/tree/SceneObject.h"
#include "game/battlefield/ground/PathCurves.h"
#include "game/rules/battle/Global.h"
#include "game/terrain/looks/HexShape.h"

const FieldTable& RoadShow::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RoadShow>("RoadShow")
            .Add("green", &RoadShow::green, "The colour of a way to the player's build")
            .Add("blue", &RoadShow::blue, "To an ally's")
            .Add("red", &RoadShow::red, "To any other")
            .Add("line", &RoadShow::line, "Draws it")
            .Add("edge", &RoadShow::edge, "Draws its edge, as a wider line under it");
    return table;
}

void RoadShow::SetRelation(Relation r)
{
    ChangeColor(r == Relation::Self ? green : r == Relation::Partner ? blue : red);
}

void RoadShow::ChangeColor(Color c)
{
    line->OwnMaterial()->SetColor("_Color", c);
    line->OwnMaterial()->SetColor("_Color2", c);
}

void RoadShow::ShowPath(std::span<const Vec2i> path)
{
    // Later users are only counted; their path is not looked at.
    if (++total <= 1)
        SetPath(path);
}

void RoadShow::HidePath()
{
    // Compares the count before the decrement: going from 2 users to 1 leaves the line on.
    if (total-- == 1)
        line->Object().SetActive(false);
}

void RoadShow::SetPath(std::span<const Vec2i> path)
{
    line->points = MakeLine(path);
    for (Vec3f& point : line->points)
        point += lift;
    edge->points = line->points;
    line->Object().SetActive(!path.empty());
}

std::vector<Vec3f> RoadShow::MakeLine(std::span<const Vec2i> p)
{
    using HexShape::Centre;
    std::vector<Vec3f> points;
    // With the first cell as both start and control point the curve is straight: its points lie at
    // 1/16, 1/4, 9/16 and the whole of the way from the centre to the border.
    if (p.size() >= 2)
        PathCurves::AddLine(points, Centre(p[0]), Centre(p[0]), Centre(p[1]));
    PathCurves::AddRest(points, p);
    return points;
}
