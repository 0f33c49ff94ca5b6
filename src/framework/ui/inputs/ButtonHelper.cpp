/*
 * Turns clicks of the Button beside it into events, and the bound value into whether it can be
 * pressed. OnStart connects the Button to OnClick. That emits uiEvent or else a plain click, then
 * plays the sound, and tells notice last.
 */
#include "framework/ui/inputs/ButtonHelper.h"

#include "engine/view/ui/controls/Button.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

const FieldTable& ButtonHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ButtonHelper>("ButtonHelper")
            .Base<NodeHelper>()
            .Add("clip", &ButtonHelper::clip, "Played with a click, without a soundType")
            .Add("soundType", &ButtonHelper::soundType, "The sound of a click")
            .Add("uiEvent", &ButtonHelper::uiEvent, "What a click is reported as; None for a click")
            .Add("list", &ButtonHelper::list, "Nodes that get the bound value")
            .Add("isSwitch", &ButtonHelper::isSwitch, "It can be pressed whatever the value is")
            .Add("invert", &ButtonHelper::invert, "It can be pressed while the value is false");
    return table;
}

void ButtonHelper::OnStart()
{
    clicked = button.FindOrAdd(*this).clicked.Add(UntilDestroyed([this] { OnClick(); }));
}

void ButtonHelper::OnClick()
{
    if (uiEvent != UIEvent::None)
        Emit(uiEvent);
    else
        Click();
    PlaySound(soundType, clip);
    if (notice)
        notice->Click();
}

void ButtonHelper::BindBool(bool value)
{
    // With invert, a value of false gives true here. The nodes in list get this result, not the
    // raw value, and they get it for a switch too.
    const bool allowed = value != invert;
    for (const Ref<NodeHelper>& node : list)
        if (node)
            node->SetValue(allowed);
    if (::Button& pressed = button.FindOrAdd(*this); !isSwitch && pressed.IsInteractable() != allowed)
        pressed.SetInteractable(allowed);
}

}
