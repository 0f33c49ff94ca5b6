/*
 * Passes each bound bool on to the outline from its fields, on for true and off for false. The
 * outline goes through Required at each bind, not once at the start.
 */
#include "framework/ui/selections/SelectOutlineHelper.h"

#include "engine/view/ui/graphics/Outline.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& SelectOutlineHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<SelectOutlineHelper>("SelectOutlineHelper")
                                        .Base<NodeHelper>()
                                        .Add("outline", &SelectOutlineHelper::outline, "The outline");
    return table;
}

void SelectOutlineHelper::BindBool(bool value)
{
    Required(outline, "outline").SetOn(value);
}

}
