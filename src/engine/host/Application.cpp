/*
 * Gathers what happens to the program (pauses, links, the wish to quit) and hands it to components
 * and listeners at one point, the input step of a frame. Callers just record their request in the
 * shared state; BeginFrame, connected by Start, delivers pauses first, then links, then the quit.
 * Opening a web address is apart from this and happens at once.
 */
#include "engine/host/Application.h"

#include "engine/base/FifoQueue.h"
#include "engine/base/text/Uri.h"
#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"
#include "engine/view/input/Input.h"

#include <SDL.h>

#include <atomic>
#include <unistd.h>

namespace {

struct ApplicationState
{
    // The wish, set from other threads; hasQuit is what the frame made of it.
    std::atomic<bool> isQuitWanted = false;
    bool hasQuit = false;
    // Changes as soon as Pause is called, whereas the components hear of it from newPauses in a
    // later step.
    bool isPaused = false;
    // A list and not a flag, so that a pause and its end within one frame are both told, in order.
    std::vector<bool> newPauses;
    FifoQueue<std::string> newLinks;
    std::string link;
    Signal<const std::string&> linkOpened;
    ResultSignal<bool> closing;
    std::function<bool(const std::string&)> browser;
    Connection beginsFrame;
};

ApplicationState& GetApplicationState()
{
    // Never destroyed: other threads may ask to quit until the end of the process.
    static auto& state = *new ApplicationState;
    return state;
}

void BeginFrame()
{
    ApplicationState& state = GetApplicationState();
    // Who pressed the key by mistake just plays on.
    const bool isClicked = Input::TouchCount() > 0 || Input::IsButtonDown(1);
    // Comes before the list is emptied, so a key press is told in this same frame.
    if (Input::IsKeyDown(Key::F9) || (state.isPaused && isClicked))
        Application::Pause(!state.isPaused);
    // The list is taken out first: a component that calls Pause from OnPause adds to a fresh list,
    // told in the next frame, and doesn't disturb this loop.
    for (const bool paused : std::exchange(state.newPauses, {}))
        ObjectTree::Get().Tell([paused](Component& component) { component.OnPause(paused); });
    for (const std::string& link : state.newLinks.PopAll())
    {
        // Set before the signal, so a listener that asks Link() gets the same address.
        state.link = link;
        state.linkOpened.Raise(link);
    }
    // The exchange lets OnQuit through once, however many frames still run with the wish set.
    if (state.isQuitWanted && !std::exchange(state.hasQuit, true))
        ObjectTree::Get().Tell([](Component& component) { component.OnQuit(); });
}

}

void Application::Start()
{
    Device::Start();
    // A second start in the same process must not inherit the quit of the first. Pause state,
    // waiting links and browser are kept.
    GetApplicationState().isQuitWanted = false;
    GetApplicationState().hasQuit = false;
    GetApplicationState().beginsFrame = Frame::At(Frame::Step::Input, BeginFrame);
}

void Application::Pause(bool paused)
{
    GetApplicationState().isPaused = paused;
    GetApplicationState().newPauses.push_back(paused);
}

void Application::Quit()
{
    GetApplicationState().isQuitWanted = true;
}

void Application::Close()
{
    if (!Closing().Raise())
        Quit();
}

ResultSignal<bool>& Application::Closing()
{
    return GetApplicationState().closing;
}

bool Application::HasQuit()
{
    return GetApplicationState().hasQuit;
}

void Application::OpenLink(std::string address)
{
    GetApplicationState().newLinks.Push(std::move(address));
}

const std::string& Application::Link()
{
    return GetApplicationState().link;
}

Signal<const std::string&>& Application::LinkOpened()
{
    return GetApplicationState().linkOpened;
}

bool Application::OpenAddress(const std::string& address)
{
    const auto uri = Uri::Parse(address);
    // Checked ahead of a browser set by SetBrowser too, so that one gets web addresses only.
    if (!uri || (uri->scheme != "http" && uri->scheme != "https") || uri->host.empty())
    {
        Log::Warning("Only a web address can be opened in the browser");
        return false;
    }
    if (GetApplicationState().browser)
        return GetApplicationState().browser(address);
    // A browser may outlive the game, so it must not hold files of the game open, nor locks of its starter.
    close_range(STDERR_FILENO + 1, ~0u, CLOSE_RANGE_CLOEXEC);
    // SDL starts the system's opener with the address as its one argument: no shell reads it.
    return SDL_OpenURL(address.c_str()) == 0;
}

void Application::SetBrowser(std::function<bool(const std::string& address)> browser)
{
    GetApplicationState().browser = std::move(browser);
}
