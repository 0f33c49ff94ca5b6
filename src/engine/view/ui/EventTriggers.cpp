/*
 * Keeps actions with their kind and runs the matching ones in the order they were added. Add also
 * collects the gestures they need as bits, which Takes answers with.
 */
#include "engine/view/ui/EventTriggers.h"

#include "engine/base/Log.h"

std::span<const EnumName> NamesOf(TriggerKind)
{
    static constexpr EnumName names[] = {
        {int(TriggerKind::Enter), "Enter"}, {int(TriggerKind::Exit), "Exit"},
        {int(TriggerKind::Press), "Press"}, {int(TriggerKind::Release), "Release"},
        {int(TriggerKind::Click), "Click"}, {int(TriggerKind::DragBegin), "DragBegin"},
        {int(TriggerKind::Drag), "Drag"},   {int(TriggerKind::DragEnd), "DragEnd"}};
    return names;
}

void EventTriggers::Add(TriggerKind kind, Action action)
{
    // Indexed by the kind, so it must follow the order of TriggerKind: DragEnd is 7 and gives
    // Drag.
    constexpr int gestures[] = {Hover, Hover, Press, Press, Click, Drag, Drag, Drag};
    taken |= gestures[size_t(kind)];
    entries.push_back({kind, std::move(action)});
}

void EventTriggers::Run(TriggerKind kind, const PointerEvent& event)
{
    // An action may add further ones.
    for (size_t i = 0; i < entries.size(); i++)
        if (entries[i].kind == kind)
            RunGuarded("event trigger", Action(entries[i].action), event);
}
