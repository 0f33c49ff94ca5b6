/*
 * Shows a whole number within optional limits and colours it by an optional flag. SetData sets the
 * colour before the base class gets the data; BindInt writes the text only when the number
 * changes.
 */
#include "framework/ui/numbers/NumberHelper.h"

#include "engine/view/ui/graphics/Label.h"

namespace Qel {

const FieldTable& NumberHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<NumberHelper>("NumberHelper")
            .Base<NodeHelper>()
            .Add("disableColor", &NumberHelper::disableColor, "Colour of the text while disabled")
            .Add("originColor", &NumberHelper::originColor, "Colour of the text while enabled")
            .Add("placeholder", &NumberHelper::placeholder, "Stands for numbers below min")
            .Add("min", &NumberHelper::min, "The least number shown; 0 for no limit")
            .Add("max", &NumberHelper::max, "The greatest number shown; 0 for no limit")
            .Add("disabledKey", &NumberHelper::disabledKey, "Path of what disables the text");
    return table;
}

void NumberHelper::SetData(const Json& object)
{
    // Without a path neither branch runs, and the colour is left to whoever calls Enabled or
    // Disabled.
    if (!disabledKey.IsEmpty() && disabledKey.Get(DataFor(object)).ToBool())
        Disabled();
    else if (!disabledKey.IsEmpty())
        Enabled();
    NodeHelper::SetData(object);
}

void NumberHelper::Enabled()
{
    label.Get(*this).SetColor(originColor);
}

void NumberHelper::Disabled()
{
    label.Get(*this).SetColor(disableColor);
}

void NumberHelper::BindInt(int32_t value)
{
    if (value == shown)
        return;
    shown = value;
    // A limit of 0 is switched off, so 0 itself can't serve as a bound. With min 1 and max 99, a
    // change from 5 to 0 shows the placeholder, 99 shows as it is and 100 shows as 99+.
    const bool isBelow = min != 0 && value < min;
    const bool isAbove = max != 0 && value > max;
    label.Get(*this).SetText(isBelow   ? placeholder
                             : isAbove ? ::Format("{0}+", max)
                                       : ::Format("{0}", value));
}

}
