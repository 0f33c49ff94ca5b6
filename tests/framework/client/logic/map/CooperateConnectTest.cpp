/*
 * Drives the client's map channel against a test server and checks what its listeners hear. One
 * static MapSession receives the pushes, the map objects and the ready calls, while tests steer
 * the server with Control, wait with Until and count frames in the server's log. SetUp signs in,
 * connects and switches to map "m", but leaves the join to the tests, because the order of token,
 * chat and join is what several of them vary. Others cut or refuse connections, send malformed
 * pushes, or make requests while the channel is down.
 */
#include "framework/client/logic/map/CooperateConnect.h"

#include "framework/client/logic/channels/ChatService.h"
#include "framework/client/logic/map/ChessService.h"
#include "tests/framework/client/ClientFixture.h"

namespace Qel::Corvane::Logic {

namespace {

using testing::ElementsAre;

struct MapSession : CooperateAccountListener,
                    CooperateRenderListener,
                    CooperateNoticeListener,
                    CooperateManagerNoticeListener,
                    CooperateTaskListener,
                    ChessDataListener
{
    void OnRegister() override { pushes.push_back("register"); }
    void OnAccount(const Value& record) override { pushes.push_back("account of " + record.At(8).ToText()); }
    void OnCreate(int32_t, uint8_t, const Value& id, const Value&) override
    {
        pushes.push_back("create " + id.ToText());
    }
    void OnDelete(int32_t, uint8_t, const Value&, const Value& record) override
    {
        // A deletion may come without changes: the push [1, 2, "a"] has no fourth item, and the
        // record is then nil.
        pushes.push_back(record.IsNil() ? "delete" : "delete with changes");
    }
    void OnManagerUpdate(const std::string& map, uint8_t, const Value&, uint8_t, const Value& id,
                         const Value&) override
    {
        pushes.push_back("manage " + map + " " + id.ToText());
    }
    void OnTask(std::vector<std::optional<TaskItem>> tasks) override
    {
        for (const auto& task : tasks)
            pushes.push_back(task ? Format("task {0} number {1}", task->Task, task->Index) : "no task");
    }
    void OnReady(bool) override { readies++; }
    // Begins anew, as the view does.
    void OnSwitchMap(const std::string&) override
    {
        // The objects of the old map go first, so that whatever is listed after a switch came
        // after it. With no blocks set, nothing is registered.
        objects.clear();
        for (const Vec2i centre : blocks)
            ChessService::Register(centre);
    }
    void OnCreateData(const ChessSingleData& created) override { objects.push_back(created.Id.ToText()); }

    std::vector<std::string> pushes;
    std::vector<std::string> objects;
    std::vector<Vec2i> blocks;
    int readies = 0;
};

class MapTest : public ClientTest
{
protected:
    void SetUp() override
    {
        // The session is static and outlives a test, so what the last one heard must go before
        // anything new is connected.
        session = {};
        // The block around (24, 24) shows "near" at (30, 20) but not "far" at (300, 20), so a test
        // that hears of "far" has received too much.
        server.Control("place?map=m", R"([2, "near", 30, 20, []])");
        server.Control("place?map=m", R"([2, "far", 300, 20, []])");
        ASSERT_NO_FATAL_FAILURE(SignIn());
        CooperateConnect::SetChess(&session);
        CooperateConnect::BindUpdateNotice(&session);
        CooperateConnect::BindTask(&session);
        CooperateConnect::Connect(&session, &session, &session, {});
        ASSERT_TRUE(Until([] { return !session.pushes.empty(); }));
        std::optional<MapStatus> status;
        CooperateConnect::SwitchMap("m", false, [&](MapStatus result, int32_t, int32_t) { status = result; });
        ASSERT_TRUE(Until([&] { return status == MapStatus::Success; }));
    }
    void TearDown() override
    {
        CooperateConnect::Disconnect();
        ChatService::Leave();
        ConnectManager::CenterClient().Service(3).SetProtocolType(Network::ProtocolType::Default);
    }

    void ExpectOneReadyAndTheBlock()
    {
        ASSERT_TRUE(Until([] { return !session.objects.empty(); }));
        // The second object is a marker: once "new" is here, a repeat of "near" sent earlier would
        // already be in the list and break the exact match. The ready calls and the switch frames
        // are counted after it for the same reason.
        server.Control("place?map=m", R"([2, "new", 20, 30, []])");
        ASSERT_TRUE(Until([] { return session.objects.size() > 1; }));
        EXPECT_THAT(session.objects, ElementsAre("near", "new"));
        EXPECT_EQ(session.readies, 1);
        constexpr int switchMap = 3;
        EXPECT_EQ(std::ranges::count_if(server.Log("kind=frame&server=center"),
                                        [](const Json& entry) {
                                            return entry["details"]["name"].ToText() == "blocks" &&
                                                   entry["details"]["event"].ToInt() == switchMap;
                                        }),
                  1);
    }
    ptrdiff_t Frames(const std::string& transport, const std::string& name) const
    {
        return std::ranges::count_if(
            server.Log("kind=frame&server=center&transport=" + transport),
            [&](const Json& entry) { return entry["details"]["name"].ToText() == name; });
    }
    // The newest link of a transport that the client has taken into use.
    int LastOpened(const std::string& transport) const
    {
        // Zero means that no link is in use yet. The tests wait for a number above the one before
        // a cut, so they count on newer links having higher numbers.
        int link = 0;
        for (const Json& entry : server.Log("kind=frame&server=center&transport=" + transport))
            if (entry["details"]["name"].ToText() == "Application")
                link = std::max(link, entry["link"].ToInt());
        return link;
    }
    // Pins the service to one transport, on which nothing overtakes.
    void Use(Network::ProtocolType type) { ConnectManager::CenterClient().Service(3).SetProtocolType(type); }

