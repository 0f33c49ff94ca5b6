/*
 * Keeps a value between two ends and shows it as a part from 0 to 1 on an image, a knob and a
 * growing box, each of them optional. ShowValue sets the picture at once or, when follow is above
 * 0, starts a run that OnUpdate finishes. The pointer goes through SetValue as well, but alone
 * raises changed.
 */
#include "engine/view/ui/controls/Slider.h"

#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Rounding.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

const FieldTable& Slider::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Slider>("Slider")
            .Base<UiControl>()
            .Add("min", &Slider::min, "Value at the left end")
            .Add("max", &Slider::max, "Value at the right end")
            .Add("value", &Slider::value, "Value at first")
            .Add("whole", &Slider::whole, "Only whole numbers")
            .Add("bar", &Slider::bar, "An image that fills up with the value")
            .Add("knob", &Slider::knob, "A box that moves along its parent with the value")
            .Add("growing", &Slider::growing, "A box that grows over its parent with the value")
            .Add("follow", &Slider::follow, "Seconds in which the picture follows the value");
    return table;
}

void Slider::SetValue(float wanted)
{
    // Rounding comes before the ends: with max 10, 10.6 becomes 11 and then 10. Should max lie
    // below min, min wins.
    value = std::max(min, std::min(max, whole ? float(RoundAway(wanted)) : wanted));
    ShowValue();
}

void Slider::SetRange(float low, float high)
{
    min = low;
    max = high;
    SetValue(value);
}

void Slider::ShowValue()
{
    const float part = max > min ? (value - min) / (max - min) : 0;
    if (follow <= 0 || !IsActive())
        return ShowPart(part);
    // Starting from the part on screen lets a change in the middle of a run go on without a jump.
    before = shown;
    elapsed = 0;
}

void Slider::OnUpdate()
{
    if (follow <= 0 || elapsed >= follow)
        return;
    elapsed += Clock::RealFrameTime();
    const float part = max > min ? (value - min) / (max - min) : 0;
    const float left = 1 - Clamp01(elapsed / follow);
    // Quick at first, slow at the end: half the time covers 0.75 of the way.
    ShowPart(Lerp(before, part, 1 - left * left));
}

void Slider::ShowPart(float part)
{
    shown = part;
    if (bar)
        bar->SetFill(part);
    if (knob)
        knob->SetAnchors({part, knob->AnchorMin().y}, {part, knob->AnchorMax().y});
    if (growing)
    {
        // Read before the anchors move and written back after, so the box keeps its insets.
        const Vec4f insets = growing->Insets();
        growing->SetAnchors({0, growing->AnchorMin().y}, {part, growing->AnchorMax().y});
        growing->SetInsets(insets);
    }
}

void Slider::FollowPointer(const PointerEvent& event)
{
    const Rect* box = Object().Find<Rect>();
    if (!IsInteractable() || !box || box->Width() <= 0)
        return;
    const float before = value;
    // Past the ends of the box this is below 0 or above 1; SetValue limits the result.
    const float part = (box->FromPixels(event.position).x - box->Low().x) / box->Width();
    SetValue(Lerp(min, max, part));
    // Compared after rounding and limiting, so a drag within one whole number raises nothing.
    if (value != before)
        changed.Raise(value);
}

void Slider::OnEnable()
{
    UiControl::OnEnable();
    ShowValue();
}
