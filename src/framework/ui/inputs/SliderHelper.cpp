/*
 * Ties a slider to a number in the data. Bound values come in through Show, after SetData has
 * adjusted the range; movements go out as whole numbers through Change, and letting go is reported
 * apart from them as End.
 */
#include "framework/ui/inputs/SliderHelper.h"

#include "engine/base/maths/Rounding.h"
#include "engine/view/ui/controls/Slider.h"
#include "framework/ui/WidgetSound.h"

#include <cmath>

namespace Qel {

const FieldTable& SliderHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SliderHelper>("SliderHelper")
            .Base<NodeHelper>()
            .Add("clip", &SliderHelper::clip, "Played at each change, without a soundType")
            .Add("soundType", &SliderHelper::soundType, "The sound of a change")
            .Add("max", &SliderHelper::max, "Path of the greatest value")
            .Add("min", &SliderHelper::min, "Path of the least value")
            .Add("isFixed", &SliderHelper::isFixed, "Only shows the value")
            .Add("dataType", &SliderHelper::dataType, "Int or Float");
    return table;
}

void SliderHelper::OnStart()
{
    // A fixed slider subscribes to nothing, so it reports no changes and plays no sound.
    if (isFixed)
        return;
    changed = slider.Get(*this).changed.Add(UntilDestroyed([this](float value) {
        // Floored before the conversion, so negative values go down too: 2.7 gives 2, and -0.5
        // gives -1 where cutting off would give 0.
        Change(TruncToInt32(std::floor(double(value))));
        PlaySound(soundType, clip);
    }));
    released = slider.Get(*this).released.Add(UntilDestroyed([this] { Emit(UIEvent::End); }));
}

void SliderHelper::SetData(const Json& object)
{
    // The range first: the old one may not hold the new value.
    if (!max.IsEmpty() || !min.IsEmpty())
    {
        ::Slider& shown = slider.Get(*this);
        // An end without a path keeps the slider's present limit.
        const float low = min.IsEmpty() ? shown.Min() : float(min.Get(DataFor(object)).ToInt());
        const float high = max.IsEmpty() ? shown.Max() : float(max.Get(DataFor(object)).ToInt());
        if (low != shown.Min() || high != shown.Max())
            shown.SetRange(low, high);
    }
    NodeHelper::SetData(object);
}

void SliderHelper::Show(float value)
{
    // A value already shown is not set again.
    if (::Slider& shown = slider.Get(*this); shown.Value() != value)
        shown.SetValue(value);
}

}
