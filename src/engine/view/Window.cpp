/*
 * Opens an SDL window with its OpenGL context and painter, and runs both ends of a frame. Update
 * first applies what the program asked of Screen and Input, then passes on SDL's events; drawing
 * comes next, and Present shows the picture and keeps the frame rate. SDL's positions run from the
 * top left in points or fractions, the program's from the bottom left in picture pixels, so they
 * are converted on the way.
 */
#include "engine/view/Window.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/tree/ObjectTree.h"
#include "engine/view/Input.h"
#include "engine/view/InputEvent.h"
#include "engine/view/Screen.h"

#include <SDL.h>

#include <cmath>
#include <cstdlib>
#include <vector>

struct Window::Members
{
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<::Painter> painter;
    bool closeWanted = false;
    bool visible = false;
    bool entersText = false;
    // Of the picture, as the screen last knew it.
    Vec2i size;
    bool full = false;
    // Finger k of the program is the device's fingers[k - 1]; 0 marks a free place.
    std::vector<SDL_FingerID> fingers;
    double begun = 0; // this frame
    double lastShown = 0;

    // The painter goes first, while its context still exists, then the context and the window. The
    // null checks serve an Open that failed half way. Members is made only after SDL_InitSubSystem
    // succeeded, so the last call has its partner.
    ~Members()
    {
        painter.reset();
        if (context)
            SDL_GL_DeleteContext(context);
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    // Scales from the given size to the picture and turns y over. With a picture of 1920 by 1080
    // and a window of 960 by 540 points, (480, 135) becomes (960, 810). Touches come as fractions,
    // so their size is 1 by 1.
    Vec3f PixelOf(float x, float y, Vec2i of) const
    {
        const Vec2i picture = Screen::Size();
        return {x * float(picture.x) / float(of.x), float(picture.y) - y * float(picture.y) / float(of.y), 0};
    }
    Vec3f PixelOf(int x, int y) const
    {
        Vec2i points;
        SDL_GetWindowSize(window, &points.x, &points.y);
        return PixelOf(float(x), float(y), points);
    }
    int FingerOf(SDL_FingerID id, bool isNew);

    void Read(const SDL_Event& event);
    void ReadFinger(const SDL_TouchFingerEvent& event);
    void ReadWindow(const SDL_WindowEvent& event);
    void FollowScreen();
    void FollowTextEntry();
};

namespace {

// Below 128 SDL's codes are characters, and Key must use the same numbers. Function keys are
// shifted as a block, so F1 to F12 must follow one another in Key: F5 is F1 plus 4. A key that is
// not covered gives None and is not fed.
Key KeyOf(SDL_Keycode code)
{
    if (code > 0 && code < 128)
        return Key(code);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return Key(int(Key::F1) + int(code - SDLK_F1));
    switch (code)
    {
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

// SDL counts left, middle and right as 1, 2 and 3; here they are 0, 2 and 1. Further buttons move
// down by one, so 4 becomes 3.
int ButtonOf(uint8_t button)
{
    return button == SDL_BUTTON_LEFT     ? 0
           : button == SDL_BUTTON_RIGHT  ? 1
           : button == SDL_BUTTON_MIDDLE ? 2
                                         : button - 1;
}

Error Failure(std::string_view what)
{
    return {Format("{0}: {1}", what, SDL_GetError())};
}

// Needs SDL's video to be running: before that the driver's name is null, from which no
// string_view can be made.
bool HasDisplay()
{
    // SDL quietly draws off screen when it finds none.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

}

// Gives small numbers from 1 for SDL's ids, and 0 for one that is unknown and not new. Ids are
// stored plus one, so that id 0 is not taken for a free place. With 7 and 9 down the list is 8,
// 10; when 7 lifts it is 0, 10, and the next finger is number 1 again.
int Window::Members::FingerOf(SDL_FingerID id, bool isNew)
{
    for (size_t i = 0; i < fingers.size(); i++)
        if (fingers[i] == id + 1)
            return int(i) + 1;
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
    Input::Feed({kind, finger, PixelOf(event.x, event.y, {1, 1}), {}});
    // The place is freed but the list does not shrink, since the other fingers' numbers are their
    // places.
    if (event.type == SDL_FINGERUP)
        fingers[size_t(finger) - 1] = 0;
}

void Window::Members::ReadWindow(const SDL_WindowEvent& event)
{
    if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED)
    {
        if (Screen::HasOwnResolution())
            return;
        // The size is noted here along with Screen, or FollowScreen would take the user's resizing
        // for a wish of the program and set the window's size again.
        SDL_GL_GetDrawableSize(window, &size.x, &size.y);
        Screen::SetSize(size);
    }
    else if (event.event == SDL_WINDOWEVENT_FOCUS_LOST || event.event == SDL_WINDOWEVENT_FOCUS_GAINED)
    {
        const bool focused = event.event == SDL_WINDOWEVENT_FOCUS_GAINED;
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
        closeWanted = true;
        return;
    case SDL_WINDOWEVENT:
        return ReadWindow(event.window);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return ReadFinger(event.tfinger);
    case SDL_MOUSEMOTION:
        // SDL also makes mouse events out of touches. They are dropped, as the finger events are
        // fed themselves.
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
        return Input::Feed({Kind::Scroll, 0, {event.wheel.preciseX, event.wheel.preciseY, 0}, {}});
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        if (const Key key = KeyOf(event.key.keysym.sym); key != Key::None)
            Input::Feed({event.type == SDL_KEYUP ? Kind::KeyUp
                         : event.key.repeat != 0 ? Kind::KeyRepeat
                                                 : Kind::KeyDown,
                         int32_t(key),
                         {},
                         {}});
        return;
    case SDL_TEXTINPUT:
        return Input::Feed({Kind::Text, 0, {}, event.text.text});
    default:
        return;
    }
}

void Window::Members::FollowScreen()
{
    if (Screen::IsFullScreen() != full)
    {
        full = Screen::IsFullScreen();
        SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
    // In full screen the display keeps its own resolution and the picture is stretched.
    if (Screen::Size() != size)
    {
        size = Screen::Size();
        if (!full)
            SDL_SetWindowSize(window, size.x, size.y);
    }
}

void Window::Members::FollowTextEntry()
{
    if (Input::IsTextEntryOn())
    {
        Vec2i points;
        SDL_GetWindowSize(window, &points.x, &points.y);
        const RectI near = Input::TextEntryPlace();
        const Vec2i picture = Screen::Size();
        // The reverse of PixelOf, in whole numbers, so it multiplies before it divides. With a
        // picture 1080 high and a window of 540 points, a top edge at 270 lands (1080 - 270) * 540
        // / 1080 = 405 points from the top.
        SDL_Rect place = {
            near.MinX() * points.x / picture.x, (picture.y - near.MaxY()) * points.y / picture.y,
            std::abs(near.width) * points.x / picture.x, std::abs(near.height) * points.y / picture.y};
        SDL_SetTextInputRect(&place);
    }
    if (Input::IsTextEntryOn() == entersText)
        return;
    entersText = !entersText;
    if (entersText)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

Window::Window(std::unique_ptr<Members> members) : members(std::move(members))
{
}

// Defaulted here, where Members is complete; unique_ptr could not delete it otherwise.
Window::~Window() = default;

Result<std::unique_ptr<Window>> Window::Open(const std::string& title, Vec2i size, Kind kind)
{
    // SDL chooses its driver when video starts, so the hint has to come before that.
    if (kind == Kind::OffScreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return Failure("There is no display");
    auto members = std::make_unique<Members>();
    members->visible = kind == Kind::Visible;
    if (members->visible && !HasDisplay())
        return Error{"There is no display. With --headless the program draws without one."};

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    members->window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!members->window)
        return Failure("The window does not open");
    members->context = SDL_GL_CreateContext(members->window);
    if (!members->context)
        return Failure("OpenGL 3.3 is missing");
    // entersText begins as false, so SDL must begin that way too, or FollowTextEntry would see no
    // change to pass on.
    SDL_StopTextInput();

    SDL_GL_GetDrawableSize(members->window, &members->size.x, &members->size.y);
    SDL_DisplayMode display = {};
    // A window that is not visible, or a display that can't be asked, counts as a screen of the
    // wanted size at 60 frames a second.
    if (SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(members->window), &display) == 0 &&
        members->visible)
        Screen::SetNative({display.w, display.h}, display.refresh_rate);
    else
        Screen::SetNative(size, 60);
    Screen::SetSize(members->size);
    // Needs a current context, which SDL_GL_CreateContext has just made.
    members->painter = MakeGlPainter();
    if (!members->painter->HasGpu())
        Screen::SetQualityLevel(1);
    return std::unique_ptr<Window>(new Window(std::move(members)));
}

void Window::Update()
{
    members->begun = Clock::RealTime();
    // Comes before the events, so that the window follows Screen before positions are converted.
    // Input begins its frame last, when the events have been fed.
    members->FollowScreen();
    members->FollowTextEntry();
    SDL_Event event;
    while (SDL_PollEvent(&event) != 0)
        members->Read(event);
    Input::BeginFrame();
}

bool Window::IsCloseWanted() const
{
    return members->closeWanted;
}

Painter& Window::Painter()
{
    return *members->painter;
}

void Window::Present()
{
    Members& own = *members;
    if (own.visible)
    {
        Vec2i drawable;
        SDL_GL_GetDrawableSize(own.window, &drawable.x, &drawable.y);
        own.painter->EndFrame(drawable);
    }
    else
        own.painter->Finish();
    // Taken before the wait below, so that idle time does not count; seconds times 1000 are
    // milliseconds.
    Screen::SetFrameTimings({.cpu = float(Clock::RealTime() - own.begun) * 1000});

    // Off screen no display sets the pace; a stepped clock is always in time.
    const int wanted = own.visible ? Screen::TargetFrameRate() : Screen::NativeFrameRate();
    if (wanted > 0)
    {
        // At 30 frames a second, last shown at 10.000 and now at 10.020, about 13 ms are left. A
        // wait of a second or more, as after a clock set back, is skipped.
        const double wait = own.lastShown + 1.0 / wanted - Clock::RealTime();
        if (wait > 0 && wait < 1)
            SDL_Delay(uint32_t(wait * 1000));
        own.lastShown = Clock::RealTime();
    }
    if (!own.visible)
        return;
    // The swap waits for the display if no rate is wanted or the wanted one reaches the display's
    // own. For 30 on a display of 60 the delay above has set the pace, so the interval is 0.
    SDL_GL_SetSwapInterval(wanted <= 0 || wanted >= Screen::NativeFrameRate() ? 1 : 0);
    SDL_GL_SwapWindow(own.window);
}
