/*
 * Reveals a bound text bit by bit: BindText stores it and starts the clock, and OnUpdate sets the
 * label to a growing head of it until the time is up, when Over shows the whole and End is
 * reported.
 */
#include "framework/ui/texts/AnimTextHelper.h"

#include "engine/base/Clock.h"
#include "engine/base/text/Text.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

const FieldTable& AnimTextHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<AnimTextHelper>("AnimTextHelper")
                                        .Base<NodeHelper>()
                                        .Add("time", &AnimTextHelper::time, "Seconds for the whole text")
                                        .Add("clip", &AnimTextHelper::clip, "Played at each start");
    return table;
}

void AnimTextHelper::BindText(std::string_view value)
{
    if (value == text)
        return;
    text = value;
    startTime = Clock::GameTime();
    isTyping = true;
    PlaySound(SoundType::None, clip);
}

void AnimTextHelper::OnUpdate()
{
    if (!isTyping)
        return;
    const double length = double(::Text::PointCount(text));
    // Of 10 characters over 2 seconds, 0.5 seconds give 2.5, cut to 2; a time of 0 shows the whole
    // text at once.
    const double shown = time > 0 ? length * (Clock::GameTime() - startTime) / double(time) : length;
    if (shown < length)
        return label.Get(*this).SetText(::Text::Head(text, size_t(shown)));
    Over();
    Emit(UIEvent::End);
}

void AnimTextHelper::Over()
{
    // Cleared before the callback, so that a text bound in there goes on typing.
    isTyping = false;
    label.Get(*this).SetText(text);
    if (done)
        done();
}

}