    static constexpr Vec2i centre = {24, 24};
    static inline MapSession session; // the channel keeps its listeners
};

class MapTransportTest : public MapTest,
                         public testing::WithParamInterface<std::pair<Network::ProtocolType, std::string>>
{
};

}

TEST_F(MapTest, IsReadyWhenTheTokenComesFirst)
{
    Use(Network::ProtocolType::Safe);
    session.blocks = {centre};
    CooperateConnect::Join();
    ExpectOneReadyAndTheBlock();
}

TEST_F(MapTest, IsReadyWhenChatComesFirst)
{
    Use(Network::ProtocolType::Safe);
    ChatService::RefreshToken(server.Token());
    ChatService::Join();
    // Chat has already brought the connection up when the map joins, so the join has to work with
    // one that is open. Chat then leaves at once, and that must not take away what the map still
    // uses.
    ASSERT_TRUE(Until(ChessService::IsConnect));
    session.blocks = {centre};
    CooperateConnect::Join();
    ChatService::Leave();
    ExpectOneReadyAndTheBlock();
}

TEST_F(MapTest, IsReadyWhenTheJoinComesBeforeAGoodToken)
{
    Use(Network::ProtocolType::Safe);
    ChessService::RefreshToken("stale");
    session.blocks = {centre};
    CooperateConnect::Join();
    ExpectOneReadyAndTheBlock();
}

TEST_F(MapTest, TriesAgainWhenTheCenterServerIsAway)
{
    server.Control("refuse?server=center&count=1");
    // Faster time shortens the wait before the next attempt. The check below is an EXPECT, so the
    // scale goes back to 1 even when it fails.
    Clock::SetTimeScale(100);
    CooperateConnect::Join();
    EXPECT_TRUE(Until([] { return session.readies == 1; }));
    Clock::SetTimeScale(1);
}

TEST_F(MapTest, ATokenThatIsRefusedTooWaits)
{
    Network::Lumbrel& center = ConnectManager::CenterClient();
    static std::atomic<int64_t> stoppedAt; // the client keeps this clock
    // The clock stands still at this moment, so a retry that depends on time cannot come due. Zero
    // is the switch back to real time: the client keeps the function after the test, and a stopped
    // clock would reach later ones.
    stoppedAt = Clock::UnixMilliseconds();
    center.LocalTimestamp = [] { return stoppedAt ? stoppedAt.load() : Clock::UnixMilliseconds(); };
    Use(Network::ProtocolType::Safe);
    server.Control("distrust");
    CooperateConnect::Join();
    // The connection sends the first token twice.
    ASSERT_TRUE(Until([&] { return Frames("websocket", "Auth") >= 3; }));
    server.Control(
        "push?server=center&transport=websocket&service=3&event=5",
        R"([[4, {"packed": [2, "last", [1, {"cell": [1, -200]}, null, null, null, null, null, null]]}]])");
    ASSERT_TRUE(Until([] { return !session.objects.empty(); }));
    bool isAnswered = false;
    // The pushed object, this answer and the ping below are three exchanges with the server that
    // give a fourth Auth time to show itself. With the clock stopped the count must still be 3.
    CooperateConnect::Get("m", 2, "near", [&](const Value&) { isAnswered = true; });
    ASSERT_TRUE(Until([&] { return isAnswered; }));
    const auto pings = Frames("websocket", "Ping");
    center.Ping(Network::Client::Force::Yes);
    ASSERT_TRUE(Until([&] { return Frames("websocket", "Ping") > pings; }));
    EXPECT_EQ(Frames("websocket", "Auth"), 3);

    server.Control("clear");
    // Moving the clock on by a minute is what lets the client try its token again.
    stoppedAt += 60000;
    EXPECT_TRUE(Until([] { return session.readies == 1; }));
    stoppedAt = 0;
}

TEST_P(MapTransportTest, ComesBackAfterACut)
{
    const auto [type, name] = GetParam();
    Use(type);
    session.blocks = {centre};
    CooperateConnect::Join();
    ASSERT_TRUE(Until([&] { return !session.objects.empty() && LastOpened(name) > 0; }));
    // The service goes on over another transport until its own is back.
    const auto cut = [&](const std::string& transport, const std::string& how) {
        // Both are taken before the cut, since the client may be back before the wait begins. The
        // transport given here is the one that is cut, while name is the one the service is pinned
        // to; for udp they can differ.
        const int before = LastOpened(transport), readies = session.readies;
        session.objects.clear();
        server.Control("cut?server=center&transport=" + transport + "&how=" + how);
        ASSERT_TRUE(Until([&] { return LastOpened(transport) > before && !session.objects.empty(); }));
        EXPECT_THAT(session.objects, ElementsAre("near"));
        EXPECT_EQ(session.readies, readies + 1);
        const auto sent = Frames(name, "blocks");
        // The pair leaves the set of blocks as it was, so it can be repeated until a frame goes
        // out over the service's own transport.
        ASSERT_TRUE(Until([&] {
            ChessService::Register({24, 300});
            ChessService::UnRegister({24, 300});
            return Frames(name, "blocks") > sent;
        }));
    };
    for (const std::string how : {"", "middle"})
    {
        // Only a frame can tell the client that a KCP link has ended.
        if (name == "udp")
            ASSERT_NO_FATAL_FAILURE(cut(name, "close"));
        // For udp a round therefore makes two cuts: udp itself by a close, then the websocket in
        // the way that how names. The other transports are cut once a round.
        ASSERT_NO_FATAL_FAILURE(cut(name == "udp" ? "websocket" : name, how));
    }
}
INSTANTIATE_TEST_SUITE_P(Over, MapTransportTest,
                         testing::Values(std::pair(Network::ProtocolType::Safe, "websocket"),
                                         std::pair(Network::ProtocolType::Default, "tcp"),
                                         std::pair(Network::ProtocolType::Speed, "udp")),
                         [](const auto& info) { return info.param.second; });

TEST_F(MapTest, AMalformedPushCostsOnlyItself)
{
    CooperateConnect::RegisterAccount(2, [](const Value& record) { session.OnAccount(record); });
    ASSERT_TRUE(Until([] { return session.pushes.size() == 2; }));
    // Of the eight pushes four are dropped: one that is too short, one with 5 for the array, the
    // unknown event 99, and the task list whose only task has two items. The last push shows that
    // a null entry is passed on and does not spoil the task beside it.
    const std::pair<int, const char*> pushes[] = {
        {126, R"([1, 2, "short"])"},
        {126, R"([1, 2, "a", []])"},
        {126, R"([1, 2, "no array", 5])"},
        {128, R"([1, 2, "a"])"},
        {130, R"(["m", 1, 2, 3, "b", []])"},
        {99, "[]"},
        {140, R"([[["m", 1]]])"},
        {140, R"([[["m", 1, 2, {"packed": []}, 0, null, 7, true], null]])"}};
    for (const auto& [event, body] : pushes)
        server.Control(Format("push?namespace=4&event={0}", event), body);
    ASSERT_TRUE(Until([] { return session.pushes.back() == "no task"; }));
    EXPECT_THAT(session.pushes, ElementsAre("register", "account of player", "create a", "delete",
                                            "manage m b", "task 2 number 7", "no task"));

    CooperateConnect::Join();
    // A switch still under way would clear the object list, so the push waits until it is over.
    ASSERT_TRUE(Until([] { return session.readies == 1 && !ChessService::IsSwitching(); }));
    server.Control("push?server=center&transport=websocket&service=3&event=5", R"([
        [4, {"packed": [2, "bad", [1, null, null, null, null, null, null, null]]}],
        [4, {"packed": [2, "good", [1, {"cell": [1, -200]}, null, null, null, null, null, null]]}]])");
    ASSERT_TRUE(Until([] { return !session.objects.empty(); }));
    EXPECT_THAT(session.objects, ElementsAre("good"));
}

TEST_F(MapTest, RequestsSayWhenTheChannelIsDown)
{
    CooperateConnect::Disconnect();
    std::vector<std::string> heard;
    CooperateConnect::Get("m", 1, "a", [&](const Value&) { heard.push_back("get"); });
    CooperateConnect::QueryMap("m", 1, 1, 0, {},
                               [&](const Value& result) { heard.push_back(result.ToText()); });
    CooperateConnect::ApplyManager(5, [&](bool ok) { heard.push_back(ok ? "applied" : "not applied"); });
    CooperateConnect::IdleManager(
        [&](const auto& text, bool ok) { heard.push_back(text || ok ? "idle" : "not idle"); });
    CooperateConnect::SwitchMap(
        "m", false, [&](MapStatus status, int32_t, int32_t) { heard.push_back(Format("{0}", status)); });
    // The lists are compared without a wait, so the answers must have come before the requests
    // returned. Get is the exception: its callback stays silent, hence four answers to five
    // requests.
    EXPECT_THAT(heard, ElementsAre("no connect", "not applied", "not idle", "Empty"));
    EXPECT_THAT(told, ElementsAre("no connect", "no connect", "no connect"));
}

}
