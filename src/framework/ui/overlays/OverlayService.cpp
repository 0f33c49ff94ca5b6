/*
 * Opens items over scene elements, updates them and lends them texts from a pool sorted by type.
 * In each update the shown items are located first, and KeepApart runs after that on the new
 * points. A text goes from TakeText through ApplyOverlayText onto an item and comes back through
 * ReturnOverlayText. SetCanvasAndCamera has to come before items are opened, as they are attached
 * to body and located with camera.
 */
#include "framework/ui/overlays/OverlayService.h"

#include "engine/tree/CallGuarded.h"
#include "engine/view/scene/Camera.h"
#include "framework/shell/pool/ObjectService.h"

#include <algorithm>

namespace Qel {

void OverlayService::OnInit()
{
    overlayItemList.clear();
    overlayTextList.clear();
}

void OverlayService::SetCanvasAndCamera(SceneObject* newBody, Camera* newCamera, SceneObject* newPassingBody)
{
    body = newBody;
    passingBody = newPassingBody;
    camera = newCamera;
}

void OverlayService::OnUpdate()
{
    // By index: an item's refresh may open or close others.
    for (size_t i = 0; i < overlayItemList.size(); i++)
        if (OverlayItem* item = overlayItemList[i].Get(); item && item->show)
            Locate(*item);
    KeepApart();
}

void OverlayService::Locate(OverlayItem& item)
{
    // Without a camera the item keeps its last point.
    if (camera)
        CallGuarded("Refresh", item, [&](Component&) { item.Refresh(*camera); });
}

void OverlayService::OnRefresh(OverlayItem* item)
{
    Locate(*item);
    item->Place();
}

void OverlayService::Show(OverlayItem* item)
{
    item->Show();
    OnRefresh(item);
}

OverlayItem* OverlayService::MakeItem(std::string_view type)
{
    OverlayItem* item = ObjectService::single()->MakeBase<OverlayItem>("Overlay/Item/" + std::string(type));
    if (!item)
        return nullptr;
    item->Object().SetParent(body.Get(), SceneObject::Keep::World);
    item->Object().SetLocalScale({1, 1, 1});
    if (item->passing && passingBody)
        item->passing->SetParent(passingBody.Get());
    return item;
}

void OverlayService::Open(OverlayItem& item, Element* element)
{
    item.element = element;
    // The item may have been used over another element, and the shift found there means nothing
    // here.
    item.shift.reset();
    item.Show();
    overlayItemList.emplace_back(&item);
}

void OverlayService::CloseOverlayItem(OverlayItem* item)
{
    if (!item)
        return;
    item->Hide();
    const auto entry = std::ranges::find(overlayItemList, item, &Ref<OverlayItem>::Get);
    if (entry != overlayItemList.end())
        overlayItemList.erase(entry);
    // Empties the item's list before the loop, so the item can be opened again while its former
    // texts play on under body.
    for (const Ref<OverlayText>& text : std::exchange(item->list, {}))
        if (text)
        {
            text->item = nullptr;
            text->Object().SetParent(body.Get(), SceneObject::Keep::World);
        }
}

OverlayText* OverlayService::TakeText(std::string_view type)
{
    if (const auto idle = overlayTextList.find(type); idle != overlayTextList.end())
        while (!idle->second.empty())
        {
            // Returned texts join at the back, so the one idle longest is taken first. Empty
            // references are dropped on the way.
            OverlayText* text = idle->second.front().Get();
            idle->second.pop_front();
            if (text)
                return text;
        }
    OverlayText* text = ObjectService::single()->MakeBase<OverlayText>("Overlay/Text/" + std::string(type));
    // ReturnOverlayText needs the type to find the right queue.
    if (text)
        text->type = type;
    return text;
}

void OverlayService::ApplyOverlayText(std::string_view type, OverlayItem* item,
                                      const std::function<void(OverlayText*)>& cb)
{
    // The item is checked before TakeText, because a text taken for a hidden item would be lost to
    // the pool.
    OverlayText* text = item && item->show ? TakeText(type) : nullptr;
    if (!text)
        return;
    // Left at true from its last use, the flag would make ReturnOverlayText ignore this text, and
    // it would stay on the item.
    text->returned = false;
    text->item = item;
    item->list.emplace_back(text);
    SceneObject& object = text->Object();
    object.SetParent(&item->Object(), SceneObject::Keep::World);
    object.SetActive(true);
    object.SetLocalScale({1, 1, 1});
    object.SetLocalPosition({});
    // Runs last, so the callback finds the text active and in place, and may even return it at
    // once.
    cb(text);
}

void OverlayService::ReturnOverlayText(OverlayText* text)
{
    // The flag is set before OnReturn is called, so a second return, even from in there, cannot
    // put the text into the pool twice.
    if (std::exchange(text->returned, true))
        return;
    // The item is null if it was closed while the text was still playing.
    if (text->item)
        std::erase(text->item->list, Ref<OverlayText>(text));
    text->item = nullptr;
    text->Object().SetParent(body.Get(), SceneObject::Keep::World);
    text->Object().SetActive(false);
    text->OnReturn();
    overlayTextList[text->type].emplace_back(text);
}

void OverlayService::OnClick(const std::string& key, OverlayItem* item)
{
    // Calls a copy, since the handler may itself call SetClick and so replace the function that is
    // running.
    if (const ClickHandler handler = click)
        handler(key, item);
    // A second click on the selected item does not cancel it.
    if (selected && selected.Get() != item)
        selected->Cancel();
    OnSelect(item);
    selected = item;
}

void OverlayService::OnSelect(OverlayItem* item)
{
    item->Object().SetParent(body.Get(), SceneObject::Keep::World);
}

void OverlayService::CancelSelect()
{
    if (selected)
        selected->Cancel();
}

}
