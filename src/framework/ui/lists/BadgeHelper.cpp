/*
 * Shows a count on an optional label and switches the own object off at 0.
 */
#include "framework/ui/lists/BadgeHelper.h"

#include "engine/base/text/Format.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Label.h"

namespace Qel {

const FieldTable& BadgeHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<BadgeHelper>("BadgeHelper")
                                        .Base<NodeHelper>()
                                        .Add("Text", &BadgeHelper::Text, "The label with the count");
    return table;
}

void BadgeHelper::BindInt(int32_t value)
{
    Object().SetActive(value != 0);
    // 99 is shown as it is, 100 becomes "99+"; a negative count is shown with its sign.
    if (Text)
        Text->SetText(value < 100 ? ::Format("{0}", value) : "99+");
}

}
