/*
 * Drives a match as a state machine: each call of RunStep does the work of the current status and
 * returns the next one, which the caller has to store. A round goes through buildings, units,
 * buffs, areas, the check for the end and a wait that may pay out scores, so it takes six calls.
 * Units lead to Battle when they meet and to Reach when they stop on a building; both get an
 * outcome from AbilityCenter, let center apply it and then settle what follows from it.
 */
#include "game/match/TestService.h"

#include "framework/core/hex/HexCube.h"
#include "game/battlefield/elements/BattleService.h"
#include "game/battlefield/elements/BattleShow.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/match/AiService.h"
#include "game/match/MatchTools.h"
#include "game/records/SingleService.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/tables/ProgressRows.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"

// The rules, one step a frame.
namespace Qel {

namespace DefineType = MapData::Strategy::DefineType;
namespace MessageEvent = MapData::Strategy::MessageEvent;
using MapData::Strategy::AbilityCenter;
using MatchTools::IsDue;
using MatchTools::Now;

namespace {

constexpr int32_t reachDirect = 1;
constexpr int32_t meetDirect = 2;

// By index and by copy: what a step makes is appended, and met later in the same walk.
template <class T, class Step>
void WalkLive(const std::vector<T>& list, Step step)
{
    // The size is read anew each time, and the copy keeps the object alive even if the step drops
    // it from the list or an append moves the storage.
    for (size_t i = 0; i < list.size(); i++)
        step(T(list[i]));
}

// The record follows its element by one cell a step.
void FollowElement(MapData::Strategy::Unit& unit, Velkarn::Elements::UnitElement& element)
{
    const std::vector<Vec2i>& cells = unit.MoveProp.Positions;
    const auto index = size_t(element.moveIndex);
    // Waits until the element has left the cell of the record. With cells A, B, C and moveIndex 0,
    // an element already at C brings the record to B in this step and to C in the next.
    if (index + 1 >= cells.size() || cells[index] == element.Offset())
        return;
    element.moveIndex++;
    unit.MovePosition(cells[index + 1]);
}

}

TestService::Status TestService::RunStep()
{
    switch (status)
    {
    case Status::Build:
        WalkLive(bList, [this](BuildPtr build) { StepBuild(std::move(build)); });
        return Status::Unit;
    case Status::Unit:
        WalkLive(uList, [this](UnitPtr unit) { StepUnit(std::move(unit)); });
        return Status::Buff;
    case Status::Buff:
        StepBuffs();
        return Status::Area;
    case Status::Area:
        WalkLive(aList, [this](AreaPtr area) { center.RefreshArea(std::move(area)); });
        return Status::Check;
    case Status::Check:
        return CheckEnd() ? Status::End : Status::Wait;
    case Status::Wait:
        if (Now() - lastScoreTime > scoreTime)
        {
            lastScoreTime = Now();
            AddScore();
        }
        return Status::Build;
    case Status::End:
        AiService::single()->Clear();
        break;
    case Status::None:
        break;
    }
    return status;
}

void TestService::StepBuild(BuildPtr build)
{
    auto& ability = build->AbilityProp;
    const auto& battle = build->BattleProp;
    if (build->Account && IsDue(ability.LastRecoveryTime, ability.Attr.RecoverySpeed()))
    {
        // A full one does not fire either.
        if (battle.Health >= battle.AllHealth)
            return;
        ability.LastRecoveryTime = Now();
        // Capped: 95 plus 10 with an AllHealth of 100 gives 100.
        SetHealth(build, std::min(battle.Health + ability.Attr.RecoveryValue(), battle.AllHealth));
    }
    if (!IsDue(ability.LastAttackTime, ability.Attr.AttackSpeed()))
        return;
    std::vector<UnitPtr> inRange;
    for (const Vec2i cell : HexCube::DistanceRange(build->NodeProp.Id, ability.View))
        AddUnitsAt(cell, inRange);
    for (const UnitPtr& unit : inRange)
        if (unit->GetAccountId() != build->GetAccountId())
            Attack(build, unit);
    // With nothing in range the timer stays run out, so the building need not wait once a unit
    // comes near.
    if (!inRange.empty())
        ability.LastAttackTime = Now();
}

void TestService::StepUnit(UnitPtr unit)
{
    const PoolRef<Velkarn::Elements::UnitElement> element = Scene().FindUnit(unit->IdProp.Id);
    if (!element)
    {
        if (IsLive(unit))
            Log::Error("CheckUnit: id->{0} is !exist", unit->IdProp.Id);
        return;
    }
    auto& ability = unit->AbilityProp;
    if (IsDue(ability.LastRecoveryTime, ability.Attr.RecoverySpeed()) && ability.Attr.RecoveryValue() >= 1)
    {
        const UpdateResult changes = MatchTools::Changing(*unit, {DefineType::Health});
        ability.LastRecoveryTime = Now();
        unit->BattleProp.Health += ability.Attr.RecoveryValue();
        UpdateUnit(unit, changes);
    }
    FollowElement(*unit, *element);

    // Also for a destroyed unit: the other side waits for the outcome.
    if (!element->battlend)
        for (const BattleShow* show : BattleService::single()->GetBattle(*element))
            if (show->IsBattle())
                Battle(show->a->Data(), show->b->Data());
    // Asked again, since a battle above may have destroyed the unit and released its element.
    if (!element || !element->IsIdle() || !IsLive(unit))
        return;
    if (const BuildPtr build = BuildAt(element->Offset()))
        Reach(unit, build);
}

void TestService::StepBuffs()
{
    WalkLive(bList, [this](const BuildPtr& build) { center.RefreshBuffs(build); });
    WalkLive(uList, [this](const UnitPtr& unit) { center.RefreshBuffs(unit); });
}

// A TimeOut below 1 means no limit, and running out of time is a defeat whatever the score.
// Without a base of its own, the player loses only by time or by live going false.
bool TestService::IsLost() const
{
    const bool timedOut = map->TimeOut >= 1 && Now() - startTime > float(map->TimeOut);
    const bool baseLost = player->baseBuild && player->baseBuild->GetIdentity() != localId;
    return timedOut || baseLost || !player->live;
}

bool TestService::CheckEnd()
{
    if (!IsDecided())
        return false;
    // First, so that a profile that fails is not asked again in every frame.
    status = Status::End;
    if (endCb)
        endCb.Call(IsLost() ? SingleService::Lose(*map)
                            : SingleService::single()->Win(*map, int32_t(Now() - startTime)));
    return true;
}

void TestService::Attack(BuildPtr build, UnitPtr unit)
{
    center.Attack(std::move(build), std::move(unit));
}

void TestService::Battle(UnitPtr a, UnitPtr b)
{
    // Read before anything strikes, so that the experience below covers what a direct takes as
    // well as the clash.
    const int32_t troopsA = a->BattleProp.Health, troopsB = b->BattleProp.Health;
    const auto first = AbilityCenter::AttackObject(*a), second = AbilityCenter::AttackObject(*b);
    const int32_t triggers = MatchTools::triggersOnLeaving | MatchTools::triggersOnReaching;
    if (const auto direct = MatchTools::TransmitDirect(*a, triggers))
        center.ExecuteDirect(*direct, a, b);
    const auto outcome = AbilityCenter::TouchTask(meetDirect, first, meetDirect, second);
    center.UpdateUnit(a, first, outcome);
    center.UpdateUnit(b, second, outcome);
    // Each side earns what the other lost: if a falls from 40 to 0 and b from 50 to 20, the owner
    // of b gets 40 and the owner of a gets 30.
    AddExp(b->GetAccountId(), troopsA - a->BattleProp.Health, b->GetPosition());
    AddExp(a->GetAccountId(), troopsB - b->BattleProp.Health, a->GetPosition());
    for (const UnitPtr& unit : {a, b})
        if (unit->BattleProp.Health < 1)
            DestroyUnit(unit);
}

void TestService::Reach(UnitPtr unit, BuildPtr build)
{
    const int32_t attacker = unit->GetAccountId(), defender = build->GetAccountId();
    // PlanIndex is the leg just finished. In a plan of three cells, index 0 gives 2 < 3 and the
    // unit goes on, while index 1 gives 3 < 3 and it enters the building. A foreign building is
    // settled in either case.
    if (attacker == defender && unit->MoveProp.PlanIndex + 2 < std::ssize(unit->MoveProp.Plan))
        return PassThrough(unit);

    const int32_t troops = unit->BattleProp.Health;
    const auto first = AbilityCenter::AttackObject(*unit), second = AbilityCenter::AttackObject(*build);
    const auto outcome = AbilityCenter::ReachTask(reachDirect, first, second);
    if (const auto direct = MatchTools::TransmitDirect(*unit, MatchTools::triggersOnReaching))
        center.ExecuteDirect(*direct, unit, build);
    center.UpdateUnit(unit, first, outcome);
    center.UpdateBuild(build, second, outcome);

    // The owner from before the outcome tells a capture from a failed attack. RemoveBuild comes
    // first, since for a base it eliminates the loser and demotes the building before the attacker
    // gets it.
    const bool captured = attacker != defender && build->GetAccountId() == attacker;
    if (captured)
    {
        RemoveBuild(defender, build);
        AddBuild(attacker, build);
    }
    // Both sides earn the troops that were lost: 50 that capture with 20 left in the building give
    // 30 each, and 50 that fail give 50 each.
    if (attacker != defender)
        for (const int32_t side : {attacker, defender})
            AddExp(side, troops - (captured ? build->BattleProp.Health : 0), build->NodeProp.Id);

    const EventMessage arrival = MatchTools::Event(MessageEvent::Arrive);
    MessageUnit(unit, arrival);
    MessageBuild(build, arrival);
    DestroyUnit(unit);
    // The parameter still holds the destroyed unit, so its plan can be read.
    if (captured)
        MarchOn(unit->MoveProp.Plan, build);
}

// Needs one more leg, which Reach has checked. From index 0 in a plan A, B, C the index becomes 1
// and the new road runs from B to C.
void TestService::PassThrough(const UnitPtr& unit)
{
    const UpdateResult changes = MatchTools::Changing(*unit, {DefineType::PlanIndex, DefineType::Positions});
    auto& move = unit->MoveProp;
    const size_t leg = ++move.PlanIndex;
    move.Positions = RoadService::single()->GetRoad(move.Plan[leg], move.Plan[leg + 1]);
    unit->MovePosition(move.Plan[leg]);
    UpdateUnit(unit, changes);
    MessageUnit(unit, MatchTools::MoveEvent());
}

void TestService::MarchOn(const std::vector<Vec2i>& plan, const BuildPtr& captured)
{
    // For a plan A, B, C and a capture of B this leaves B, C. A capture of the last cell leaves
    // one entry, which sends no troop.
    std::vector<Vec2i> rest(std::ranges::find(plan, captured->NodeProp.Id), plan.end());
    if (rest.size() >= 2)
        SendTroop(captured, plan.back(), 1, std::move(rest));
}

}
