/*
 * Binds an array to items that are made on demand and kept. SetData takes the chosen index before
 * the base binds; BindList then gets an item for each element from ItemAt, shows or hides it, and
 * has ItemHandle give it its index, data and choice. It ends with Refresh, which sizes the list
 * from total. Both list and ids are indexed by place in the array, so a filtered element still
 * keeps its slot. Init has to come first, as it fills in content and rectTransform.
 */
#include "framework/ui/lists/ListHelper.h"

#include "engine/base/Log.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "engine/view/ui/layout/GridLayout.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/ui/lists/ListItemHelper.h"
#include "framework/ui/sizes/AdaptiveSize.h"

namespace Qel {

const FieldTable& ListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ListHelper>("ListHelper")
            .Base<NodeHelper>()
            .Add("item", &ListHelper::item, "Copied for each element; it has a node")
            .Add("content", &ListHelper::content, "Where the items go; else the own object")
            .Add("empty", &ListHelper::empty, "There while no item is shown")
            .Add("detail", &ListHelper::detail, "There while an item is shown")
            .Add("selectIndexKey", &ListHelper::selectIndexKey, "Path of the chosen place")
            .Add("filterKey", &ListHelper::filterKey, "Path in each element of whether it is shown")
            .Add("idKey", &ListHelper::idKey,
                 "Path of an element's id: an item that gets another one takes no press for a moment")
            .Add("refresh", &ListHelper::refresh, "Report pulls beyond the ends as PullUp and PullDown")
            .Add("vertical", &ListHelper::vertical, "The list grows downwards")
            .Add("horizontal", &ListHelper::horizontal, "The list grows sideways")
            .Add("isCenter", &ListHelper::isCenter, "The view port shrinks with the list")
            .Add("isFixed", &ListHelper::isFixed, "Grid: as many columns as number says")
            .Add("isFill", &ListHelper::isFill, "Grid: the columns fill the width")
            .Add("isFull", &ListHelper::isFull, "Line: items shrink so that all fit into number places")
            .Add("isGrid", &ListHelper::isGrid, "The content has a GridLayout")
            .Add("isAuto", &ListHelper::isAuto, "The content has a VerticalLayout or HorizontalLayout")
            .Add("isSelect", &ListHelper::isSelect, "The items show which of them is chosen")
            .Add("isHide", &ListHelper::isHide, "Hide the content while no item is shown")
            .Add("isChange", &ListHelper::isChange, "Items differ in size, which their RectExtend tells")
            .Add("number", &ListHelper::number, "Columns of a grid, or places of a full line")
            .Add("selectSize", &ListHelper::selectSize, "What the list grows by while one is chosen")
            .Add("adaptiveSize", &ListHelper::adaptiveSize, "Sized anew after each layout")
            .Add("rectTransform", &ListHelper::rectTransform, "The box that is sized; else the content's")
            .Add("parentRectTransform", &ListHelper::parentRectTransform, "The view port");
    return table;
}

void ListHelper::Init()
{
    NodeHelper::Init();
    if (!content)
        content = &Object();
    if (!rectTransform)
        rectTransform = content->FindOrAdd<::Rect>();
    // Taken before GridCompute can change the cells for isFill, so that the number of columns is
    // always worked out from the authored width.
    if (isGrid && viewPort.x == 0)
        cellSize = Required(Ref<::GridLayout>(content->Find<::GridLayout>()), "GridLayout").CellSize();
    if (!parentRectTransform)
        return;
    // Read only while still 0, because isCenter later shrinks this same box. The recorded size is
    // the cap for that, and a second reading would lower it.
    if (viewPort.y == 0)
        viewPort.y = parentRectTransform->Height();
    if (viewPort.x == 0)
        viewPort.x = parentRectTransform->Width();
}

void ListHelper::OnStart()
{
    if (!refresh)
        return;
    // The ScrollView may sit on the own object or on its parent; without one no pull is reported.
    scroll = Object().Find<::ScrollView>();
    if (!scroll && Object().Parent())
        scroll = Object().Parent()->Find<::ScrollView>();
    if (scroll)
        pulled = scroll->dragEnded.Add(UntilDestroyed([this] { ReportPull(); }));
}

