/*
 * Handles the list's side of a drag, from pick-up to drop. StartDrag claims the item and remembers
 * its place, DraggedPosition limits where it may go, and Check reorders the row while it moves.
 * EndDrag settles the order, reports the result and binds an array that arrived in the meantime.
 * The item is moved about within the list itself, so a new layout makes the others give way.
 */
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/drags/DragExitHelper.h"
#include "framework/ui/rows/DragListHelper.h"

#include <cmath>

namespace Qel {

// One drag at a time. Fillers lie at itemNum or beyond, or still have index -1, so both ends of
// the test keep them from being picked up.
bool DragListHelper::StartDrag(int32_t place)
{
    if (!allowDrag || currentItem || place < 0 || size_t(place) >= itemNum)
        return false;
    currentItem = list[size_t(place)];
    tmpIndex = place;
    isOut = false;
    return true;
}

// Without allowOut the item follows the pointer along the row and keeps its position across it.
Vec3f DragListHelper::DraggedPosition(Vec3f position, Vec2f pointer)
{
    const Vec3f centre = Object().Position();
    if (allowOut && (vertical || horizontal))
        return {pointer.x, pointer.y, position.z};
    if (vertical)
        position.y = centre.y + HoldInRow(&Vec2f::y, pointer.y - centre.y);
    if (horizontal)
        position.x = centre.x + HoldInRow(&Vec2f::x, pointer.x - centre.x);
    return position;
}

// In pixels from the list's centre. With fixed slots it spans only the real items.
float DragListHelper::HoldInRow(Axis axis, float offset)
{
    const float scale = SystemInput::Get().scale;
    const float first = list.front()->Box().Size().*axis;
    const float low = -(Box().Size().*axis - first) * scale / 2;
    // With a scale of 1, a box of 500, items of 100 and no space, low is -200. Three items in five
    // slots give a high of -200 + 2 * 100 = 0; without fixed slots it is 200.
    const float high = num > 0 ? low + scale * float(itemNum - 1) * (first + float(space)) : -low;
    return offset > high ? high : std::max(offset, low);
}

void DragListHelper::Check(Vec2f point)
{
    if (!currentItem)
        return;
    // Acts on the crossing of the border, not on each event outside it. Leaving closes the gap in
    // the row, and coming back opens it at the place of the pick-up.
    if (Out(point) != isOut)
    {
        isOut = !isOut;
        if (isOut)
            Remove(*currentItem);
        else
            Insert(*currentItem, size_t(tmpIndex));
        return Refresh();
    }
    // While the item is out, the list is one shorter than itemNum, so the loop must not run.
    for (size_t i = 0; i < itemNum && !isOut; i++)
        if (list[i] != currentItem && In(*list[i], point))
        {
            Remove(*currentItem);
            // The index is from before the removal. If A is dragged over C in A B C D, the removal
            // leaves B C D and the insertion at 2 gives B C A D.
            Insert(*currentItem, i);
            return Refresh();
        }
}

void DragListHelper::EndDrag()
{
    if (!currentItem)
        return;
    // Cleared first, because BindList puts an array aside for as long as there is a current item.
    DragItemHelper& dropped = *std::exchange(currentItem, nullptr);
    // Tested before Refresh, which may move the item to its slot at once.
    const bool isExit = Exit(MathTools::ToUIVector2(dropped.Object().LocalPosition()));
    if (isOut || isExit)
    {
        // An item that is out is no longer in the list, so the removal finds nothing and the
        // insertion restores it to its old place.
        Remove(dropped);
        Insert(dropped, size_t(tmpIndex));
    }
    // Gives the items their new indices, on which the report below depends. An item taken from 0
    // and dropped at 2 has index 2 here, and OnChange(0) then reports 0.
    Refresh();
    SetActive(exit, false);
    if (isExit)
        dropped.OnClear();
    else
        dropped.OnChange(tmpIndex);

    // The page has just heard of the move, so its state may be newer than the array that waited.
    if (const std::optional<Json> array = std::exchange(waiting, {}))
        BindList(dataKey.IsEmpty() ? *array : dataKey.Get(data));
}

void DragListHelper::Insert(DragItemHelper& moved, size_t place)
{
    list.emplace(list.begin() + ptrdiff_t(std::min(place, list.size())), &moved);
}

void DragListHelper::Remove(DragItemHelper& moved)
{
    std::erase(list, Ref<DragItemHelper>(&moved));
}

// Measured across the row, from the list's origin, against the full size of the box: with a width
// of 200, a vertical row loses the item beyond 200 and not beyond 100.
bool DragListHelper::Out(Vec2f point)
{
    return (vertical && std::abs(point.x) > Box().Width()) ||
           (horizontal && std::abs(point.y) > Box().Height());
}

// Compares with the slot instead of the current position, so a neighbour that is still gliding
// counts as being where it will end.
bool DragListHelper::In(DragItemHelper& other, Vec2f point) const
{
    const Vec2f offset = point - other.Slot();
    return (vertical && std::abs(offset.y) < other.Box().Height() / 2) ||
           (horizontal && std::abs(offset.x) < other.Box().Width() / 2);
}

bool DragListHelper::Exit(Vec2f point) const
{
    return exit && std::abs(point.x - float(exit->x)) < float(exit->width / 2) &&
           std::abs(point.y - float(exit->y)) < float(exit->height / 2);
}

}
