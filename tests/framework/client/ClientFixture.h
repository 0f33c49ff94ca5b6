/*
 * Gives each test a running client that talks to a test server of its own. The constructor starts
 * the frame and the client, points both connections at the server's ports and adds handlers that
 * load players and collect errors. Tests then call SignIn, and JoinOwnTeam after it if they need a
 * team, while Until runs frames so that answers can arrive. The destructor asks the server for
 * format faults and takes everything down in reverse.
 */
#pragma once

#include "engine/tree/Frame.h"
#include "framework/client/Client.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/client/network/Lumbrel.h"
#include "tests/framework/client/TestPlayer.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Logic {

// The program up to its client library, signed in at a server of its own.
class ClientTest : public testing::Test
{
protected:
    ClientTest()
    {
        Frame::Start();
        Client::Start();
        Client::UpdateLink("127.0.0.1:" + std::to_string(server.Port("game")),
                           "127.0.0.1:" + std::to_string(server.Port("center")), "NULL");
        Client::BindCenter("127.0.0.1:" + std::to_string(server.Port("center")));
        // Lost connections are tried again at once and practically without end, so a test that
        // cuts the line needs no wait.
        ConnectManager::CenterClient().ReconnectTimeout = 0;
        ConnectManager::CenterClient().ReconnectTimes = 1 << 30;
        ConnectManager::GameClient().ReconnectTimeout = 0;
        ConnectManager::GameClient().ReconnectTimes = 1 << 30;
        // No request expires on a machine that stalls.
        ConnectManager::GameClient().Timeout = 3'600'000;
        // Tests raise the offset to let time pass for requests without waiting for it.
        ConnectManager::GameClient().LocalTimestamp = [this] { return Clock::UnixMilliseconds() + later; };
        // Answers at once with a small record, such as the nickName "the player" for the user
        // "player", since no game is there to load one.
        loading = ConnectManager::OnPlayerInit().Add([](PlayerPtr player) {
            player->Inited(Json::Object({{"nickName", "the " + player->UserId()}}));
        });
        errors = ConnectManager::OnError().Add([this](const std::string& error) { told.push_back(error); });
    }
    ~ClientTest() override
    {
        // Comes first, while the server can still be asked. A message against the format thus
        // fails whichever test sent it.
        EXPECT_EQ(server.Faults(), "");
        AuthConnect::Logout();
        Client::Close();
        Frame::Finish();
    }

    // Runs whole frames, and gives false if the condition has not come true within 60 seconds.
    template <class Condition>
    bool Until(Condition condition)
    {
        return PumpUntil([] { Frame::Run(); }, condition);
    }
    // A failed ASSERT leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE to
    // stop as well.
    void SignIn()
    {
        ASSERT_TRUE(Until([] {
            // Again, when the machine has stood still until the line had no more time to open.
            if (ConnectManager::GameClient().State() == Network::ConnectionState::Disconnected)
                Client::Connect();
            return Client::Connected();
        }));
        for (int round = 0; round < 2; round++)
        {
            // Static, as a callback that is called after this function has returned must not write
            // to a local that is gone.
            static bool isReady; // the callback also hears of later connections
            isReady = false;
            AuthConnect::App([](bool success) { isReady = success; });
            EXPECT_FALSE(isReady); // the server is asked again
            ASSERT_TRUE(Until([] { return isReady; }));
        }
        PlayerPtr player;
        AuthConnect::Auth(server.Token(), [&](const Result<PlayerPtr>& signedIn) { player = *signedIn; });
        ASSERT_TRUE(Until([&] { return player != nullptr; }));
        EXPECT_EQ(player, AuthConnect::Player());
    }
    // The steps build on each other: the scene connection must stand before a team can be created,
    // and the team's name arrives only in the callback that joins it.
    void JoinOwnTeam()
    {
        static bool isReady; // as above
        isReady = false;
        SceneConnect::Connect([](bool) {});
        ASSERT_TRUE(Until([] { return SceneConnect::Listener().IsConnected(); }));
        SceneConnect::CreateTeam(3, [](const std::string& team) {
            TeamConnect::Join(team, [](bool success) { isReady = success; });
        });
        ASSERT_TRUE(Until([] { return isReady; }));
    }

    const TestAssets assets{
        {{"corvaneserversettings", AssetKind::Settings,
          R"({"AppId": "app", "Version": "1", "Token": "secret-app", "HostType": "OnlineMode",
              "Logging": "Debug"})"},
         {"logsettings", AssetKind::Settings,
          R"({"process": true, "info": true, "warn": true, "error": true})"}}};
    // Declared before the server, which is given a path inside it when it is constructed.
    const TestFolder folder;
    StandIn server{{"--state", folder / "state"}};
    std::atomic<int64_t> later = 0;
    std::vector<std::string> told;
    Connection loading;
    Connection errors;
};

}
