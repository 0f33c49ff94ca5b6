#include "framework/ui/overlays/OverlayService.h"

#include "engine/base/Clock.h"
#include "engine/tree/CallGuarded.h"
#include "engine/view/scene/Camera.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/overlays/OverlayCover.h"

#include <algorithm>

namespace Qel {

void OverlayService::OnInit()
{
    overlayItemList.clear();
    overlayTextList.clear();
}

void OverlayService::SetCanvasAndCamera(SceneObject* newBody, Camera* newCamera)
{
    body = newBody;
    camera = newCamera;
}

void OverlayService::OnUpdate()
{
    // By index: an item's refresh may open or close others.
    for (size_t i = 0; i < overlayItemList.size(); i++)
        if (OverlayItem* item = overlayItemList[i].Get(); item && item->show)
            OnRefresh(item);
    KeepApart();
}

// What does not rise stays where it is. Of the others, the lowest on the screen are nearest to the viewer and
// stay too; what they would cover rises above them.
void OverlayService::KeepApart()
{
    constexpr float secondsToRise = 0.2f, mostRows = 3;
    constexpr auto upperEdge = [](const Extent& box) { return box.high.y; };
    std::vector<Extent> taken; // from the lowest up
    const auto take = [&](const Extent& box) {
        taken.insert(std::ranges::upper_bound(taken, box.high.y, {}, upperEdge), box);
    };
    std::vector<OverlayItem*> rising;
    for (const Ref<OverlayItem>& item : overlayItemList)
    {
        if (!item || !item->show)
            continue;
        if (item->rises)
            rising.push_back(item.Get());
        else if (const Extent box = item->PlateBox({item->point.x, item->point.y}); !OverlayCover::Hides(box))
            take(box);
    }
    // With a part of its lift, or two at the same height would keep changing places.
    std::ranges::stable_sort(rising, {},
                             [](const OverlayItem* item) { return item->point.y + item->lift / 8; });

    for (OverlayItem* item : rising)
    {
        const Extent box = item->PlateBox({item->point.x, item->point.y});
        const float height = box.high.y - box.low.y;
        const auto raised = [&](float lift) {
            return Extent{box.low + Vec2f{0, lift}, box.high + Vec2f{0, lift}};
        };
        float lift = 0;
        for (const Extent& other : taken)
            if (raised(lift).Touches(other))
                lift = other.high.y - box.low.y;
        // Farther up it would seem to belong to somebody else.
        lift = std::min(lift, mostRows * height);
        take(raised(lift));
        item->lift = MoveTowards(item->lift, lift, height * Clock::FrameTime() / secondsToRise);
    }
}

void OverlayService::OnRefresh(OverlayItem* item)
{
    if (camera)
        CallGuarded("Refresh", *item, [&](Component&) { item->Refresh(*camera); });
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
    return item;
}

void OverlayService::Open(OverlayItem& item, Element* element)
{
    item.element = element;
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
            OverlayText* text = idle->second.front().Get();
            idle->second.pop_front();
            if (text)
                return text;
        }
    OverlayText* text = ObjectService::single()->MakeBase<OverlayText>("Overlay/Text/" + std::string(type));
    if (text)
        text->type = type;
    return text;
}

void OverlayService::ApplyOverlayText(std::string_view type, OverlayItem* item,
                                      const std::function<void(OverlayText*)>& cb)
{
    OverlayText* text = item && item->show ? TakeText(type) : nullptr;
    if (!text)
        return;
    text->returned = false;
    text->item = item;
    item->list.emplace_back(text);
    SceneObject& object = text->Object();
    object.SetParent(&item->Object(), SceneObject::Keep::World);
    object.SetActive(true);
    object.SetLocalScale({1, 1, 1});
    object.SetLocalPosition({});
    cb(text);
}

void OverlayService::ReturnOverlayText(OverlayText* text)
{
    if (std::exchange(text->returned, true))
        return;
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
    if (const ClickHandler handler = click)
        handler(key, item);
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
