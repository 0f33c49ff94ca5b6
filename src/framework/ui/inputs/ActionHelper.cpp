/*
 * Emits pointer events while allow is set, and drops a drag whose delta is zero, so that a held
 * but resting pointer reports no Move.
 */
#include "framework/ui/inputs/ActionHelper.h"

namespace Qel {

const FieldTable& ActionHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ActionHelper>("ActionHelper")
            .Base<NodeHelper>()
            .Add("invert", &ActionHelper::invert, "Report while the value is false");
    return table;
}

void ActionHelper::Report(UIEvent event)
{
    if (allow)
        Emit(event);
}

void ActionHelper::OnDrag(const PointerEvent& event)
{
    if (!Identical(event.delta, {}))
        Report(UIEvent::Move);
}

}
