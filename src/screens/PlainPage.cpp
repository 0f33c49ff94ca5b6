/*
 * Writes the start-up and sign-in messages as a growing text on a page. OnInit ties each message
 * to a line, and Add appends that line to the page state and refreshes the screen. Once the start
 * is finished, the page also moves on to the Login scene.
 */
#include "screens/PlainPage.h"

#include "engine/tree/Classes.h"
#include "framework/core/SystemEvent.h"
#include "framework/core/SystemMessage.h"
#include "framework/startup/History.h"
#include "framework/startup/StartupFlow.h"

using namespace Qel;

void PlainPage::OnInit()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.InitApp, [this](int32_t count) {
        Add("Step " + std::to_string(count) + " of 5");
        // The class serves as the login page too, so without the scene check it would jump to the
        // scene it is already in.
        if (Project::FinishInit() && History::CurrentScene() != "Login")
            page.Trigger(SystemEvent::Ids().JumpScene, "Login");
    });
    page.Receive(ids.InitAppKey, [this](const std::string& key) { Add(key); });
    // The fraction is cut, not rounded: 0.5 gives 50% and 0.999 gives 99%.
    page.Receive(ids.InitResource,
                 [this](float part) { Add("New content: " + std::to_string(int(part * 100)) + "%"); });
    page.Receive(ids.ConnectFail, [this] { Add("No connection; trying again"); });
    page.Receive(ids.ServiceStatus, [this](const std::string& status) { Add(status); });
    page.Receive(ids.Reconnecting, [this] { Add("Connection lost"); });
    page.Receive(ids.ReconnectSuccess, [this] { Add("Connected again"); });
    page.Receive(ids.AppNeedLogin, [this] { Add("Please sign in"); });
    page.Receive(ids.LoginSuccess,
                 [this](const Json& profile) { Add("Signed in as " + profile["nickName"].ToText()); });
}

void PlainPage::Add(const std::string& line)
{
    const std::string lines = page.state["lines"].ToText();
    page.state.Set("lines", lines + line + "\n");
    page.RefreshUI();
}

void PlainPage::Register()
{
    for (const std::string_view name : {"game.Page.StartPage", "game.Page.LoginPage"})
        Classes::Add<PlainPage, NodePage, BasePage&>(name);
}
