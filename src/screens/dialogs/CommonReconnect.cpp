/*
 * Turns connection messages into page state and decides between another try, the login scene and
 * leaving the game. A lost connection raises isReconnect, and each failed try raises
 * reconnectTimes until it meets maxReconnectTimes. Beside that, WatchServer notices a server that
 * is connected but does not bring what the page needs. The ways out go through a modal question,
 * or through the confirm dialog when the account is in use on another device, and signing out ends
 * in the login scene.
 */
#include "screens/dialogs/CommonComponent.h"

#include "engine/base/Clock.h"
#include "engine/host/Application.h"
#include "framework/client/Client.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/shell/Game.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerLink.h"
#include "framework/startup/scenes/History.h"
#include "screens/CoreSystemMessage.h"

// Lost connections, and the ways out of the game.
namespace project::core::Component {

using Qel::SystemEvent;
using Qel::SystemMessage;
namespace LogTools = Qel::LogTools;

void CommonComponent::BindConnection()
{
    const SystemMessage& ids = SystemMessage::Ids();
    // Registers a handler only where the page has none for that message, so a page that wants its
    // own must register it before this runs.
    const auto byDefault = [this](Qel::SystemValue message, auto handler) {
        if (!page.IsReceive(message))
            page.Receive(message, std::move(handler));
    };
    const auto toast = [this](const char* pattern) {
        return [this, pattern](const std::string& text) {
            LogTools::Error(pattern, text);
            Error(text);
        };
    };
    byDefault(ids.ServiceStatus, [](const std::string& status) { Log::NotAnError("status:{0}", status); });
    byDefault(ids.ConnectFail, [] {});
    byDefault(ids.ConnectSuccess, [] { LogTools::Info("ConnectSuccess"); });
    byDefault(ids.Reconnecting, [this] { OnReconnecting(); });
    byDefault(ids.ReconnectSuccess, [this] {
        LogTools::Info("ReconnectSuccess");
        Set("isReconnect", false);
    });
    byDefault(ids.ReconnectFail, [this] { OnReconnectFail(); });
    byDefault(ids.Error, toast("Error:{0}"));
    byDefault(ids.CorvaneError, toast("CorvaneError:{0}"));
    byDefault(ids.CorvaneTimeout, toast("CorvaneTimeout:{0}"));
    page.Round("watchServer", [this] { WatchServer(); });
    byDefault(ids.AppNeedLogin, [this] { page.Trigger(SystemEvent::Ids().JumpScene, "Login"); });
}

bool CommonComponent::HasLine()
{
    const bool hasLine = Qel::Corvane::Client::Connected();
    if (!hasLine)
        Error("no connect");
    return hasLine;
}

// The clock starts afresh, or an old lastThere could make the server seem silent at the first
// check. An empty function ends the watch for a needed thing.
void CommonComponent::Needs(std::function<bool()> isThere)
{
    isNeededThere = std::move(isThere);
    lastThere = Clock::GameTime();
}

void CommonComponent::WatchServer()
{
    namespace Client = Qel::Corvane::Client;
    const double now = Clock::GameTime();
    // Time counts only while something is needed, the line stands and the thing is missing;
    // otherwise the clock is reset, so a lost connection uses up no patience. If the thing was
    // last there at 100, silence begins once the clock has passed 100 plus serverPatience.
    if (!isNeededThere || !Client::Connected() || isNeededThere())
        lastThere = now;
    const bool isSilent = Client::IsSilent() || now - lastThere > serverPatience;
    // Written only on a change, since this check is run again and again.
    if (isSilent != state["isSilent"].ToBool())
        Set("isSilent", isSilent);
}

void CommonComponent::OnReconnecting()
{
    LogTools::Info("Reconnecting");
    // A second report during the same search must not set reconnectTimes back to 0, or the limit
    // might never be reached. On another device's account there is no search at all.
    if (state["isReconnect"].ToBool() || Qel::Project::IsOnOtherDevice())
        return;
    Set({{"isReconnect", true}, {"reconnectTimes", 0}});
    if (Qel::History::CurrentScene() != "Main")
        page.Trigger(SystemEvent::Ids().JumpScene, "Main");
}

void CommonComponent::OnReconnectFail()
{
    LogTools::Info("ReconnectFail");
    const int32_t times = state["reconnectTimes"].ToInt();
    // With a limit of 3, three failures raise the count from 0 to 3 and each plans another try;
    // the fourth finds 3 and goes to Login.
    if (times == state["maxReconnectTimes"].ToInt())
    {
        page.Trigger(SystemEvent::Ids().JumpScene, "Login");
        state.Set("isReconnect", false);
        return;
    }
    // The loss may have been reported to the page before this one.
    Set({{"isReconnect", true}, {"reconnectTimes", times + 1}});
    // The second of waiting keeps failed tries from following each other without a break.
    // Reconnect uses nothing of this page, so it needs no life.Guard.
    Qel::Game::single->WaitSeconds(1, Qel::Project::Reconnect);
}

void CommonComponent::BindLeaving()
{
    const auto askToQuit = [this] {
        const char* text = state["single"].ToBool() ? "离开确认描述" : "quitOnline";
        Modal("离开确认标题", text, [](bool yes) {
            if (yes)
                Application::Quit();
        });
    };
    page.OnClick("quit", askToQuit);
    page.Receive(CoreSystemMessage::Ids().GameBack, askToQuit);
    page.OnClick("logout", [this] {
        Modal("注销确认标题", "注销确认描述", [this](bool yes) {
            if (!yes)
                return;
            Qel::Project::GiveUpGuest();
            SignOut();
        });
    });
    page.Receive(SystemMessage::Ids().AuthOtherLogin, [this] { TellOtherDevice(); });
    // It may have come while the scenes changed.
    if (Qel::Project::IsOnOtherDevice())
        TellOtherDevice();
}

void CommonComponent::TellOtherDevice()
{
    // What a cover or the search for a way back waits for does not come any more.
    Set({{"isReconnect", false}, {"loadingEnd", false}});
    // The confirm dialog has no way to refuse, so its one button leads to SignOut.
    Confirm("其他地方登陆标题", "其他地方登陆描述", [this] { SignOut(); });
}

void CommonComponent::SignOut()
{
    page.Trigger(SystemEvent::Ids().Logout);
    page.Trigger(SystemEvent::Ids().JumpScene, "Login");
}

}
