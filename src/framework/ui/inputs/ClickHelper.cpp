/*
 * Sorts presses into clicks, double clicks and long presses by the times of the last press and
 * release. OnPress and OnRelease note the times; Recognise, run at updates and at a release that
 * was not cancelled, compares them with the limits in SystemInput; Finish clears the gesture and
 * reports the result. Down, Up and Drag are emitted besides, whatever the gesture turns out to be.
 */
#include "framework/ui/inputs/ClickHelper.h"

#include "engine/base/Clock.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

const FieldTable& ClickHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ClickHelper>("ClickHelper")
            .Base<NodeHelper>()
            .Add("clip", &ClickHelper::clip, "Played with a click, without a soundType")
            .Add("soundType", &ClickHelper::soundType, "The sound of a click")
            .Add("list", &ClickHelper::list, "Nodes that get the bound value")
            .Add("invert", &ClickHelper::invert, "They get the opposite");
    return table;
}

void ClickHelper::BindBool(bool value)
{
    for (const Ref<NodeHelper>& node : list)
        if (node)
            node->SetValue(value != invert);
}

void ClickHelper::OnPress(const PointerEvent&)
{
    pressed = Clock::GameTime();
    isHeld = true;
    Emit(UIEvent::Down);
}

void ClickHelper::OnRelease(const PointerEvent&)
{
    if (!isHeld)
        return;
    isHeld = false;
    // After a long press the gesture is over already.
    if (pressed)
        released = Clock::GameTime();
    Emit(UIEvent::Up);
    if (SystemInput::Get().cancelled)
        return Finish(UIEvent::None);
    Recognise();
}

void ClickHelper::Recognise()
{
    const SystemInput& input = SystemInput::Get();
    const double now = Clock::GameTime();
    // Goes on after a LongPress, since Finish leaves isHeld alone.
    if (isHeld)
        Emit(UIEvent::Drag);
    if (!pressed)
        return;
    if (!released)
    {
        if (now - *pressed > double(input.loopTime))
            Finish(UIEvent::LongPress);
        return;
    }
    if (*released < *pressed)
    {
        if (*pressed - *released < double(input.waitTime))
            isSecond = true;
        return;
    }
    const double length = *released - *pressed;
    // With clickTime 0.3 and waitTime 0.2, a press at 1.0 released at 1.1 becomes a Click after
    // 1.3, when a second press would be too late. A press at 1.2 sets isSecond instead, and its
    // release at 1.25 gives DoubleClick at once.
    if (length > double(input.clickTime))
        Finish(UIEvent::None);
    else if (now - *released > double(input.waitTime))
        Finish(UIEvent::Click);
    else if (isSecond)
        Finish(UIEvent::DoubleClick);
}

void ClickHelper::Finish(UIEvent event)
{
    // Cleared before Emit: a handler that disables the widget comes back here through OnDisable.
    pressed.reset();
    released.reset();
    isSecond = false;
    if (event == UIEvent::None)
        return;
    Emit(event);
    if (event != UIEvent::LongPress)
        PlaySound(soundType, clip);
}

}
