#pragma once

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/tree/Frame.h"
#include "framework/client/Client.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/network/Quorrin.h"
#include "game/records/Global.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/requests/ManagerConnect.h"
#include "game/records/requests/MapConnect.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/records/requests/RankConnect.h"
#include "tests/framework/client/StandIn.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

// The real client, signed in at a stand-in of its own, with the namespaces of all request wrappers connected.
// It has no tables, and no request times out until the test moves `now`.
class SignedIn : public testing::Test
{
protected:
    using Wrapper = project::core::ConnectDefine;

    void SetUp() override
    {
        using namespace Qel::Corvane;
        Frame::Start();
        Client::Start();
        Client::UpdateLink(Format("127.0.0.1:{0}", server.Port("game")),
                           Format("127.0.0.1:{0}", server.Port("center")), "NULL");
        client.ReconnectTimeout = 0;
        client.ReconnectTimes = 1 << 30;
        client.LocalTimestamp = [] { return now.load(); };
        game::Global::OnInit();
        manager::Global::OnInit();
        errorEvents =
            Logic::ConnectManager::OnError().Add([this](std::string text) { errors.push_back(text); });

        ASSERT_TRUE(Until([this] {
            // Again, when the machine has stood still until the line had no more time to open.
            if (client.State() == Network::ConnectionState::Disconnected)
                Client::Connect();
            return Client::Connected();
        }));
        bool isReady = false;
        Logic::AuthConnect::App([&](bool success) { isReady = success; });
        ASSERT_TRUE(Until([&] { return isReady; }));
        Logic::PlayerPtr player;
        Logic::AuthConnect::Auth(server.Token(),
                                 [&](const Result<Logic::PlayerPtr>& signedIn) { player = *signedIn; });
        ASSERT_TRUE(Until([&] { return player != nullptr; }));

        game::Global::OnLoginSuccess();
        game::Corvane::PlaybookConnect::Instance().Connect("map=1", nullptr, {});
        manager::Corvane::ManagerConnect::Instance().Connect(nullptr, {});
        for (const Wrapper* wrapper : Wrappers())
            ASSERT_TRUE(Until([&] { return wrapper->IsConnected(); }));
        WaitForServer();
    }
    void TearDown() override
    {
        EXPECT_EQ(server.Faults(), "");
        for (Wrapper* wrapper : Wrappers())
            wrapper->Clear();
        Qel::Corvane::Logic::AuthConnect::Logout();
        Qel::Corvane::Client::Close();
        Frame::Finish();
    }

    static std::vector<Wrapper*> Wrappers()
    {
        using namespace game::Corvane;
        return {&InfoConnect::Instance(), &project::core::Corvane::MapConnect::Instance(),
                &RankConnect::Instance(), &PlaybookConnect::Instance(),
                &manager::Corvane::ManagerConnect::Instance()};
    }
    static bool Until(const std::function<bool()>& condition)
    {
        return PumpUntil([] { Frame::Run(); }, condition);
    }
    // Returns when all that the server has sent so far is handled.
    static void WaitForServer()
    {
        bool isAnswered = false;
        game::Corvane::RankConnect::Self([&](const Json&) { isAnswered = true; });
        ASSERT_TRUE(Until([&] { return isAnswered; }));
    }

    const TestAssets assets{
        {{"corvaneserversettings", AssetKind::Settings,
          R"({"AppId": "app", "Version": "1", "Token": "app", "HostType": "OnlineMode"})"}}};
    StandIn server;
    Qel::Corvane::Network::Quorrin& client = Qel::Corvane::Logic::ConnectManager::GameClient();
    // The client's clock, which the client keeps beyond the test.
    static inline std::atomic<int64_t> now = Clock::UnixMilliseconds();
    // The texts of the global error event.
    std::vector<std::string> errors;
    Connection errorEvents;
};
