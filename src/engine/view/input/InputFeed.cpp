#include "engine/base/Clock.h"
#include "engine/view/input/InputState.h"

#include <algorithm>
#include <set>
#include <utility>

namespace Input {
namespace {

using Kind = InputEvent::Kind;

// Fingers count from 1, see Window.
constexpr int mouseTouch = 0;

Vec2f Flat(Vec3f place)
{
    return {place.x, place.y};
}

void ApplyTouch(const InputEvent& event)
{
    std::vector<Touch>& touches = GetState().touches;
    const auto touch = std::ranges::find(touches, event.code, &Touch::id);
    if (event.kind == Kind::TouchDown)
    {
        if (touch == touches.end())
            touches.push_back({event.code, Flat(event.place), {}, Phase::Began});
        return;
    }
    if (touch == touches.end())
        return;
    touch->delta += Flat(event.place) - touch->position;
    touch->position = Flat(event.place);
    if (event.kind == Kind::TouchUp)
        touch->phase = Phase::Ended;
    else if (event.kind == Kind::TouchCancel)
        touch->phase = Phase::Cancelled;
    else if (touch->phase == Phase::Stationary)
        touch->phase = Phase::Moved;
}

void Press(Switch& one)
{
    one.down = one.down || !one.held;
    one.held = true;
    one.presses++;
}

void Release(Switch& one)
{
    one.up = one.up || one.held;
    one.held = false;
}

void Apply(const InputEvent& event)
{
    State& state = GetState();
    switch (event.kind)
    {
    case Kind::TouchDown:
    case Kind::TouchMove:
    case Kind::TouchUp:
    case Kind::TouchCancel:
        return ApplyTouch(event);
    case Kind::MouseMove:
        state.mouse = Flat(event.place);
        return ApplyTouch({Kind::TouchMove, mouseTouch, event.place, {}});
    case Kind::ButtonDown:
        state.mouse = Flat(event.place);
        if (event.code == 0)
            ApplyTouch({Kind::TouchDown, mouseTouch, event.place, {}});
        return Press(state.buttons[event.code]);
    case Kind::ButtonUp:
        state.mouse = Flat(event.place);
        if (event.code == 0)
            ApplyTouch({Kind::TouchUp, mouseTouch, event.place, {}});
        return Release(state.buttons[event.code]);
    case Kind::Scroll:
        state.scroll += Flat(event.place);
        return;
    case Kind::KeyDown:
        return Press(state.keys[event.code]);
    case Kind::KeyRepeat:
        state.keys[event.code].presses++;
        return;
    case Kind::KeyUp:
        return Release(state.keys[event.code]);
    case Kind::Text:
        state.typed += event.text;
        return;
    case Kind::Acceleration:
        state.acceleration = event.place;
        return;
    }
}

// What a press and its release have in common: the device's part and the code.
std::optional<std::pair<int, int32_t>> SourceOf(const InputEvent& event)
{
    switch (event.kind)
    {
    case Kind::TouchDown:
    case Kind::TouchMove:
    case Kind::TouchUp:
    case Kind::TouchCancel:
        return {{0, event.code}};
    case Kind::ButtonDown:
    case Kind::ButtonUp:
        return {{1, event.code}};
    case Kind::KeyDown:
    case Kind::KeyRepeat:
    case Kind::KeyUp:
        return {{2, event.code}};
    default:
        return {};
    }
}

// Begins or ends something.
bool Changes(Kind kind)
{
    switch (kind)
    {
    case Kind::TouchDown:
    case Kind::TouchUp:
    case Kind::TouchCancel:
    case Kind::ButtonDown:
    case Kind::ButtonUp:
    case Kind::KeyDown:
    case Kind::KeyUp:
        return true;
    default:
        return false;
    }
}

bool Edits(const InputEvent& event)
{
    const Key key = Key(event.code);
    return (event.kind == Kind::KeyDown || event.kind == Kind::KeyRepeat) &&
           (key == Key::Backspace || key == Key::Delete || (key >= Key::Left && key <= Key::End));
}

void EndFrame()
{
    State& state = GetState();
    std::erase_if(state.touches, [](const Touch& touch) {
        return touch.phase == Phase::Ended || touch.phase == Phase::Cancelled;
    });
    for (Touch& touch : state.touches)
    {
        touch.delta = {};
        touch.phase = Phase::Stationary;
    }
    for (auto* switches : {&state.keys, &state.buttons})
        for (auto& [code, one] : *switches)
            one = {.held = one.held};
    state.scroll = {};
    state.typed.clear();
}

}

void Feed(const InputEvent& event)
{
    if (!GetState().playing)
        GetState().waiting.push_back(event);
}

void BeginFrame()
{
    State& state = GetState();
    const int64_t frame = Clock::FrameNumber();
    EndFrame();
    if (state.playing)
        for (auto& entries = state.playing->entries;
             state.played < entries.size() && entries[state.played].frame <= frame; state.played++)
            state.waiting.push_back(entries[state.played].event);

    // A key or finger changes once a frame. What more it does waits for the next one, in order.
    std::set<std::pair<int, int32_t>> changed, late;
    std::vector<InputEvent> later;
    bool isTypingLate = false;
    for (InputEvent& event : std::exchange(state.waiting, {}))
    {
        // Text fields edit first and insert afterwards, so text and editing keys must not overtake each
        // other.
        const bool isText = event.kind == Kind::Text;
        if ((isText && isTypingLate) || (Edits(event) && (isTypingLate || !state.typed.empty())))
        {
            isTypingLate = true;
            if (!isText)
                late.insert(*SourceOf(event));
            later.push_back(std::move(event));
            continue;
        }
        if (const auto source = SourceOf(event))
        {
            if (late.contains(*source) || (Changes(event.kind) && !changed.insert(*source).second))
            {
                late.insert(*source);
                isTypingLate |= Edits(event);
                later.push_back(std::move(event));
                continue;
            }
        }
        if (state.recording)
            state.recorded.entries.push_back({frame, event});
        Apply(event);
    }
    state.waiting.insert(state.waiting.begin(), later.begin(), later.end());
}

void ReleaseAll()
{
    const State& state = GetState();
    for (const Touch& touch : state.touches)
        if (touch.id != mouseTouch)
            Feed({Kind::TouchCancel, touch.id, {touch.position.x, touch.position.y, 0}, {}});
    for (const auto& [code, one] : state.buttons)
        if (one.held)
            Feed({Kind::ButtonUp, code, {state.mouse.x, state.mouse.y, 0}, {}});
    for (const auto& [code, one] : state.keys)
        if (one.held)
            Feed({Kind::KeyUp, code, {}, {}});
}

void Reset()
{
    State& state = GetState();
    const Vec2f mouse = state.mouse;
    state = {};
    state.mouse = mouse;
}

void Play(InputRecord record)
{
    State& state = GetState();
    std::ranges::stable_sort(record.entries, {}, &InputRecord::Entry::frame);
    state.playing = std::move(record);
    state.played = 0;
    state.waiting.clear();
}

void StartRecording()
{
    GetState().recording = true;
    GetState().recorded = {};
}

InputRecord Recorded()
{
    return GetState().recorded;
}

}
