/*
 * Moves one item of a draggable row, either by a glide to the slot that the row assigns or by
 * following a finger. The row calls OnChange with a slot, which records the start and the time
 * left, and OnUpdate then moves the item frame by frame. While a finger is held, slots are ignored
 * and each drag event passes through the parent, which limits the position and reorders the row.
 */
#include "framework/ui/rows/DragItemHelper.h"

#include "engine/base/Clock.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/ui/rows/DragListHelper.h"

#include <cmath>

namespace Qel {

const FieldTable& DragItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DragItemHelper>("DragItemHelper")
            .Base<NodeHelper>()
            .Add("allowDrag", &DragItemHelper::allowDrag, "It may be dragged")
            .Add("rectTransform", &DragItemHelper::rectTransform, "Its box; else the own one");
    return table;
}

Rect& DragItemHelper::Box()
{
    return rectTransform ? *rectTransform : *Object().FindOrAdd<Rect>();
}

void DragItemHelper::OnInit(DragListHelper* list)
{
    Object().SetActive(true);
    parent = list;
}

void DragItemHelper::OnChange(Vec2f newSlot)
{
    if (finger)
        return;
    slot = newSlot;
    startP = Object().LocalPosition();
    // Without a parent, or when the item is already at its slot, there is no glide and the
    // position is set at once.
    timeLeft = parent && !Same(startP, MathTools::ToUIVector3(slot)) ? parent->time : 0;
    if (timeLeft <= 0)
        Object().SetLocalPosition(MathTools::ToUIVector3(slot));
}

// An unchanged index reports nothing, so an item that is dropped where it was picked up stays
// silent.
void DragItemHelper::OnChange(int32_t newIndex)
{
    if (newIndex != index)
        Change(newIndex);
}

void DragItemHelper::OnUpdate()
{
    if (timeLeft <= 0 || !parent)
        return;
    timeLeft -= Clock::FrameTime();
    const Vec3f endP = MathTools::ToUIVector3(slot);
    // The curve gets the part of the time that is left: 0.2 of 0.5 seconds is 0.4. That part falls
    // from 1 to 0, which is why the two ends are given as 1 and 0.
    const float share = MathTools::Compute(parent->easeType, 1, 0, Clamp01(timeLeft / parent->time));
    Object().SetLocalPosition(timeLeft > 0 ? LerpUnclamped(startP, endP, share) : endP);
}

void DragItemHelper::OnDragBegin(const PointerEvent& event)
{
    // StartDrag comes last because it already marks the item as the dragged one in the list.
    if (!allowDrag || !parent || !parent->StartDrag(index))
        return;
    finger = event.id;
    // Ends a running glide, which would otherwise pull the item away from the finger in OnUpdate.
    timeLeft = 0;
    Object().SetSiblingIndex(Object().Parent()->ChildCount());
    Emit(UIEvent::Select);
}

void DragItemHelper::OnDrag(const PointerEvent& event)
{
    if (finger != event.id || !parent || Identical(event.delta, {}))
        return;
    Object().SetPosition(parent->DraggedPosition(Object().Position(), event.position));
    const Vec3f place = Object().LocalPosition();
    parent->Check({std::trunc(place.x), std::trunc(place.y)});
}

void DragItemHelper::OnDragEnd(const PointerEvent& event)
{
    if (finger != event.id)
        return;
    // Must come before EndDrag, which lays the row out again: with a finger still set, the item
    // would ignore its slot and stay where it was dropped.
    finger.reset();
    if (parent)
        parent->EndDrag();
}

}
