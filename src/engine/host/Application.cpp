#include "engine/host/Application.h"

#include "engine/base/FifoQueue.h"
#include "engine/base/Uri.h"
#include "engine/host/Device.h"
#include "engine/tree/Frame.h"
#include "engine/tree/ObjectTree.h"

#include <SDL.h>

namespace {

struct State
{
    Signal<bool> paused;
    Signal<bool> focused;
    Signal<> quitting;
    Signal<const std::string&> linkOpened;
    std::string link;
    std::function<bool(const std::string&)> browser;
    bool hasQuit = false;

    FifoQueue<std::function<void()>> notices;
    Connection tellsNotices;
};

State& GetState()
{
    // Never destroyed: other threads may tell notices until the end of the process.
    static auto& state = *new State;
    return state;
}

void TellComponents(const std::function<void(Component&)>& notice)
{
    ObjectTree::Get().Tell(notice);
}

}

void Application::TellPause(bool paused)
{
    GetState().notices.Push([paused] {
        GetState().paused.Raise(paused);
        TellComponents([paused](Component& component) { component.OnPause(paused); });
    });
}

void Application::TellFocus(bool focused)
{
    GetState().notices.Push([focused] {
        GetState().focused.Raise(focused);
        TellComponents([focused](Component& component) { component.OnFocus(focused); });
    });
}

void Application::Quit()
{
    GetState().notices.Push([] {
        if (std::exchange(GetState().hasQuit, true))
            return;
        GetState().quitting.Raise();
        TellComponents([](Component& component) { component.OnQuit(); });
    });
}

void Application::OpenLink(std::string address)
{
    GetState().notices.Push([address = std::move(address)] {
        GetState().link = address;
        GetState().linkOpened.Raise(address);
    });
}

Signal<bool>& Application::Paused()
{
    return GetState().paused;
}

Signal<bool>& Application::Focused()
{
    return GetState().focused;
}

Signal<>& Application::Quitting()
{
    return GetState().quitting;
}

bool Application::HasQuit()
{
    return GetState().hasQuit;
}

const std::string& Application::Link()
{
    return GetState().link;
}

Signal<const std::string&>& Application::LinkOpened()
{
    return GetState().linkOpened;
}

bool Application::OpenAddress(const std::string& address)
{
    const auto uri = Uri::Parse(address);
    if (!uri || (uri->scheme != "http" && uri->scheme != "https") || uri->host.empty())
    {
        Log::Warning("Only a web address can be opened in the browser");
        return false;
    }
    // SDL starts the system's opener with the address as its one argument: no shell reads it.
    return GetState().browser ? GetState().browser(address) : SDL_OpenURL(address.c_str()) == 0;
}

void Application::SetBrowser(std::function<bool(const std::string& address)> browser)
{
    GetState().browser = std::move(browser);
}

void Application::Start()
{
    Device::Start();
    GetState().hasQuit = false;
    GetState().tellsNotices = Frame::At(Frame::Step::Input, [] {
        for (const auto& notice : GetState().notices.PopAll())
            notice();
    });
}
