/*
 * Leads one skill from the press that starts it to its release. StartAiming picks the row that
 * holds the skill's rules, each step stores the cell under the pointer and looks for a target
 * there, and the release looks once more and reports what it finds to the page. FindTarget reads
 * direct and selectCell, so both have to belong to the current skill.
 */
#include "screens/battle/CoreUISpace.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/battlefield/aiming/DragSelect.h"
#include "game/battlefield/aiming/SkillShow.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/battle/Global.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "screens/CoreSystemMessage.h"

// Aiming a skill.

void CoreUISpace::StartAiming(int32_t id)
{
    // A second finger may have begun a drag of troops.
    if (dragStatus == DragStatus::Build)
    {
        // Emptied first, so that ReleaseTroops ends the drag without sending GoTo.
        targetBuild = {};
        ReleaseTroops();
    }
    // Leaves the status at Start, so Select has to follow below, or the next step would classify
    // the press as one on the map. As ClassifyPress is skipped, its CancelSelection is made up for
    // here.
    ScreenDragEnter();
    CancelSelection();
    direct = &Qel::MapData::Strategy::DefineManager::single().GetDirect(id);
    dragStatus = DragStatus::Select;
    selectCell.reset();
    dragSelect->SetDirect(*direct);
    skillShow->SetDirect(*direct);
    dragSelect->Ready();
}

CoreUISpace::Target CoreUISpace::FindTarget() const
{
    namespace DefineType = Qel::MapData::Strategy::DefineType;
    const auto map = Qel::BigGameService::single();
    const auto player = Global::player().IdentityData;
    const Qel::GridInfo* info = selectCell && player ? map->Get(*selectCell) : nullptr;
    if (!info)
        return {};
    const auto allows = [&](Qel::MapData::DataType type, const auto* element) {
        return element && direct->ValidTarget(type, element->Data()->MapProp.Key) &&
               direct->ValidIdentity(*player, *element->Data());
    };
    // A build that the skill does not allow blocks nothing: the unit and then the road of the same
    // cell are still tried.
    if (BuildElement* build = info->buildElement.Get(); allows(DefineType::Build, build))
        return {.build = build};
    if (!info->unitElements.empty() && allows(DefineType::Unit, info->unitElements.front().Get()))
        return {.unit = info->unitElements.front().Get()};
    // A road is judged by the identity of the build that it belongs to; without such a build it is
    // no target.
    const BuildElement* owner = info->road ? map->FindBuild(info->belong) : nullptr;
    if (owner && direct->ValidTarget(DefineType::Node, "road") &&
        direct->ValidIdentity(*player, *owner->Data()))
        return {.road = info};
    return {};
}

void CoreUISpace::AimSkill(Vec2f pixel)
{
    const Vec2i cell = GetHexCube(pixel).ToOffset();
    // Otherwise a mere click on the skill would spend it on the road that lies under its button.
    selectCell = CheckRUI(pixel) == Qel::RUITypte::All ? std::optional(cell) : std::nullopt;
    const auto [build, unit, road] = FindTarget();
    const Vec3f point = build  ? build->GetPosition() + Vec3f{0, build->GetHeight(), 0}
                        : unit ? unit->GetPosition()
                        : road ? road->position
                               : GetRealPoint(pixel);
    dragSelect->Select(build || unit || road, point);
    // The exchange runs on each step, so the message comes once per cell entered: steps over (3,
    // 4), (3, 4) and (4, 4), with a target on each, send two.
    if (std::exchange(dragSelect->selectP, cell) != cell && dragSelect->IsSelect())
        Send(CoreSystemMessage::Ids().HandleSelectTarget);
}

void CoreUISpace::ReleaseSkill()
{
    const CoreSystemMessage& ids = CoreSystemMessage::Ids();
    // Looks again instead of keeping the target of the last step, since that may be gone or have
    // changed hands by now.
    const auto [build, unit, road] = dragSelect->IsSelect() ? FindTarget() : Target();
    if (build)
    {
        skillShow->Show(*build);
        Send(ids.HandleSelectBuild, build->GetId());
    }
    else if (unit)
    {
        skillShow->Show(*unit);
        Send(ids.HandleSelectUnit, unit->GetId());
    }
    else if (road)
    {
        skillShow->Show(road->position);
        Send(ids.HandleSelectNode, Qel::Corvane::Logic::SerializeInt::Vector2Byte(road->offset));
    }
    dragSelect->Cancel();
}
