#include "framework/client/logic/channels/TeamConnect.h"

#include "tests/framework/client/ClientFixture.h"

namespace Qel::Corvane::Logic {

using testing::ElementsAre;

TEST_F(ClientTest, LeadsATeamThroughACut)
{
    std::vector<std::string> events;
    TeamListener& team = TeamConnect::Listener();
    // The returned handler keeps its own copy of what, since it outlives the call, but refers to
    // the shared list.
    const auto note = [&](const std::string& what) {
        return
            [&events, what](const TeamPlayerPtr& member) { events.push_back(what + " " + member->UserId()); };
    };
    const Connection connections[] = {
        team.OnJoinPlayerEvent.Add(note("join")), team.OnReadyPlayerEvent.Add(note("ready")),
        team.OnKickPlayerEvent.Add(note("kick")), team.OnLeavePlayerEvent.Add(note("leave"))};
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    EXPECT_TRUE(TeamConnect::Get("player")->Master);

    Network::TestOwner bobsTeam;
    Network::TestPlayer bob("bob");
    // Runs a frame for the player and pumps Bob on each pass. Without his turn, Bob would not
    // answer while the player waits.
    const auto both = [&](auto condition) {
        return PumpUntil(
            [&] {
                Frame::Run();
                bob.Pump();
            },
            condition);
    };
    ASSERT_NO_FATAL_FAILURE(bob.Join(server.Url("game")));
    bob.client.Of(3).listener = &bobsTeam;
    bob.client.Of(3).Connect("token=" + TeamConnect::Token());
    EXPECT_TRUE(both([&] { return events.size() == 2; }));
    EXPECT_EQ(TeamConnect::Get("bob")->Instance()["nickName"].ToText(), "the bob");
    bob.client.Of(3).Emit(0, {true, "gate"});
    EXPECT_TRUE(both([&] { return events.size() == 3; }));
    EXPECT_TRUE(TeamConnect::Get("bob")->Status);

    // The line goes. The client signs in by itself and is in its team again, with those whom the server
    // names.
    events.clear();
    server.Control("cut?player=player");
    EXPECT_TRUE(both([&] { return events.size() == 4; }));
    // Bob has to leave the old list before the new one is filled. The order of the other three
    // events is left open.
    EXPECT_EQ(events.front(), "leave bob");
    EXPECT_THAT(events,
                testing::UnorderedElementsAre("leave bob", "join player", "ready player", "join bob"));
    events.clear();
    TeamConnect::KickPlayer("bob");
    EXPECT_TRUE(both([&] { return !events.empty(); }));
    EXPECT_THAT(events, ElementsAre("kick bob"));
    EXPECT_EQ(TeamConnect::TeamPlayers().size(), 1);

    // A second team of its own is led as well, whatever is still heard of the first, and somebody else's name
    // is no part of an address.
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    EXPECT_TRUE(TeamConnect::Get("player")->Master);
    EXPECT_TRUE(TeamConnect::Running());
    // Starts as true, so the check below, which does not wait, also proves that the callback has
    // already run with a refusal.
    bool isJoined = true;
    TeamConnect::Join("a&admin=1", [&](bool success) { isJoined = success; });
    EXPECT_FALSE(isJoined);
}

TEST_F(ClientTest, WhoIsReadyBeforeHeIsSignedInAgainStaysReady)
{
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    int told = 0; // first of what he was before the cut
    const Connection states = TeamConnect::Listener().OnReadyPlayerEvent.Add([&](const auto&) { told++; });
    // Calls ReadyPlayer as soon as the client is back, which may be before the team is joined
    // again. The wish has to be kept until then.
    const Connection back =
        Client::Listener().OnReconnectEvent.Add([](bool) { TeamConnect::ReadyPlayer(true, "gate"); });
    server.Control("cut?server=game");
    // The second report is the one that counts: it must carry the new state over the old.
    ASSERT_TRUE(Until([&] { return told == 2; }));
    EXPECT_TRUE(TeamConnect::Get("player")->Status);
}

TEST_F(ClientTest, WhoSignsOutLeavesHisTeam)
{
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    TeamConnect::ReadyPlayer(true, "gate");
    ASSERT_TRUE(Until([] { return TeamConnect::Get("player")->Status; }));
    AuthConnect::Logout();
    Client::Disconnect();
    // Checked without running a frame, so the list has to be emptied by the calls themselves.
    EXPECT_THAT(TeamConnect::TeamPlayers(), testing::IsEmpty());

    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    // Being ready in the former team must not carry over into the new one.
    EXPECT_FALSE(TeamConnect::Get("player")->Status);
    bool isGone = false;
    const Connection ended = TeamConnect::Listener().OnDisconnectEvent.Add([&] { isGone = true; });
    server.Control("push?namespace=3&type=disconnect");
    ASSERT_TRUE(Until([&] { return isGone; }));
    // Logs out while the team channel is down, this time without disconnecting the client. The
    // members must still be gone at once.
    AuthConnect::Logout();
    EXPECT_THAT(TeamConnect::TeamPlayers(), testing::IsEmpty());
}

TEST_F(ClientTest, LeavesATeamAlsoWhenTheLineTakesTheWordWithIt)
{
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    // The server drops the word that the player leaves. The log entry proves that it was sent, so
    // the cut below takes place after the loss.
    server.Control("ignore?server=game");
    TeamConnect::Leave();
    ASSERT_TRUE(Until([&] { return server.Log("kind=ignored").size() > 0; }));
    // Lifted before the cut, or the server would go on ignoring what the client sends when it is
    // back.
    server.Control("clear");
    server.Control("cut?server=game");
    // The client has to repeat the leave on the new line, seen as a frame whose first packet is a
    // disconnect.
    EXPECT_TRUE(Until([&] {
        return std::ranges::any_of(server.Log("kind=frame&server=game"), [](const Json& frame) {
            return frame["details"]["packets"][0]["type"].ToText() == "disconnect";
        });
    }));
}

TEST_F(ClientTest, WhoAgreesToTwoInvitationsIsInTheLastTeamThatTookHim)
{
    std::vector<std::string> teams; // his own with Bob, and Cleo's
    Network::TestOwner seats[2];
    Network::TestPlayer friends[] = {Network::TestPlayer("bob"), Network::TestPlayer("cleo")};
    ASSERT_NO_FATAL_FAILURE(SignIn());
    ASSERT_NO_FATAL_FAILURE(JoinOwnTeam());
    teams.push_back(TeamConnect::Token());
    SceneConnect::CreateTeam(3, [&](const std::string& team) { teams.push_back(team); });
    ASSERT_TRUE(Until([&] { return teams.size() == 2; }));
    // Bob sits in the player's own team and Cleo in the other. Either one showing up among the
    // members later tells which team was joined.
    for (int i = 0; i < 2; i++)
    {
        ASSERT_NO_FATAL_FAILURE(friends[i].Join(server.Url("game")));
        friends[i].client.Of(3).listener = &seats[i];
        friends[i].client.Of(3).Connect("token=" + teams[i]);
        ASSERT_TRUE(friends[i].Until([&] { return seats[i].notices == "connect "; }));
    }
    // The two names are joined in quick succession; team and with say where the player must be
    // afterwards.
    struct Case
    {
        std::string first;
        std::string last;
        int refusals;
        std::string team;
        std::string with;
    };
    // The last refusal is one to come back.
    const Case cases[] = {{"gone", "gone too", 3, teams[0], "bob"},
                          {teams[1], "gone", 0, teams[1], "cleo"},
                          {"gone", teams[0], 0, teams[0], "bob"}};
    for (const auto& [first, last, refusals, team, with] : cases)
    {
        SCOPED_TRACE(first + ", then " + last);
        if (refusals > 0)
            server.Control(Format("deny?namespace=3&code=connect&count={0}", refusals));
        TeamConnect::Join(first, {});
        ConnectManager::GameClient().WriteQueue(10);
        // Waits until the answer to the first join is there but leaves it unread, so the second
        // join is made before the first is settled.
        ASSERT_TRUE(PumpUntil([] {}, [] { return ConnectManager::GameClient().ReadQueue(0); }));
        TeamConnect::Join(last, {});
        // Waits for the member and not just the token, as the list shows that the server has let
        // the player in.
        EXPECT_TRUE(Until([&] { return TeamConnect::Get(with) != nullptr; }));
        EXPECT_EQ(TeamConnect::Token(), team);
    }
    EXPECT_THAT(told, ElementsAre());
}

}
