#include "framework/ui/overlays/OverlayService.h"

#include "engine/base/Clock.h"
#include "engine/tree/CallGuarded.h"
#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/overlays/OverlayCover.h"

#include <algorithm>
#include <cfloat>

namespace Qel {

namespace {

Extent Moved(const Extent& box, Vec2f shift)
{
    return {box.low + shift, box.high + shift};
}

// The smallest move after which the box touches none of the others, nor the bar, nor leaves the screen. The
// last one counts as smaller than it is, or boxes would keep changing places. None if all are so far that it
// would seem to belong to somebody else.
Vec2f FreeShift(const Extent& box, const std::vector<Extent>& others, Vec2f last)
{
    constexpr float mostColumns = 2, mostRows = 4, apart = 1, loyalty = 0.5f;
    const Vec2f size = box.high - box.low, farthest = {mostColumns * size.x, mostRows * size.y};
    const Extent reach = {box.low - farthest, box.high + farthest};
    // What stands outside is not drawn in.
    Extent screen = {SystemInput::Get().screenMin, SystemInput::Get().screenMax};
    screen.Include(box);
    std::vector<Extent> near;
    std::ranges::copy_if(others, std::back_inserter(near),
                         [&](const Extent& one) { return one.Touches(reach); });
    std::vector<float> columns = {0}, rows = {0};
    for (const Extent& other : near)
    {
        columns.insert(columns.end(), {other.low.x - box.high.x - apart, other.high.x - box.low.x + apart});
        rows.insert(rows.end(), {other.low.y - box.high.y - apart, other.high.y - box.low.y + apart});
    }
    Vec2f best;
    float least = FLT_MAX;
    for (const float x : columns)
        for (const float y : rows)
        {
            const Vec2f shift = {x, y};
            const Extent moved = Moved(box, shift);
            const float cost = Length(shift) + loyalty * Distance(shift, last);
            if (cost >= least || !reach.Holds(moved) || !screen.Holds(moved) ||
                moved.high.y - apart > OverlayCover::Ceiling(moved.low.x, moved.high.x) ||
                std::ranges::any_of(near, [&](const Extent& other) { return other.Touches(moved); }))
                continue;
            least = cost;
            best = shift;
        }
    return best;
}

}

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
            OnRefresh(item);
    KeepApart();
}

// What does not yield stays where it is. The others make room for those that came before them: if it depended
// on their places, which it changes, they would never rest.
void OverlayService::KeepApart()
{
    std::vector<Extent> taken;
    const auto place = [&](OverlayItem& item) {
        constexpr float secondsToMove = 0.12f;
        const Extent box = item.PlateBox({item.point.x, item.point.y});
        const Vec2f shift = item.yields ? FreeShift(box, taken, item.shift.value_or(item.lead)) : Vec2f();
        taken.push_back(Moved(box, shift));
        const Vec2f last = item.shift.value_or(shift);
        const float way = std::max(Distance(last, shift), box.high.y - box.low.y);
        item.shift = MoveTowards(last, shift, way * Clock::FrameTime() / secondsToMove);
        item.MoveToPoint();
    };
    for (const bool yields : {false, true})
        for (const Ref<OverlayItem>& item : overlayItemList)
            if (item && item->show && !item->isHidden && item->yields == yields)
                place(*item);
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
    if (item->passing && passingBody)
        item->passing->SetParent(passingBody.Get());
    return item;
}

void OverlayService::Open(OverlayItem& item, Element* element)
{
    item.element = element;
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
