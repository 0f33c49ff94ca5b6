// How BigGameService shows items, areas and free elements.

#include "engine/base/Log.h"
#include "framework/client/logic/map/EventMessage.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/core/LogTools.h"
#include "game/battlefield/elements/AreaElement.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/objects/services/ElementService.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/Item.h"

namespace Qel {

namespace {

// Finding, filing and removing a free object all read its cell from here, so its "position" must
// be the same in each message, or its element is not found.
Vec2i FreeCell(const Json& obj)
{
    return Corvane::Logic::SerializeInt::String2Vector(obj["position"].ToText());
}

}

// A cell can hold many data elements, so type and id together pick one. Ids are compared by their
// IdText, not as values. An unknown cell and a missing element both give null.
BigGameService::DataElement* BigGameService::GetDataNode(Vec2i cell, std::string_view type, const Value& id)
{
    const GridInfo* info = Get(cell);
    if (!info)
        return nullptr;
    const std::string idText = MapData::BaseData::IdText(id);
    for (const Ref<DataElement>& element : info->dataElements)
        if (element && element->type == type && MapData::BaseData::IdText(element->id) == idText)
            return element.Get();
    return nullptr;
}

void BigGameService::CreateDataNode(Vec2i cell, std::string_view type, const Value& id, DataElement& element)
{
    GridInfo* info = Get(cell);
    if (!info)
        return;
    // These are the fields that GetDataNode compares; without them the element would be in the
    // list but never found.
    element.type = type;
    element.id = id;
    element.point = cell;
    // Null when the cell has no building at this moment.
    element.SetBuild(info->buildElement.Get());
    info->dataElements.emplace_back(&element);
    // Comes last, when the element has its key and is in the cell's list.
    CheckStatus(*info, element);
}

// Takes the element off its cell and no more; ending the element itself is Recovery, which the
// public Destroy methods call first.
void BigGameService::DestoryDataNode(Vec2i cell, std::string_view type, const Value& id)
{
    if (DataElement* element = GetDataNode(cell, type, id))
        DestoryDataNode(cell, *element);
}

void BigGameService::DestoryDataNode(Vec2i cell, DataElement& element)
{
    // Compares the reference, not type and id, so it works whatever key the element was filed
    // under.
    if (GridInfo* info = Get(cell))
        std::erase(info->dataElements, Ref<DataElement>(&element));
}

// Places the new element at its cell's position. Callers need only one null check, which covers an
// unknown cell as well as an element that could not be made.
template <class Kind>
Kind* BigGameService::MakeDataElement(std::string_view folder, std::string_view name, Vec2i cell)
{
    const GridInfo* info = Get(cell);
    return info ? ElementService::single()->MakeElement<Kind>(folder, name, info->position, {}) : nullptr;
}

BigGameService::ItemElement* BigGameService::GetItem(const Item& item)
{
    // The cast also gives null if the element filed under this key is of another class.
    return dynamic_cast<ItemElement*>(GetDataNode(item.GetPosition(), "Item", item.GetId()));
}

// Only files an element that exists already; the overload with the shared pointer makes one and
// then calls this.
void BigGameService::CreateItem(const Item& item, ItemElement& element)
{
    CreateDataNode(item.GetPosition(), "Item", item.GetId(), element);
}

void BigGameService::DestoryItem(const Item& item, ItemElement& element)
{
    DestoryDataNode(item.GetPosition(), element);
}

void BigGameService::CreateItem(const std::shared_ptr<Item>& item)
{
    // The key is cell, type and id, so the same id on another cell would not count as present.
    if (GetItem(*item))
        return LogTools::Error("[BigGameService] Id->{0} CreateItem is exist", item->Object());
    auto* element = MakeDataElement<ItemElement>("Item", item->MapProp.Key, item->GetPosition());
    if (!element)
        return;
    // The data goes in before the element is filed, so CheckStatus already meets a filled element.
    element->InitData(item);
    CreateItem(*item, *element);
    LogTools::Info("[BigGameService] Id->{0} CreateItem", item->Object());
}

void BigGameService::UpdateItem(const std::shared_ptr<Item>& item, const UpdateResult& result)
{
    // Searches the cell that the item names now. An item therefore has to keep its cell for as
    // long as it has an element.
    if (ItemElement* element = GetItem(*item))
        element->UpdateData(item, result);
    else
        LogTools::Error("[BigGameService] Id->{0} UpdateItem not exist", item->Object());
}

void BigGameService::MessageItem(const std::shared_ptr<Item>& item, const EventMessage& message)
{
    Log::NotAnError(CoreElement::EventName(message.Event));
    // A message for an item without an element is dropped, whereas MessageArea reports that as an
    // error.
    if (ItemElement* element = GetItem(*item))
        element->OnMessage(message);
}

void BigGameService::DestroyItem(const std::shared_ptr<Item>& item)
{
    ItemElement* element = GetItem(*item);
    if (!element)
        return LogTools::Error("[BigGameService] Id->{0} DestroyItem not exist", item->Object());
    // element stays in use after Recovery, for the removal from the cell. Without that removal a
    // later CreateItem with the same id would be refused as a duplicate.
    element->Recovery();
    DestoryItem(*item, *element);
    LogTools::Info("[BigGameService] Id->{0} DestroyItem", item->Object());
}

BigGameService::AreaElement* BigGameService::GetArea(const Area& area)
{
    return dynamic_cast<AreaElement*>(GetDataNode(area.GetPosition(), "Area", area.GetId()));
}

void BigGameService::CreateArea(const Area& area, AreaElement& element)
{
    CreateDataNode(area.GetPosition(), "Area", area.GetId(), element);
}

void BigGameService::DestoryArea(const Area& area, AreaElement& element)
{
    DestoryDataNode(area.GetPosition(), element);
}

void BigGameService::CreateArea(const std::shared_ptr<Area>& area)
{
    // Areas share the list of their cell with items and free elements; the type "Area" keeps an
    // item with the same id from being taken for one.
    if (GetArea(*area))
        return LogTools::Error("[BigGameService] Id->{0} CreateArea is exist", area->IdProp.Id);
    auto* element = MakeDataElement<AreaElement>("Area", area->MapProp.Key, area->GetPosition());
    if (!element)
        return;
    // Same order as for items: fill, then file.
    element->InitData(area);
    CreateArea(*area, *element);
    LogTools::Info("[BigGameService] Id->{0} CreateArea", area->IdProp.Id);
}

void BigGameService::UpdateArea(const std::shared_ptr<Area>& area, const UpdateResult& result)
{
    if (AreaElement* element = GetArea(*area))
        element->UpdateData(area, result);
    else
        LogTools::Error("[BigGameService] Id->{0} UpdateArea not exist", area->IdProp.Id);
}

void BigGameService::MessageArea(const std::shared_ptr<Area>& area, const EventMessage& message)
{
    if (AreaElement* element = GetArea(*area))
        element->OnMessage(message);
    else
        LogTools::Error("[BigGameService] Id->{0} MessageArea not exist", area->IdProp.Id);
}

void BigGameService::DestroyArea(const std::shared_ptr<Area>& area)
{
    // A region is left alone: it is neither recovered nor reported as missing.
    if (area->MapProp.Key == "region")
        return;
    AreaElement* element = GetArea(*area);
    if (!element)
        return LogTools::Error("[BigGameService] Id->{0} DestroyArea not exist", area->IdProp.Id);
    element->Recovery();
    DestoryArea(*area, *element);
    LogTools::Info("[BigGameService] Id->{0} DestroyArea", area->IdProp.Id);
}

BigGameService::FreeElement* BigGameService::GetFree(const Json& obj, std::string_view type)
{
    // The type comes from the caller and not from the object, so two kinds of free object may have
    // the same "Id" on one cell.
    return dynamic_cast<FreeElement*>(GetDataNode(FreeCell(obj), type, obj["Id"].ToText()));
}

void BigGameService::CreateFree(const Json& obj, FreeElement& element, std::string_view type)
{
    CreateDataNode(FreeCell(obj), type, obj["Id"].ToText(), element);
}

// The type is not needed, since the element is removed by reference.
void BigGameService::DestoryFree(const Json& obj, FreeElement& element, std::string_view /*type*/)
{
    DestoryDataNode(FreeCell(obj), element);
}

void BigGameService::CreateFree(const Json& obj, std::string_view type)
{
    if (FreeElement* present = GetFree(obj, type))
    {
        LogTools::Error("[BigGameService] Id->{0} CreateFree is exist", obj);
        // A repeated create is logged as an error but still counts: the element already there gets
        // another Add.
        return present->Add();
    }
    // The type serves twice, as the name of the element to make in "Data" and as part of the key
    // it is filed under.
    auto* element = MakeDataElement<FreeElement>("Data", type, FreeCell(obj));
    if (!element)
        return;
    element->InitData(obj);
    CreateFree(obj, *element, type);
    LogTools::Info("[BigGameService] Id->{0} CreateFree", obj);
    // Comes after filing, so the first Add, like the repeated ones above, reaches an element that
    // GetFree can find.
    element->Add();
}

void BigGameService::UpdateFree(const Json& obj, std::string_view type)
{
    if (FreeElement* element = GetFree(obj, type))
        element->UpdateData(obj);
    else
        LogTools::Error("[BigGameService] Id->{0} UpdateFree not exist", obj);
}

void BigGameService::DestoryFree(const Json& obj, std::string_view type)
{
    FreeElement* element = GetFree(obj, type);
    if (!element)
        return LogTools::Error("[BigGameService] Id->{0} DestroyFree not exist", obj);
    // One call ends the element however many times Add was called; no count is kept here.
    element->Clear();
    element->Recovery();
    DestoryFree(obj, *element, type);
    LogTools::Info("[BigGameService] Id->{0} DestroyFree", obj);
}

}
