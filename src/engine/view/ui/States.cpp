/*
 * Moves the parts of a control from the look of one state to that of the next. Show takes what is
 * applied at the moment as the start, OnUpdate advances the time, and Apply writes the mixed
 * values to each part. The lists now and before run parallel to parts: one holds what was last
 * written, the other where the change began. A change in the middle of another thus goes on from
 * where the parts stand.
 */
#include "engine/view/ui/States.h"

#include "engine/base/Clock.h"
#include "engine/base/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/CanvasGroup.h"
#include "engine/view/ui/Graphic.h"
#include "engine/view/ui/Rect.h"

namespace {

constexpr float pressSeconds = 0.08f;
constexpr float releaseSeconds = 0.12f;

Color Mix(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

template <class T>
void TakeOver(std::optional<T>& value, const std::optional<T>& atRest)
{
    if (!value)
        value = atRest;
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
            .Add("shown", &StateLook::shown, "Whether the part is there at all");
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

StateLook States::LookOf(const StatePart& part) const
{
    // Indexed by the state, so the order here must be that of ControlState.
    const StateLook* looks[] = {&part.rest, &part.hover, &part.pressed, &part.disabled, &part.selected};
    // A copy, so that filling the gaps from the rest look leaves the part's own settings alone.
    StateLook look = *looks[size_t(state)];
    TakeOver(look.color, part.rest.color);
    TakeOver(look.shift, part.rest.shift);
    TakeOver(look.scale, part.rest.scale);
    TakeOver(look.alpha, part.rest.alpha);
    TakeOver(look.shown, part.rest.shown);
    return look;
}

void States::Show(ControlState value)
{
    // Control calls this after each change of a flag, often with the same state. Without the check
    // a running change would start over.
    if (value == state)
        return;
    state = value;
    before = now;
    elapsed = 0;
    // While inactive the change takes no time, and the new look is put in place at once.
    seconds = IsActive() ? (state == ControlState::Pressed ? pressSeconds : releaseSeconds) : 0;
    if (seconds == 0)
        OnEnable();
}

void States::OnEnable()
{
    // With both at 0, OnUpdate has nothing left to do until the next Show.
    elapsed = seconds = 0;
    for (size_t i = 0; i < parts.size(); i++)
        Apply(i, 1);
}

void States::OnUpdate()
{
    if (elapsed >= seconds)
        return;
    elapsed += Clock::RealFrameTime();
    const float left = 1 - Clamp01(elapsed / seconds);
    // Fast at first and slow towards the end: after half the time left is 0.5, and progress is
    // already 0.75.
    for (size_t i = 0; i < parts.size(); i++)
        Apply(i, 1 - left * left);
}

void States::Apply(size_t index, float progress)
{
    SceneObject* part = parts[index].part.Get();
    if (!part)
        return;
    // Both can still be shorter than parts, as on the first call, and are indexed below.
    now.resize(parts.size());
    before.resize(parts.size());
    const StateLook look = LookOf(parts[index]);
    const Applied& from = before[index];
    Applied& shown = now[index];
    if (look.shown)
        part->SetActive(*look.shown);
    if (Graphic* graphic = look.color ? part->Find<Graphic>() : nullptr)
        graphic->SetColor(shown.color = Mix(from.color, *look.color, progress));
    if (Rect* rect = look.shift ? part->Find<Rect>() : nullptr)
    {
        const Vec2f shift = Lerp(from.shift, *look.shift, progress);
        // Replaces the last shift by the new one and so keeps moves made by others. At y 99 with a
        // last shift of -1, a new shift of -3 leads to 97.
        rect->SetPosition(rect->Position() + shift - shown.shift);
        shown.shift = shift;
    }
    if (look.scale)
    {
        shown.scale = Lerp(from.scale, *look.scale, progress);
        part->SetLocalScale({shown.scale, shown.scale, 1});
    }
    // A part without a CanvasGroup gets one here, but only if its look names an alpha.
    if (look.alpha)
        part->FindOrAdd<CanvasGroup>()->SetAlpha(shown.alpha = Lerp(from.alpha, *look.alpha, progress));
}
