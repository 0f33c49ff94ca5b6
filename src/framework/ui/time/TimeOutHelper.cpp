/*
 * Hands one bound truth value on to a date widget, as its tick sound, and to a list of nodes.
 * Empty references are skipped.
 */
#include "framework/ui/time/TimeOutHelper.h"

#include "framework/ui/time/DateHelper.h"

const FieldTable& TimeOutHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<TimeOutHelper>("TimeOutHelper")
                                        .Base<Qel::NodeHelper>()
                                        .Add("date", &TimeOutHelper::date, "The date widget")
                                        .Add("list", &TimeOutHelper::list, "Nodes that get the value");
    return table;
}

void TimeOutHelper::BindBool(bool value)
{
    // The date widget reads this at its next tick, so a change plays nothing by itself.
    if (date)
        date->soundType = value ? Qel::SoundType::TimeOut : Qel::SoundType::None;
    for (const Ref<Qel::NodeHelper>& node : list)
        if (node)
            node->SetValue(value);
}
