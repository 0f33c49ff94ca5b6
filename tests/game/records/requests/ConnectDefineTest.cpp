#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/ui/BasePage.h"
#include "game/records/players/Users.h"
#include "game/records/requests/BaseConnect.h"
#include "game/records/schema/FieldKinds.h"
#include "tests/game/records/SignedIn.h"
#include "tests/support/Rows.h"
#include "tests/support/TestFolder.h"

namespace {

using namespace game::Corvane;
using namespace project::core;
using namespace project::core::Corvane;
using testing::ElementsAre;
using testing::IsEmpty;

// Shared by requests, push handlers and mocks; as a static it outlives the callbacks that use it.
const Schema& Place()
{
    static const Schema schema("Place", "", {Int("id", ""), Vector2("position", "")});
    return schema;
}

// The listener that a script writes.
struct ScriptListener : BaseConnect, Qel::Corvane::Network::NamespaceListener
{
    void OnConnect(bool success) override { BaseConnect::OnConnect(success); }
    void OnError(const std::string& message) override { BaseConnect::OnError(message); }
    void OnReconnecting() override {}
    void OnReconnect(bool /*success*/) override {}
    void OnDisconnect() override {}
    Value OnEvent(uint8_t /*event*/, std::span<const Value> parameters) override
    {
        pushed = parameters[0].ToInt32();
        return {};
    }

    // Set by OnEvent while a test polls it; atomic, so the two may run on different threads.
    std::atomic<int> pushed;
};

// Also connects the stand-in's probe, which answers with what it is sent.
class ConnectDefineTest : public SignedIn
{
protected:
    // The order fixes the numbers sent: Echo is 0, as in the log text "Send->0".
    enum Probe : uint8_t
    {
        Echo,
        Refuse,
        Relay
    };

    void SetUp() override
    {
        // The sign-in comes first, because the probe connects over the same client.
        SignedIn::SetUp();
        probe.Init(Qel::Corvane::Client::Of(120));
        probe.Connect(nullptr, {});
        ASSERT_TRUE(Until([] { return probe.IsConnected(); }));
        WaitForServer();
    }
    void TearDown() override
    {
        // The probe is shared by the tests, so its handlers, which refer to this fixture, have to
        // go before the next one starts.
        probe.Clear();
        SignedIn::TearDown();
    }

    // Notes each answer and each failure.
    template <class T>
    Reply<T> Noted()
    {
        return {[this](const T& answer) { heard.push_back(Json(answer).Write()); },
                [this] { heard.push_back("failed"); }};
    }
    std::vector<std::string> Heard()
    {
        // Requests made before this call are answered by the time the round trip ends. The
        // exchange empties the list, so the next call returns only what is new.
        WaitForServer();
        return std::exchange(heard, {});
    }
    // Returns once the request has left, and the stand-in has not heard it.
    void SendUnheard()
    {
        server.Control("ignore?server=game&code=" + std::to_string(packetsFrame) + "&count=1");
        InfoConnect::Self(Noted<Json>());
        ASSERT_TRUE(Until([this] { return !server.Log("kind=ignored").empty(); }));
    }

