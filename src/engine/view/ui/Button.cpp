/*
 * A click raises the signal while IsInteractable holds, and otherwise does nothing here.
 */
#include "engine/view/ui/Button.h"

#include "engine/base/FieldTable.h"

const FieldTable& Button::Fields()
{
    static const FieldTable table = FieldTable::Of<Button>("Button").Base<Control>();
    return table;
}

void Button::OnClick(const PointerEvent&)
{
    if (IsInteractable())
        clicked.Raise();
}
