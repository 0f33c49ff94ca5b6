/*
 * Picks a text by the age of the bound moment and writes it to the label, looked up as a key if
 * "online" is set. An empty list leaves the label untouched.
 */
#include "framework/ui/time/TimeHelper.h"

#include "engine/view/ui/graphics/Label.h"
#include "framework/core/texts/DateTools.h"
#include "framework/ui/texts/LocalText.h"

namespace Qel {

const FieldTable& TimeHelper::ShowTimeItem::Fields()
{
    static const FieldTable table = FieldTable::Of<TimeHelper::ShowTimeItem>("ShowTimeItem")
                                        .Add("second", &TimeHelper::ShowTimeItem::second, "From this age on")
                                        .Add("text", &TimeHelper::ShowTimeItem::text, "What it says");
    return table;
}

const FieldTable& TimeHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TimeHelper>("TimeHelper")
            .Base<NodeHelper>()
            .Add("online", &TimeHelper::online, "The texts are keys")
            .Add("local", &TimeHelper::local, "The keys stand in the group language")
            .Add("list", &TimeHelper::list, "The texts, by ascending age");
    return table;
}

void TimeHelper::BindInt(int32_t value)
{
    if (list.empty())
        return;
    // Widened to 64 bits first, so that a far-off moment cannot overflow the difference.
    const int64_t age = int64_t(DateTools::GetNowTime()) - value;
    size_t band = 0;
    // Stops at the first entry that is not reached, which is why the list must ascend. With
    // entries at 0, 60 and 3600, an age of 90 picks the second; a moment still to come picks the
    // first.
    while (band + 1 < list.size() && age >= list[band + 1].second)
        band++;
    const std::string& text = list[band].text;
    label.Get(*this).SetText(online ? LookUp(text, local ? TextGroup::Language : TextGroup::InKey) : text);
}

}