    static constexpr int packetsFrame = 48;
    // Not deleted, so it is still there for whatever runs at exit.
    static inline ConnectDefine& probe = *new ConnectDefine;
    std::vector<std::string> heard;
};

TEST_F(ConnectDefineTest, AnEmptyAnswerAndARefusalFailOnceAndRaiseTheErrorEvent)
{
    probe.RequestBool(Echo, {1}, Noted<bool>());
    probe.RequestBool(Echo, {false}, Noted<bool>());
    probe.RequestBool(Echo, {nullptr}, Noted<bool>());
    // Relay brings no value back, which counts as empty just like the null above. Both raise the
    // error event with an empty text, while a refusal passes its own text on.
    probe.RequestBool(Relay, {0}, Noted<bool>());
    probe.RequestBool(Refuse, {"too poor"}, Noted<bool>());
    EXPECT_THAT(Heard(), ElementsAre("true", "false", "failed", "failed", "failed"));
    EXPECT_THAT(errors, ElementsAre("", "", "too poor"));
}

TEST_F(ConnectDefineTest, AnUnfitAnswerFailsOnceAndChangesNothing)
{
    // 32767 is the largest signed 16-bit number and is accepted; 40000 is refused, not wrapped.
    probe.RequestInt(Echo, {32767}, Noted<int32_t>());
    probe.RequestInt(Echo, {40000}, Noted<int32_t>());
    probe.RequestObject(Echo, {Rows("[1, null]")}, Place(), Noted<Json>());
    probe.RequestList(Echo, {"no list"}, Place(), Noted<JsonArray>());
    // Only the last number, 3000000000, does not fit: an int32 ends at 2147483647. The slots
    // before it are fine, yet the "user" relation must stay unset, so nothing may be stored until
    // the whole row is decoded.
    probe.RequestObject(Echo, {Rows(R"(["", "", 0, {}, {"1": 5}, {"1": 3000000000}])")}, UserExtend::fields(),
                        Noted<Json>());
    EXPECT_THAT(Heard(), ElementsAre("32767", "failed", "failed", "failed", "failed"));
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_TRUE(ConnectDefine::GetRelationData("user").IsNone());
}

TEST_F(ConnectDefineTest, ATimeOutFailsOnceAndRaisesTheErrorEvent)
{
    SendUnheard();
    // The client reads this clock, so the time passes without waiting. The request has to be out
    // before the clock moves.
    now += 5001;
    client.OnTimeout();
    EXPECT_THAT(Heard(), ElementsAre("failed"));
    EXPECT_THAT(errors, ElementsAre("timeout"));
    EXPECT_TRUE(ConnectDefine::GetRelationData("info").IsNone());
}

TEST_F(ConnectDefineTest, ACutFailsOnceAndTheNamespaceComesBack)
{
    std::vector<std::string> connects;
    probe.Connect(
        nullptr, [&](bool) { connects.push_back("connected"); }, [&](bool) { connects.push_back("again"); });
    SendUnheard();
    server.Control("cut?server=game");
    ASSERT_TRUE(Until([&] { return connects.size() == 2 && RankConnect::Instance().IsConnected(); }));
    // The handlers above refer to connects, which ends with this test, so a Connect without them
    // takes their place.
    probe.Connect(nullptr, {});
    // The cut has already failed the request; a later timeout must not fail it a second time.
    now += 5001;
    client.OnTimeout();
    EXPECT_THAT(Heard(), ElementsAre("failed"));
    EXPECT_THAT(connects, ElementsAre("connected", "again"));
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(ConnectDefineTest, WithoutAConnectionCallersHearAtOnce)
{
    for (Wrapper* wrapper : Wrappers())
        wrapper->Disconnect();
    InfoConnect::ScienceUp(1, Noted<bool>());
    MapConnect::GetNo("1", Noted<bool>());
    PlaybookConnect::End([this](bool hasEnded) { heard.push_back(hasEnded ? "ended" : "not ended"); });
    PlaybookConnect::Exit([this] { heard.push_back("left"); });
    manager::Corvane::ManagerConnect::ChangeBehaviorPattern("u", 1, Noted<bool>());
    // Reads heard directly: Heard would wait for an answer from RankConnect, which is disconnected
    // too. Callers are told in different ways: ManagerConnect, for one, answers false and does not
    // call the failure.
    EXPECT_THAT(heard, ElementsAre("failed", "failed", "not ended", "left", "false"));
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(ConnectDefineTest, APushReachesOnlyTheNewestHandlerAndNoneAfterClear)
{
    probe.OnText(Relay, [this](const std::string&) { heard.push_back("old"); });
    // A second handler for the same event replaces the first, so "old" is not heard.
    probe.OnObject(Relay, Place(), [this](const Json& place) { heard.push_back(place["id"].ToText()); });
    for (const char* pushed : {"[1]", "[2, null]", "null", "[3]"})
        probe.Emit(Relay, {Rows(pushed)});
    EXPECT_THAT(Heard(), ElementsAre("1", "3"));

    probe.Clear();
    probe.Emit(Relay, {Rows("[4]")});
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(ConnectDefineTest, LooksRowsUpInAStaticTable)
{
    // Without the table the request fails. Once it is there, an unknown id is no failure: a single
    // row is then "{}", and a list has null in its place.
    probe.RequestRow(Echo, {1}, "cards", Noted<Json>());
    EXPECT_THAT(Heard(), ElementsAre("failed"));

    ConnectDefine::SetRefererData("cards", *Json::Parse(R"({"1": {"id": 1}})"));
    probe.RequestRow(Echo, {1}, "cards", Noted<Json>());
    probe.RequestRow(Echo, {2}, "cards", Noted<Json>());
    // The rows keep the order of the ids in the answer, 2 before 1, and the formatter runs before
    // the caller gets the list.
    probe.RequestRows(Echo, {Rows("[2, 1]")}, "cards", Noted<JsonArray>(), [](const JsonArray& rows) {
        rows.Append("formatted");
        return rows;
    });
    EXPECT_THAT(Heard(), ElementsAre(R"({"id":1})", "{}", R"([null,{"id":1},"formatted"])"));
}

TEST_F(ConnectDefineTest, MocksEveryKindOfAnswer)
{
    ConnectDefine::SetRefererData("cards", *Json::Parse(R"({"1": {"id": 1}})"));
    probe.MockBool(Echo, Noted<bool>());
    probe.MockInt(Echo, Noted<int32_t>(), 7);
    probe.MockVector(Echo, [this](Vec2i cell) { heard.push_back(Format("{0}", cell)); }, {3, -2});
    // Without a sample, the mock makes up values from the schema: id 0 and position "1,1", and for
    // the last list below 20 rows. A sample is decoded like an answer, so the row [4] leaves
    // position null.
    probe.MockObject(Echo, Place(), Noted<Json>());
    probe.MockRow(Echo, "cards", Noted<Json>(), "1");
    probe.MockList(Echo, Place(), Noted<JsonArray>(), Rows("[[4]]"));
    probe.MockList(Echo, Place(),
                   [this](const JsonArray& rows) { heard.push_back(Format("{0}", rows.Count())); });
    EXPECT_THAT(Heard(), ElementsAre("true", "7", "(3, -2)", R"({"id":0,"position":"1,1"})", R"({"id":1})",
                                     R"([{"id":4,"position":null}])", "20"));
}

TEST_F(ConnectDefineTest, AScriptListensToANamespaceOfItsOwn)
{
    static ScriptListener& script = *new ScriptListener; // the namespace keeps it
    const auto connected = [this](bool success) { heard.push_back(success ? "connected" : "refused"); };
    // The script takes over namespace 120, which the probe holds until here.
    probe.Disconnect();
    BaseConnect::GetListener = [] { return &script; };
    BaseConnect::listener = &script;
    BaseConnect::Init(Qel::Corvane::Client::Of(120));
    BaseConnect::Connect(nullptr, connected);
    ASSERT_TRUE(Until([this] { return !heard.empty(); }));
    BaseConnect::n->Emit(Relay, {5});
    ASSERT_TRUE(Until([] { return script.pushed == 5; }));
    script.OnError("not allowed");
    EXPECT_THAT(errors, ElementsAre("not allowed"));

    auto page = std::make_unique<Qel::BasePage>();
    BaseConnect::Connect(page.get(), connected);
    // The page ends before the next OnConnect, after which Page() has to be null and not point at
    // the page.
    page.reset();
    script.OnConnect(true);
    EXPECT_THAT(Heard(), ElementsAre("connected", "connected"));
    EXPECT_EQ(BaseConnect::Page(), nullptr);
}

TEST_F(ConnectDefineTest, MergesAnswersIntoTheCachedList)
{
    const TestFolder data;
    Folders::SetData(data.Path());
    Qel::CacheTools::LoadData();
    static const Schema row("Row", "", {Int("id", ""), Int("n", "")});
    probe.Cache(Echo, "id", ValueArray{Rows("[[1, 1], [2, 1]]")}, row, Noted<JsonArray>());
    // Waits until the first answer is cached and drops what was heard, so the last check sees only
    // the merged list.
    Heard();
    // Loads the cache again, so that the merge starts from what was stored and not from what is in
    // memory.
    Qel::CacheTools::LoadData();
    // Rows are matched by id: 1 gets the new n, 2 is kept although this answer lacks it, and 3 is
    // added. The result runs by id, not in the order of the answer.
    probe.Cache(Echo, "id", ValueArray{Rows("[[3, 2], [1, 2]]")}, row, Noted<JsonArray>());
    EXPECT_THAT(Heard(), ElementsAre(R"([{"id":1,"n":2},{"id":2,"n":1},{"id":3,"n":2}])"));
}

TEST_F(ConnectDefineTest, APageThatIsGoneGetsNoLogLineAndNoCallback)
{
    auto page = std::make_unique<Qel::BasePage>();
    page->OnLog([this](const std::string&, const std::string& category, const std::string& value) {
        heard.push_back(category + " " + value);
    });
    probe.Connect(page.get(), {});
    probe.RequestBool(Echo, {1}, {});
    probe.RequestBool(Echo, {nullptr}, {});
    // Both requests are logged before the first answer arrives. The null parameter is written as
    // an empty list, and its empty answer as an error.
    EXPECT_THAT(Heard(), ElementsAre(R"(Send->0 ["1"])", "Send->0 []", "Receive<-0 true", "Error<-0 Empty"));

    probe.Disconnect();
    probe.Connect(page.get(), [this](bool) { heard.push_back("connected"); });
    // The page goes while the connection is still opening, so the pending callback and later log
    // lines have nobody left to reach.
    page.reset();
    ASSERT_TRUE(Until([] { return probe.IsConnected(); }));
    probe.RequestBool(Echo, {1}, {});
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(ConnectDefineTest, StrangersLeaveThePlayersRelationsAlone)
{
    const char* const names[] = {"science",        "user",   "total",       "prop",
                                 "legion_science", "legion", "legion_total"};
    InfoConnect::Self(
        [](const Json& self) { EXPECT_TRUE(self.IsSameNode(ConnectDefine::GetRelationData("info"))); });
    WaitForServer();
    // Keeps the nodes themselves: IsSameNode below compares identity, so even a replacement with
    // equal content would show.
    std::vector<Json> own;
    for (const char* name : names)
        EXPECT_TRUE(own.emplace_back(ConnectDefine::GetRelationData(name)).IsObject()) << name;

    InfoConnect::Friends(Noted<JsonArray>());
    RankConnect::Legion(0, 20, Noted<JsonArray>());
    InfoConnect::Search("Ada", Noted<JsonArray>());
    // Proves that the answers did carry legion data of other players; without it the check below
    // would hold for no reason.
    const auto hasLegionData = testing::HasSubstr(R"("sciences":{"1":106})");
    EXPECT_THAT(Heard(), ElementsAre(hasLegionData, hasLegionData, hasLegionData));
    for (size_t i = 0; i < own.size(); i++)
        EXPECT_TRUE(own[i].IsSameNode(ConnectDefine::GetRelationData(names[i]))) << names[i];
}

TEST_F(ConnectDefineTest, AProfileIsAskedForUntilItIsThereOrNobodyKnowsThePlayer)
{
    using Qel::Corvane::Logic::GamePlayer;
    // The first request is denied, so Load has to ask again; the listener is still told just once
    // and no error is raised.
    server.Control("deny?count=1");
    const auto player = std::make_shared<GamePlayer>(false, "the userId");
    int told = 0;
    player->Init([&] { told++; });
    const Task<> loading = player->Load();
    ASSERT_TRUE(Until([&] { return loading.IsDone(); }));
    EXPECT_EQ(player->Instance()["nickName"], "Bob");
    EXPECT_EQ(told, 1);
    EXPECT_THAT(errors, IsEmpty());

    InfoConnect::Instance().Disconnect();
    auto gone = std::make_shared<GamePlayer>(false, "eve");
    const Task<> failing = gone->Load();
    // Lets go of the player while its Load is under way; the task still has to come to an end.
    gone.reset();
    ASSERT_TRUE(Until([&] { return failing.IsDone(); }));
}

}
