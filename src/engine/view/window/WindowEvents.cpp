/*
 * Turns SDL events into the engine's own. Read sorts each event by type, hands fingers to
 * ReadFinger and window changes to ReadWindow, and feeds mouse, wheel, key and text events to
 * Input itself. Closing and quitting only set flags, while changes of focus and pause are told to
 * the components of the ObjectTree. The finger table and hidesText last from one event to the
 * next, so events have to be read in the order in which they came.
 */
#include "engine/tree/ObjectTree.h"
#include "engine/view/input/InputEvent.h"
#include "engine/view/window/WindowMembers.h"

namespace {

// Greek, Cyrillic and what follows them.
bool IsOtherLetter(SDL_Keysym key)
{
    // Keys such as SDLK_UP lie above 0x370 too, since SDL sets a high bit in them. The range of
    // scancodes keeps them out.
    return key.sym >= 0x370 && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
}

Key KeyOf(SDL_Keysym key)
{
    const SDL_Keycode code = key.sym;
    // A shortcut is where it is on a Latin keyboard.
    if (IsOtherLetter(key))
        return Key('a' + key.scancode - SDL_SCANCODE_A);
    // ASCII symbols keep their number, so Key has to use the same ones. A Latin letter beyond
    // them, such as é (0xE9), ends as Key::None.
    if (code > 0 && code < 128)
        return Key(code);
    // Relies on Key listing F1 to F12 in SDL's order: SDLK_F3 becomes Key::F1 + 2.
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return Key(int(Key::F1) + int(code - SDLK_F1));
    switch (code)
    {
    // Android's back button.
    case SDLK_AC_BACK:
        return Key::Escape;
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_UP:
        return Key::Up;
    case SDLK_DOWN:
        return Key::Down;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_PAGEUP:
        return Key::PageUp;
    case SDLK_PAGEDOWN:
        return Key::PageDown;
    case SDLK_INSERT:
        return Key::Insert;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
        return Key::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
        return Key::Control;
    case SDLK_LALT:
    case SDLK_RALT:
        return Key::Alt;
    default:
        return Key::None;
    }
}

int ButtonOf(uint8_t button)
{
    // SDL counts left 1, middle 2, right 3; here right comes before middle. Further buttons only
    // move down by one, so 4 becomes 3.
    return button == SDL_BUTTON_LEFT     ? 0
           : button == SDL_BUTTON_RIGHT  ? 1
           : button == SDL_BUTTON_MIDDLE ? 2
                                         : button - 1;
}

}

// Numbers fingers from 1; 0 means unknown. Places hold id + 1, so that a device's id 0 does not
// look free. With ids 7 and 9 down the table is {8, 10}; when 7 lifts it is {0, 10}, and a new id
// 4 makes it {5, 10} and becomes finger 1, while 9 remains finger 2.
int Window::Members::FingerOf(SDL_FingerID id, bool isNew)
{
    for (size_t i = 0; i < fingers.size(); i++)
        if (fingers[i] == id + 1)
            return int(i) + 1;
    // Only a finger that comes down gets a place. ReadFinger drops the moves and lifts of others.
    if (!isNew)
        return 0;
    for (size_t i = 0; i < fingers.size(); i++)
        if (fingers[i] == 0)
        {
            fingers[i] = id + 1;
            return int(i) + 1;
        }
    fingers.push_back(id + 1);
    return int(fingers.size());
}

void Window::Members::ReadFinger(const SDL_TouchFingerEvent& event)
{
    const int finger = FingerOf(event.fingerId, event.type == SDL_FINGERDOWN);
    if (finger == 0)
        return;
    const auto kind = event.type == SDL_FINGERDOWN ? InputEvent::Kind::TouchDown
                      : event.type == SDL_FINGERUP ? InputEvent::Kind::TouchUp
                                                   : InputEvent::Kind::TouchMove;
    // SDL gives touches as fractions of the window, hence the extent {1, 1}. In a picture of 800
    // by 600, (0.25, 0.25) becomes (200, 450), as y counts upwards here.
    Input::Feed({kind, finger, PixelOf(event.x, event.y, {1, 1}), {}});
    if (event.type == SDL_FINGERUP)
        fingers[size_t(finger) - 1] = 0;
}

void Window::Members::ReadWindow(const SDL_WindowEvent& event)
{
    if (event.event == SDL_WINDOWEVENT_CLOSE)
    {
        isClosed = true;
        // The player may be asked now.
        if ((SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) != 0)
            SDL_RestoreWindow(window);
    }
    else if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED)
    {
        if (Screen::HasOwnResolution())
            return;
        // Asks for pixels, which can outnumber the window's points on a dense display.
        SDL_GL_GetDrawableSize(window, &size.x, &size.y);
        Screen::SetSize(size);
    }
    else if (event.event == SDL_WINDOWEVENT_FOCUS_LOST || event.event == SDL_WINDOWEVENT_FOCUS_GAINED)
    {
        const bool focused = event.event == SDL_WINDOWEVENT_FOCUS_GAINED;
        // Once the focus is gone, the release of a held key may go to another window. Everything
        // is let go before the components hear of the loss.
        if (!focused)
            Input::ReleaseAll();
        ObjectTree::Get().Tell([focused](Component& component) { component.OnFocus(focused); });
    }
    else if (event.event == SDL_WINDOWEVENT_MINIMIZED || event.event == SDL_WINDOWEVENT_RESTORED)
    {
        const bool paused = event.event == SDL_WINDOWEVENT_MINIMIZED;
        ObjectTree::Get().Tell([paused](Component& component) { component.OnPause(paused); });
    }
}

void Window::Members::Read(const SDL_Event& event)
{
    using Kind = InputEvent::Kind;
    switch (event.type)
    {
    case SDL_QUIT:
        isEndWanted = true;
        return;
    case SDL_WINDOWEVENT:
        return ReadWindow(event.window);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return ReadFinger(event.tfinger);
    // SDL also makes mouse events out of touches. Without the test of `which`, here and for the
    // buttons, a finger would be fed twice.
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            Input::Feed({Kind::MouseMove, 0, PixelOf(event.motion.x, event.motion.y), {}});
        return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.which != SDL_TOUCH_MOUSEID)
            Input::Feed({event.type == SDL_MOUSEBUTTONDOWN ? Kind::ButtonDown : Kind::ButtonUp,
                         ButtonOf(event.button.button),
                         PixelOf(event.button.x, event.button.y),
                         {}});
        return;
    case SDL_MOUSEWHEEL:
        // These are amounts, not a place, so they do not go through PixelOf.
        return Input::Feed({Kind::Scroll, 0, {event.wheel.preciseX, event.wheel.preciseY, 0}, {}});
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        // X11 types the letter of such a shortcut, too. What an input method completes meanwhile stays.
        hidesText = event.type == SDL_KEYDOWN && (event.key.keysym.mod & KMOD_CTRL) != 0 &&
                    IsOtherLetter(event.key.keysym);
        if (const Key key = KeyOf(event.key.keysym); key != Key::None)
            Input::Feed({event.type == SDL_KEYUP ? Kind::KeyUp
                         : event.key.repeat != 0 ? Kind::KeyRepeat
                                                 : Kind::KeyDown,
                         int32_t(key),
                         {},
                         {}});
        return;
    // Text comes after the key press that made it, so the last key event decides. The next key
    // event without Ctrl, or any release, lets text through again.
    case SDL_TEXTINPUT:
        if (!hidesText)
            Input::Feed({Kind::Text, 0, {}, event.text.text});
        return;
    default:
        return;
    }
}
