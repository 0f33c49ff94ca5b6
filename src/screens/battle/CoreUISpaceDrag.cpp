/*
 * Turns pointer callbacks into one of several drags, a tap or an order by right click. A press
 * only notes its pixel; the first step after it, or the release if no step came, looks up the cell
 * under that pixel and fixes dragStatus, and later steps go to the aiming that this mode calls
 * for. The tap and the release both read the references found on the way. ScreenClick has to run
 * before ScreenDragExit, which clears selfBuild and targetBuild after a drag of troops.
 */
#include "screens/battle/CoreUISpace.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/Pointer.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/conditions/BindHelper.h"
#include "game/battlefield/aiming/DragSelectNode.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "game/skills/effects/WarpEffect.h"
#include "screens/CoreSystemMessage.h"

// Presses, drags and clicks on the map.

using Qel::BigGameService;

void CoreUISpace::ScreenDragEnter()
{
    // What was pressed stays open until ClassifyPress. StartAiming relies on this: it calls this
    // method and then overwrites the status, so a press on a skill is not taken for one on the
    // map.
    dragStatus = DragStatus::Start;
    dragStartP = dragP = Qel::SystemInput::Get().cp;
    gliding = false;
    Send(CoreSystemMessage::Ids().DragStart);
    freeCamera->Clear();
}

void CoreUISpace::ScreenDrag(float x, float y)
{
    if (IsDrag())
        Send(CoreSystemMessage::Ids().DragMove);
    // The step that classifies does not aim and leaves dragP at the press. With a press at (100,
    // 100) and a single step to (140, 100), FinishSteps still sees a difference at the release and
    // calls this again to aim.
    if (dragStatus == DragStatus::Start)
        return ClassifyPress();
    dragP = {x, y};
    if (dragStatus == DragStatus::Build)
        AimTroops(dragP);
    else if (dragStatus == DragStatus::Select)
        AimSkill(dragP);
}

void CoreUISpace::CancelSelection()
{
    if (BuildElement* last = std::exchange(selectBuild, {}).Get())
        last->Cancel();
    if (UnitElement* last = std::exchange(selectUnit, {}).Get())
        last->Cancel();
}

// By where the press began: a quick hand has left the building one frame later.
void CoreUISpace::ClassifyPress()
{
    // Must come before selectBuild and selectUnit are overwritten, or the old selection would not
    // get its Cancel.
    CancelSelection();
    dragStart = GetHexCube(dragStartP);
    const Qel::GridInfo* info = BigGameService::single()->Get(dragStart.ToOffset());
    // A build goes before the units on its cell, and of several units the first is taken. If the
    // map has no such cell, both stay empty and the drag pans.
    selectBuild = info ? info->buildElement.Get() : nullptr;
    if (info && !selectBuild && !info->unitElements.empty())
        selectUnit = info->unitElements.front().Get();
    dragStatus = selectBuild || selectUnit ? DragStatus::None : DragStatus::Drag;
    // Only the offline page sends troops by a drag. There is no arrow where nobody would march.
    if (selectBuild && selectBuild->Data()->IsPlayer() && Page()->IsReceive(CoreSystemMessage::Ids().GoTo))
    {
        // Replaces the None that a pressed build has just been given. A foreign build or a unit
        // keeps it, and its drag neither pans nor aims.
        dragStatus = DragStatus::Build;
        selfBuild = selectBuild;
        dragSelectNode->Ready(dragStart, *selfBuild);
    }
}

// A release has no step of its own, so this makes up for what happened since the last one.
void CoreUISpace::FinishSteps()
{
    // Has to come first: while the status is Start, ScreenDrag would classify and return without
    // aiming.
    if (dragStatus == DragStatus::Start)
        ClassifyPress();
    if (const Vec2f pointer = Qel::SystemInput::Get().cp; !Identical(pointer, dragP))
        ScreenDrag(pointer.x, pointer.y);
}

// None once it was captured or destroyed: the match runs on during a drag.
CoreUISpace::BuildElement* CoreUISpace::HeldOwnBuild() const
{
    return selfBuild && selfBuild->Data()->IsPlayer() ? selfBuild.Get() : nullptr;
}

