/*
 * Tests what the users of a channel hear when answers, pushes and failures meet. One test sends
 * questions through a channel of its own and compares the whole list of answers and errors, so a
 * missing or doubled callback shows. The other holds messages back in the client's queue while the
 * team or the login changes, then delivers them and checks that they do not touch the new state.
 */
#include "tests/framework/client/ClientFixture.h"

namespace Qel::Corvane::Logic {

using testing::ElementsAre;

namespace {

struct ProbeChannel final : Channel
{
    // An empty array has no element 0, which is how a push comes to be one that was not
    // understood.
    void OnPush(uint8_t, const Value& parameters) override { parameters.At(0); }
};

// Waits without delivering anything.
bool HasArrived()
{
    return PumpUntil([] {}, [] { return ConnectManager::GameClient().ReadQueue(0); });
}

}

TEST_F(ClientTest, ACallerHearsOfEveryFailureOnce)
{
    static ProbeChannel channel;
    channel.Init(Client::Of(Network::probe));
    std::vector<std::string> heard;
    const auto ask = [&](uint8_t event, Value argument) {
        channel.Ask(
            event, {argument}, [&](const Value& first) { heard.push_back(first.ToText()); },
            [&](const std::string& error) { heard.push_back("failed: " + error); });
    };
    // The ignored question gets no answer. Waiting for the log makes sure that it left the client,
    // and lost is the total so far, hence 1 and then 2.
    const auto askInVain = [&](size_t lost) {
        server.Control("ignore?server=game&code=48&count=1");
        ask(0, "lost");
        ASSERT_TRUE(Until([&] { return server.Log("kind=ignored").size() == lost; }));
    };
    ask(0, "early");
    ASSERT_NO_FATAL_FAILURE(SignIn());
    channel.Connect({}, Channel::Again::No, {});
    ASSERT_TRUE(Until([&] { return channel.IsConnected(); }));
    ask(0, "echo");
    ask(1, "refused");
    ASSERT_TRUE(Until([&] { return heard.size() == 3; }));

    askInVain(1);
    // Moves the time past the limit instead of waiting for it. The check is called directly, so
    // the first lost question has failed before the second is asked.
    later += ConnectManager::GameClient().Timeout + 1;
    ConnectManager::GameClient().OnTimeout();

    askInVain(2);
    server.Control("cut");
    // Five: the early one, the echo, the refusal, the timeout, and the second lost question, which
    // the cut has ended.
    ASSERT_TRUE(Until([&] { return heard.size() == 5; }));
    ask(0, "during the cut");
    bool isBack = false;
    const Connection back = channel.OnReconnectEvent.Add([&](bool) { isBack = true; });
    ASSERT_TRUE(Until([&] { return isBack; }));

    // Only a push that was understood is acknowledged.
    server.Control("push?namespace=120&event=9&id=70", "[]");
    server.Control("push?namespace=120&event=9&id=71", "[1]");
    std::vector<int> acknowledged;
    EXPECT_TRUE(Until([&] {
        for (const Json& entry : server.Log("kind=frame"))
            for (size_t i = 0; i < entry["details"]["packets"].Count(); i++)
                if (const Json packet = entry["details"]["packets"][i]; packet["type"].ToText() == "ack")
                    acknowledged.push_back(packet["id"].ToInt());
        // Stops at the first acknowledgement found. Push 70 went out before 71, so its own would
        // have been expected first.
        return !acknowledged.empty();
    }));
    EXPECT_THAT(acknowledged, ElementsAre(71));

    ask(0, "unanswered");
    channel.Ns().Disconnect();
    EXPECT_THAT(heard, ElementsAre("failed: no connect", "echo", "failed: refused", "failed: timeout",
                                   "failed: no connect", "failed: no connect", "failed: no connect"));
}

TEST_F(ClientTest, AChannelHearsInTheOrderOfTheWire)
{
    const auto pushMember = [&] {
        server.Control("push?namespace=3&event=2", R"(["ghost", false, true, "", false])");
    };
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    // The member is pushed ahead of the disconnect and must be gone again once the team is
    // rejoined.
    pushMember();
    server.Control("push?namespace=3&type=disconnect");
    ASSERT_TRUE(Until([] { return !TeamConnect::IsConnected(); }));
    // It is in the team again by itself, with those whom the server names, and does what was asked meanwhile.
    EXPECT_TRUE(TeamConnect::IsInTeam());
    TeamConnect::ReadyPlayer(true, "gate");
    ASSERT_TRUE(Until([] { return TeamConnect::Get("player")->Status && !TeamConnect::Get("ghost"); }));

    // What is under way when the team is changed belongs to the old one.
    std::string next;
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    SceneConnect::CreateTeam(3, [&](const std::string& team) { next = team; });
    ASSERT_TRUE(Until([&] { return !next.empty(); }));
    pushMember();
    // The push now lies in the queue unread. It is delivered after Join has been called, when it
    // concerns the old team.
    ASSERT_TRUE(HasArrived());
    std::optional<bool> isJoined;
    TeamConnect::Join(next, [&](bool success) { isJoined = success; });
    pushMember();
    ASSERT_TRUE(Until([&] { return isJoined == true; }));
    EXPECT_FALSE(TeamConnect::Get("ghost"));

    // A refusal does not make the next join count as done.
    for (int i = 0; i < 2; i++)
    {
        isJoined.reset();
        TeamConnect::Join("nobody's", [&](bool success) { isJoined = success; });
        ASSERT_TRUE(Until([&] { return isJoined.has_value(); }));
        EXPECT_FALSE(*isJoined);
    }

    AuthConnect::Auth(server.Token(), {});
    ConnectManager::GameClient().WriteQueue(10);
    // The answer to the login has come but is not delivered yet. After the logout, the next frame
    // must not sign the player in with it.
    ASSERT_TRUE(HasArrived());
    AuthConnect::Logout();
    Frame::Run();
    EXPECT_FALSE(AuthConnect::IsLogin());
}

}
