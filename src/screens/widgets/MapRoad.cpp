/*
 * Lays list items out as a zigzag road and scrolls to the first map that is not finished. Binding
 * stores the number of maps, lets the base list bind them, and scrolls if the number has changed.
 * ItemHandle shifts and mirrors the parts of an item before the base class handles it.
 */
#include "screens/widgets/MapRoad.h"

#include "engine/view/ui/layout/Rect.h"

#include <algorithm>
#include <cmath>

namespace {

SceneObject* PartOfStop(const SceneObject& item, std::string_view name)
{
    for (size_t i = 0; i < item.ChildCount(); i++)
        if (item.Child(i)->Name() == name)
            return item.Child(i);
    return nullptr;
}

}

const FieldTable& MapRoad::Fields()
{
    static const FieldTable table = FieldTable::Of<MapRoad>("MapRoad").Base<ListHelper>().Add(
        "swing", &MapRoad::swing, "How far the stops lie above and below the middle");
    return table;
}

void MapRoad::BindList(const Json& array)
{
    // The new count is stored before the base class binds, since ItemHandle compares places with
    // it. An array of the same length, such as one where a map has become finished, keeps the
    // scroll position.
    const bool isNew = std::exchange(count, array.Count()) != array.Count();
    ListHelper::BindList(array);
    if (isNew)
        ScrollToNextMap(array);
}

void MapRoad::ItemHandle(int32_t place, ::SceneObject& object, const Json& element)
{
    const float side = place % 2 == 0 ? 1 : -1;
    if (::SceneObject* stop = PartOfStop(object, "Stop"))
        stop->FindOrAdd<Rect>()->SetPosition({0, side * swing});
    if (::SceneObject* way = PartOfStop(object, "Way"))
    {
        way->SetLocalScale({1, side, 1});
        // The last stop has no way onward: with 3 maps, place 2 fails 2 + 1 < 3.
        way->SetActive(size_t(place) + 1 < count);
    }
    ListHelper::ItemHandle(place, object, element);
}

void MapRoad::ScrollToNextMap(const Json& maps)
{
    size_t won = 0;
    while (maps[won]["finish"].ToBool())
        won++;
    Rect& road = *content->FindOrAdd<Rect>();
    const float view = content->Parent()->FindOrAdd<Rect>()->Width();
    const float step = item->FindOrAdd<Rect>()->Width();
    // Leaves as many whole items in front as fit in half the view. With a view of 1000, items of
    // 200 and 7 maps won, that is 2, so the road moves by (7 - 2) * 200 = 1000 and map 7 lies from
    // 400 to 600.
    const float passed = (float(won) - std::floor(view / 2 / step)) * step;
    // The inner max keeps the upper bound from falling below 0 when the road is shorter than the
    // view; std::clamp needs ordered bounds.
    road.SetPosition({-std::clamp(passed, 0.0f, std::max(road.Width() - view, 0.0f)), 0});
}
