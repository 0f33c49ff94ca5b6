/*
 * Draws a road as a smooth line while at least one of its ends is marked as shown. Init takes a
 * RoadLine from the pool and stores the points of MakeLine in it; after that, showing and hiding
 * only fill or empty the renderer.
 */
#include "game/battlefield/ground/Road.h"

#include "framework/shell/pool/ObjectService.h"
#include "game/battlefield/ground/PathCurves.h"
#include "game/terrain/looks/HexShape.h"

const FieldTable& RoadLine::Fields()
{
    static const FieldTable table = FieldTable::Of<RoadLine>("RoadLine")
                                        .Add("line", &RoadLine::line, "Draws it")
                                        .Add("offset", &RoadLine::offset, "Added to every point");
    return table;
}

// Only stores the points; the renderer gets them at the next Show.
void RoadLine::SetList(std::vector<Vec3f> l)
{
    list = std::move(l);
    for (Vec3f& point : list)
        point += offset;
}

void Road::SetPath(std::vector<Vec2i> p)
{
    if (p.empty())
        throw std::logic_error("A road needs a cell");
    path = std::move(p);
}

std::vector<Vec3f> Road::MakeLine() const
{
    // AddRest starts beyond the first cell, so its centre is put in here.
    std::vector<Vec3f> points = {HexShape::Centre(path.front())};
    PathCurves::AddRest(points, path);
    return points;
}

void Road::Init()
{
    if (!line)
        line = Qel::ObjectService::single()->MakeBase<RoadLine>("Road/Road");
    if (line)
        line->SetList(MakeLine());
}

void Road::SetShown(Vec2i p, bool shown)
{
    // Two separate tests, so a road that starts and ends on the same cell sets or clears both
    // flags at once.
    if (p == Start())
        startShow = shown;
    if (p == End())
        endShow = shown;
}

void Road::Show(Vec2i p)
{
    if (!line)
        Init();
    // Tested before the flag is set, so showing the second end doesn't fill the renderer again.
    if (!startShow && !endShow)
        Show();
    SetShown(p, true);
}

void Road::Hide(Vec2i p)
{
    SetShown(p, false);
    if (!startShow && !endShow)
        Hide();
}

void Road::Show()
{
    if (line)
        line->Show();
}

void Road::Hide()
{
    if (line)
        line->Hide();
}
