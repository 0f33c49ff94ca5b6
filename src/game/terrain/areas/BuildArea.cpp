/*
 * Keeps an editable ring of points, each a marker object on a cell, and rebuilds the polygon in
 * AreaItem after an edit. `list` holds the ring in its order, `map` leads from a cell to its
 * marker, and `current` is the marker that Move drags. Get goes through `map` and then `list`, so
 * an edit has to change both. OnStart fills `map` from `list` and must run before points that were
 * loaded can be found.
 */
#include "game/terrain/areas/BuildArea.h"

#include "engine/base/Log.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/core/hex/HexCube.h"

#include <algorithm>

namespace Qel {

namespace {

constexpr float selectedAreaAlpha = 0.5f;
constexpr float restingAreaAlpha = 0.25f;

}

const FieldTable& BuildArea::AreaEdge::Fields()
{
    static const FieldTable table = FieldTable::Of<AreaEdge>("AreaEdge")
                                        .Add("p", &AreaEdge::p, "The point's cell")
                                        .Add("o", &AreaEdge::o, "Its marker");
    return table;
}

const FieldTable& BuildArea::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BuildArea>("BuildArea")
            .Add("body", &BuildArea::body, "The parent of the markers")
            .Add("edgePre", &BuildArea::edgePre, "The marker of a point")
            .Add("pointPre", &BuildArea::pointPre, "That of the centre")
            .Add("edgeMaterial", &BuildArea::edgeMaterial, "What RefreshAll gives the points' markers")
            .Add("areaItem", &BuildArea::areaItem, "The fill and outline")
            .Add("color", &BuildArea::color, "Of the fill")
            .Add("list", &BuildArea::list, "The points that it begins with");
    return table;
}

void BuildArea::OnStart()
{
    // Where two points share a cell, the later one takes the entry.
    for (const AreaEdge& point : list)
        map[point.p] = point.o;
}

void BuildArea::RandomColor()
{
    color = ModelTools::RandomColor();
    areaItem->ChangeColor(color);
}

const BuildArea::AreaEdge* BuildArea::Get(Vec2i p) const
{
    const auto marker = map.find(p);
    const auto point =
        marker == map.end() ? list.end() : std::ranges::find(list, marker->second, &AreaEdge::o);
    return point == list.end() ? nullptr : &*point;
}

void BuildArea::Add(Vec2i p, Vec3f position)
{
    // On a cell that has a point already, Add only makes that point current.
    if (!Get(p))
    {
        SceneObject* marker = Instantiate(edgePre->Root(), body.Get());
        marker->SetLocalPosition(position);
        ModelTools::ChangeAlpha(*marker, selectedAreaAlpha);
        areaItem->ChangeAlpha(selectedAreaAlpha);
        map[p] = marker;
        list.push_back({p, marker});
    }
    current = map[p];
    Refresh();
}

void BuildArea::Remove(Vec2i p)
{
    const AreaEdge* point = Get(p);
    if (!point)
        return;
    // `point` leads into `list`, so the marker has to be destroyed before the erase below moves
    // the entries.
    point->o->Destroy();
    list.erase(list.begin() + (point - list.data()));
    map.erase(p);
    Refresh();
}

void BuildArea::Move(Vec2i p, Vec3f position)
{
    // Finds nothing when the current point has been removed, and the call then changes nothing.
    const auto point = std::ranges::find(list, current, &AreaEdge::o);
    if (point == list.end())
        return;
    // Suppose A is dragged from cell 1 across B on cell 2 to cell 3. On cell 2 the entry of B is
    // overwritten by A; on the way to cell 3 that entry is erased and the loop below gives it back
    // to B. This needs the old cell, so `point->p` changes only afterwards.
    map.erase(point->p);
    // A point that it was dragged over gets its cell back.
    for (const AreaEdge& other : list)
        if (other.p == point->p && other.o != current)
            map[other.p] = other.o;
    map[p] = current;
    point->p = p;
    current->SetLocalPosition(position);
    Refresh();
}

void BuildArea::SetCenter(Vec2i p, Vec3f position)
{
    if (!center.o)
        center.o = Instantiate(pointPre->Root(), body.Get());
    center.p = p;
    center.o->SetLocalPosition(position);
}

void BuildArea::Refresh()
{
    // The box that IsIn tests stays as well: after going from three points to two, it still
    // answers for the old triangle.
    if (list.size() < 3)
        return;
    std::vector<Vec3f> ring;
    for (const AreaEdge& point : list)
        ring.push_back(point.o->Position());
    // The results are copies of whole points, so they remain valid when `ring` is moved away
    // below.
    const auto [left, right] = std::ranges::minmax(ring, {}, &Vec3f::x);
    const auto [low, high] = std::ranges::minmax(ring, {}, &Vec3f::z);
    minX = left.x;
    maxX = right.x;
    // minY and maxY hold z values, since the area lies flat.
    minY = low.z;
    maxY = high.z;
    areaItem->SetList(std::move(ring));
}

void BuildArea::RefreshAll()
{
    Refresh();
    areaItem->ChangeColor(color);
    for (const AreaEdge& point : list)
        ModelTools::ChangeMaterial(*point.o, edgeMaterial.Get());
    // Comes after the change of material, so that the alpha goes to the new one.
    SetAlpha(restingAreaAlpha);
}

void BuildArea::FixPosition()
{
    for (AreaEdge& point : list)
        point.p = HexCube::FromPosition(point.o->Position()).ToOffset();
}

void BuildArea::SetAlpha(float alpha) const
{
    areaItem->ChangeAlpha(alpha);
    for (const AreaEdge& point : list)
        ModelTools::ChangeAlpha(*point.o, alpha);
}

void BuildArea::Select()
{
    SetAlpha(selectedAreaAlpha);
    // Move does nothing from here until Add picks a point.
    current = nullptr;
}

void BuildArea::UnSelect()
{
    SetAlpha(restingAreaAlpha);
    current = nullptr;
}

bool BuildArea::IsIn(Vec3f position) const
{
    Log::Info("{0} {1} {2} {3} {4}", position, minX, maxX, minY, maxY);
    // For a triangle with corners (0, 0), (2, 0) and (0, 2) the point (1.5, 1.5) counts as inside,
    // while one at x = 0 does not. Until a first ring of three points is built all bounds are zero
    // and nothing is inside.
    return minX < position.x && position.x < maxX && minY < position.z && position.z < maxY;
}

const BuildArea::AreaEdge* BuildArea::FindNextEdge(const AreaEdge& point,
                                                   const std::unordered_set<Vec2i>& skipped) const
{
    using enum HexDirectionRow;
    // The order of the directions decides which neighbour wins when several have points. A caller
    // that walks round the ring puts the cells it has passed into `skipped`, or it is sent back to
    // them.
    for (const HexDirectionRow direction : {S, SW, NW, N, NE, SE})
        if (const Vec2i cell = HexCube::GetPoint(point.p, direction); Get(cell) && !skipped.contains(cell))
            return Get(cell);
    return nullptr;
}

bool BuildArea::IsHorn(const AreaEdge& prev, const AreaEdge& next)
{
    // True when the offset coordinates differ by one in a single axis: {2, 3} and {2, 4} pass, {2,
    // 3} and {3, 4} do not.
    return std::abs(prev.p.x - next.p.x) + std::abs(prev.p.y - next.p.y) == 1;
}

}
