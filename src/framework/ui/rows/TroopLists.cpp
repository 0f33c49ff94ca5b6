/*
 * Fills a row with troops, then free slots, then locked ones, from three sets of reusable objects.
 * FillSlots does this for both lists and passes each object to the list's own handler. The plain
 * list lays the result out once at most. The draggable one rebuilds its base's list from the
 * visible objects at each bind, and applies every move of a drag to the troop objects too. It has
 * the row laid out when ids, positions or visible objects have changed.
 */
#include "framework/ui/rows/TroopLists.h"

namespace Qel {

const FieldTable& TroopSlots::Fields()
{
    static const FieldTable table = FieldTable::Of<TroopSlots>("TroopSlots")
                                        .Add("add", &TroopSlots::add, "Copied for each free slot")
                                        .Add("error", &TroopSlots::error, "Copied for each locked slot")
                                        .Add("numKey", &TroopSlots::numKey,
                                             "Path of the number of usable slots; 0 for one for each troop");
    return table;
}

// With a total of 6, 4 usable slots and 2 troops, it shows 2 troops, 2 free and 2 locked slots. A
// number of 0 makes the usable slots equal to the troops, so there are no free ones.
void TroopSlots::FillSlots(const Json& array, const Json& data, int32_t total, const SceneObject& troop,
                           SceneObject& parent, const ItemHandler& handle)
{
    size_t sibling = 0;
    const auto fill = [&](ItemObjects& slots, const SceneObject* source, int64_t wanted) {
        // A negative number, as with more troops than usable slots, counts as none, and so does a
        // template that is not set.
        const size_t count = source ? size_t(std::max<int64_t>(wanted, 0)) : 0;
        for (size_t i = 0; i < count; i++)
        {
            SceneObject& object = slots.Show(i, *source, parent);
            // The counter runs on across the three sets, which puts their objects in one order
            // under the parent.
            object.SetSiblingIndex(sibling++);
            // The troop template is recognised by its address. Free and locked slots get index -1
            // and an empty object.
            if (source == &troop)
                handle(int32_t(i), object, ObjectOrEmpty(array[i]));
            else
                handle(-1, object, Json::Object());
        }
        // Objects left over from a longer bind are hidden and stay ready for reuse.
        slots.HideFrom(count);
    };
    const int64_t troops = int64_t(array.Count());
    const int64_t given = numKey.Get(data).ToInt();
    const int64_t usable = given > 0 ? given : troops;
    fill(itemList, &troop, troops);
    fill(addList, add.Get(), usable - troops);
    fill(errorList, error.Get(), total - usable);
}

const FieldTable& TroopListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TroopListHelper>("TroopListHelper")
            .Base<ListHelper>()
            .Base<TroopSlots>()
            .Add("total", &TroopListHelper::total, "Number of slots in all")
            .Add("first", &TroopListHelper::first, "Lay the slots out at the first bind");
    return table;
}

void TroopListHelper::BindList(const Json& array)
{
    FillSlots(array, data, total, Required(item, "item"), *content,
              std::bind_front(&TroopListHelper::ItemHandle, this));
    // The flag is cleared as it is read, so later binds change the contents but not the layout.
    if (std::exchange(first, false))
        isGrid ? GridCompute() : Compute();
}

const FieldTable& TroopDragListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TroopDragListHelper>("TroopDragListHelper")
            .Base<DragListHelper>()
            .Base<TroopSlots>()
            .Add("content", &TroopDragListHelper::content, "Where the slots go; else the own object")
            .Add("idKey", &TroopDragListHelper::idKey, "Path in each element of its id")
            .Add("indexKey", &TroopDragListHelper::indexKey, "Path in each element of its position");
    return table;
}

// Catches a new order where the count is the same. Ids a and b at positions 0 and 1 give
// "a-0;b-1;", and a swap gives another text.
void TroopDragListHelper::CheckChange(const Json& array)
{
    std::string now;
    for (size_t i = 0; i < array.Count(); i++)
        now += idKey.Get(array[i]).ToText() + "-" + indexKey.Get(array[i]).ToText() + ";";
    isChange |= now != signature;
    signature = std::move(now);
}

void TroopDragListHelper::FillRow(const Json& array)
{
    if (!needed.Get(*this, item, "item"))
        return;
    CheckChange(array);
    // Here num is the number of slots in all, the locked ones included.
    FillSlots(array, data, num, *item, content ? *content : Object(),
              std::bind_front(&TroopDragListHelper::ItemHandle, this));
    // Built anew in the order troops, free, locked, which is also their order under the parent.
    // Hidden objects are passed over.
    list.clear();
    for (ItemObjects* slots : {&itemList, &addList, &errorList})
    {
        // Reads and clears each set's flag, so a change counts for one layout.
        isChange |= std::exchange(slots->hasChanged, false);
        for (const Ref<SceneObject>& object : slots->objects)
            if (object && object->IsActive())
                list.emplace_back(object->Find<DragItemHelper>())->OnInit(this);
    }
    itemNum = array.Count();
    // Takes at least two troops, since a single one has no other to change places with.
    allowDrag = itemNum > 1;
}

// The troop objects follow the row, so that the next bind finds each where the player put it.
void TroopDragListHelper::Insert(DragItemHelper& moved, size_t place)
{
    auto& troops = itemList.objects;
    // The troops come first in the row, so the same place fits both vectors. They must change
    // together, or a later bind would give data to the wrong object.
    troops.emplace(troops.begin() + ptrdiff_t(std::min(place, troops.size())), &moved.Object());
    DragListHelper::Insert(moved, place);
}

void TroopDragListHelper::Remove(DragItemHelper& moved)
{
    std::erase(itemList.objects, Ref<SceneObject>(&moved.Object()));
    DragListHelper::Remove(moved);
}

}
