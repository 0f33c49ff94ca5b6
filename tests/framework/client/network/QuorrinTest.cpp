/*
 * Runs the client against a StandIn server, which Control steers into faults and whose Log shows
 * the frames that reached it. TestPlayer holds the client, a clock in now that the tests move by
 * hand, and strings of notices to compare with what the client should have told. Network work goes
 * on beside the test, so a test acts, waits with Until for a sign that the step was handled, and
 * checks only then. Most of the tests begin with Join; those about connecting call Connect
 * themselves, because they must disturb the server first.
 */
#include "framework/client/network/Quorrin.h"

#include "engine/base/values/MessagePack.h"
#include "tests/framework/client/TestPlayer.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

#include <map>

namespace Qel::Corvane::Network {

namespace {

using State = ConnectionState;
// Event numbers the server answers: echo gives back its argument, refuse fails with its argument
// as the error text.
constexpr uint8_t echo = 0;
constexpr uint8_t refuse = 1;

}

TEST(Quorrin, CarriesEventsAndAnswers)
{
    StandIn server;
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
    Namespace& channel = player.client.Of(probe);
    // A step of 0 stays at the same namespace, and a path walked from the root ends at the very
    // object that single steps reach, so state set through one is seen through the other.
    EXPECT_EQ(&channel.Of(0), &channel);
    EXPECT_EQ(&player.client.Of(0).With(std::array<uint8_t, 2>{probe, 7}), &channel.Of(7));
    EXPECT_TRUE(channel.Connect());

    const Value values[] = {Value(),
                            true,
                            -70000,
                            1.5f,
                            2.5,
                            "text",
                            Value::Bytes("bytes"),
                            ValueArray{1, "x"},
                            std::string(300, 'z')};
    channel.SetCompress(CompressType::Snappy);
    // Answers without sync arrive on another thread, so the counter has to be atomic.
    std::atomic<int> answered = 0;
    for (const Value& value : values)
        for (const auto sync : {Namespace::NeedSync::No, Namespace::NeedSync::Yes})
            channel.Emit(
                echo, {value},
                [&, value, sync](const Result<Value>& answer) {
                    ASSERT_TRUE(answer);
                    EXPECT_TRUE(Equivalent(answer->At(0), value));
                    // The sync argument alone decides the thread: Yes brings the answer to the
                    // main thread, No leaves it off it.
                    EXPECT_EQ(MainThread::IsMainThread(), sync == Namespace::NeedSync::Yes);
                    answered++;
                },
                sync);
    channel.EmitImmediate(refuse, {"not today"}, [&](const Result<Value>& answer) {
        EXPECT_EQ(answer.ErrorText(), "not today");
        answered++;
    });
    // Nine values, each sent with and without sync, and the one refusal: 9 * 2 + 1 = 19.
    EXPECT_TRUE(player.Until([&] { return answered == 19; }));

    server.Control("push?namespace=120&event=9&id=77", R"([1, "two"])");
    EXPECT_TRUE(player.Until([&] { return !player.channel.Events().empty(); }));
    EXPECT_THAT(player.channel.Events(), testing::ElementsAre(R"(9[1,"two"])"));
    server.Control("push?namespace=120&type=error", R"("trouble")");
    EXPECT_TRUE(player.Until([&] { return player.channel.notices == "connect error:trouble "; }));

    Log::Capture log;
    // After Disconnect the two ways of sending differ: Emit logs and drops its callback uncalled,
    // while EmitImmediate logs and calls back with the error before it returns, which is why told
    // can be read on the next line without waiting.
    channel.Disconnect();
    channel.Emit(echo, {1}, [](const auto&) { ADD_FAILURE(); });
    std::string told;
    channel.EmitImmediate(echo, {1}, [&](const Result<Value>& answer) { told = answer.ErrorText(); });
    EXPECT_EQ(told, "no connect");
    EXPECT_EQ(log.Count("Namespace 120 not connect"), 2);
    EXPECT_TRUE(player.Until([&] { return player.channel.notices.ends_with("disconnect "); }));

    player.client.Close();
    EXPECT_TRUE(
        player.Until([&] { return server.Log("kind=frame").back()["details"]["name"].ToText() == "Close"; }));
    EXPECT_EQ(server.Faults(), "");
}

TEST(Quorrin, ASessionThatTheServerHasEndedEndsHereToo)
{
    StandIn server;
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
    // Calls the handler directly, as if the server had ended the session; the notices are compared
    // after a Pump.
    player.client.OnClose();
    player.Pump();
    EXPECT_EQ(player.client.State(), State::Disconnected);
    EXPECT_EQ(player.owner.notices, "connect disconnect ");
    EXPECT_EQ(player.channel.sessions, "begin end ");
}

TEST(Quorrin, AnswersWrongPacketsInTheirOrder)
{
    StandIn server;
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
    // Events of this namespace are handed to the main thread, yet the reply to the bad event must
    // still leave before the reply to the bad answer that follows it in the same frame.
    player.client.Of(probe).eventSync = Namespace::NeedSync::Yes;
    // A packet is type, id, path and data. With nil as data the event names no event, and the
    // answer carries id 77 though nothing was asked under it.
    const auto packet = [](DataType type, int id) {
        return Value(ValueArray{int(type), id, Value::Bytes(std::string(1, probe)), Value()});
    };
    const std::string packets =
        MessagePack::Write(ValueArray{packet(DataType::Event, 0), packet(DataType::Ack, 77)});
    server.Control("raw", MessageWriter::Frame(48, CompressType::None, packets));
    std::string replies;
    EXPECT_TRUE(player.Until([&] {
        replies.clear();
        for (const Json& entry : server.Log("kind=frame"))
            replies += entry["details"]["packets"].Write();
        return replies.find("event is miss") != replies.npos && replies.find("id is miss,77") != replies.npos;
    }));
    EXPECT_LT(replies.find("event is miss"), replies.find("id is miss,77"));
}

TEST(Quorrin, SendsTenPacketsAFrameAndOneNamespaceEach)
{
    StandIn server;
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
    // The number of the last frame sent while joining; the log is later read from there, so the
    // frames of the greeting aren't counted.
    const int before = server.Log("kind=frame").back()["no"].ToInt();
    player.client.Of(probe).SetCompress(CompressType::Snappy);
    std::atomic<int> answered = 0;
    const auto count = [&](const Result<Value>&) { answered++; };
    // The 25 packets split into 10, 10 and 5. The two for the root need a frame of their own, and
    // the last one for probe may not slip into the frame of 5, as that would overtake the root.
    // Only probe was set to compress, so the root's frame is plain.
    for (int i = 0; i < 25; i++)
        player.client.Of(probe).Emit(echo, {i}, count);
    player.client.Of(0).Emit(1, {}, count);
    player.client.Of(0).Emit(1, {}, count);
    player.client.Of(probe).Emit(echo, {0}, count);
    EXPECT_TRUE(player.Until([&] { return answered == 28; }));
    std::vector<std::pair<size_t, bool>> frames;
    for (const Json& entry : server.Log("kind=frame&after=" + std::to_string(before)))
        if (const size_t size = entry["details"]["packets"].Count())
            frames.emplace_back(size, entry["details"]["packed"].ToBool());
    using Frame = std::pair<size_t, bool>;
    EXPECT_THAT(frames, testing::ElementsAre(Frame(10, true), Frame(10, true), Frame(5, true),
                                             Frame(2, false), Frame(1, true)));
}

TEST(Quorrin, GivesUpOnAServerThatOnlyListens)
{
    StandIn server;
    TestPlayer player;
    // The server swallows just one frame, so the first attempt hangs while the Join at the end,
    // with the same client, gets through.
    server.Control("ignore?count=1");
    player.client.Connect(server.Url("game"));
    EXPECT_TRUE(player.Until([&] { return !server.Log("kind=ignored").empty(); }));
    EXPECT_EQ(player.client.State(), State::Connecting);
    // Time moves only by hand here: the client is still Connecting until the clock has gone past
    // ten seconds and a Pump lets it notice.
    player.now += 10001;
    player.Pump();
    EXPECT_EQ(player.client.State(), State::Disconnected);
    EXPECT_EQ(player.owner.notices, "no connect ");
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
}

TEST(Quorrin, AsksForTheRootUntilTheServerAnswers)
{
    StandIn server;
    TestPlayer player;
    player.client.Connect(server.Url("game"));
    ASSERT_TRUE(player.Until([&] { return player.client.IsConnected(); }));
    // Swallows the first request for the root only. A second one would be answered, so an empty
    // root.notices further down proves that neither of the early AskAgain calls sent anything.
    server.Control("ignore?code=48&count=1");
    player.client.Of(0).Connect();
    ASSERT_TRUE(player.Until([&] { return !server.Log("kind=ignored").empty(); }));
    player.client.AskAgain();
    // A silent server has forgotten nothing.
    player.now += 10000;
    player.client.AskAgain();
    // The forced ping makes the server speak, which ends the silence without touching the root's
    // request.
    player.client.Ping(Client::Force::Yes);
    ASSERT_TRUE(player.Until([&] { return !player.client.IsSilent(); }));
    player.Pump();
    EXPECT_EQ(player.root.notices, "");
    // Now that it speaks, it has two more seconds.
    player.now += 2000;
    player.client.AskAgain();
    EXPECT_TRUE(player.Until([&] { return player.root.notices == "connect "; }));
}

TEST(Quorrin, DropsAServerThatMakesItHoldTooMuch)
{
    // Written out, the two bodies take about 180000 and 100000 bytes, both below the limit of
    // 1048576 set further down. They are small on the line and large once read into values: many
    // packets in the first, one long array in the second.
    const std::string errors =
        MessagePack::Write(ValueArray(20000, ValueArray{4, 0, Value::Bytes("x"), "no"}));
    const std::string zeros =
        MessagePack::Write(ValueArray{Value(ValueArray{2, 0, Value::Bytes("x"), ValueArray(100000, 0)})});
    StandIn server;
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
    player.client.backlog.limit = 1 << 20;
    for (const std::string& body : {errors, zeros})
    {
        // Cleared for each body, so the exact comparison shows one reconnection per body and not
        // the sum of both.
        player.channel.notices.clear();
        server.Control("raw", MessageWriter::Frame(48, CompressType::Snappy, body));
        EXPECT_TRUE(player.Until([&] { return player.channel.notices.ends_with(" reconnect "); }));
        EXPECT_EQ(player.channel.notices, "reconnecting reconnect ");
        EXPECT_THAT(player.channel.Events(), testing::IsEmpty());
    }
}

TEST(Quorrin, IgnoresASecondOpenAndAnAbsurdTime)
{
    StandIn server;
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server.Url("game")));
    const auto sent = [&](std::string_view name) {
        return std::ranges::count_if(server.Log("kind=frame"), [&](const Json& entry) {
            return entry["details"]["name"].ToText() == name;
        });
    };
    // The client's second Pong shows that the repeated open was handled; the count of Application,
    // still 1, shows that it did not start the session over.
    server.Control("raw", MessageWriter::Frame(0, CompressType::None, "again"));
    EXPECT_TRUE(player.Until([&] { return sent("Pong") == 2; }));
    EXPECT_EQ(sent("Application"), 1);

    const int64_t difference = player.client.DiffTimestamp;
    // Before all times, none, and seconds in place of milliseconds.
    ptrdiff_t asked = 0;
    for (const std::string& time :
         {std::string(7, 0) + "\x80", std::string(8, 0), "\x7f\x58\x7c\x6a" + std::string(4, 0)})
    {
        // The server swallows the ping, so the only answer the client sees is the made-up time
        // sent below.
        server.Control("ignore?code=24&count=1");
        player.client.Ping(Client::Force::Yes);
        asked++;
        ASSERT_TRUE(player.Until([&] { return ssize(server.Log("kind=ignored")) == asked; }));
        // A mark that the answer must overwrite: the ping time is still measured from a bad
        // answer, while the clock difference stays as it was.
        player.client.PingTime = -1;
        server.Control("raw", MessageWriter::Frame(32, CompressType::None, time));
        EXPECT_TRUE(player.Until([&] { return sent("Pong") == 2 + asked; }));
        EXPECT_EQ(player.client.DiffTimestamp, difference);
        EXPECT_GE(player.client.PingTime, 0);
    }
}

