/*
 * Keeps four flags about a control and shows the one state that follows from them. Each setter and
 * pointer handler stores its flag and then calls ShowState, which hands State's answer to the
 * States of the same object, if it has one.
 */
#include "engine/view/ui/controls/UiControl.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"

const FieldTable& UiControl::Fields()
{
    static const FieldTable table =
        FieldTable::Of<UiControl>("UiControl")
            .Add("interactable", &UiControl::interactable, "Whether the player can use it")
            .Add("selected", &UiControl::selected, "Whether it is the chosen one of several");
    return table;
}

void UiControl::SetInteractable(bool value)
{
    interactable = value;
    ShowState();
}

void UiControl::SetSelected(bool value)
{
    selected = value;
    ShowState();
}

ControlState UiControl::State() const
{
    // The first match wins: a selected control that is held shows Pressed, and a disabled one
    // shows Disabled whatever else is set.
    if (!interactable)
        return ControlState::Disabled;
    if (isHeld)
        return ControlState::Pressed;
    if (selected)
        return ControlState::Selected;
    return isOver ? ControlState::Hover : ControlState::Rest;
}

void UiControl::ShowState()
{
    if (States* states = Object().Find<States>())
        states->Show(State());
}

void UiControl::OnPress(const PointerEvent&)
{
    isHeld = true;
    ShowState();
}

void UiControl::OnRelease(const PointerEvent&)
{
    isHeld = false;
    ShowState();
}

void UiControl::OnHover(bool value)
{
    isOver = value;
    ShowState();
}
