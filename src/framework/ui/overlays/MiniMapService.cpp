/*
 * Places markers on the mini-map's picture from the distance between each marked object and the
 * centre of the view. ApplyMiniMapItem makes or reuses a marker, and OnUpdate then moves those
 * with show set, treating the one of the followed target apart. Without a map no marker is made,
 * so SetMap has to come first.
 */
#include "framework/ui/overlays/MiniMapService.h"

#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/shell/pool/ObjectService.h"

namespace Qel {

namespace {

// Markers beyond the picture stick to its border, and all are pulled in so that they are seen whole.
float MarkerOffset(float distance, float halfSize, float scale)
{
    constexpr float pull = 10;
    // A picture without a size gives 0 here, as both halfSize and scale are divisors below.
    if (halfSize <= 0 || scale == 0)
        return 0;
    // With halfSize 100 and scale 20, a distance of 10 gives 50, pulled in to 45; a distance of 40
    // gives 200, held at 100 and pulled in to 90.
    const float offset = std::clamp(distance * halfSize / scale, -halfSize, halfSize);
    return offset - pull * offset / halfSize;
}

}

void MiniMapService::SetMap(MiniMap* map, int32_t x, int32_t y)
{
    Map = map;
    Map->Init(x, y);
}

void MiniMapService::SetTarget(EngineObject* obj)
{
    target = obj;
    if (Map)
        Map->SetTarget(obj);
}

void MiniMapService::OnUpdate()
{
    for (const Ref<MiniMapItem>& item : itemList)
    {
        if (!item || !item->show)
            continue;
        if (item->element == target)
            UpdateTarget(item.Get());
        else
            UpdateItem(item.Get());
    }
}

void MiniMapService::UpdateItem(MiniMapItem* item) const
{
    if (!Map || !item->element || !item->image)
        return;
    const Vec3f distance = item->element->GetPosition() - Map->position;
    item->image->Object().FindOrAdd<Rect>()->SetPosition(
        {MarkerOffset(distance.x, Map->halfSize.x, Map->scale),
         MarkerOffset(distance.z, Map->halfSize.y, Map->scale)});
}

void MiniMapService::UpdateTarget(MiniMapItem* item) const
{
    if (!Map || !item->element || !item->image)
        return;
    SceneObject& marker = item->image->Object();
    // The small view follows the target, so its marker rests in the middle; in the full view the
    // target can be anywhere.
    if (Map->full)
        UpdateItem(item);
    else
        marker.FindOrAdd<Rect>()->SetPosition({});
    // The element's turn about its vertical axis becomes the marker's turn in the plane of the
    // picture.
    marker.SetRotation(FromEuler({0, 180, ToEuler(item->element->GetRotation()).y}));
}

MiniMapItem* MiniMapService::ApplyMiniMapItem(MiniMapItem* item, EngineObject* element)
{
    if (!item)
    {
        item = Map ? ObjectService::single()->MakeBase<MiniMapItem>("MiniMap/MiniMapItem") : nullptr;
        if (!item)
            return nullptr;
        itemList.emplace_back(item);
        item->Object().SetParent(Map->ItemBody.Get(), SceneObject::Keep::World);
        item->Object().SetLocalScale({1, 1, 1});
    }
    // Also reached by a marker that is used again, which may get another element but no second
    // entry in the list.
    item->element = element;
    item->show = true;
    item->Object().SetActive(true);
    UpdateItem(item);
    return item;
}

void MiniMapService::HideMiniMapItem(MiniMapItem* item)
{
    if (!item)
        return;
    // The marker stays in itemList and OnUpdate skips it, until ApplyMiniMapItem shows it again.
    item->show = false;
    item->Object().SetActive(false);
}

}
