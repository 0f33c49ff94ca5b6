/*
 * Spans an arrow between the node's own place and the pointer while allow is set. BindBool sets
 * allow and draws at once, OnUpdate draws again at each update, and Refresh does the geometry for
 * both.
 */
#include "framework/ui/drags/DragArrowHelper.h"

#include "engine/view/ui/layout/Rect.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

const FieldTable& DragArrowHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DragArrowHelper>("DragArrowHelper")
            .Base<NodeHelper>()
            .Add("arrow", &DragArrowHelper::arrow, "The arrow, pointing up")
            .Add("invert", &DragArrowHelper::invert, "Show it while the value is false");
    return table;
}

void DragArrowHelper::BindBool(bool value)
{
    // A missing arrow leaves allow false; Refresh relies on this, as it uses arrow without a
    // check.
    allow = value != invert && needed.Get(*this, arrow, "arrow");
    SetActive(arrow, allow);
    if (allow)
        Refresh();
}

void DragArrowHelper::OnUpdate()
{
    if (allow)
        Refresh();
}

void DragArrowHelper::Refresh()
{
    constexpr float width = 35;
    const SystemInput& input = SystemInput::Get();
    const Vec3f start = Object().Position();
    const Vec3f end = MathTools::ToUIVector3(input.cp);
    // The distance is divided by the scale to get the length: 300 at scale 2 gives 150.
    arrow->SetSize({width, Distance(start, end) / input.scale});
    // Placed halfway and turned about z from the upward direction, so a pointer straight above
    // gives an angle of 0.
    arrow->Object().SetPlace(MathTools::Midpoint(start, end),
                             FromEuler({0, 0, SignedAngle({0, 1, 0}, end - start, {0, 0, 1})}));
    Emit(UIEvent::Drag);
}

}
