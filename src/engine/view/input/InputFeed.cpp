/*
 * Turns input events into the state that is read during one frame. Feed queues live events, and
 * Play puts a record in their place. BeginFrame clears what belonged to the last frame, queues the
 * recorded events that are due and applies as many waiting events as FrameShare lets through. The
 * others keep their order and wait for a later frame. All steps share the one State behind
 * GetState.
 */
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

// A second TouchDown for a known id is ignored, and so are moves and ends of an unknown one, such
// as mouse moves with no button down.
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
    // Adds up over the frame: moves from x 10 to 12 and on to 15 give a delta of 5. EndFrame sets
    // it back.
    touch->delta += Flat(event.place) - touch->position;
    touch->position = Flat(event.place);
    // A touch that moves in the frame it began stays Began, so its beginning is not lost.
    if (event.kind == Kind::TouchUp)
        touch->phase = Phase::Ended;
    else if (event.kind == Kind::TouchCancel)
        touch->phase = Phase::Cancelled;
    else if (touch->phase == Phase::Stationary)
        touch->phase = Phase::Moved;
}

void Press(Switch& one)
{
    // Must come before held is set, as down means the change from free to held. A second press
    // without a release only counts in presses.
    one.down = one.down || !one.held;
    one.held = true;
    one.presses++;
}

void Release(Switch& one)
{
    // Releasing what is not held leaves up as it was, which lets ReleaseAll run over every known
    // switch.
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
        // Moves the mouse's touch if there is one; ApplyTouch drops this while button 0 is free.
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
    case Kind::ReleaseAll:
        // Cancelled, not Ended, so that an interrupted touch does not count as finished.
        for (Touch& touch : state.touches)
            touch.phase = Phase::Cancelled;
        for (auto* switches : {&state.keys, &state.buttons})
            for (auto& [code, one] : *switches)
                Release(one);
        return;
    }
}

// What shows only one state in a frame.
struct Source
{
    enum class Device
    {
        Finger,
        Mouse, // with all its buttons, since they share its place
        Key
    };
    Device device;
    int32_t code = 0;

    auto operator<=>(const Source&) const = default;
};

// Empty for events without such a source, like Scroll or Text, which may come several times in a
// frame and add up or replace each other.
std::optional<Source> SourceOf(const InputEvent& event)
{
    switch (event.kind)
    {
    case Kind::TouchDown:
    case Kind::TouchMove:
    case Kind::TouchUp:
    case Kind::TouchCancel:
        return {{Source::Device::Finger, event.code}};
    case Kind::MouseMove:
    case Kind::ButtonDown:
    case Kind::ButtonUp:
        // The code stays 0 for every button, so a press of button 1 also holds back a later move
        // of the mouse.
        return {{Source::Device::Mouse}};
    case Kind::KeyDown:
    case Kind::KeyRepeat:
    case Kind::KeyUp:
        return {{Source::Device::Key, event.code}};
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

// The range check relies on Left to End standing together in Key. The cast means something only
// for key events, hence the test of the kind.
bool Edits(const InputEvent& event)
{
    const Key key = Key(event.code);
    return (event.kind == Kind::KeyDown || event.kind == Kind::KeyRepeat) &&
           (key == Key::Backspace || key == Key::Delete || (key >= Key::Left && key <= Key::End));
}

// What a frame takes of the waiting events: all up to the first one that would hide an earlier one. So every
// press and release is seen, where it happened and before all that followed.
class FrameShare
{
public:
    // Keeps a memory of what it took, so it must see the events once each and in order. With
    // KeyDown and KeyUp of one key waiting, it takes the first and refuses the second, and the key
    // is held for a frame.
    bool Takes(const InputEvent& event)
    {
        if (isFull || Hides(event))
            return false;
        if (const auto source = SourceOf(event); source && Changes(event.kind))
            changed.insert(*source);
        hasTyped |= event.kind == Kind::Text;
        // What follows belongs to the next frame, or the lifting of a finger would turn its cancelled touch
        // into a click.
        isFull = event.kind == Kind::ReleaseAll;
        return true;
    }

private:
    bool Hides(const InputEvent& event) const
    {
        if (event.kind == Kind::ReleaseAll)
            return !changed.empty();
        // Text fields edit first and insert afterwards.
        if (hasTyped && Edits(event))
            return true;
        const auto source = SourceOf(event);
        // After a press, a move of the same finger or mouse has to wait, or the press would seem
        // to happen at the new place. A KeyRepeat has no place and may follow its KeyDown at once.
        return source && changed.contains(*source) &&
               (Changes(event.kind) || source->device != Source::Device::Key);
    }

    std::set<Source> changed;
    bool hasTyped = false;
    bool isFull = false;
};

// Ended touches go here, one frame after they were shown. Held switches, the mouse place and the
// acceleration stay.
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

// Live events are dropped while a record is set, so that they cannot mix with it.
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
    // Takes late entries too: at frame 12, those of frames 10 to 12 that were not yet queued.
    if (state.playing)
        for (auto& entries = state.playing->entries;
             state.played < entries.size() && entries[state.played].frame <= frame; state.played++)
            state.waiting.push_back(entries[state.played].event);

    FrameShare share;
    // The lambda refers to share, so the search works on this one object and not on a copy.
    const auto rest =
        std::ranges::find_if_not(state.waiting, [&](const InputEvent& event) { return share.Takes(event); });
    for (const InputEvent& event : std::ranges::subrange(state.waiting.begin(), rest))
    {
        // Recorded with the frame that applies it, not the one it was fed in, so playing repeats
        // the same split into frames.
        if (state.recording)
            state.recorded.entries.push_back({frame, event});
        Apply(event);
    }
    state.waiting.erase(state.waiting.begin(), rest);
}

void ReleaseAll()
{
    Feed({Kind::ReleaseAll, 0, {}, {}});
}

void Reset()
{
    State& state = GetState();
    // The mouse is still where it was, though no event will say so until it moves.
    const Vec2f mouse = state.mouse;
    state = {};
    state.mouse = mouse;
}

void Play(InputRecord record)
{
    State& state = GetState();
    // Stable, so that events of one frame keep their order, such as a press before its release.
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
    // A copy; recording goes on.
    return GetState().recorded;
}

}
