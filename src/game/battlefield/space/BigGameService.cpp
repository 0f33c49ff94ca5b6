/*
 * Keeps one record per hex cell, made at first access, and answers from these records what stands
 * on a cell and whether the player sees it. Vision is a count of viewers: the UpdateView overloads
 * raise or lower it over a range, and a cell whose count leaves or reaches zero is queued in
 * changeList. OnUpdate drains that queue and passes the new visibility to the elements there, so
 * they learn of it in the next update and not at once. Init swaps the grid and clears the road
 * marks of the cells it keeps, so SetRoads has to come after it.
 */
#include "game/battlefield/space/BigGameService.h"

#include "framework/core/LogTools.h"
#include "framework/core/hex/HexCube.h"
#include "game/battlefield/elements/AreaElement.h"
#include "game/battlefield/elements/BattleService.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/NodeElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/ground/Road.h"
#include "game/mapdata/wire/CellId.h"
#include "game/rules/things/Node.h"
#include "game/rules/things/Unit.h"
#include "game/terrain/maps/MapFile.h"

namespace Qel {

namespace {

// All but the units, which may also stand outside the grid.
template <class Visit>
void ForEachFixedElement(const GridInfo& info, Visit visit)
{
    for (const auto& element : info.dataElements)
        if (element)
            visit(*element);
    if (info.buildElement)
        visit(*info.buildElement);
    if (info.nodeElement)
        visit(*info.nodeElement);
}

}

std::string GridInfo::ToString() const
{
    return Format("info: {0} {1} {2} {3}", position, offset, view, change);
}

void BigGameService::Init(Grid grid)
{
    Grid old = std::exchange(xyInfoMap, std::move(grid));
    init = true;
    // After a reconnect the terrain is built again, while the destroys of the old elements may still be
    // queued.
    old.ForEach(
        [&](Vec2i cell, const std::unique_ptr<GridInfo>& info) {
            if (!xyInfoMap.In(cell, true))
                return ForEachFixedElement(*info, [](CoreElement& element) { element.Recovery(); });
            // Roads belong to the terrain that is being replaced; SetRoads marks the new ones.
            info->road = false;
            info->belong = {};
            // The whole record moves, with its viewer count and change flag. The flag must stay in
            // step with changeList, which is not cleared here.
            xyInfoMap.Set(cell, std::move(old.Get(cell, true)), true);
        },
        true);
}

void BigGameService::Init(Grid grid, CoverMap covers)
{
    // This replaces neither coverMap nor nodeInfoMap, so each overload exchanges just its own
    // table and the other one keeps its content.
    Init(std::move(grid));
    coverMap = std::move(covers);
}

void BigGameService::Init(Grid grid, NodeTable nodes)
{
    Init(std::move(grid));
    nodeInfoMap = std::move(nodes);
}

void BigGameService::SetRoads(const TextAsset* asset)
{
    // The first cell of an area is its site and gets no road mark, hence the start at 1. The area
    // (4,4), (4,5), (5,5) marks the last two as road, both with belong (4,4). A cell listed in two
    // areas belongs to the later one.
    for (const std::vector<Vec2i>& area : MapFile::ReadCells(asset))
        for (size_t i = 1; i < area.size(); i++)
            if (GridInfo* info = Get(area[i]))
            {
                info->road = true;
                info->belong = area.front();
            }
}

GridInfo* BigGameService::Get(Vec2i cell)
{
    if (!xyInfoMap.In(cell, true))
        return nullptr;
    std::unique_ptr<GridInfo>& info = xyInfoMap.Get(cell, true);
    if (!info)
    {
        info = std::make_unique<GridInfo>();
        info->offset = cell;
        info->position = HexCube::FromOffset(cell).ToPosition();
        // With openView the count starts at one viewer that nobody removes, so paired adds and
        // removes cannot bring it to zero. The flag is read only here: changing it later leaves
        // existing records as they are.
        info->view = openView ? 1 : 0;
    }
    return info.get();
}

void BigGameService::CheckStatus(Vec2i cell, CoreElement& element)
{
    if (!init)
        LogTools::Error("[BigGameService] not Init CheckStatus Error: {0} {1}", cell, element.GetName());
    else if (const GridInfo* info = Get(cell))
        CheckStatus(*info, element);
}

void BigGameService::CheckStatus(const GridInfo& info, CoreElement& element)
{
    element.SetView(info.view != 0);
}

void BigGameService::UpdateView(int32_t identityBits, int32_t groupNumber, Vec2i cell, int32_t range,
                                bool add)
{
    UpdateView(IsShare(identityBits) || IsTeam(groupNumber), cell, range, add);
}

void BigGameService::UpdateViewByIdentity(int32_t bits, Vec2i cell, int32_t range, bool add)
{
    // One common bit is enough: with identity 2, bits 6 share the view (6 & 2 = 2) and bits 5 do
    // not (5 & 2 = 0).
    UpdateView(IsShare(bits), cell, range, add);
}

void BigGameService::UpdateViewByLegion(int32_t bits, Vec2i cell, int32_t range, bool add)
{
    UpdateView(IsLegion(bits), cell, range, add);
}

void BigGameService::UpdateView(bool share, Vec2i cell, int32_t range, bool add)
{
    // A removal has to repeat the cell, range and side of its add, or some cells keep a viewer too
    // many or lose one that another source added.
    if (share)
        for (const Vec2i seen : HexCube::DistanceRange(cell, range))
            UpdateView(Get(seen), add);
}

void BigGameService::UpdateView(GridInfo* info, bool add)
{
    // The count is unsigned, so a removal at zero would wrap around to a huge number and leave the
    // cell in view.
    if (!info || (!add && info->view == 0))
        return;
    // True only for 0 to 1 and for 1 to 0. A second viewer, 1 to 2, changes nothing that an
    // element could notice.
    const bool crossesZero = add ? info->view++ == 0 : --info->view == 0;
    // The flag keeps a cell from being queued twice. If it comes into view and leaves again before
    // the update, its one entry reports the final state.
    if (crossesZero && !std::exchange(info->change, true))
        changeList.push_back(info->offset);
}

void BigGameService::OnUpdate()
{
    // The list is taken out first, so a cell queued by a callback cannot disturb the iteration.
    for (const Vec2i cell : std::exchange(changeList, {}))
    {
        GridInfo* info = Get(cell);
        // A later Init may have brought a smaller grid that lacks a queued cell.
        if (!info)
            continue;
        ForEachFixedElement(*info, [&](CoreElement& element) { CheckStatus(*info, element); });
        for (const auto& unit : info->unitElements)
            if (unit)
                CheckStatus(*info, *unit);
        info->change = false;
    }
}

Life* BigGameService::FindTarget(const MapData::BaseData& target)
{
    if (IsBuild(target))
        return FindBuild(target.Id);
    return IsUnit(target) ? FindUnit(target.Id) : nullptr;
}

bool BigGameService::IsBuild(const MapData::BaseData& target)
{
    return target.DataType == MapData::Strategy::DefineType::Build;
}

bool BigGameService::IsUnit(const MapData::BaseData& target)
{
    return target.DataType == MapData::Strategy::DefineType::Unit;
}

BigGameService::BuildElement* BigGameService::FindBuild(Vec2i cell)
{
    const GridInfo* info = Get(cell);
    return info ? info->buildElement.Get() : nullptr;
}

BigGameService::BuildElement* BigGameService::FindBuild(const Value& id)
{
    const std::optional<Vec2i> cell = MapData::CellNamedBy(id);
    return cell ? FindBuild(*cell) : nullptr;
}

BigGameService::UnitElement* BigGameService::FindUnit(const std::string& id) const
{
    // A plain find, so that asking for an unknown id adds no empty entry.
    const auto found = unitElements.find(id);
    return found == unitElements.end() ? nullptr : found->second.Get();
}

BigGameService::UnitElement* BigGameService::FindUnit(const Value& id) const
{
    return FindUnit(MapData::BaseData::IdText(id));
}

bool BigGameService::IsCoverNode(Vec2i cell) const
{
    // The cover map has its own bounds, apart from the grid's. A cell without a value counts as
    // uncovered.
    const bool* covered = coverMap.In(cell, true) ? coverMap.Find(cell, true) : nullptr;
    return covered && *covered;
}

void BigGameService::SetCover(Vec2i cell, bool covered)
{
    if (coverMap.In(cell, true))
        coverMap.Set(cell, covered, true);
}

bool BigGameService::IsExistNode(Vec2i cell)
{
    const GridInfo* info = Get(cell);
    return info && (info->nodeElement || IsCoverNode(cell));
}

bool BigGameService::IsCover(Vec2i cell)
{
    const GridInfo* info = Get(cell);
    // Empty references are skipped, and units that are not enemies do not take the cell.
    const auto isEnemy = [](const Ref<UnitElement>& unit) { return unit && unit->Data()->IsEnemy(); };
    return info &&
           (info->buildElement || IsExistNode(cell) || std::ranges::any_of(info->unitElements, isEnemy));
}

std::shared_ptr<BigGameService::Node> BigGameService::GetLateNode(Vec2i cell, int32_t side, bool equal) const
{
    std::shared_ptr<Node> nearest;
    float least = 0;
    for (const auto& [key, entry] : nodeInfoMap)
    {
        // Skips nodes whose match differs from the one asked for. With side 2 and equal false,
        // identity 2 is skipped and identity 3 is kept.
        if (!entry.node || (entry.node->MapProp.Identity == side) != equal)
            continue;
        // A straight line in offset coordinates, not a count of hex steps: from (0,0) to (3,4) it
        // is 5. On a tie the node met first stays.
        const float distance = std::hypot(float(cell.x - entry.offset.x), float(cell.y - entry.offset.y));
        if (!nearest || distance < least)
        {
            nearest = entry.node;
            least = distance;
        }
    }
    return nearest;
}

void BigGameService::UnitJoin(Vec2i cell, UnitElement& unit)
{
    GridInfo* info = Get(cell);
    if (!info)
        return;
    // Filed before the check and the notice, so both find the unit on its cell.
    info->unitElements.emplace_back(&unit);
    BattleService::single()->Check(unit);
    if (unitNotice)
        unitNotice->JoinUnit(cell, unit);
}

void BigGameService::UnitLeave(Vec2i cell, UnitElement& unit)
{
    GridInfo* info = Get(cell);
    if (!info)
        return;
    // Removed before the notice, so a listener that looks at the cell no longer finds the unit
    // there.
    std::erase(info->unitElements, Ref<UnitElement>(&unit));
    if (unitNotice)
        unitNotice->LeaveUnit(cell, unit);
}

void BigGameService::UnitReach(Vec2i cell, UnitElement& unit)
{
    if (unitNotice)
        unitNotice->ReachUnit(cell, unit);
}

void BigGameService::SetRoad(const std::shared_ptr<Road>& road)
{
    // Both ends share the road, so it can be shown or hidden from either one. An end outside the
    // grid is passed over.
    for (const Vec2i end : {road->Start(), road->End()})
        if (GridInfo* info = Get(end))
            info->Roads.push_back(road);
}

void BigGameService::ShowRoad(const GridInfo& info)
{
    for (const auto& road : info.Roads)
        road->Show(info.offset);
}

void BigGameService::HideRoad(const GridInfo& info)
{
    for (const auto& road : info.Roads)
        road->Hide(info.offset);
}

}
