/*
 * Answers a click by raising its signal and then sending the named method to the receiver; a
 * control that is not interactable does neither.
 */
#include "engine/view/ui/controls/Button.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Classes.h"
#include "engine/tree/SceneObject.h"

const FieldTable& Button::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Button>("Button")
            .Base<UiControl>()
            .Add("receiver", &Button::receiver, "The object that a click is told to")
            .Add("method", &Button::method, "The method of its components that a click calls")
            .Add("back", &Button::isBack, "It closes what it stands on: Escape clicks the topmost of these");
    return table;
}

void Button::OnClick(const PointerEvent&)
{
    if (!IsInteractable())
        return;
    clicked.Raise();
    // Without a receiver, or with an empty method, the click ends with the signal.
    if (SceneObject* told = receiver.Get(); told && !method.empty())
        Classes::Send(*told, method);
}
