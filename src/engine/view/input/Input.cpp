/*
 * Answers questions about the player's input from one shared State. Keys and buttons are looked up
 * by their code in maps of switches; touches, mouse and text are read directly. Most calls only
 * read, but TakeKey and the text entry calls change the State for everyone who asks later.
 */
#include "engine/view/input/Input.h"

#include "engine/view/input/InputState.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace {

// Keys that stand for themselves.
constexpr std::string_view printable =
    "!\"#$%&'()*+,-./0123456789:;<=>?@[\\]^_`abcdefghijklmnopqrstuvwxyz{|}~";

}

std::span<const EnumName> NamesOf(Key)
{
    static constexpr EnumName named[] = {
        {8, "Backspace"}, {9, "Tab"},       {13, "Enter"},   {27, "Escape"},    {32, "Space"},
        {127, "Delete"},  {256, "Up"},      {257, "Down"},   {258, "Left"},     {259, "Right"},
        {260, "Home"},    {261, "End"},     {262, "PageUp"}, {263, "PageDown"}, {264, "Insert"},
        {265, "Shift"},   {266, "Control"}, {267, "Alt"},    {268, "F1"},       {269, "F2"},
        {270, "F3"},      {271, "F4"},      {272, "F5"},     {273, "F6"},       {274, "F7"},
        {275, "F8"},      {276, "F9"},      {277, "F10"},    {278, "F11"},      {279, "F12"}};
    // Put together while compiling and kept for the whole run, so the span that is returned stays
    // valid.
    static constexpr auto names = [] {
        std::array<EnumName, std::size(named) + printable.size()> all;
        const auto next = std::ranges::copy(named, all.begin()).out;
        // The code is the character itself, and its name a view of that one character: 97 is "a".
        for (size_t i = 0; i < printable.size(); i++)
            next[std::ptrdiff_t(i)] = {printable[i], printable.substr(i, 1)};
        return all;
    }();
    return names;
}

namespace Input {
namespace {

// A code that was never seen gives a switch in its default state, and asking adds nothing to the
// map.
Switch Find(const std::map<int32_t, Switch>& switches, int32_t code)
{
    const auto found = switches.find(code);
    return found == switches.end() ? Switch() : found->second;
}

}

State& GetState()
{
    // Made at the first call, so it is there even for code that runs before main.
    static State state;
    return state;
}

size_t TouchCount()
{
    return GetState().touches.size();
}

const Touch& GetTouch(size_t index)
{
    if (index >= GetState().touches.size())
        throw std::logic_error("There is no such touch");
    // A reference into the State: copy the touch to keep it beyond this frame.
    return GetState().touches[index];
}

Vec2f MousePosition()
{
    return GetState().mouse;
}

Vec2f MouseScroll()
{
    return GetState().scroll;
}

bool IsButtonDown(int button)
{
    return Find(GetState().buttons, button).down;
}

bool IsButtonHeld(int button)
{
    return Find(GetState().buttons, button).held;
}

bool IsButtonUp(int button)
{
    return Find(GetState().buttons, button).up;
}

bool IsKeyDown(Key key)
{
    return Find(GetState().keys, int32_t(key)).down;
}

bool IsKeyHeld(Key key)
{
    return Find(GetState().keys, int32_t(key)).held;
}

bool IsKeyUp(Key key)
{
    return Find(GetState().keys, int32_t(key)).up;
}

void TakeKey(Key key)
{
    // Held and up stay as they are, so IsKeyHeld still sees the key. A key that was never seen
    // gets an entry here.
    Switch& taken = GetState().keys[int32_t(key)];
    taken.down = false;
    taken.presses = 0;
}

int KeyPresses(Key key)
{
    return Find(GetState().keys, int32_t(key)).presses;
}

std::string_view TypedText()
{
    // A view into the State, which has to be copied to outlast the frame.
    return GetState().typed;
}

void StartTextEntry(RectI near)
{
    // Calling it again while text entry is on just moves the place.
    GetState().textEntry = near;
}

void StopTextEntry()
{
    GetState().textEntry.reset();
}

bool IsTextEntryOn()
{
    return GetState().textEntry.has_value();
}

RectI TextEntryPlace()
{
    // Without text entry this is a default rectangle; IsTextEntryOn tells the two cases apart.
    return GetState().textEntry.value_or(RectI());
}

Vec3f Acceleration()
{
    return GetState().acceleration;
}

}