TEST(Quorrin, ThePingOfALostLineSaysNothingOfTheServersClock)
{
    StandIn server;
    TestPlayer player;
    server.Control("ignore?code=24&count=1");
    player.client.Connect(server.Url("game"));
    ASSERT_TRUE(player.Until([&] { return !server.Log("kind=ignored").empty(); }));
    server.Control("cut");
    // Were the round trip counted from the ping of the lost line, it would last over 1000000 ms;
    // even half of that as a correction would be far outside the 100000 allowed below.
    player.now += 1000000;
    ASSERT_TRUE(player.Until([&] { return player.client.DiffTimestamp != 0; }));
    EXPECT_NEAR(double(player.client.ServerTimestamp()), double(Clock::UnixMilliseconds()), 100000);
}

// The line is cut, cut within a frame, and the server killed and started again, each time amid requests.
TEST(Quorrin, AnswersEachRequestOnceWhateverTheLineDoes)
{
    const TestFolder folder;
    // Port and state folder stay the same, so a server started anew is found at the old address
    // and can resume the session.
    const std::vector<std::string> arguments = {"--state", folder / "state", "--game-port",
                                                std::to_string(LastingPort())};
    auto server = std::make_unique<StandIn>(arguments);
    TestPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.Join(server->Url("game")));
    Namespace& channel = player.client.Of(probe);

    constexpr int requestsATurn = 100;
    // Three turns ask twice each and one more round follows: 7 * 100 requests. The vector gets its
    // full size at once because atomics can't be moved when it grows.
    std::vector<std::atomic<int>> answers(7 * requestsATurn);
    std::atomic<int> answered = 0;
    int asked = 0;
    const auto ask = [&] {
        for (int i = 0; i < requestsATurn; i++, asked++)
        {
            // The number is captured by value, since asked has moved on when the answer comes.
            channel.Emit(echo, {asked}, [&, number = asked](const Result<Value>& answer) {
                EXPECT_TRUE(answer || answer.ErrorText() == "timeout") << answer.ErrorText();
                answers[number]++;
                answered++;
            });
            // Pumping now and then lets some requests leave while others still wait, so the break
            // falls among both kinds.
            if (i % 7 == 0)
                player.Pump();
        }
    };
    std::map<int, int> arrived;
    const auto count = [&] {
        for (const Json& entry : server->Log("kind=frame"))
            for (size_t i = 0; i < entry["details"]["packets"].Count(); i++)
            {
                const Json packet = entry["details"]["packets"][i];
                // The data of an event is its number followed by its arguments, so element 1 is
                // the request's own number.
                if (packet["type"].ToText() == "event" && packet["path"][0].ToInt() == probe)
                    arrived[packet["data"][1].ToInt()]++;
            }
    };
    for (const std::string how : {"cut", "cut?how=middle", "kill"})
    {
        ask();
        if (how == "kill")
        {
            // The log ends with the server, so what arrived is counted before the kill; the last
            // count then reads the log of the new one.
            count();
            server.reset();
        }
        else
            server->Control(how);
        ask();
        if (!server)
        {
            // The new server starts only once the client has seen the loss, so the second round of
            // requests was made with no server there.
            ASSERT_TRUE(player.Until([&] { return !player.client.IsConnected(); }));
            server = std::make_unique<StandIn>(arguments);
        }
        ASSERT_TRUE(player.Until([&] { return player.channel.notices.ends_with(" reconnect "); })) << how;
        EXPECT_TRUE(server->Log("kind=session").back()["details"]["resumed"].ToBool());
        player.channel.notices.clear();
    }
    ask();
    count();
    // Requests whose answers were lost for good end here with "timeout", so that every one of the
    // 700 is answered.
    player.now += player.client.Timeout + 1;
    player.client.OnTimeout();
    EXPECT_TRUE(player.Until([&] { return answered == asked; }));
    for (const auto& times : answers)
        EXPECT_EQ(times, 1);
    // The map holds only numbers that were seen, so this finds requests delivered twice; one may
    // be missing if the line lost it.
    for (const auto& [number, times] : arrived)
        EXPECT_EQ(times, 1) << number;
    EXPECT_EQ(server->Faults(), "");
}

}
