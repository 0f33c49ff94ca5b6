// How a UnitElement walks, meets other squads and dies.

#include "framework/attributes/definitions/Skill.h"
#include "framework/core/geometry/EngineTools.h"
#include "framework/core/hex/HexCube.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/things/Unit.h"

namespace {

// Serves both as the gap between neighbours on the march and as the distance within which squads
// count as marching together.
constexpr float leaderWidth = 0.62f;
// Between the outermost leaders. Farther aside they would walk through woods and water.
constexpr float companyWidth = 2 * leaderWidth;

}

namespace Velkarn::Elements {

float UnitElement::GetMoveSpeed() const
{
    // The record holds milliseconds, so 1500 is passed on as 1.5 seconds. Zero or less means no
    // speed and is not converted.
    const int32_t milliseconds = data->MoveProp.Speed;
    return milliseconds > 0 ? Qel::EngineTools::HexSpeed(float(milliseconds) / 1000) : 0;
}

int32_t UnitElement::FindIndex(Vec2i cell) const
{
    const std::vector<Vec2i>& path = data->MoveProp.Positions;
    const auto found = std::ranges::find(path, cell);
    return found == path.end() ? -1 : int32_t(found - path.begin());
}

int32_t UnitElement::NextSide() const
{
    const std::vector<Vec2i>& path = data->MoveProp.Positions;
    // From cell (4, 4) with (4, 5) and (5, 6) ahead, the first step has the same x and the second
    // gives 1. If the cell is not on the path, FindIndex returns -1 and the search begins at the
    // start.
    for (auto next = size_t(FindIndex(lastOffset) + 1); next < path.size(); next++)
        if (path[next].x != lastOffset.x)
            return path[next].x < lastOffset.x ? -1 : 1;
    return 0;
}

void UnitElement::OnMoveEvent(int32_t at)
{
    const auto& move = data->MoveProp;
    moveIndex = at;
    // The cast turns a negative index into a huge one, so this check catches it as well.
    if (size_t(at) >= move.Positions.size())
        return Log("Move Err", "{0} {1}", at, move.Positions.size());
    Log("Move");
    // With five positions, index 4 has no way left and stops there, while index 3 still walks.
    if (size_t(at) + 1 == move.Positions.size())
        pathPart->StopHexPosition(move.Positions.back());
    else
        pathPart->MoveHexPosition(move.Positions, at, move.Plan, move.PlanIndex);
}

void UnitElement::OnWaitEvent(int32_t at, uint8_t mode)
{
    const std::vector<Vec2i>& path = data->MoveProp.Positions;
    if (size_t(at) >= path.size())
        return Log("Wait Err", "{0} {1}", at, path.size());
    Log("Wait", "{0} {1}", pathPart->GetProgress(), mode);
    // Waiting leaves moveIndex as the last Move event set it; the mode is just logged.
    pathPart->StopHexPosition(path[at]);
}

void UnitElement::Step()
{
    BattleElement::Step();
    // Asked before and after the step, so that the step which ends the walk still passes on its
    // last position.
    const bool wasMoving = pathPart->IsMoving();
    pathPart->Step();
    if (wasMoving || pathPart->IsMoving())
        UpdatePosition(GetPosition());
}

void UnitElement::SetUp(Vec2i cell)
{
    // The cell lists are updated before the squad is placed. If the cell is the same, OnReach does
    // nothing and the squad is still put on its middle.
    OnReach(cell);
    SetPosition(Qel::HexCube::FromOffset(cell).ToPosition());
    UpdatePosition(GetPosition());
}

// True for a moving squad compared with itself, which is how ShareWay counts the caller. The
// product of the two remaining ways rejects squads that head against each other, while a right
// angle still passes.
bool UnitElement::MarchesWith(const UnitElement& other) const
{
    return status == Status::Moving && other.status == Status::Moving &&
           data->GetIdentity() == other.data->GetIdentity() &&
           Distance(GetPosition(), other.GetPosition()) < leaderWidth &&
           Dot(destination - GetPosition(), other.destination - other.GetPosition()) >= 0;
}

void UnitElement::ShareWay(Vec2i lastCell)
{
    std::vector<UnitElement*> company;
    const auto gather = [&](Vec2i cell) {
        if (const Qel::GridInfo* info = Qel::BigGameService::single()->Get(cell))
            for (const auto& unit : info->unitElements)
                if (unit && MarchesWith(*unit))
                    company.push_back(unit.Get());
    };
    gather(lastOffset);
    // Without this check, one cell would be gathered twice and its squads would take up two lanes.
    if (lastCell != lastOffset)
        gather(lastCell);
    // Sorting by the present lane keeps the order from left to right, so squads do not cross when
    // one joins or drops out.
    std::ranges::stable_sort(company, {}, &UnitElement::lane);
    const float last = float(company.size()) - 1;
    // Two squads get the lanes -0.31 and 0.31, three get -0.62, 0 and 0.62. Five have to close up
    // to 0.31 apart to stay within the same width. The lower bound of 1 avoids a division by zero
    // for a lone squad.
    const float apart = std::min(leaderWidth, companyWidth / std::max(last, 1.0f));
    for (size_t i = 0; i < company.size(); i++)
        company[i]->SetLane((float(i) - last / 2) * apart);
}

void UnitElement::SetLane(float aside)
{
    lane = aside;
    unitSkin->SetLane(lane);
}

void UnitElement::OnReach(Vec2i cell)
{
    // A listener may destroy the unit at any of these steps; it must not join a cell after that.
    if (cell == lastOffset || IsDestroy())
        return;
    const auto scene = Qel::BigGameService::single();
    const Vec2i lastCell = lastOffset;
    scene->UnitLeave(lastCell, *this);
    // Set between leaving and joining, so that whoever is told of the join already reads the new
    // cell from Offset.
    lastOffset = cell;
    if (!IsDestroy())
        scene->UnitJoin(cell, *this);
    ShareWay(lastCell);
}

void UnitElement::OnThrough(Vec2i)
{
    Qel::BigGameService::single()->UnitReach(lastOffset, *this);
}

void UnitElement::OnDestination(Vec3f point)
{
    // Kept even if the squad is to be destroyed; its members are then not sent there.
    destination = point;
    if (destroy)
        return;
    unitSkin->FormFile();
    unitSkin->ToPosition(destination);
}

void UnitElement::OnMoveStart()
{
    // ShareWay below counts moving squads, so the status must change first.
    status = Status::Moving;
    // Marching breaks up the formation, so the next rest has to form up again even on the same
    // spot.
    place.reset();
    // The flag is cleared before the call, so this squad is left out and those that stay behind
    // close the gap.
    if (std::exchange(rests, false))
        ShareCell(lastOffset);
    ShareWay(lastOffset);
}

void UnitElement::OnMoveStop()
{
    status = Status::Idle;
    // It may only wait for the next cells of its path.
    constexpr float haltSeconds = 0.5f;
    CallLater("Halt", haltSeconds, [this] {
        // A Move event within the half second sets the status to Moving, and the squad then keeps
        // its lane and does not form up.
        if (status != Status::Idle || destroy)
            return;
        rests = true;
        SetLane(0);
        ShareCell(lastOffset);
    });
}

void UnitElement::ShareCell(Vec2i cell)
{
    const Qel::GridInfo* info = Qel::BigGameService::single()->Get(cell);
    if (!info)
        return;
    // A copy, because the filtering below must not remove squads from the cell's own list.
    std::vector<Ref<UnitElement>> resting = info->unitElements;
    std::erase_if(resting, [](const auto& unit) { return !unit || !unit->show || !unit->rests; });
    const auto count = float(resting.size());
    const float apart = count > 1 ? 0.42f : 0;
    // Turned so that none stands right behind another.
    const float first = count > 2 ? 90 - 90 / count : 90;
    // Two squads stand at 90 and 270 degrees, three at 60, 180 and 300. A lone one has distance 0
    // and stands in the middle.
    for (size_t i = 0; i < resting.size(); i++)
        resting[i]->StandAt(FromEuler({0, first + 360 * float(i) / count, 0}) * Vec3f{0, 0, apart});
}

void UnitElement::StandAt(Vec3f middle)
{
    // ShareCell runs whenever a neighbour comes or goes; a squad whose place stays the same is not
    // sent to form up again.
    if (place && Same(*place, middle))
        return;
    place = middle;
    unitSkin->SetFormation(0, middle);
    unitSkin->ToPosition(GetPosition());
}

void UnitElement::SetPace(float factor)
{
    pace = factor;
    // Remembered without the factor, since UpdateData compares it with the plain speed of the
    // record.
    moveSpeed = GetMoveSpeed();
    unitSkin->SetSpeed(moveSpeed * pace);
}

void UnitElement::WalkOn(float factor)
{
    SetPace(factor);
    unitSkin->Resume();
    unitSkin->ToPosition(destination);
}

void UnitElement::Ready()
{
    Log("Ready");
    // Encounters can overlap. The count lets the first one start the show, while Find and Near
    // pass over later ones.
    if (++battleNum <= 1)
        battle = true;
}

void UnitElement::Find(const UnitElement& other)
{
    Log("Find");
    if (battleNum > 1)
        return;
    unitSkin->Find();
    unitSkin->Stop();
    unitSkin->LookAt(other.GetPosition());
}

void UnitElement::Near()
{
    Log("Near");
    if (battleNum <= 1)
        WalkOn(1.5f);
}

void UnitElement::Safety()
{
    Log("Safety");
    SetPace(1);
}

void UnitElement::Battle()
{
    Log("Battle");
    unitSkin->Stop();
    unitSkin->Hide();
    // Marks the squad as busy while it is out of sight. EndEncounter shows it again and clears the
    // flag, or BeDestroy does.
    willDestroy = true;
}

void UnitElement::Continue()
{
    Log("Continue");
    battleNum--;
    EndEncounter(win);
}

void UnitElement::Leave()
{
    Log("Leave");
    battleNum--;
    // Without an outcome the squad survives, unless a destroy was put off meanwhile.
    if (!IsDestroy())
        EndEncounter(true);
}

void UnitElement::EndEncounter(bool survives)
{
    unitSkin->Show();
    ShowHealth();
    // No event follows the end of its record, so one that was put off is carried out here.
    if (!survives || destroy)
        return BeDestroy();
    battle = battlend = willDestroy = false;
    WalkOn(1);
}

void UnitElement::OnDestroyEvent()
{
    // It falls once, though the other line may not have told of it yet.
    if (const auto other = std::exchange(covered, nullptr))
        other->InScene = false;
    // With no shots under way it dies at once. Otherwise it waits until SignChange brings the
    // count to zero or the time runs out, whichever comes first.
    if (signNum == 0)
        return BeDestroy();
    willDestroy = true;
    CallLater("BeDestroy", willDestroyTime, [this] { BeDestroy(); });
}

void UnitElement::SignChange(Qel::Cast* cast, const Qel::Skill& skill, int32_t i)
{
    // If two shots are open when the squad is to die, the first landing leaves 1 and the second 0,
    // which carries out the waiting death early.
    signNum += i;
    Log("SignChange", "name->{0} id->{1} signNum->{2} skill->{3}", cast ? cast->GetName() : "",
        cast ? cast->GetId() : Value(), signNum, skill.ToString());
    // An encounter sets willDestroy too, but a shot that lands during one is no reason to die.
    if (signNum == 0 && HasCalls("BeDestroy"))
        BeDestroy();
}

void UnitElement::BeDestroy()
{
    // When the last shot triggers the death, the timed call is still pending and would play it a
    // second time.
    CancelCalls("BeDestroy");
    Log("BeDestroy", "signNum->{0}", signNum);
    battle = battlend = willDestroy = false;
    delayDestroy = true;
    if (destroy)
        Qel::BigGameService::single()->DestroyUnit(data);
    DoDestroy();
}

void UnitElement::DoDestroy()
{
    unitSkin->Die();
}

void UnitElement::OnRecovery()
{
    Log("OnRecovery");
    // The pending call holds a pointer to this object, so it must not outlive this use of it.
    CancelCalls("BeDestroy");
    HidePanel();
    pathPart->Clear();
    unitSkin->Stop();
    // Set before leaving the cell, so that OnReach, if called meanwhile, cannot enter the squad in
    // a cell again.
    status = Status::Destroy;
    Qel::BigGameService::single()->UnitLeave(lastOffset, *this);
    if (std::exchange(rests, false))
        ShareCell(lastOffset);
}

void UnitElement::OnDestroyElement()
{
    Log("OnDestroyElement");
    // Hide still works on the path part, the buffs and the route line, so it comes before the skin
    // is destroyed.
    Hide();
    unitSkin->Destroy();
    BattleElement::OnDestroyElement();
}

}
