#include "engine/view/window/WindowMembers.h"

#include "engine/base/Clock.h"
#include "engine/base/text/Format.h"
#include "engine/view/input/Input.h"

#include <algorithm>
#include <cstdlib>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>
#include <utility>

namespace {

Error Failure(std::string_view what)
{
    return {Format("{0}: {1}", what, SDL_GetError())};
}

// Before the driver is loaded: that and the first picture take 37 MB.
void PrepareHeap()
{
    // A software driver takes and returns a large block for every instance. Left alone, the heap would grow
    // and shrink each time, which costs more than the drawing.
    constexpr int room = 48 << 20;
    mallopt(M_MMAP_THRESHOLD, 2 * room);
    mallopt(M_TRIM_THRESHOLD, 8 * room);

    // In small pages the first use of that memory was a third of the start in a virtual machine.
    void* volatile block = std::malloc(room); // volatile, or the compiler leaves it out
    std::free(block);
    madvise(static_cast<char*>(sbrk(0)) - room, room, MADV_HUGEPAGE);
}

bool HasDisplay()
{
    // SDL quietly draws off screen when it finds none.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

}

void Window::Members::FollowScreen()
{
    if (Screen::IsFullScreen() != full)
    {
        full = Screen::IsFullScreen();
        SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
    const Vec2i before = std::exchange(size, Screen::Size());
    // In full screen the display keeps its own resolution and the picture is stretched.
    if (full)
        return;
    if (visible && (HasNewBorder() || size != before))
        KeepOnDisplay();
    if (size != before)
        SDL_SetWindowSize(window, size.x, size.y);
}

bool Window::Members::HasNewBorder()
{
    std::array<int, 4> now = {};
    SDL_GetWindowBordersSize(window, &now[0], &now[1], &now[2], &now[3]);
    return std::exchange(border, now) != now;
}

// A window that is larger than the display would hide the buttons that make it smaller again.
void Window::Members::KeepOnDisplay()
{
    SDL_Rect room = {};
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room) != 0)
        return;
    const auto [top, left, bottom, right] = *border;
    const Vec2i low = {room.x + left, room.y + top};
    const Vec2i most = {room.w - left - right, room.h - top - bottom};
    Screen::SetRoom(most);
    Screen::SetSize(size = {std::min(size.x, most.x), std::min(size.y, most.y)});
    Vec2i place;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    const Vec2i inside = {std::clamp(place.x, low.x, low.x + most.x - size.x),
                          std::clamp(place.y, low.y, low.y + most.y - size.y)};
    if (inside != place)
        SDL_SetWindowPosition(window, inside.x, inside.y);
}

void Window::Members::FollowTextEntry()
{
    if (Input::IsTextEntryOn())
    {
        Vec2i points;
        SDL_GetWindowSize(window, &points.x, &points.y);
        const RectI near = Input::TextEntryPlace();
        const Vec2i picture = Screen::Size();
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

Result<void> Window::Members::Open(const std::string& title, Vec2i wanted)
{
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    // Without SDL_WINDOW_ALLOW_HIGHDPI: a desktop with a scale enlarges the picture, and all sizes hold
    // there, too.
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wanted.x,
                              wanted.y, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (!window)
        return Failure("The window does not open");
    context = SDL_GL_CreateContext(window);
    if (!context)
        return Failure("OpenGL 3.3 is missing");
    SDL_StopTextInput();
    return {};
}

void Window::Members::TellScreen()
{
    constexpr int usualFrameRate = 60;
    SDL_GL_GetDrawableSize(window, &size.x, &size.y);
    SDL_DisplayMode display = {};
    if (visible && SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(window), &display) == 0)
        Screen::SetNative({display.w, display.h},
                          display.refresh_rate > 0 ? display.refresh_rate : usualFrameRate);
    else
        Screen::SetNative(size, usualFrameRate);
    Screen::SetSize(size);
}

void Window::Members::KeepPace(int framesPerSecond)
{
    // A display that keeps the pace has made the program wait already. Software drivers, hidden windows and
    // runs off screen don't; a stepped clock is always in time.
    const double wait = lastShown + 1.0 / framesPerSecond - Clock::RealTime();
    if (wait > 0 && wait < 1)
        SDL_Delay(uint32_t(wait * 1000));
    lastShown = Clock::RealTime();
}

Window::Window(std::unique_ptr<Members> members) : members(std::move(members))
{
}

Window::~Window() = default;

Result<std::unique_ptr<Window>> Window::Open(const std::string& title, Vec2i size, Kind kind)
{
    PrepareHeap();
    if (kind == Kind::OffScreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
    // The input method shows what is being composed. A field shows only what is done.
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return Failure("There is no display");
    auto members = std::make_unique<Members>();
    members->visible = kind == Kind::Visible;
    if (members->visible && !HasDisplay())
        return Error{"There is no display. With --headless the program draws without one."};
    if (const auto opened = members->Open(title, size); !opened)
        return Error{opened.ErrorText()};
    members->TellScreen();
    members->painter = MakeGlPainter();
    if (!members->painter->HasGpu())
        Screen::SetQualityLevel(1);
    return std::unique_ptr<Window>(new Window(std::move(members)));
}

void Window::Update()
{
    members->begun = Clock::RealTime();
    members->FollowScreen();
    members->FollowTextEntry();
    members->isClosed = false;
    SDL_Event event;
    while (SDL_PollEvent(&event) != 0)
        members->Read(event);
    Input::BeginFrame();
}

bool Window::IsClosed() const
{
    return members->isClosed;
}

bool Window::IsEndWanted() const
{
    return members->isEndWanted;
}

Painter& Window::Painter()
{
    return *members->painter;
}

bool Window::IsSeen() const
{
    return (SDL_GetWindowFlags(members->window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) == 0;
}

void Window::Present()
{
    Members& own = *members;
    const bool isShown = own.visible && IsSeen();
    if (isShown)
    {
        Vec2i drawable;
        SDL_GL_GetDrawableSize(own.window, &drawable.x, &drawable.y);
        own.painter->EndFrame(drawable);
    }
    else
        own.painter->Finish();
    Screen::SetFrameTimings({.cpu = float(Clock::RealTime() - own.begun) * 1000});

    const int native = Screen::NativeFrameRate();
    const int wanted = own.visible ? Screen::TargetFrameRate() : 0;
    const bool isSlowed = wanted > 0 && wanted < native;
    if (isShown)
    {
        SDL_GL_SetSwapInterval(isSlowed ? 0 : 1);
        SDL_GL_SwapWindow(own.window);
    }
    own.KeepPace(isSlowed ? wanted : native);
}