void ListHelper::ReportPull()
{
    const Vec2f position = scroll->NormalisedPosition();
    // Within the list the place runs from 0 to 1: -0.1 is reported as PullUp, 1.1 as PullDown, and
    // 0 or 1 as nothing. With both directions set, horizontal decides.
    const float place = horizontal ? position.x : vertical ? position.y : 0;
    if (place < 0)
        Emit(UIEvent::PullUp);
    else if (place > 1)
        Emit(UIEvent::PullDown);
}

void ListHelper::SetData(const Json& object)
{
    // Set before the base call, since ItemHandle and Compute read it while the data is bound.
    // Without a path it stays -1, which matches no item.
    if (!selectIndexKey.IsEmpty())
        selectIndex = selectIndexKey.Get(DataFor(object)).ToInt();
    if (debug)
        ::Log::NotAnError("{0} {1}", selectIndexKey.ToString(), selectIndex);
    NodeHelper::SetData(object);
}

::SceneObject& ListHelper::ItemAt(size_t place)
{
    if (place < list.size() && list[place])
        return *list[place];
    // Only grows, so the items of later places survive when an empty slot is filled.
    list.resize(std::max(list.size(), place + 1));
    ::SceneObject* made = ModelTools::Create(Required(item, "item"), content.Get());
    list[place] = made;
    return *made;
}

void ListHelper::BindList(const Json& array)
{
    total = 0;
    for (size_t i = 0; i < array.Count(); i++)
    {
        const Json given = array.At(i);
        // A none element becomes an empty object and an object stays itself; anything else, such
        // as the number 5, becomes a default Json.
        const Json element = given.IsNone() ? Json::Object() : given.IsObject() ? given : Json();
        ::SceneObject& object = ItemAt(i);
        // A hidden element is still bound below and keeps its index; it just does not count in
        // total.
        const bool isShown = filterKey.IsEmpty() || filterKey.Get(element).ToBool();
        object.SetActive(isShown);
        total += isShown;
        if (!idKey.IsEmpty())
            HoldOffAnother(i, object, idKey.Get(element).ToText());
        ItemHandle(int32_t(i), object, element);
    }
    // Items beyond the array are switched off, not destroyed, so that ItemAt can use them again
    // when the array grows.
    for (size_t i = array.Count(); i < list.size(); i++)
        if (list[i])
            list[i]->SetActive(false);
    if (empty)
        empty->SetActive(total == 0);
    if (detail)
        detail->SetActive(total > 0);
    content->SetActive(!isHide || total > 0);
    // Comes last because the layout needs the final total and the items made above.
    Refresh();
}

// The rows may move just as the player presses a button in one.
void ListHelper::HoldOffAnother(size_t place, ::SceneObject& object, const std::string& id)
{
    // A new place starts with an empty id, so the first id that is not empty counts as another one
    // too.
    ids.resize(std::max(ids.size(), place + 1));
    if (std::exchange(ids[place], id) != id)
        Pointer::HoldOff(object);
}

void ListHelper::ItemHandle(int32_t place, ::SceneObject& object, const Json& element)
{
    // With isSelect a ListItemHelper is preferred, but an item with any other node still works and
    // merely shows no choice.
    ListItemHelper* selectable = isSelect ? object.Find<ListItemHelper>() : nullptr;
    NodeHelper* node = selectable ? selectable : object.Find<NodeHelper>();
    if (!node)
        throw DataError(::Format("the item \"{0}\" has no node", object.Name()));
    BindEvent(node);
    node->SetIndex(place);
    // With allData each item gets the data of the whole list and has to find its part by the index
    // set just before.
    node->SetData(allData ? data : element);
    // Called after SetData, which may set the choice from the item's own selectKey; the list's
    // index has the last word.
    if (selectable)
        selectable->SetSelect(place >= 0 && place == selectIndex);
}

}
