/*
 * Shows the player's name and whether the connection is being restored. InitState supplies both
 * members; afterwards the connection messages change only isReconnecting, through
 * ShowReconnecting.
 */
#include "screens/MainPage.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/link/ServerLink.h"

using namespace Qel;

void MainPage::RegisterRefData()
{
    RefData::AddRef("eventKey", "back", "返回");
    RefData::AddRef("dataKey", "MainPage", "main页面");
    RefData::AddRef("MainPage", "nickName", "昵称");
    RefData::AddRef("MainPage", "isReconnecting", "重连中");
}

Json MainPage::InitState()
{
    const auto player = Corvane::Logic::AuthConnect::Player();
    const std::string name = player->Instance()["nickName"].ToText();
    // A player without a nickname is shown by user id: an empty nickName with the id u7 gives u7.
    return Json::Object({{"nickName", name.empty() ? player->UserId() : name}, {"isReconnecting", false}});
}

void MainPage::OnInit()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.OnClick("back", [this] { page.Trigger(SystemEvent::Ids().BackScene); });
    page.Receive(ids.Reconnecting, [this] { ShowReconnecting(true); });
    page.Receive(ids.ReconnectSuccess, [this] { ShowReconnecting(false); });
    // isReconnecting stays raised here, until a later ReconnectSuccess lowers it.
    page.Receive(ids.ReconnectFail, [] { Project::Reconnect(); });
}

void MainPage::ShowReconnecting(bool value)
{
    page.state.Set("isReconnecting", value);
    page.RefreshUI();
}
