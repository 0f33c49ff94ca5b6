#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/base/text/EnumNames.h"

#include <cstdint>
#include <string>
#include <string_view>

// Printable keys are their own ASCII code, letters in lower case: the back-quote is 96.
enum class Key : int32_t
{
    None = 0,
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Escape = 27, // also Android's back key
    Space = 32,
    Delete = 127,
    Up = 256,
    Down,
    Left,
    Right,
    Home,
    End,
    PageUp,
    PageDown,
    Insert,
    Shift,
    Control,
    Alt,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12
};
std::span<const EnumName> NamesOf(Key);

struct InputEvent;

// What the player does, as the state of this frame: every query answers the same until the next frame, and
// edges last one frame. A press or release that comes between two frames is seen where it happened: what the
// finger, the mouse or the key did after it, and all that followed, belongs to the next frame. Positions are
// pixels from the bottom left. Main thread.
namespace Input {

enum class Phase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled
};

struct Touch
{
    int id = 0;
    Vec2f position;
    Vec2f delta;
    Phase phase = Phase::Began;
};

// On the desktop the left mouse button is touch 0.
size_t TouchCount();
// Throws std::logic_error when there is no such touch.
const Touch& GetTouch(size_t index);

Vec2f MousePosition();
Vec2f MouseScroll();
// 0 left, 1 right, 2 middle.
bool IsButtonDown(int button); // since this frame
bool IsButtonHeld(int button);
bool IsButtonUp(int button); // since this frame

bool IsKeyDown(Key key);
bool IsKeyHeld(Key key);
bool IsKeyUp(Key key);
// Its press is used up: nobody else sees it go down in this frame.
void TakeKey(Key key);

// What was typed in this frame, as UTF-8: for text fields. Keys that edit come as keys; held ones repeat
// here.
std::string_view TypedText();
// How often it went down or repeated in this frame.
int KeyPresses(Key key);
// A text field that has the focus wants the on-screen keyboard and candidates near it.
void StartTextEntry(RectI near);
void StopTextEntry();
bool IsTextEntryOn();
RectI TextEntryPlace();

Vec3f Acceleration(); // zero without a sensor

// Makes the events that were fed since the last frame the state of this one.
void BeginFrame();
void Feed(const InputEvent& event);
// What is held ends in the next frame, touches as cancelled: when the window loses the focus.
void ReleaseAll();
// Forgets everything: between tests.
void Reset();

}
