/*
 * Follows the client through sign-in, lost connections, timeouts, time in the background and
 * offline play, against the fixture's server. Tests steer that server with control requests such
 * as cut, deny, ignore and push, then run frames until the effect shows in callbacks or in the
 * log. The log is also evidence in itself: a "Parse User:" line marks a completed sign-in, and
 * secrets must not appear in it. Callbacks write to locals of the test, so each test waits for
 * them before it ends.
 */
#include "engine/base/files/Files.h"
#include "engine/tree/ObjectTree.h"
#include "framework/client/CorvaneServerSettings.h"
#include "framework/client/logic/DispatchManager.h"
#include "framework/core/LogTools.h"
#include "tests/framework/client/ClientFixture.h"

namespace Qel::Corvane::Logic {

using testing::ElementsAre;

TEST_F(ClientTest, SignsInAndKeepsTheAccount)
{
    const Log::Capture log;
    LogTools::LoadSettings();
    EXPECT_FALSE(AuthConnect::IsLogin());
    AuthConnect::Location("en", 2);
    ASSERT_NO_FATAL_FAILURE(SignIn());
    EXPECT_TRUE(AuthConnect::IsLogin());
    EXPECT_EQ(AuthConnect::Player()->UserId(), "player");
    EXPECT_EQ(AuthConnect::Player()->Instance()["nickName"].ToText(), "player");
    EXPECT_FALSE(Client::Connect()); // once is enough

    // What opens the session again is a secret like the tokens.
    std::vector<std::string> secrets = {server.Token(), "secret-app"};
    // The server's state file holds the sessions by name, and that name is the secret. It exists
    // only after the sign-in, so it is read here and not at the start.
    secrets.push_back(Json::ParseOrMissing(*Files::Read(folder / "state"))["Sessions"].NameAt(0));
    server.Control("cut");
    // The first count comes from SignIn, the second from the sign-in that the client repeats by
    // itself after the cut.
    EXPECT_TRUE(Until([&] { return log.Count("Parse User:") == 2; }));

    std::vector<std::string> answers;
    AuthConnect::Version([&](const auto& text) { answers.push_back(text.value_or("none")); });
    AuthConnect::Change("Ann", "2",
                        [&](const Result<void>& result) { answers.push_back(result ? "ok" : "no"); });
    AuthConnect::UpdatePreference("music", false);
    AuthConnect::GetPreference([&](const auto& all) { answers.push_back(all.at("music").ToText()); });
    AuthConnect::GetRealStatus(
        [&](const RealInfo& info) { answers.push_back(info.NeedReal ? "real" : "free"); });
    AuthConnect::GetCount({"mail"}, true,
                          [&](const auto& counts) { answers.push_back(std::to_string(counts->at(0))); });
    AuthConnect::Login("bob", "wrong",
                       [&](const Result<PlayerPtr>& player) { answers.push_back(player ? "in" : "out"); });
    // The six answers may come in any order, so they are counted first and then compared without
    // regard to order. The refused login of "bob" must leave the signed-in player in place, as the
    // check after it shows.
    EXPECT_TRUE(Until([&] { return answers.size() == 6; }));
    EXPECT_THAT(answers, testing::UnorderedElementsAre("1.1", "ok", "False", "free", "0", "out"));
    EXPECT_EQ(AuthConnect::Player()->Instance().Write(),
              R"({"avatar":"2","nickName":"Ann","userId":"player"})");

    std::vector<int32_t> values;
    const Connection notice = AuthConnect::Listener().OnEventNoticeEvent.Add(
        [&](const std::string&, const std::vector<int32_t>& numbers) { values = numbers; });
    // The text in front is passed apart from the numbers. 70000 does not fit in 16 bits, so it
    // also shows that the numbers arrive whole.
    server.Control("push?namespace=0&event=125", R"(["gift", 1, 70000])");
    server.Control("push?namespace=0&type=error", R"("maintenance")");
    EXPECT_TRUE(Until([&] { return !told.empty() && !values.empty(); }));
    EXPECT_THAT(values, ElementsAre(1, 70000));
    EXPECT_THAT(told, ElementsAre("maintenance"));

    AuthConnect::Logout();
    EXPECT_FALSE(AuthConnect::IsLogin());
    // Logging out ends the login but keeps the player object, which the factory still gives as the
    // local player.
    EXPECT_EQ(AuthConnect::Factory().GetLocalPlayer(), AuthConnect::Player());
    for (const std::string& secret : secrets)
        EXPECT_EQ(log.Count(secret), 0) << secret;
}

TEST_F(ClientTest, ComesBackFromACutAlsoWhenItIsRefusedOnce)
{
    const Log::Capture log;
    LogTools::LoadSettings();
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ConnectManager::GameClient().Timeout = 0; // it is asked again without a wait for the answer
    size_t signIns = 1;
    for (const char* request : {"connect", "2"}) // the account's namespace, and then the sign-in
    {
        SCOPED_TRACE(request);
        // The refusal is set up before the cut, or the client could be back before it applies. It
        // holds for one request, so the next try succeeds and the count goes from 1 to 2, then to
        // 3.
        server.Control(Format("deny?count=1&namespace=0&code={0}", request));
        server.Control("cut");
        signIns++;
        EXPECT_TRUE(Until([&] { return log.Count("Parse User:") == signIns; }));
    }
}

TEST_F(ClientTest, KeepsPersonalDataAndSecretsOutOfTheLog)
{
    const Log::Capture log;
    LogTools::LoadSettings();
    // The fixture's settings log at Debug. At Error the player's data must stay out of the log.
    ConnectManager::ServerSettings()->Logging = Network::LogLevel::Error;
    ASSERT_NO_FATAL_FAILURE(SignIn());
    EXPECT_EQ(log.Count("nickName"), 0);

    CorvaneServerSettings settings;
    FieldContext context;
    // A list where text is expected makes the read fail. The message has to name the field but not
    // repeat its value.
    CorvaneServerSettings::Fields().Read(&settings, Json::ParseOrMissing(R"({"Token": ["SECRET"]})"),
                                         context);
    EXPECT_EQ(log.Count("Token must be text"), 1);
    EXPECT_EQ(log.Count("SECRET"), 0);
}

TEST_F(ClientTest, PingsExpiresRequestsAndRestsInTheBackground)
{
    ASSERT_NO_FATAL_FAILURE(SignIn());
    auto* pump = Ref<DispatchManager>(ObjectTree::Get().Roots().front()->Find<DispatchManager>()).Get();
    ASSERT_TRUE(pump);
    // The server swallows one request with the code that Change sends, so that this call can end
    // by its timeout alone.
    server.Control("ignore?server=game&code=48&count=1");
    std::string answer;
    AuthConnect::Change("x", "y",
                        [&](const Result<void>& result) { answer = result ? "ok" : result.ErrorText(); });
    // Waits until the server has noted the request, which proves that it was sent. The step after
    // it must not expire it yet, as hardly any time has passed.
    EXPECT_TRUE(Until([&] { return !server.Log("kind=ignored").empty(); }));
    pump->BackgroundStep();
    EXPECT_EQ(answer, "");
    // One millisecond past the limit of 3600000, so the next step answers with "timeout".
    later += ConnectManager::GameClient().Timeout + 1;
    pump->BackgroundStep();
    EXPECT_EQ(answer, "timeout");

    pump->OnPause(true);
    // With a negative limit any time in the background is too long, and the next step closes the
    // connection. Coming back to the front opens it again without a call to Connect.
    pump->backgroundTimeout = -1;
    pump->BackgroundStep();
    EXPECT_FALSE(Client::Connected());
    pump->OnPause(false);
    EXPECT_TRUE(Until([] { return Client::Connected(); }));
}

TEST_F(ClientTest, OfflineItOnlyTicks)
{
    // The amounts tell the calls apart: a full tick adds 1 + 100 + 1 = 102, so two frames make
    // 204, and a missed or doubled call changes the sum.
    struct Ticks : FrameDispatch
    {
        void BeforeFrame(int64_t) override { count++; }
        void UpdateFrame() override { count += 100; }
        void AfterFrame(int64_t) override { count++; }
        int count = 0;
    };
    static Ticks ticks;
    ConnectManager::RegisterFrame(ticks);
    ConnectManager::SetFrameStatus(true);
    Client::SetOfflineMode(true);
    EXPECT_TRUE(Client::Connect());
    EXPECT_TRUE(Client::Connected());
    // Only lets real time pass. No frame runs meanwhile, so nothing is counted before the two
    // frames below.
    ASSERT_TRUE(PumpUntil([] {}, [] { return Clock::RealMilliseconds() >= ConnectManager::frameInterval; }));
    Frame::Run();
    Frame::Run();
    EXPECT_EQ(ticks.count, 204); // behind from the start, it ticks in each frame
    ConnectManager::SetFrameStatus(false);
    // Offline the client reports itself connected although no line was ever opened.
    EXPECT_EQ(ConnectManager::GameClient().State(), Network::ConnectionState::Disconnected);
    Client::Disconnect();
    EXPECT_FALSE(Client::OfflineMode());

    // The difference is in milliseconds and is taken off. FixTimestamp works in seconds and moves
    // by two whole ones for 2500, to 998 or to 1002; FixMillisecond takes it off exactly and may
    // go below zero, as 1000 - 2500 = -1500.
    ConnectManager::GameClient().DiffTimestamp = 2500;
    EXPECT_EQ(Client::FixTimestamp(1000), 998);
    EXPECT_EQ(Client::FixMillisecond(1000), -1500);
    ConnectManager::GameClient().DiffTimestamp = -2500;
    EXPECT_EQ(Client::FixTimestamp(1000), 1002);
}

}
