/*
 * Drives a separate marker from pointer events: a press places and shows it, a drag lets it
 * follow, a release hides it. The marker itself decides whether it moves with the finger.
 */
#include "framework/ui/inputs/TouchHelper.h"

#include "framework/ui/Beside.h"
#include "framework/ui/inputs/TouchItemHelper.h"

namespace Qel {

const FieldTable& TouchHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TouchHelper>("TouchHelper")
                                        .Base<NodeHelper>()
                                        .Add("touchItemHelper", &TouchHelper::touchItemHelper, "The marker");
    return table;
}

void TouchHelper::OnPress(const PointerEvent&)
{
    TouchItemHelper& marker = Required(touchItemHelper, "touchItemHelper");
    marker.ShowAt(Object().Position());
    // Without data of its own, the marker keeps what it was last bound to.
    if (!data.IsNone())
        marker.SetData(data);
}

void TouchHelper::OnDrag(const PointerEvent&)
{
    Required(touchItemHelper, "touchItemHelper").Follow();
}

void TouchHelper::OnRelease(const PointerEvent&)
{
    Required(touchItemHelper, "touchItemHelper").Hide();
}

}
