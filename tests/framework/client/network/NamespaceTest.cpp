/*
 * Tests how a Namespace keeps to the latest wish of its owner, to be in a room or out of it, while
 * the server answers late, refuses, stays silent or ends things itself. The fixture joins a
 * TestPlayer to a StandIn server, and Control then disturbs the course. What the owner hears
 * gathers as words in notices and sessions, and Sent reads from the server's journal what the
 * client really asked. Time is the player's own: a test moves now and calls AskAgain to have open
 * questions put again.
 */
#include "framework/client/network/Namespace.h"

#include "engine/base/maths/Random.h"
#include "tests/framework/client/TestPlayer.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Network {

namespace {

constexpr uint8_t echo = 0;

// The packets that have reached the server since that entry of its journal.
std::string Sent(const StandIn& server, int after)
{
    // Type and data are joined without a gap and packets are parted by a space, as in
    // "connect/?room disconnect ". A frame may hold several packets, hence the inner loop.
    std::string words;
    for (const Json& entry : server.Log(Format("kind=frame&after={0}", after)))
        for (size_t i = 0; i < entry["details"]["packets"].Count(); i++)
        {
            const Json packet = entry["details"]["packets"][i];
            words += packet["type"].ToText() + packet["data"].ToText() + " ";
        }
    return words;
}

// A player whose channel is connected.
class NamespaceTest : public testing::Test
{
protected:
    // If the player cannot join, the set-up fails fatally and the test's body is not run.
    void SetUp() override { ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game"))); }

    // The channel is a reference into the player's client and must come after it. The player is
    // destroyed before the server it talks to.
    StandIn server;
    TestPlayer player;
    Namespace& channel = player.client.Of(probe);
};

}

TEST_F(NamespaceTest, AnAnswerCountsForItsQuestionOnly)
{
    // Leaving and joining are wished in one go with no pumping between, so a wish may be replaced
    // before it has been written.
    const auto ask = [&](const std::string& query) {
        channel.Disconnect();
        channel.Connect(query);
    };
    const auto leaveTheAnswerUnread = [&] {
        player.client.WriteQueue(10);
        // The pump is empty and ReadQueue gets a limit of 0, so the test learns that the answer is
        // there while the channel has yet to hear it.
        ASSERT_TRUE(PumpUntil([] {}, [&] { return player.client.ReadQueue(0); }));
    };
    struct Case
    {
        const char* disturbance;
        const char* told;
        const char* sent;
    };
    // "second" is replaced by "last" before it is written, so it is not sent in any case. If
    // "first" was granted, the room must be left before "last" is asked for. If it was refused
    // there is nothing to leave, and that refusal is not told: with count=1 the owner hears
    // "connect ", and with count=2 just the refusal of "last".
    const Case cases[] = {
        {"clear", "overtaken:first connect ", "disconnect connect/?first disconnect connect/?last "},
        {"deny?namespace=120&code=connect&count=1", "connect ", "disconnect connect/?first connect/?last "},
        {"deny?namespace=120&code=connect&count=2", "no connect ",
         "disconnect connect/?first connect/?last "}};
    for (const auto& [disturbance, told, sent] : cases)
    {
        SCOPED_TRACE(disturbance);
        server.Control(disturbance);
        const int before = server.Log("").back()["no"].ToInt();
        player.channel.notices.clear();
        ask("first");
        leaveTheAnswerUnread();
        ask("second");
        ask("last");
        EXPECT_TRUE(player.Until([&] { return player.channel.notices.ends_with("connect "); }));
        EXPECT_EQ(player.channel.notices, told);
        EXPECT_EQ(Sent(server, before), sent);
    }
}

TEST_F(NamespaceTest, ASessionEndsWithAllBelowItAndBeginsWithEachConfirmation)
{
    // The wait is for the length and the comparison for the words, so a wrong word fails at once
    // and is shown. The exchange empties the string for the next step.
    const auto expectNext = [&](const std::string& wanted) {
        EXPECT_TRUE(player.Until([&] { return player.channel.sessions.size() >= wanted.size(); }));
        EXPECT_EQ(std::exchange(player.channel.sessions, ""), wanted);
    };
    expectNext("begin ");
    // The server confirms a channel that is already connected. That counts as a new session, so
    // the old one ends first.
    server.Control("push?namespace=120&type=connect");
    expectNext("end begin ");

    std::string heard;
    // The call below loses its answer and is still open when the root ends. It must then be told
    // "no connect", and told once, since heard is added to and not replaced.
    server.Control("ignore?server=game&code=48&count=1");
    channel.Call(echo, {1},
                 [&](const Result<Value>& answer) { heard += answer ? "answer " : answer.ErrorText(); });
    ASSERT_TRUE(player.Until([&] { return !server.Log("kind=ignored").empty(); }));
    server.Control("push?namespace=0&type=disconnect");
    expectNext("end ");
    EXPECT_EQ(heard, "no connect");

    // The owner signs in again, and what stood on the first sign-in follows. If the server has told him news
    // meanwhile, he hears once more that it has ended.
    channel.eventSync = Namespace::NeedSync::Yes;
    for (const bool isTold : {false, true})
    {
        if (isTold)
        {
            server.Control("push?namespace=0&type=disconnect");
            expectNext("end ");
            server.Control("push?namespace=120&event=2", "[1]");
            ASSERT_TRUE(player.Until([&] { return !player.channel.Events().empty(); }));
        }
        // The clock moves far enough for the player to sign in again. The second round expects an
        // "end " more, because the pushed event reached the channel in between.
        player.now += 3000;
        player.client.AskAgain();
        expectNext(isTold ? "end begin " : "begin ");
    }
    server.Control("cut");
    expectNext("end begin ");
    channel.Disconnect();
    EXPECT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));
    // Leaving by one's own wish is told as "disconnect " in the notices and not as the end of a
    // session.
    EXPECT_EQ(player.channel.sessions, "");
}

