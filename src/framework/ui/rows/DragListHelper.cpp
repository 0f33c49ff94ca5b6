/*
 * Keeps a row of item objects in step with a bound array and computes their slots. The list holds
 * the real items first, itemNum of them, and then fillers up to the fixed number of slots.
 * BindList has FillRow create, reuse or destroy objects, and a change in the row leads to Refresh,
 * which gives out slots and indices. The items move themselves to their slots. An array that comes
 * during a drag is put aside until the drop.
 */
#include "framework/ui/rows/DragListHelper.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/drags/DragExitHelper.h"

namespace Qel {

const FieldTable& DragListHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DragListHelper>("DragListHelper")
            .Base<NodeHelper>()
            .Add("vertical", &DragListHelper::vertical, "The row runs upwards")
            .Add("horizontal", &DragListHelper::horizontal, "The row runs to the right")
            .Add("allowOut", &DragListHelper::allowOut, "A dragged item follows the pointer freely")
            .Add("item", &DragListHelper::item, "Copied for each element; it has a DragItemHelper")
            .Add("empty", &DragListHelper::empty, "Copied for each free slot; it has a DragItemHelper")
            .Add("easeType", &DragListHelper::easeType, "The curve of an item's move")
            .Add("time", &DragListHelper::time, "Seconds of an item's move")
            .Add("space", &DragListHelper::space, "Gap between items")
            .Add("num", &DragListHelper::num, "Number of slots; 0 for one for each element")
            .Add("isAuto", &DragListHelper::isAuto, "The box takes the length of the row")
            .Add("isFull", &DragListHelper::isFull, "The slots share the length that a DragListSize gives")
            .Add("rectTransform", &DragListHelper::rectTransform, "The box; else the own one")
            .Add("exit", &DragListHelper::exit, "An item that is dropped there reports Del");
    return table;
}

Rect& DragListHelper::Box()
{
    return rectTransform ? *rectTransform : *Object().FindOrAdd<Rect>();
}

void DragListHelper::BindList(const Json& array)
{
    // In mid-drag the items are not in the order of the array.
    if (currentItem)
    {
        // A later array replaces one that already waits, so just the newest is bound after the
        // drop.
        waiting = array;
        return;
    }
    // If the object is inactive, isChange stays set and the row is laid out by the first bind that
    // finds it active.
    FillRow(array);
    if (isChange && Object().IsActive())
        Refresh();
}

void DragListHelper::FillRow(const Json& array)
{
    const size_t slots = size_t(std::max(num, 0));
    // With five slots, seven elements give five items, and three elements give three items and two
    // fillers.
    const size_t count = slots > 0 ? std::min(array.Count(), slots) : array.Count();
    // Must be compared before itemNum changes below.
    isChange |= list.empty() || count != itemNum;
    // The fillers stand behind the items, so they go too and are made anew below. Four items and a
    // filler that shrink to two items end with three new fillers.
    if (count < itemNum)
        DestroyFrom(itemNum = count);
    // New items go in front of the fillers. The count rises after the insertion, so a template
    // that is not usable leaves it equal to the number of real items.
    for (; itemNum < count; itemNum++)
    {
        DragItemHelper* made = MakeItem(item, "item");
        if (!made)
            break;
        made->Object().SetSiblingIndex(itemNum);
        list.emplace(list.begin() + ptrdiff_t(itemNum), made);
    }
    // Items that were kept get their data again as well, since an element may differ though the
    // count is the same.
    for (size_t i = 0; i < itemNum; i++)
        ItemHandle(int32_t(i), list[i]->Object(), ObjectOrEmpty(array[i]));

    // New items push fillers past the last slot: three items and two fillers become six with a
    // fourth item, and the last filler goes. Without the test, a row with no fixed slots would
    // lose everything here.
    if (slots > 0)
        DestroyFrom(slots);
    while (list.size() < slots)
    {
        DragItemHelper* filler = MakeItem(empty, "empty");
        if (!filler)
            break;
        // The index of -1 holds until the next layout, which numbers fillers along with the items.
        ItemHandle(-1, filler->Object(), Json::Object());
        list.emplace_back(filler);
    }
    allowDrag = itemNum > 0;
}

// Returns null, with nothing copied, if the template is not set or has no DragItemHelper. The new
// item knows its list before it gets data.
DragItemHelper* DragListHelper::MakeItem(const Ref<SceneObject>& source, std::string_view setting)
{
    if (!needed.Get(*this, Ref<DragItemHelper>(source ? source->Find<DragItemHelper>() : nullptr), setting))
        return nullptr;
    DragItemHelper* made = Instantiate(*source, &Object())->Find<DragItemHelper>();
    made->OnInit(this);
    return made;
}

void DragListHelper::DestroyFrom(size_t place)
{
    for (; list.size() > place; list.pop_back())
        list.back()->Object().DestroyNow();
}

// The event binding and the index are in place before the data is set.
void DragListHelper::ItemHandle(int32_t place, SceneObject& object, const Json& element)
{
    DragItemHelper& node = Required(Ref<DragItemHelper>(object.Find<DragItemHelper>()), "DragItemHelper");
    BindEvent(&node);
    node.SetIndex(place);
    node.SetData(element);
}

void DragListHelper::RefreshWidthHeight(float width, float height)
{
    fullSize = {width, height};
    Refresh();
}

void DragListHelper::Refresh()
{
    if (vertical)
        LayOut(&Vec2f::y);
    if (horizontal)
        LayOut(&Vec2f::x);
    isChange = false;
}

// Works along one axis: first the total length, then a slot for the middle of each item. Sizes
// across the row are left alone.
void DragListHelper::LayOut(Axis axis)
{
    const auto setLength = [axis](Rect& box, float length) {
        Vec2f size = box.Size();
        size.*axis = length;
        box.SetSize(size);
    };
    const float gap = float(space);
    const float shared = fullSize.*axis > 0 ? fullSize.*axis : Box().Size().*axis;
    // Starting at minus one gap makes up for the gap added after the last item. Three items of 100
    // with a gap of 10 give -10 + 330 = 320.
    float length = list.empty() ? 0 : -gap;
    for (const Ref<DragItemHelper>& one : list)
    {
        // Five slots in 500 with a gap of 10 get (500 - 40) / 5 = 92 each. The division is by the
        // number of slots, so it does not depend on how many are filled.
        if (isFull && num > 0)
            setLength(one->Box(), (shared - gap * float(num - 1)) / float(num));
        length += one->Box().Size().*axis + gap;
    }
    // The row is centred on 0. The length of 320 starts at -160 and puts the middles at -110, 0
    // and 110.
    float edge = -length / 2;
    for (size_t i = 0; i < list.size(); i++)
    {
        const float own = list[i]->Box().Size().*axis;
        Vec2f slot;
        slot.*axis = edge + own / 2;
        // A dragged item ignores the slot but still takes the index below.
        list[i]->OnChange(slot);
        list[i]->SetIndex(int32_t(i));
        edge += own + gap;
    }
    if (isAuto)
        setLength(Box(), length);
}

}
