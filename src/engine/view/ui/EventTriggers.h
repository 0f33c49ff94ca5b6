#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/tree/Component.h"
#include "engine/view/ui/PointerHandler.h"

#include <functional>
#include <vector>

enum class TriggerKind : uint8_t
{
    Enter,
    Exit,
    Press,
    Release,
    Click,
    DragBegin,
    Drag,
    DragEnd
};
std::span<const EnumName> NamesOf(TriggerKind);

// Actions for what the pointer does on an object, added at run time; several for one kind run in order.
class EventTriggers final : public Component, public PointerHandler
{
public:
    using Action = std::function<void(const PointerEvent&)>;
    void Add(TriggerKind kind, Action action);

    // Only what has an action: a list below still gets the drags when there is none for them.
    int Takes() const override { return taken; }
    void OnPress(const PointerEvent& event) override { Run(TriggerKind::Press, event); }
    void OnRelease(const PointerEvent& event) override { Run(TriggerKind::Release, event); }
    void OnClick(const PointerEvent& event) override { Run(TriggerKind::Click, event); }
    void OnDragBegin(const PointerEvent& event) override { Run(TriggerKind::DragBegin, event); }
    void OnDrag(const PointerEvent& event) override { Run(TriggerKind::Drag, event); }
    void OnDragEnd(const PointerEvent& event) override { Run(TriggerKind::DragEnd, event); }
    void OnHover(bool isOver) override { Run(isOver ? TriggerKind::Enter : TriggerKind::Exit, {}); }

private:
    void Run(TriggerKind kind, const PointerEvent& event);

    struct Entry
    {
        TriggerKind kind;
        Action action;
    };
    std::vector<Entry> entries;
    int taken = 0;
};
