/*
 * Derives one visible state from four flags that setters and pointer callbacks change. Each of
 * these ends in ShowState, which hands the result to the States component, if one is found.
 */
#include "engine/view/ui/Control.h"

#include "engine/base/FieldTable.h"
#include "engine/tree/SceneObject.h"

const FieldTable& Control::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Control>("Control")
            .Add("interactable", &Control::interactable, "Whether the player can use it")
            .Add("selected", &Control::selected, "Whether it is the chosen one of several");
    return table;
}

void Control::SetInteractable(bool value)
{
    interactable = value;
    ShowState();
}

void Control::SetSelected(bool value)
{
    selected = value;
    ShowState();
}

// The first match wins: disabled hides a press, a press hides the selection, the selection hides
// the hover. A selected control goes back to Selected when let go.
ControlState Control::State() const
{
    if (!interactable)
        return ControlState::Disabled;
    if (isHeld)
        return ControlState::Pressed;
    if (selected)
        return ControlState::Selected;
    return isOver ? ControlState::Hover : ControlState::Rest;
}

void Control::ShowState()
{
    if (States* states = Object().Find<States>())
        states->Show(State());
}

void Control::OnPress(const PointerEvent&)
{
    isHeld = true;
    ShowState();
}

void Control::OnRelease(const PointerEvent&)
{
    isHeld = false;
    ShowState();
}

void Control::OnHover(bool value)
{
    isOver = value;
    ShowState();
}