TEST_F(NamespaceTest, ALateAnswerIsOfNoLaterQuestion)
{
    std::string heard;
    // The call is made as soon as a session begins, so an answer proves that the server too holds
    // the channel to be connected.
    player.channel.begun = [&] {
        channel.Call(echo, {1},
                     [&](const Result<Value>& answer) { heard = answer ? "answer" : answer.ErrorText(); });
    };
    for (const std::string last : {"the same", "another"})
    {
        SCOPED_TRACE(last);
        channel.Disconnect();
        ASSERT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));
        player.channel.notices.clear();
        heard.clear();
        server.Control("slow?namespace=120&code=connect&ms=100&count=1");
        channel.Connect("the same");
        // The first question must be on its way before the wish changes, so that its slowed answer
        // comes after the new wish.
        player.client.WriteQueue(10);
        // One round asks for the same room without leaving it, the other leaves and asks for
        // another. In both the late answer must not pass for the new one.
        if (last == "another")
            channel.Disconnect();
        channel.Connect(last, true);
        ASSERT_NO_FATAL_FAILURE(player.WaitInVain(server));
        // The question is put again only after the vain wait. One "connect " in all shows that the
        // late answer was not told as well.
        player.client.AskAgain();
        EXPECT_TRUE(player.Until([&] { return !heard.empty(); }));
        EXPECT_EQ(heard, "answer");
        EXPECT_EQ(player.channel.notices, "connect ");
    }
}

TEST_F(NamespaceTest, ALateLeaveIsNoAnswer)
{
    player.channel.notices.clear();
    server.Control("slow?namespace=120&code=0&ms=300&count=1");
    channel.Emit(echo, {1}, [](const Result<Value>&) {});
    // The event is written out before the channel leaves and asks for the next room, so it stands
    // ahead of both.
    player.client.WriteQueue(10);
    channel.Disconnect();
    channel.Connect("next");
    ASSERT_NO_FATAL_FAILURE(player.WaitInVain(server));
    player.client.AskAgain();
    EXPECT_TRUE(player.Until([&] { return !player.channel.notices.empty(); }));
    // The old leave must not be taken for a refusal of "next": the owner hears of one connect and
    // of nothing else.
    EXPECT_EQ(player.channel.notices, "connect ");
}

TEST_F(NamespaceTest, NothingIsHeardOfWhatItsOwnerWishedBefore)
{
    channel.eventSync = Namespace::NeedSync::Yes;
    channel.Disconnect();
    ASSERT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));
    server.Control("ignore?server=game&code=48&count=1");
    channel.Connect("first");
    // The question for "first" has reached the server and is lost, so it is still open when the
    // owner changes his mind.
    ASSERT_TRUE(player.Until([&] { return !server.Log("kind=ignored").empty(); }));
    channel.Disconnect();
    channel.Connect("second");
    // The pushed event carries an id, so the server wants an acknowledgement. The client has to
    // send it though the event itself is kept from the owner.
    server.Control("push?namespace=120&event=2&id=7", "[1]");
    // The server waits for an answer all the same.
    ASSERT_TRUE(player.Until([&] { return Sent(server, 0).ends_with("ack "); }));
    EXPECT_THAT(player.channel.Events(), testing::IsEmpty());
}