void CoreUISpace::AimTroops(Vec2f pixel)
{
    const CoreSystemMessage& ids = CoreSystemMessage::Ids();
    // Cleared before the early returns, so that a release after them sends no troops to the target
    // of an earlier step.
    targetBuild = {};
    if (!HeldOwnBuild())
        dragSelectNode->Cancel();
    if (!dragSelectNode->IsOpen())
        return;
    Send(ids.SelectBuild, selfBuild->Data()->BattleProp.Health);
    const Qel::HexCube cell = GetHexCube(pixel);
    if (cell == dragStart)
        return dragSelectNode->Hide();

    if (IsDrag())
        Send(ids.StartSelectBuild);
    // What lies under the interface is not meant.
    targetBuild = CheckRUI(pixel) == Qel::RUITypte::All ? BigGameService::single()->FindBuild(cell.ToOffset())
                                                        : nullptr;
    if (targetBuild)
    {
        Send(ids.SelectBuild, NameOf(Global::GetRelation(*targetBuild->Data())));
        dragSelectNode->SelectBuild(*targetBuild);
    }
    else
    {
        Send(ids.CancelSelectBuild);
        dragSelectNode->SelectNone(GetRealPoint(pixel));
    }
}

void CoreUISpace::ReleaseTroops()
{
    using Qel::MathTools::ToString;
    // Ownership is asked again, since the build can fall between the last step and the release.
    if (HeldOwnBuild() && targetBuild)
        Send(CoreSystemMessage::Ids().GoTo, Json::Object({{"aKey", ToString(selfBuild->Offset())},
                                                          {"bKey", ToString(targetBuild->Offset())}}));
    Send(CoreSystemMessage::Ids().EndSelectBuild);
    dragSelectNode->Hide();
    selfBuild = targetBuild = {};
}

void CoreUISpace::ScreenDragExit()
{
    if (Qel::SystemInput::Get().cancelled)
    {
        // FinishSteps is skipped for a cancelled press, as it could find a target anew. With both
        // targets empty, the releases below give no order but still tidy up.
        targetBuild = {};
        selectCell.reset();
    }
    else
        FinishSteps();
    if (dragStatus == DragStatus::Select)
        ReleaseSkill();
    else if (dragStatus == DragStatus::Build)
        ReleaseTroops();
    gliding = std::exchange(dragStatus, DragStatus::None) == DragStatus::Drag;
    Send(CoreSystemMessage::Ids().DragEnd);
}

void CoreUISpace::ScreenTouch(float x, float y)
{
    // Climbs from the front hit towards the root. Without a hit, or without a BindHelper, the
    // climb ends at null and the press counts as beside.
    const auto hits = Pointer::Raycast({x, y});
    const SceneObject* pressed = hits.empty() ? nullptr : hits.front().object;
    while (pressed && !(BindHelper && pressed == &BindHelper->Object()))
        pressed = pressed->Parent();
    if (!pressed)
        Send(CoreSystemMessage::Ids().PressBeside);
}

void CoreUISpace::ScreenClick(float /*x*/, float /*y*/)
{
    // A tap may end without any step, and selectBuild, selectUnit and selfBuild are not filled for
    // this press until it is classified.
    FinishSteps();
    // A drag that took less than the click time sends its troops and opens no menu.
    if (targetBuild)
        return;
    Send(CoreSystemMessage::Ids().Click);
    // selfBuild is set only where the page receives GoTo, so other pages get no ClickBuild.
    if (BuildElement* own = HeldOwnBuild())
    {
        if (BindHelper)
            BindHelper->SetObj(&own->Object());
        Send(CoreSystemMessage::Ids().ClickBuild,
             Json::Object({{"key", Qel::MathTools::ToString(own->Offset())},
                           {"type", own->Data()->MapProp.Key},
                           {"level", own->Data()->AbilityProp.Level}}));
    }
    if (selectBuild)
        selectBuild->Select();
    else if (selectUnit)
        selectUnit->Select();
}

void CoreUISpace::ScreenRightClick(float x, float y)
{
    using Qel::Corvane::Logic::SerializeInt::Vector2Byte;
    const CoreSystemMessage& ids = CoreSystemMessage::Ids();
    const Qel::HexCube cell = GetHexCube({x, y});
    const Qel::GridInfo* info = BigGameService::single()->Get(cell.ToOffset());
    if (!info)
        return;
    // A unit goes before the build on its cell. A partner's unit on a build that is no partner's
    // therefore gives a move to the unit, not an attack on the build.
    const UnitElement* unit = info->unitElements.empty() ? nullptr : info->unitElements.front().Get();
    const BuildElement* build = info->buildElement.Get();
    if (unit && !unit->Data()->IsPartner())
        Send(ids.AttackUnit, unit->GetId());
    else if (!unit && build && !build->Data()->IsPartner())
        Send(ids.AttackBuild, build->GetId());
    else
        Send(ids.Move, Vector2Byte(unit ? unit->Offset() : info->offset));

    SceneObject* effect = Qel::ObjectService::single()->MakeEffect("Other/Click", cell.ToPosition(), {});
    if (Qel::WarpEffect* warp = effect ? effect->Find<Qel::WarpEffect>() : nullptr)
        warp->Show();
}
