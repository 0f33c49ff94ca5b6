/*
 * Keeps one-way roads in rMap and mirrors them as weighted edges in cMap, so a search over the
 * sites gives a route whose legs are then looked up as cells. Legs that have been shown stay in
 * uMap by road key, and eMap holds the same objects by their end, so a change of the build there
 * can recolour the legs that lead to it. The RoadShow of a leg counts its users, so shows and
 * hides must balance.
 */
#include "game/battlefield/ground/RoadService.h"

#include "framework/core/geometry/MathTools.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/ground/RoadShow.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/battle/Global.h"
#include "game/terrain/maps/MapFile.h"

namespace Qel {

void RoadService::SetRoad(const TextAsset* r)
{
    for (const Cells& road : MapFile::ReadCells(r, 2))
        if (SetRoad(road.front(), road.back(), road))
            SetNodeEdge(road.front(), road.back(), road);
}

bool RoadService::SetRoad(Vec2i start, Vec2i end, Cells road)
{
    // The opposite direction is a separate entry and doesn't count as a duplicate.
    if (!GetRoad(start, end).empty())
        return false;
    rMap[start][end] = std::move(road);
    return true;
}

void RoadService::SetNodeEdge(Vec2i start, Vec2i end, std::span<const Vec2i> road)
{
    cMap[start].Point = start;
    cMap[end].Point = end;
    // The cost is the number of cells with both sites included, so one road of 5 cells costs 5,
    // while two of 3 cells over the same stretch cost 6.
    cMap[start].ConnectedNode(cMap[end], int32_t(road.size()));
}

Pathfinding::Node* RoadService::GetNode(Vec2i p)
{
    const auto found = cMap.find(p);
    return found == cMap.end() ? nullptr : &found->second;
}

RoadService::Cells RoadService::FindPath(Vec2i a, Vec2i b)
{
    // Also guards the dereferences below against sites that no road touches.
    if (a == b || !GetNode(a) || !GetNode(b))
        return {};
    std::vector<Pathfinding::Node*> nodes;
    core.ToDijkstra(*GetNode(a), *GetNode(b), 0, nodes, Pathfinding::Dijkstra::AStarCost);
    Cells route;
    for (const Pathfinding::Node* node : nodes)
        route.push_back(node->Point);
    return route;
}

std::vector<RoadService::Cells> RoadService::FindRoads(Vec2i a, Vec2i b)
{
    const Cells route = FindPath(a, b);
    std::vector<Cells> legs;
    // A route of n sites has n - 1 legs; an empty route gives none.
    for (size_t i = 1; i < route.size(); i++)
        legs.push_back(GetRoad(route[i - 1], route[i]));
    return legs;
}

const RoadService::Cells& RoadService::GetRoad(Vec2i a, Vec2i b) const
{
    // Static, so the returned reference stays valid after the call.
    static const Cells none;
    const Roads& roads = GetRoads(a);
    const auto found = roads.find(b);
    return found == roads.end() ? none : found->second;
}

const RoadService::Roads& RoadService::GetRoads(Vec2i a) const
{
    static const Roads none;
    const auto found = rMap.find(a);
    return found == rMap.end() ? none : found->second;
}

std::string RoadService::MakeRoadKey(Vec2i start, Vec2i end)
{
    // The order matters: the two directions between a pair of sites have different keys and so
    // different lines.
    return MathTools::ToString(start) + ">" + MathTools::ToString(end);
}

std::string RoadService::MakeRoadKey(std::span<const Vec2i> road)
{
    return road.empty() ? "" : MakeRoadKey(road.front(), road.back());
}

void RoadService::ShowRoads(std::span<const Vec2i> plan, int32_t index)
{
    // With 4 sites and index 1 this shows the legs 1 to 2 and 2 to 3. A negative index shows
    // nothing, and the signed size keeps the comparison right for an empty plan.
    for (ptrdiff_t i = index; i >= 0 && i + 1 < std::ssize(plan); i++)
        ShowRoad(plan[i], plan[i + 1]);
}

void RoadService::HideRoads(std::span<const Vec2i> plan, int32_t index)
{
    for (ptrdiff_t i = index; i >= 0 && i + 1 < std::ssize(plan); i++)
        HideRoad(plan[i], plan[i + 1]);
}

void RoadService::ChangeRoads(std::span<const Vec2i> plan, int32_t index)
{
    // Position 0 has no leg before it; at index 2 the leg from 1 to 2 is hidden.
    if (index >= 1 && index < std::ssize(plan))
        HideRoad(plan[index - 1], plan[index]);
}

void RoadService::ShowRoad(Vec2i start, Vec2i end)
{
    const Cells& road = GetRoad(start, end);
    if (road.empty())
        return;
    // The reference writes straight into the map. If the pool gives nothing, an empty entry
    // remains, which the lookups allow for and the next call tries to fill.
    Ref<RoadShow>& line = uMap[MakeRoadKey(start, end)];
    if (!line)
    {
        line = ObjectService::single()->MakeBase<RoadShow>("Road");
        if (!line)
            return;
        // Done only on creation, so a leg is listed once under its end however often it is shown.
        eMap.emplace(end, line);
    }
    RefreshRoad(*line, end);
    line->ShowPath(road);
}

void RoadService::HideRoad(const std::string& key)
{
    if (const auto found = uMap.find(key); found != uMap.end() && found->second)
        found->second->HidePath();
}

RoadShow* RoadService::GetShow(Vec2i start, Vec2i end) const
{
    const auto found = uMap.find(MakeRoadKey(start, end));
    return found == uMap.end() ? nullptr : found->second.Get();
}

std::vector<RoadShow*> RoadService::LinesTo(Vec2i end) const
{
    std::vector<RoadShow*> lines;
    for (auto [line, last] = eMap.equal_range(end); line != last; ++line)
        if (line->second)
            lines.push_back(line->second.Get());
    return lines;
}

void RoadService::RefreshRoad(RoadShow& line, Vec2i end) const
{
    // Without a build or its data the relation is None, which RoadShow colours like an enemy's.
    const auto* build = BigGameService::single()->FindBuild(end);
    line.SetRelation(build && build->Data() ? ::Global::GetRelation(*build->Data()) : Relation::None);
}

void RoadService::RefreshRoad(Vec2i end) const
{
    for (RoadShow* line : LinesTo(end))
        RefreshRoad(*line, end);
}

// Takes the relation from the given data instead of looking up the build on the cell.
void RoadService::RefreshRoad(Vec2i end, const MapData::Strategy::Build& b) const
{
    for (RoadShow* line : LinesTo(end))
        line->SetRelation(::Global::GetRelation(b));
}

}