TEST_F(NamespaceTest, WhatTheServerEndsWhileItIsAskedForIsAskedForAgainAtOnce)
{
    struct Case
    {
        bool isWished;
        const char* answer;
        const char* told;
    };
    // The lost question was either for the room still wished or for one since given up. The third
    // case has the repeated question refused, and then the owner must hear that refusal.
    const Case cases[] = {{true, "clear", "connect "},
                          {false, "clear", "connect "},
                          {true, "deny?namespace=120&code=connect&count=1", "no connect "}};
    for (const auto& [isWished, answer, told] : cases)
    {
        SCOPED_TRACE(Format("{0} {1}", isWished, answer));
        channel.Disconnect();
        ASSERT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));
        player.channel.notices.clear();
        server.Control("ignore?server=game&code=48&count=1");
        // The journal keeps the losses of earlier rounds, so the wait is for one more than before.
        const size_t lost = server.Log("kind=ignored").size();
        channel.Connect("room");
        ASSERT_TRUE(player.Until([&] { return server.Log("kind=ignored").size() > lost; }));
        if (!isWished)
        {
            channel.Disconnect();
            channel.Connect("another");
        }
        server.Control(answer);
        // Neither the clock nor AskAgain is touched after this, so the channel must ask again by
        // itself once the server has ended it.
        server.Control("push?namespace=120&type=disconnect");
        EXPECT_TRUE(player.Until([&] { return !player.channel.notices.empty(); }));
        EXPECT_EQ(player.channel.notices, told);
    }
}

TEST_F(NamespaceTest, AServerThatGoesOnEndingItIsNotAskedWithoutAPause)
{
    channel.Disconnect();
    ASSERT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));
    const int before = server.Log("").back()["no"].ToInt();
    channel.Connect("room");
    // Six endings meet a single question. The first may be followed by a new question at once, but
    // the others must not bring one each.
    for (int i = 0; i < 6; i++)
        server.Control("push?namespace=120&type=disconnect");
    ASSERT_TRUE(player.Until([&] { return channel.IsConnected(); }));
    // This leave closes the journal's account: once it has arrived, whatever was asked before it
    // is there too, namely two questions for six endings.
    channel.Disconnect();
    ASSERT_TRUE(player.Until([&] { return Sent(server, before).ends_with("disconnect "); }));
    EXPECT_EQ(Sent(server, before), "connect/?room connect/?room disconnect ");
}

TEST_F(NamespaceTest, AVitalOneComesBackThoughItBeganUnasked)
{
    channel.isVital = true;
    channel.Disconnect();
    ASSERT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));
    server.Control("slow?namespace=120&code=connect&ms=100&count=1");
    channel.Connect("room");
    // The question has to be written before the root begins anew, or there would be no late answer
    // to come in unasked.
    player.client.WriteQueue(10);
    // The question is forgotten with the root's session, and answered before the player is signed in again.
    server.Control("push?namespace=0&type=connect");
    ASSERT_TRUE(player.Until([&] { return channel.IsConnected() && player.isSignedIn; }));
    server.Control("push?namespace=120&type=disconnect");
    ASSERT_TRUE(player.Until([&] { return !channel.IsConnected(); }));
    // The server has ended a channel that is vital, so it must come back by itself while the clock
    // moves on by 10 ms a pass.
    EXPECT_TRUE(player.Until([&] {
        player.now += 10;
        player.client.AskAgain();
        return channel.IsConnected();
    }));
}

TEST_F(NamespaceTest, ARefusalIsHeardThoughTheServerConfirmsNoLeave)
{
    player.channel.notices.clear();
    // The leave is lost, so no confirmation of it will come. The refusal of the next question must
    // get through all the same.
    server.Control("ignore?server=game&code=48&count=1");
    channel.Disconnect();
    ASSERT_TRUE(player.Until([&] { return !server.Log("kind=ignored").empty(); }));
    server.Control("deny?namespace=120&code=connect");
    channel.Connect();
    EXPECT_TRUE(player.Until([&] {
        player.now += 10;
        player.client.AskAgain();
        return !player.channel.notices.empty();
    }));
    // The owner hears the refusal and no "disconnect ", for the leave was not confirmed.
    EXPECT_EQ(player.channel.notices, "no connect ");
}

