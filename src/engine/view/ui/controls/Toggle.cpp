/*
 * Flips between on and off at a click and shows which by its mark and the selected state.
 */
#include "engine/view/ui/controls/Toggle.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"

const FieldTable& Toggle::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Toggle>("Toggle")
            .Base<UiControl>()
            .Add("on", &Toggle::on, "Its position at first")
            .Add("mark", &Toggle::mark, "An object that is there only while it is on");
    return table;
}

void Toggle::SetOn(bool value)
{
    on = value;
    if (mark)
        mark->SetActive(on);
    SetSelected(on);
}

void Toggle::OnClick(const PointerEvent&)
{
    if (!IsInteractable())
        return;
    // SetOn comes first, so that listeners of changed already find IsOn at the new value.
    SetOn(!on);
    changed.Raise(on);
}
