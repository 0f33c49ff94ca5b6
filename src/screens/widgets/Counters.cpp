/*
 * Rolls a number on a label towards its latest value, and repeats the clicks of a button that is
 * held down. A new value sets the start, the goal and the time left; the updates then take time
 * off and show the blend until none is left. Time is left only while there is a goal, which
 * Current() relies on.
 */
#include "screens/widgets/Counters.h"

#include "engine/base/Clock.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/sizes/AdaptiveSize.h"

#include <algorithm>
#include <cmath>

const FieldTable& RollingNumber::Fields()
{
    static const FieldTable table = FieldTable::Of<RollingNumber>("RollingNumber")
                                        .Base<NodeHelper>()
                                        .Add("gain", &RollingNumber::gain, "Rolls up from 0, with a plus")
                                        .Add("adaptiveSize", &RollingNumber::adaptiveSize,
                                             "Sized anew whenever the own box has taken the number's width");
    return table;
}

namespace {

constexpr float amountRollSeconds = 0.4f;

}

void RollingNumber::BindDouble(double value)
{
    if (value == target)
        return;
    // The old goal and the old time are still needed here, so both are replaced afterwards. A
    // value that comes in mid-roll starts from the number on show: on the way from 100 to 200 with
    // 0.1 s left, that is 175.
    from = target ? Current() : gain ? 0 : value;
    secondsLeft = target || gain ? amountRollSeconds : 0;
    target = value;
    Show();
}

void RollingNumber::OnUpdate()
{
    if (secondsLeft <= 0)
        return;
    secondsLeft = std::max(0.0f, secondsLeft - Clock::RealFrameTime());
    Show();
}

// A page that opens again shows the amount as it is now, without rolling from an old one.
void RollingNumber::OnDisable()
{
    secondsLeft = 0;
    if (target)
        Show();
    // Without a goal, the next value counts as a first one again.
    target.reset();
}

double RollingNumber::Current() const
{
    return std::lerp(*target, from, double(secondsLeft / amountRollSeconds));
}

void RollingNumber::Show()
{
    Label& text = label.Get(*this);
    text.SetText(Format(gain ? "+{0:N}" : "{0:N}", int64_t(std::llround(Current()))));
    if (!adaptiveSize)
        return;
    Object().Find<Rect>()->SetWidth(text.PreferredWidth());
    adaptiveSize->Refresh();
}

const FieldTable& HoldToRepeat::Fields()
{
    static const FieldTable table = FieldTable::Of<HoldToRepeat>("HoldToRepeat");
    return table;
}

void HoldToRepeat::OnUpdate()
{
    constexpr float firstPause = 0.4f, shortestPause = 0.04f;
    Button& held = button.Get(*this);
    if (held.State() != ControlState::Pressed)
    {
        heldSeconds = 0;
        nextClick = firstPause;
        return;
    }
    heldSeconds += Clock::RealFrameTime();
    // The first repeat comes after about 0.4 s, the next after a further 0.08 / 0.4 = 0.2 s, and
    // from 2 s on the pause stays at 0.04 s. The lower bound is needed while nextClick still has
    // its initial 0.
    if (heldSeconds < std::max(nextClick, firstPause))
        return;
    nextClick = heldSeconds + std::max(shortestPause, 0.08f / heldSeconds);
    held.OnClick({});
}
