/*
 * Places and shows the marker that a TouchHelper drives. The own object is what moves, while item
 * is what is switched on and off.
 */
#include "framework/ui/inputs/TouchItemHelper.h"

#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& TouchItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TouchItemHelper>("TouchItemHelper")
            .Base<NodeHelper>()
            .Add("item", &TouchItemHelper::item, "What is shown")
            .Add("offset", &TouchItemHelper::offset, "With isFixed: its place beside what is touched")
            .Add("isFixed", &TouchItemHelper::isFixed, "It does not follow the finger");
    return table;
}

void TouchItemHelper::ShowAt(Vec3f touched)
{
    Required(item, "item").SetActive(true);
    // The offset grows with the interface scale: 10 at a scale of 2 puts the marker 20 away.
    if (isFixed)
        Object().SetPosition(touched + offset * SystemInput::Get().scale);
    else
        Follow();
}

void TouchItemHelper::Follow()
{
    // A fixed marker ignores this, so it can be called on every drag.
    if (!isFixed)
        Object().SetPosition(MathTools::ToUIVector3(SystemInput::Get().cp));
}

void TouchItemHelper::Hide()
{
    Required(item, "item").SetActive(false);
}

}
