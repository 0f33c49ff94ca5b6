/*
 * Maps the verdict of CompareHelper to the selected state of the control on the same object,
 * adding no fields of its own.
 */
#include "framework/ui/conditions/ChosenHelper.h"

#include "engine/view/ui/controls/UiControl.h"

namespace Qel {

const FieldTable& ChosenHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<ChosenHelper>("ChosenHelper").Base<CompareHelper>();
    return table;
}

void ChosenHelper::Show()
{
    control.Get(*this).SetSelected(true);
}

void ChosenHelper::Hide()
{
    control.Get(*this).SetSelected(false);
}

}
