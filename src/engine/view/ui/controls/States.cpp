/*
 * Blends the parts of a control from one look to the next. Remember notes in own how the parts
 * were made; Show takes what is on screen as the start and resets the clock, and OnUpdate has
 * Apply move every part until the time is over. Wanted picks the target of each property. When the
 * object is enabled, the current state is applied in full without a blend.
 */
#include "engine/view/ui/controls/States.h"

#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/ColorBlend.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/CanvasGroup.h"
#include "engine/view/ui/layout/Rect.h"

namespace {

constexpr float pressSeconds = 0.08f;
constexpr float releaseSeconds = 0.12f;

Color Mix(Color a, Color b, float t)
{
    // Returning b itself makes the final colour exact.
    return t >= 1 ? b : Lerp(a, b, t);
}

// What a part shows in a state; none when no state says anything about it.
template <class T>
std::optional<T> Wanted(const StatePart& part, ControlState state, std::optional<T> StateLook::* member,
                        T own)
{
    // The order must be that of ControlState, whose value is the index here.
    const StateLook* looks[] = {&part.rest, &part.hover, &part.pressed, &part.disabled, &part.selected};
    if (const std::optional<T>& said = looks[size_t(state)]->*member)
        return said;
    if (part.rest.*member)
        return part.rest.*member;
    // The part's own value is given only if some state names the property. So a tint used for
    // hover alone goes away again, while a property that no state names yields none and Apply
    // leaves it untouched.
    for (const StateLook* look : looks)
        if (look->*member)
            return own;
    return std::nullopt;
}

}

const FieldTable& StateLook::Fields()
{
    static const FieldTable table =
        FieldTable::Of<StateLook>("StateLook")
            .Add("color", &StateLook::color, "Tint of the part's picture or text")
            .Add("shift", &StateLook::shift, "Moves the part; [0, -4] is 4 lower")
            .Add("scale", &StateLook::scale, "Size of the part and all below it; 1 is its own")
            .Add("alpha", &StateLook::alpha, "How solid the part and all below it are, 0 to 1")
            .Add("shown", &StateLook::shown, "Whether the part is there at all")
            .Add("style", &StateLook::style, "Of the part's text: Regular or Heavy");
    return table;
}

const FieldTable& StatePart::Fields()
{
    static const FieldTable table =
        FieldTable::Of<StatePart>("StatePart")
            .Add("part", &StatePart::part, "The object that changes")
            .Add("rest", &StatePart::rest, "Its usual look; other states only name what differs")
            .Add("hover", &StatePart::hover, "While the mouse is over the control")
            .Add("pressed", &StatePart::pressed, "While it is held down")
            .Add("disabled", &StatePart::disabled, "While it cannot be used")
            .Add("selected", &StatePart::selected, "While it is the chosen one");
    return table;
}

const FieldTable& States::Fields()
{
    static const FieldTable table = FieldTable::Of<States>("States").Add(
        "parts", &States::parts, "The parts of the control that change with its state");
    return table;
}

void States::Show(ControlState value)
{
    // Repeated calls with the same state must not restart the blend.
    if (value == state)
        return;
    state = value;
    // What is not on screen shows its state from the start.
    if (!IsActive())
        return;
    // Begins at what is shown now, not at the last target, so a press let go halfway turns back
    // without a jump.
    before = now;
    elapsed = 0;
    seconds = state == ControlState::Pressed ? pressSeconds : releaseSeconds;
}

void States::OnEnable()
{
    // Done once for a given number of parts. A second time would take a tinted or hidden part for
    // its original and forget the shift already added to its position.
    if (own.size() != parts.size())
        Remember();
    // With seconds at 0 OnUpdate has nothing to do, and a blend that was cut short is completed by
    // the loop below.
    elapsed = seconds = 0;
    for (size_t i = 0; i < parts.size(); i++)
        Apply(i, 1);
}

void States::OnUpdate()
{
    if (elapsed >= seconds)
        return;
    elapsed += Clock::RealFrameTime();
    // Eases out: 0.04 of 0.08 seconds leaves 0.5, which makes a progress of 0.75.
    const float left = 1 - Clamp01(elapsed / seconds);
    for (size_t i = 0; i < parts.size(); i++)
        Apply(i, 1 - left * left);
}

// The parts as they were made.
void States::Remember()
{
    own.assign(parts.size(), {});
    for (size_t i = 0; i < parts.size(); i++)
    {
        const SceneObject* part = parts[i].part.Get();
        // A missing part still takes its entry, so that the indices match those of parts.
        own[i].isShown = part && part->IsActive();
        if (const Graphic* graphic = part ? part->Find<Graphic>() : nullptr)
            own[i].color = graphic->GetColor();
        if (const Label* label = part ? part->Find<Label>() : nullptr)
            own[i].style = label->Style();
    }
    // Gives all three lists the same size, which Apply relies on, with shift 0, scale 1 and alpha
    // 1.
    now = before = own;
}

void States::Apply(size_t index, float progress)
{
    const StatePart& looks = parts[index];
    SceneObject* part = looks.part.Get();
    if (!part)
        return;
    Graphic* graphic = part->Find<Graphic>();
    const Applied& from = before[index];
    Applied& shown = now[index];
    // Being shown and the style cannot be blended; they switch at the first step.
    if (const auto wanted = Wanted(looks, state, &StateLook::shown, own[index].isShown))
        part->SetActive(*wanted);
    if (const auto wanted = Wanted(looks, state, &StateLook::style, own[index].style))
        if (Label* label = part->Find<Label>())
            label->SetStyle(*wanted);
    if (const auto wanted = Wanted(looks, state, &StateLook::color, own[index].color); wanted && graphic)
        graphic->SetColor(shown.color = Mix(from.color, *wanted, progress));
    if (const auto wanted = Wanted(looks, state, &StateLook::shift, Vec2f()))
    {
        Rect* rect = part->FindOrAdd<Rect>();
        const Vec2f shift = Lerp(from.shift, *wanted, progress);
        // Adds only what changed since the last step, so that moves made by others are kept. On
        // the way from 0 to -4, a step from -3 to -4 adds -1.
        rect->SetPosition(rect->Position() + shift - shown.shift);
        shown.shift = shift;
    }
    if (const auto wanted = Wanted(looks, state, &StateLook::scale, 1.0f))
    {
        // Unlike the shift, the scale replaces whatever the object had.
        shown.scale = Lerp(from.scale, *wanted, progress);
        part->SetLocalScale({shown.scale, shown.scale, 1});
    }
    // The group is added only to parts for which some state names alpha.
    if (const auto wanted = Wanted(looks, state, &StateLook::alpha, 1.0f))
        part->FindOrAdd<CanvasGroup>()->SetAlpha(shown.alpha = Lerp(from.alpha, *wanted, progress));
}
