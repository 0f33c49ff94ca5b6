/*
 * Marks a drop zone as hovered or not by activating one of two objects and deactivating the other.
 * The zone's rectangle is only held here as public fields; Select and UnSelect do not test against
 * it.
 */
#include "framework/ui/drags/DragExitHelper.h"

#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& DragExitHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DragExitHelper>("DragExitHelper")
            .Base<NodeHelper>()
            .Add("x", &DragExitHelper::x, "Left edge of the zone")
            .Add("y", &DragExitHelper::y, "Lower edge of the zone")
            .Add("width", &DragExitHelper::width, "Width of the zone")
            .Add("height", &DragExitHelper::height, "Height of the zone")
            .Add("select", &DragExitHelper::select, "There while an item is over the zone")
            .Add("unSelect", &DragExitHelper::unSelect, "There while none is");
    return table;
}

void DragExitHelper::Switch(bool selected)
{
    // Both objects are fetched through Required at each switch, so neither is an optional setting.
    Required(select, "select").SetActive(selected);
    Required(unSelect, "unSelect").SetActive(!selected);
}

}
