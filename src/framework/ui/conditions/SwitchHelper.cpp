/*
 * Shows a truth value on a toggle, as the colour of an image or with two objects, and reports the
 * player's wish to flip it. OnStart connects the control to Switch, which reports a click or the
 * opposite of bound. Only BindBool changes bound, so a press does not alter the stored value until
 * a new one is bound.
 */
#include "framework/ui/conditions/SwitchHelper.h"

#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/Toggle.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

const FieldTable& SwitchHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SwitchHelper>("SwitchHelper")
            .Base<NodeHelper>()
            .Add("clip", &SwitchHelper::clip, "Played when it is switched, without a soundType")
            .Add("soundType", &SwitchHelper::soundType, "The sound when it is switched")
            .Add("on", &SwitchHelper::on, "There while the value is true")
            .Add("off", &SwitchHelper::off, "There while it is false")
            .Add("click", &SwitchHelper::click, "Report a click, not a change")
            .Add("isDisabled", &SwitchHelper::isDisabled, "Only shows the value")
            .Add("isToggle", &SwitchHelper::isToggle, "Works with the Toggle beside it")
            .Add("isImage", &SwitchHelper::isImage, "Colours the Image beside it, which is pressed")
            .Add("disableColor", &SwitchHelper::disableColor, "Colour of the image for false")
            .Add("originColor", &SwitchHelper::originColor, "Colour of the image for true");
    return table;
}

void SwitchHelper::OnStart()
{
    // Nothing gets connected, while BindBool goes on showing the value.
    if (isDisabled)
        return;
    // isToggle wins if isImage is set too. With neither, no control is connected here, and Switch
    // has to be called from elsewhere.
    if (isToggle)
        switched = toggle.Get(*this).changed.Add(UntilDestroyed([this](bool) { Switch(); }));
    else if (isImage)
        switched = button.FindOrAdd(*this).clicked.Add(UntilDestroyed([this] { Switch(); }));
}

void SwitchHelper::Switch()
{
    // Change gets the opposite of the last bound value, not the state of the toggle: while bound
    // is true, each press reports false until the next bind.
    if (click)
        Click();
    else
        Change(!bound);
    PlaySound(soundType, clip);
}

void SwitchHelper::BindBool(bool value)
{
    bound = value;
    if (isToggle)
        toggle.Get(*this).SetOn(value);
    else if (isImage && value)
        Enabled();
    else if (isImage)
        Disabled();
    else
    {
        // Each object is optional, so a single one can mark just one of the two states.
        if (on)
            on->SetActive(value);
        if (off)
            off->SetActive(!value);
    }
}

void SwitchHelper::Enabled()
{
    image.Get(*this).SetColor(originColor);
}

void SwitchHelper::Disabled()
{
    image.Get(*this).SetColor(disableColor);
}

}
