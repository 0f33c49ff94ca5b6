/*
 * Keeps a squad on the map in step with its record. InitData takes the record and enters the squad
 * in its cell, UpdateData refreshes what the changed fields affect, and OnMessage passes events on
 * to the walking, fighting and dying code. Show and Hide put up and take down the skin, the buffs
 * and the route line. OnInit has to come first, because the other methods use unitSkin and
 * pathPart unchecked. Panel may be empty, so the methods that refresh it test it first.
 */
#include "game/battlefield/elements/UnitElement.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/json/Json.h"
#include "framework/client/logic/map/EventMessage.h"
#include "framework/ui/overlays/OverlayService.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/panels/UnitPanel.h"
#include "game/battlefield/skins/BuffManager.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/battlefield/skins/UnitSkinItem.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/rules/battle/Global.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/payloads/Messages.h"
#include "game/rules/props/FieldKeys.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Unit.h"

namespace Velkarn::Elements {

const FieldTable& UnitElement::Fields()
{
    static const FieldTable table = FieldTable::Of<UnitElement>("UnitElement")
                                        .Base<BattleElement>()
                                        .Add("willDestroyTime", &UnitElement::willDestroyTime,
                                             "Seconds that its death waits for shots at most")
                                        .Add("rotateSpeed", &UnitElement::rotateSpeed, "How fast it turns");
    return table;
}

void UnitElement::OnInit()
{
    BattleElement::OnInit();
    debug = true;
    unitSkin = skin->Find<::UnitSkin>();
    unitSkin->Init(*this);
    pathPart = Object().FindOrAdd<Qel::GridPathPart>();
    pathPart->Init(*this);
    pathPart->SetNotice(this);
    // From here on, the state that an earlier use of the object may have left is set back. The
    // cell is not among it; InitData sets that.
    status = Status::Init;
    destination = GetPosition();
    moveIndex = battleNum = 0;
    lane = 0;
    battle = battlend = win = rests = false;
    covered = nullptr;
    place.reset();
    readyEngine = {};
}

void UnitElement::InitData(const std::shared_ptr<Unit>& unit)
{
    data = unit;
    // The cell is set directly and not through OnReach, which would first leave the old cell, or
    // do nothing if both were the same.
    lastOffset = unit->GetPosition();
    Qel::BigGameService::single()->UnitJoin(lastOffset, *this);
    Refresh();
}

void UnitElement::UpdateData(const std::shared_ptr<Unit>& unit, const UpdateResult& result)
{
    namespace Keys = Qel::MapData::Strategy::DefineType;
    // Another record object counts as changed throughout, since the result need not list what
    // differs between two records. With the same object and a new Health, just the health is shown
    // again.
    const bool newRecord = std::exchange(data, unit) != unit;
    const bool newSide =
        newRecord || result.IsChangeField(Keys::AccountId) || result.IsChangeField(Keys::Identity);
    if (newSide)
        ShowSide();
    if (newRecord || result.IsChangeField(Keys::Health))
        ShowHealth();
    // A shown squad walks there by its events. A hidden one ignores those events in OnMessage, so
    // it is put on the cell at once.
    if (!show && result.IsChangeField(Keys::Position))
        SetUp(data->GetPosition());
    if (newRecord || result.IsChangeExtend(Keys::BuffAbilityExtend))
    {
        // The manager goes first, because ShowBuffs reads the list from it.
        BuffManager->Refresh(*data->AbilityProp.BuffAbilityExtend);
        ShowBuffs();
    }
    // The side matters here because RefreshRoute shows a plan only if the record is the player's.
    if (newSide || result.IsChangeField(Keys::PlanIndex) || result.IsChangeField(Keys::Plan))
        RefreshRoute();
    // Values are compared, not fields. The factor is kept: if the speed goes from 2 to 3 during a
    // pace of 1.5, the members get 4.5.
    if (GetMoveSpeed() != moveSpeed)
    {
        SetPace(pace);
        if (pathPart->IsMoving())
            pathPart->UpdateSpeed();
    }
}

void UnitElement::OnMessage(const EventMessage& message)
{
    namespace Event = Qel::MapData::Strategy::MessageEvent;
    LogMessage(message);
    if (!show)
        return;
    switch (message.Event)
    {
    case Event::Move:
        return OnMoveEvent(message.Params.At(0).ToInt32());
    case Event::Wait:
        return OnWaitEvent(message.Params.At(0).ToInt32(), message.Params.At(1).ToByte());
    case Event::Attack:
        return Attack(ReadSkillMessage(message.Content));
    case Event::Destroy:
    case Event::DieUnit:
        return OnDestroyEvent();
    // The outcome is merely noted. Continue reads it when the encounter ends, and until then
    // battlend keeps the squad busy.
    case Event::Win:
    case Event::Lose:
        battlend = true;
        win = message.Event == Event::Win;
    }
}

void UnitElement::Show()
{
    BattleElement::Show();
    unitSkin->SetItem(data->MapProp.Key, data->AbilityProp.Level);
    ShowSide();
    unitSkin->Show();
    SetPace(1);
    if (status == Status::Moving)
        unitSkin->FormFile();
    else
        unitSkin->SetFormation(0);
    unitSkin->SetPosition(GetPosition());
    if (status == Status::Moving)
        unitSkin->ToPosition(destination);
    else
    {
        // ShareCell counts shown squads that rest, so the flag must be set before the call. The
        // zero place matches the formation set above, so a squad alone on its cell is not formed
        // up twice.
        rests = true;
        place = Vec3f();
        ShareCell(lastOffset);
    }
    BuffManager->Init(data->AbilityProp.BuffAbilityExtend.get(), unitSkin.Get());
    RefreshRoute();
    Log("Show");
}

void UnitElement::Hide()
{
    BattleElement::Hide();
    pathPart->Clear();
    BuffManager->Clear();
    RefreshRoute();
    Log("Hide");
}

// Swaps the line on the map for the one that should be there now. A hidden squad, or one that is
// not the player's, gets an empty plan, which leaves just the old line to take off. Show and Hide
// therefore call this after the base class has handled the change.
void UnitElement::RefreshRoute()
{
    // The new legs first, so that those that stay are never hidden.
    const std::vector<Vec2i> oldPlan =
        std::exchange(shownPlan, show && data->IsPlayer() ? data->MoveProp.Plan : std::vector<Vec2i>());
    const int32_t oldIndex = std::exchange(shownPlanIndex, data->MoveProp.PlanIndex);
    const auto roads = Qel::RoadService::single();
    roads->ShowRoads(shownPlan, shownPlanIndex);
    roads->HideRoads(oldPlan, oldIndex);
}

void UnitElement::ShowPanel()
{
    const auto overlays = Qel::OverlayService::single();
    overlays->OpenOverlayItem(panelKey + "Unit", Panel, this);
    // The panel may still be empty after the call. Once there is one, buffs and health are filled
    // in here, as their earlier refreshes were skipped without it.
    if (!Panel)
        return;
    Panel->Init(*this);
    ShowBuffs();
    ShowHealth();
    overlays->Update(Panel.Get());
}

void UnitElement::HidePanel()
{
    Qel::OverlayService::single()->CloseOverlayItem(Panel.Get());
}

void UnitElement::ShowBuffs()
{
    if (Panel)
        Panel->RefreshBuff(BuffManager->GetSimpleBuffList());
}

void UnitElement::ShowSide()
{
    unitSkin->Set(Global::GetIdentity(data->GetIdentity()), Group::None, Relation::None);
    unitSkin->ShowSide();
    if (Panel)
        Panel->ShowSide();
}

void UnitElement::ShowHealth()
{
    if (Panel)
        Panel->SetNum(data->BattleProp.Health);
}

void UnitElement::Select()
{
    if (!show)
        return;
    unitSkin->Select();
    debug = true;
    Log("Select", "signNum->{0} health->{1} allHealth->{2}", signNum, data->BattleProp.Health,
        data->BattleProp.AllHealth);
    // An owner that is missing and one without a name both give an empty text.
    const auto nameOf = [](const auto& owner) { return owner ? owner->Name.value_or("") : ""; };
    Log("Select", "account: {0} accountId: {1} legion: {2} legionId: {3} Identity: {4} Group: {5}",
        nameOf(data->Account), data->GetAccountId(), nameOf(data->Legion), data->GetLegionId(),
        data->GetIdentity(), data->GetGroup());
}

void UnitElement::Cancel()
{
    if (!show)
        return;
    unitSkin->Cancel();
    debug = false;
}

Json UnitElement::GetBuffList() const
{
    return BuffManager->GetBuffList();
}

Value UnitElement::GetId() const
{
    // Before InitData there is no record, and the id is then an empty value.
    return data ? data->GetId() : Value();
}

int32_t UnitElement::GetTotal() const
{
    // Counts the health entries of the record, whereas GetNumber counts the members in the skin.
    // The two can differ.
    return int32_t(data->BattleProp.Healths.size());
}

int32_t UnitElement::GetNumber() const
{
    return int32_t(unitSkin->objs.size());
}

Qel::CastSkin* UnitElement::GetCastObject(int32_t member) const
{
    // With three members, 0 to 2 are looked up, while -1 and 3 give null. An entry within the
    // range can be empty too.
    return member >= 0 && member < GetNumber() ? unitSkin->objs[member].Get() : nullptr;
}

SceneObject* UnitElement::GetHit(int32_t member, Qel::Cast*)
{
    const auto& members = unitSkin->objs;
    // As an unsigned number, -1 becomes larger than the size, so one comparison covers both ends.
    // A shot at a member that is gone hits the skin as a whole.
    const bool lives = size_t(member) < members.size() && members[size_t(member)];
    return lives ? &members[size_t(member)]->Figure() : skin.Get();
}

void UnitElement::OnHit(const Qel::Skill&, int32_t)
{
    unitSkin->Hit();
}

void UnitElement::OnChange(Qel::Change& change)
{
    ShowHealth();
    Log("OnChange", "signNum->{0} health->{1} allHealth->{2} value->{3} specialCount->{4} special->{5}",
        signNum, data->BattleProp.Health, data->BattleProp.AllHealth, change.value, change.specialList.size(),
        change.specialList.empty() ? 0 : change.specialList.front());
}

void UnitElement::OnCast(Qel::BaseEngine& engine, const Qel::Skill& skill, const Direct* direct)
{
    // One readied cast is kept at a time; a newer one cancels it before the base class handles the
    // cast.
    if (skill.castType == Qel::SkillCastType::Ready)
        if (Qel::BaseEngine* earlier = std::exchange(readyEngine, &engine).Get())
            earlier->Cancel();
    BattleElement::OnCast(engine, skill, direct);
}

}