TEST_F(NamespaceTest, WhatWasNotSentBeforeACutIsNotAskedForAfterIt)
{
    const int before = server.Log("").back()["no"].ToInt();
    player.channel.notices.clear();
    server.Control("cut");
    // Nothing is pumped between the cut and these four wishes, so "left" is given up before it
    // could be written. It must not turn up on the new line.
    channel.Disconnect();
    channel.Connect("left");
    channel.Disconnect();
    channel.Connect("last");
    EXPECT_TRUE(player.Until([&] { return player.channel.notices.ends_with("connect "); }));
    EXPECT_THAT(Sent(server, before), testing::Not(testing::HasSubstr("left")));
}

// Questions get lost, are answered late or refused, the server ends rooms, and the line is cut.
TEST_F(NamespaceTest, TheLastWishComesTrueWhateverHappenedBefore)
{
    // A pump of its own that moves the clock by 20 ms a pass. At that pace more than 10000 ms go
    // by after some 500 passes, so the test sends the pings itself to keep the line from seeming
    // silent.
    const auto until = [&](auto condition) {
        return PumpUntil(
            [&] {
                player.now += 20;
                if (player.now - player.client.LastPingTimestamp > 10000 && player.client.IsConnected())
                    player.client.Ping(Client::Force::No);
                player.client.AskAgain();
                player.Pump();
            },
            condition);
    };
    std::string heard;
    player.channel.begun = [&] {
        channel.Call(echo, {1},
                     [&](const Result<Value>& answer) { heard = answer ? "answer" : answer.ErrorText(); });
    };
    const std::string disturbances[] = {
        "cut", "ignore?server=game&code=48&count=1", "slow?namespace=120&code=connect&ms=20&count=1",
        "push?namespace=120&type=disconnect", "deny?namespace=120&code=connect&count=1"};
    // The seed is fixed, so a walk that fails can be run again with the same disturbances and
    // pauses.
    SeededRandom random(1);
    for (int walk = 0; walk < 10; walk++)
    {
        SCOPED_TRACE(walk);
        channel.isVital = walk % 2 == 1;
        for (const std::string room : {"first", "second", "third", "last"})
        {
            // The last one is not refused.
            const std::string& disturbance = disturbances[random.Next(room == "last" ? 4 : 5)];
            // Nor is a sign-in lost, which this player sends only once.
            if (room == "last" || disturbance == "cut")
                server.Control("clear");
            server.Control(disturbance);
            // Emptied for each room, so that the answer awaited at the end of a walk cannot be one
            // from an earlier room.
            heard.clear();
            channel.Disconnect();
            channel.Connect(room);
            // The client must notice the cut first, or the wait below could be met by the line
            // that is already dead.
            if (disturbance == "cut")
                ASSERT_TRUE(until([&] { return !player.client.IsConnected(); }));
            // Up to 29 passes go by before the next room, so the wish changes at ever different
            // points of a question's course.
            int pumps = random.Next(30);
            ASSERT_TRUE(until(
                [&] { return pumps-- <= 0 && player.client.Of(0).IsConnected() && player.isSignedIn; }));
        }
        // The wait is for "answer" and not for any word, since a call that an ending session broke
        // off leaves its error here until the next session calls again.
        ASSERT_TRUE(until([&] { return heard == "answer"; }));
        EXPECT_TRUE(channel.IsConnected());
    }
}

TEST_F(NamespaceTest, WaitsOnANewLineUntilThePlayerIsSignedIn)
{
    server.Control("forget?server=game");
    // The loss is awaited before the new line; otherwise the second wait could be met by the old
    // one.
    ASSERT_TRUE(player.Until([&] { return !player.client.IsConnected(); }));
    ASSERT_TRUE(player.Until([&] { return player.client.IsConnected(); }));
    player.channel.notices.clear();
    channel.Disconnect();
    channel.Connect("second");
    EXPECT_TRUE(player.Until([&] { return player.channel.notices.ends_with("connect "); }));
    // Asked right after the new line stands, the question must not come back refused: one "connect
    // " is all that is heard.
    EXPECT_EQ(player.channel.notices, "connect ");
}

}
