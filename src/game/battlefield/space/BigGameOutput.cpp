// How BigGameService shows nodes, builds and units.

#include "framework/core/LogTools.h"
#include "framework/core/hex/HexCube.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/NodeElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/objects/services/ElementService.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Node.h"
#include "game/rules/things/Unit.h"

namespace Qel {

namespace {

// Online, an object that changes hands has two records, one of its owner and one of all who see it, which
// come and go in any order. Its element shows the one that was created last, until that one goes. What is
// said of the other changes nothing.
bool Cover(auto* element, const auto& record)
{
    // False tells the caller to go on by itself: either there is no element yet, or the same
    // record has come twice, which the caller then reports.
    if (!element || element->Data() == record)
        return false;
    // With A on show and B arriving, A is kept here and B is shown. There is room for one record
    // only, so a third would replace A.
    element->covered = element->Data();
    element->UpdateData(record, {});
    return true;
}

bool GoesOnWithout(auto* element, const auto& record)
{
    // False means that the caller has to end the element, as its shown record goes and none lies
    // beneath, or that there is no element at all.
    if (!element || (element->Data() == record && !element->covered))
        return false;
    // With A covered by B, the end of B brings A back, while the end of A leaves B on show. Either
    // way nothing is covered afterwards, so the next end is final.
    const auto covered = std::exchange(element->covered, nullptr);
    if (element->Data() == record)
        element->UpdateData(covered, {});
    return true;
}

}

void BigGameService::CreateNode(const std::shared_ptr<Node>& node)
{
    GridInfo* info = Get(node->GetPosition());
    if (!info)
        return;
    // Nodes know no covering: a second one on the same cell is refused, even with another record.
    if (info->nodeElement)
        return LogTools::Error("[BigGameService] Id->{0} {1} CreateNode is exist", node->NodeProp.Id,
                               info->offset);
    LogTools::Info("[BigGameService] Id->{0} CreateNode {1}", node->Object(), node->MapProp.Key);
    info->nodeElement = ElementService::single()->MakeElement<Velkarn::Elements::NodeElement>(
        "Node", node->MapProp.Key, info->position, {});
    // The cell stays empty then, and a later CreateNode can try again.
    if (!info->nodeElement)
        return;
    info->nodeElement->InitData(node);
    LogTools::Info("[BigGameService] Id->{0} {1} CreateNode {1}", node->NodeProp.Id, info->offset);
}

void BigGameService::UpdateNode(const std::shared_ptr<Node>& node, const UpdateResult& result)
{
    const GridInfo* info = Get(node->GetPosition());
    if (info && info->nodeElement)
        info->nodeElement->UpdateData(node, result);
    else
        LogTools::Error("[BigGameService] Id->{0} UpdateNode not exist", node->NodeProp.Id);
}

void BigGameService::MessageNode(const std::shared_ptr<Node>& node, const EventMessage& message)
{
    if (const GridInfo* info = Get(node->GetPosition()); info && info->nodeElement)
        info->nodeElement->OnMessage(message);
}

void BigGameService::DestroyNode(const std::shared_ptr<Node>& node)
{
    // The cell is cleared before Recovery runs, so a lookup during it no longer finds the node.
    if (GridInfo* info = Get(node->GetPosition()); info && info->nodeElement)
        std::exchange(info->nodeElement, nullptr)->Recovery();
}

void BigGameService::CreateBuild(const std::shared_ptr<Build>& build)
{
    GridInfo* info = Get(build->GetPosition());
    if (!info)
        return;
    LogTools::Info("createBuild:{0}:{1}", info->ToString(), info->offset);
    // Has to come before the check below: another record on an occupied cell takes the element
    // over, and only the same record twice is an error.
    if (Cover(info->buildElement.Get(), build))
        return;
    if (info->buildElement)
        return LogTools::Error("[BigGameService] Id->{0} {1} CreateBuild is exist", build->NodeProp.Id,
                               info->offset);
    LogTools::Info("createBuild:{0}", build->MapProp.Key);
    // Unlike a node, a building does not pick its element by its key: each gets "build" and learns
    // the rest from InitData.
    info->buildElement =
        ElementService::single()->MakeElement<BuildElement>("Build", "build", info->position, {});
    if (!info->buildElement)
        return;
    info->buildElement->InitData(build);
    LogTools::Info("[BigGameService] Id->{0} {1} CreateBuild {1}", build->NodeProp.Id, info->offset);
}

void BigGameService::UpdateBuild(const std::shared_ptr<Build>& build, const UpdateResult& result)
{
    BuildElement* element = FindBuild(build->GetPosition());
    // Three cases: the shown record updates the element, a covered one is passed over in silence,
    // and a missing element is an error.
    if (element && element->Data() == build)
        element->UpdateData(build, result);
    else if (!element)
        LogTools::Error("[BigGameService] Id->{0} UpdateBuild not exist", build->NodeProp.Id);
}

void BigGameService::MessageBuild(const std::shared_ptr<Build>& build, const EventMessage& message)
{
    BuildElement* element = FindBuild(build->GetPosition());
    if (element && element->Data() == build)
        element->OnMessage(message);
}

void BigGameService::DestroyBuild(const std::shared_ptr<Build>& build)
{
    const Vec2i id = build->NodeProp.Id;
    const Vec2i cell = build->GetPosition();
    BuildElement* element = FindBuild(cell);
    // While another record remains, the element stays on its cell and only changes what it shows.
    if (GoesOnWithout(element, build))
        return;
    if (!element)
        return LogTools::Error("[BigGameService] Id->{0} {1} DestroyBuild not exist", id, cell);
    // Such an element is only marked. It stays on the cell, where FindBuild still finds it.
    if (element->willDestroy)
    {
        element->destroy = true;
        return;
    }
    // Get needs no check, because an element has just been found on this cell.
    Get(cell)->buildElement = nullptr;
    element->Recovery();
    LogTools::Info("[BigGameService] Id->{0} {1} DestroyBuild", id, cell);
}

void BigGameService::CreateUnit(const std::shared_ptr<Unit>& unit)
{
    const std::string id = unit->IdProp.Id;
    // After a reconnect a record comes back while the element of the old one may still wait for its end.
    if (UnitElement* old = FindUnit(id); old && old->destroy)
        old->BeDestroy();
    // Looked up anew, since BeDestroy may have taken the old element out. Both records of a unit
    // have the same id, which is how the second finds the element of the first.
    if (Cover(FindUnit(id), unit))
        return;
    if (FindUnit(id))
        return LogTools::Error("[BigGameService] Id->{0} CreateUnit is exist", id);
    // Worked out from the hex coordinates alone, so a unit, unlike a node or building, needs no
    // grid entry for its cell.
    const Vec3f position = HexCube::FromOffset(unit->GetPosition()).ToPosition();
    auto* element = ElementService::single()->MakeElement<UnitElement>("Unit", "unit", position, {});
    if (!element)
        return;
    // Filed first: whoever hears of its arrival on the cell may look it up, or destroy it.
    unitElements[id] = element;
    element->InitData(unit);
    // Uses only the id and the record, as the element may have been destroyed during InitData.
    LogTools::Info("[BigGameService] Id->{0} CreateUnit {1}", id, unit->IsPlayer());
}

void BigGameService::UpdateUnit(const std::shared_ptr<Unit>& unit, const UpdateResult& result)
{
    UnitElement* element = FindUnit(unit->IdProp.Id);
    // As with buildings, news of a covered record is ignored without an error.
    if (element && element->Data() == unit)
        element->UpdateData(unit, result);
    else if (!element)
        LogTools::Error("[BigGameService] Id->{0} UpdateUnit not exist", unit->IdProp.Id);
}

void BigGameService::MessageUnit(const std::shared_ptr<Unit>& unit, const EventMessage& message)
{
    UnitElement* element = FindUnit(unit->IdProp.Id);
    // A covered record must not speak for the element, which shows another one.
    if (element && element->Data() == unit)
        element->OnMessage(message);
}

void BigGameService::DestroyUnit(const std::shared_ptr<Unit>& unit)
{
    const std::string id = unit->IdProp.Id;
    UnitElement* element = FindUnit(id);
    if (GoesOnWithout(element, unit))
        return;
    if (!element)
        return LogTools::Error("[BigGameService] Id->{0} DestroyUnit not exist", id);
    // The marked element stays in unitElements under its id. If the unit is created again before
    // its end, CreateUnit finishes it through BeDestroy.
    if (element->willDestroy)
    {
        LogTools::Info("[BigGameService] Id->{0} will DestroyUnit", id);
        element->destroy = true;
        return;
    }
    element->Recovery();
    // Frees the id; otherwise the next CreateUnit would find the recovered element and cover or
    // refuse instead of making a new one.
    unitElements.erase(id);
    LogTools::Info("[BigGameService] Id->{0} DestroyUnit", id);
}

}
