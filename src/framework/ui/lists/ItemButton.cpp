/*
 * Gives list items their press. OnStart subscribes to the button, each SetData decides whether it
 * can be pressed, and BindClick turns a press into an event and a sound.
 */
#include "framework/ui/lists/ItemButton.h"

#include "engine/view/ui/controls/Button.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

const FieldTable& ItemButton::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ItemButton>("ItemButton")
            .Base<NodeHelper>()
            .Add("button", &ItemButton::button, "The item can be pressed")
            .Add("clip", &ItemButton::clip, "Played with a click, without a soundType")
            .Add("soundType", &ItemButton::soundType, "The sound of a click")
            .Add("uiEvent", &ItemButton::uiEvent, "What a click is reported as; None for a click")
            .Add("disabledKey", &ItemButton::disabledKey, "Path of what keeps it from being pressed")
            .Add("invert", &ItemButton::invert, "The value there lets it be pressed instead");
    return table;
}

void ItemButton::OnStart()
{
    // Without the button flag no Button is looked for or added.
    if (button)
        clicked = pressed.FindOrAdd(*this).clicked.Add(UntilDestroyed([this] { BindClick(); }));
}

void ItemButton::SetData(const Json& object)
{
    // The base call comes first because the path below is read from data, not from object.
    NodeHelper::SetData(object);
    if (!button || disabledKey.IsEmpty())
        return;
    // With invert off, a false value allows the press; with invert on, a true one does.
    const bool allowed = disabledKey.Get(data).ToBool() == invert;
    if (::Button& control = pressed.FindOrAdd(*this); control.IsInteractable() != allowed)
        control.SetInteractable(allowed);
}

void ItemButton::BindClick()
{
    // One press is reported either as uiEvent or as a click, not as both.
    if (uiEvent != UIEvent::None)
        Emit(uiEvent);
    else
        Click();
    PlaySound(soundType, clip);
}

}
