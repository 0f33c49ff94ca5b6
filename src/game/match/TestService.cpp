/*
 * Runs the frame cycle of the match and keeps its lists of builds, units and areas in step with
 * the scene. Creating an object enters it in a list and then shows it. Destroying one notes it in
 * a second list, and the next OnUpdate drops it from the first before RunStep runs. Until then
 * lookups have to leave it out: builds are found through the cell map, which loses the entry at
 * once, and units are tested with IsLive.
 */
#include "game/match/TestService.h"

#include "framework/core/hex/HexCube.h"
#include "game/battlefield/elements/AreaElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/mapdata/wire/CellId.h"
#include "game/match/MatchTools.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"

// The life cycle, and the lists of objects.
namespace Qel {

using MapData::Strategy::StrategyObject;

namespace {

constexpr int32_t matchGridSize = 100;

template <class T>
void DropDestroyed(std::vector<T>& live, std::vector<T>& destroyed)
{
    for (const T& object : destroyed)
        std::erase(live, object);
    destroyed.clear();
}

}

void TestService::OnInit()
{
    Scene().Init(BigGameService::Grid(matchGridSize, matchGridSize));
    // From here on the scene reports unit movement to this object, which is how ReachUnit gets
    // called.
    Scene().SetUnitNotice(this);
    startTime = lastScoreTime = MatchTools::Now();
}

void TestService::Ready()
{
    // A set player marks a match that has started; a second start would add players and builds to
    // the running one.
    if (!map || player)
        throw std::logic_error("A match needs a map, and starts only once");
    CreatePlayer();
    Open();
    status = Status::Build;
}

void TestService::OnUpdate()
{
    DropDestroyed(aList, acList);
    DropDestroyed(uList, ucList);
    DropDestroyed(bList, bcList);
    // Each step names the one for the next frame, so one frame runs one step.
    status = RunStep();
}

bool TestService::IsLive(const UnitPtr& unit) const
{
    // A unit destroyed in this frame is still in uList, so both lists have to be asked.
    return std::ranges::count(uList, unit) > 0 && std::ranges::count(ucList, unit) == 0;
}

TestService::UnitPtr TestService::FindUnit(const Value& id)
{
    const auto found =
        std::ranges::find_if(uList, [&id](const UnitPtr& unit) { return Equivalent(unit->GetId(), id); });
    return found != uList.end() && IsLive(*found) ? *found : nullptr;
}

TestService::BuildPtr TestService::FindBuild(const Value& id)
{
    const std::optional<Vec2i> cell = MapData::CellNamedBy(id);
    return cell ? BuildAt(*cell) : nullptr;
}

TestService::BuildPtr TestService::BuildAt(Vec2i cell) const
{
    const auto found = bMap.find(cell);
    return found == bMap.end() ? nullptr : found->second;
}

void TestService::AddUnitsAt(Vec2i cell, std::vector<UnitPtr>& units) const
{
    // A cell outside the grid has no info and adds nothing. The scene's elements may be empty or
    // show a unit that is already destroyed.
    if (const GridInfo* info = Scene().Get(cell))
        for (const auto& element : info->unitElements)
            if (element && IsLive(element->Data()))
                units.push_back(element->Data());
}

std::vector<std::shared_ptr<StrategyObject>> TestService::FindTargets(Vec2i position, int32_t distance)
{
    std::vector<std::shared_ptr<StrategyObject>> targets;
    // Targets come cell by cell, the build of a cell before its units.
    for (const Vec2i cell : HexCube::DistanceRange(position, distance))
    {
        if (const BuildPtr build = BuildAt(cell))
            targets.push_back(build);
        std::vector<UnitPtr> units;
        AddUnitsAt(cell, units);
        targets.insert(targets.end(), units.begin(), units.end());
    }
    return targets;
}

void TestService::SetHealth(const BuildPtr& build, int32_t health)
{
    // The former value must be read before the write below, or the change set would hold the new
    // one.
    const UpdateResult changes = MatchTools::Changing(*build, {MapData::Strategy::DefineType::Health});
    build->BattleProp.Health = health;
    UpdateBuild(build, changes);
}

void TestService::CreateBuild(const BuildPtr& build)
{
    bMap[build->NodeProp.Id] = build;
    bList.push_back(build);
    Scene().CreateBuild(build);
}

void TestService::CreateUnit(const UnitPtr& unit)
{
    uList.push_back(unit);
    if (TestPlayer* owner = FindPlayer(unit->GetAccountId()))
    {
        owner->unitList.push_back(unit);
        owner->Changed();
        // The effects are applied before the scene gets the unit, so it first appears with its
        // final stats.
        center.UpdateEffect(unit);
    }
    Scene().CreateUnit(unit);
}

void TestService::CreateArea(const AreaPtr& area)
{
    aList.push_back(area);
    Scene().CreateArea(area);
}

void TestService::DestroyBuild(const BuildPtr& build)
{
    // Stops a second destruction, and also spares a newer build that has taken the same cell.
    if (BuildAt(build->NodeProp.Id) != build)
        return;
    bcList.push_back(build);
    // The argument may be an entry of a list that changes here.
    const BuildPtr destroyed = build;
    // The cell is freed before the owner and the scene are told, so a lookup made during those
    // calls no longer finds the build.
    bMap.erase(destroyed->NodeProp.Id);
    RemoveBuild(destroyed->GetAccountId(), destroyed);
    Scene().DestroyBuild(destroyed);
}

void TestService::DestroyUnit(const UnitPtr& unit)
{
    if (!IsLive(unit))
        return;
    // From here IsLive is false, so a nested call for the same unit returns at once.
    ucList.push_back(unit);
    // The argument may be an entry of the owner's unitList, which std::erase shifts while it
    // compares; the copy also keeps the unit alive.
    const UnitPtr destroyed = unit;
    Scene().DestroyUnit(destroyed);
    if (TestPlayer* owner = FindPlayer(destroyed->GetAccountId()))
    {
        std::erase(owner->unitList, destroyed);
        owner->Changed();
    }
}

void TestService::DestroyArea(const AreaPtr& area)
{
    acList.push_back(area);
    Scene().DestroyArea(area);
}

void TestService::ReachUnit(Vec2i cell, Velkarn::Elements::UnitElement& element)
{
    const GridInfo* info = Scene().Get(cell);
    if (!info)
        return;
    const UnitPtr unit = element.Data();
    // Works on a copy, since touching an area may change the cell's elements. IsLive is asked
    // again for each area, because an earlier one may have destroyed the unit.
    for (const auto& data : std::vector(info->dataElements))
        if (const auto* area = dynamic_cast<Velkarn::Elements::AreaElement*>(data.Get());
            area && IsLive(unit))
            center.TouchArea(area->Data(), unit);
}

}
