/*
 * Turns total experience into progress within the present level, then writes it to whichever of
 * the label, image and slider are set. The list holds running totals, so a level's own share is
 * the difference between two neighbouring entries. Experience and list are read from the stored
 * data, not from the bound level.
 */
#include "framework/ui/numbers/SuperXPHelper.h"

#include "engine/base/text/Format.h"
#include "engine/view/ui/controls/Slider.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"

#include <algorithm>

namespace Qel {

const FieldTable& SuperXPHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SuperXPHelper>("SuperXPHelper")
            .Base<NodeHelper>()
            .Add("dataType", &SuperXPHelper::dataType, "Int for the level itself, else Object or All")
            .Add("xpKey", &SuperXPHelper::xpKey, "The attribute with the experience")
            .Add("levelKey", &SuperXPHelper::levelKey, "The object's member with the level")
            .Add("attrKey", &SuperXPHelper::attrKey, "Path of the attributes")
            .Add("xpInfoKey", &SuperXPHelper::xpInfoKey, "Path of the list of what each level needs in all")
            .Add("format", &SuperXPHelper::format, "Template: {0} of {1} in this level")
            .Add("Text", &SuperXPHelper::Text, "The label")
            .Add("Image", &SuperXPHelper::Image, "An image that fills up")
            .Add("Slider", &SuperXPHelper::Slider, "A slider from 0 to 1");
    return table;
}

void SuperXPHelper::BindInt(int32_t level)
{
    const Json levels = xpInfoKey.Get(data);
    // Above the last level its needs stay.
    const auto needed = [&levels](int64_t index) {
        return index < 0 ? 0 : levels[std::min(index, int64_t(levels.Count()) - 1)].ToInt();
    };
    // Level 1 starts from 0 and ends at the first entry. With totals 100 and 300, level 2 and 150
    // experience, previous is 100 and next 300: 50 of 200, a progress of 0.25.
    const int32_t previous = needed(int64_t(level) - 2);
    const int32_t next = needed(std::max(int64_t(level) - 1, int64_t(0)));
    const int64_t gained = int64_t(attrKey.Get(data)[xpKey].ToInt()) - previous;
    const int64_t span = int64_t(next) - previous;
    // Past the end of the list both totals are the last entry, so span is 0 and the bar shows full
    // rather than dividing by zero.
    const float progress = next == 0 ? 0 : span == 0 ? 1 : float(gained) / float(span);

    if (Text)
        Text->SetText(::Format(format, gained, span));
    if (Image)
        Image->SetFill(progress);
    if (Slider)
        Slider->SetValue(progress);
}

}
