// sync-player GAME-PORT CENTER-PORT TOKEN: the client library without a scene. It signs in, prints a line of
// facts, and then answers each line of commands (see SyncPlayer.cpp) with one line, until its input closes.

#include "engine/tree/Frame.h"
#include "framework/client/Client.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/Quorrin.h"
#include "tests/online/sync-player/SyncPlayer.h"
#include "tests/support/TestAssets.h"

#include <iostream>
#include <poll.h>

using namespace Qel::Corvane;
using namespace Qel::Corvane::Logic;

namespace {

void SignIn(const std::string& token)
{
    const auto enterLobby = [](const Result<PlayerPtr>&) {
        SceneConnect::Connect([](bool) { std::cout << "{}" << std::endl; });
    };
    Client::Listener()
        .OnConnectEvent
        .Add([=](bool) { AuthConnect::App([=](bool) { AuthConnect::Auth(token, enterLobby); }); })
        .KeepForever();
    Client::Connect();
}

// The tests send the next line only after the answer, so no line waits unseen in a buffer.
void Serve(SyncPlayer& player)
{
    for (pollfd input = {.fd = 0, .events = POLLIN, .revents = 0};; Frame::Run())
    {
        if (poll(&input, 1, 2) <= 0)
            continue;
        std::string line;
        if (!std::getline(std::cin, line))
            return;
        std::cout << player.Run(line) << std::endl;
    }
}

}

int main(int count, char** arguments)
{
    if (count != 4)
        return 2;
    Log::SetConsole(std::getenv("SYNC_PLAYER_LOG") != nullptr);
    const TestAssets assets{
        {{"corvaneserversettings", AssetKind::Settings,
          R"({"AppId": "app", "Version": "1", "Token": "app", "HostType": "OnlineMode"})"}}};
    Frame::Start();
    Client::Start();
    Client::UpdateLink(std::string("127.0.0.1:") + arguments[1], std::string("127.0.0.1:") + arguments[2],
                       "");
    for (Network::Client* link : std::initializer_list<Network::Client*>{&ConnectManager::GameClient(),
                                                                         &ConnectManager::CenterClient()})
    {
        link->ReconnectTimeout = 0;
        link->ReconnectTimes = 1 << 30;
    }
    const Connection profiles =
        ConnectManager::OnPlayerInit().Add([](const PlayerPtr& player) { player->Inited(Json::Object()); });
    SyncPlayer player;
    SignIn(arguments[3]);
    Serve(player);
    Client::Close();
    Frame::Finish();
}
