/*
 * Drives the player of one account by calling his notice methods directly, while a server in the
 * test answers his fetches. The scene records the calls it gets, and Drained hands over those
 * since it was last asked, so that both their order and their absence can be checked. Objects
 * reach the scene once it is bound, the lists are loaded and a render has come. Changes are built
 * by Set and Change in the array form of the wire.
 */
#include "framework/core/LogTools.h"
#include "game/rules/things/Account.h"
#include "tests/game/session/executors/MapServerTest.h"

namespace Qel::MapData::Strategy {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The two numbers are places in a unit's notice fields, counted from 0, and have to follow that
// order when it changes.
constexpr uint8_t unit = DefineType::UnitByte, health = 30, ignore = 19;

// The fields go into the first of seven places and the message into the last. Event 0 stands for
// no message and leaves that place null.
Value Change(ValueArray props, uint8_t event = 0)
{
    const Value message = event ? Value(ValueArray{1, event, nullptr, nullptr, false}) : Value();
    return ValueArray{std::move(props), nullptr, nullptr, nullptr, nullptr, nullptr, message};
}

Value Set(uint8_t index, Value value, uint8_t event = 0)
{
    // Set(health, 8) gives the fields [[30, 8]]. The count of 1 wraps the pair in a list of its
    // own, so that it isn't taken for the list itself.
    return Change(ValueArray(1, ValueArray{index, std::move(value)}), event);
}

class Accounts : public MapServerTest
{
protected:
    void Bind()
    {
        player.BindAccountNotice(&scene);
        player.BindProcessNotice(&scene);
        player.Load(true);
    }
    void AskForLists()
    {
        // Counts loads that have called back. One that is dropped adds nothing, which the tests
        // below rely on.
        player.Load(std::function([this] { loads++; }));
    }
    void AwaitLoads(int count)
    {
        ASSERT_TRUE(Until([&] { return loads == count; }));
    }

    int loads = 0;
};

}

TEST_F(Accounts, ObjectsAreShownOnceByWhicheverStepComesLast)
{
    const Value cell = StandardExecutor::NodeId({1, 2});
    // Both objects arrive before a scene is bound and have to be kept until it can show them.
    player.OnCreate(1, unit, "a", Make(DefineType::Unit, "a", {3, 3}));
    player.OnCreate(1, DefineType::BuildByte, cell, Make(DefineType::Build, cell, {1, 2}));
    // Step 0 waits for the lists, 1 binds the scene and 2 renders. The array starts sorted, so
    // next_permutation goes through all six orders before it stops the loop.
    std::array<int, 3> order = {0, 1, 2};
    do
    {
        // Unbinding and asking again takes the player back to before the three steps. The calls
        // this causes are drained, so that they don't count in the new round.
        player.BindAccountNotice(nullptr);
        AskForLists();
        Drained();
        for (const int step : order)
        {
            // Checked ahead of each step, so nothing may be shown after the first or the second.
            EXPECT_THAT(Drained(), IsEmpty());
            step == 0 ? AwaitLoads(loads + 1) : step == 1 ? Bind() : player.OnRender(false);
        }
        // One more render must not create the objects again.
        player.OnRender(false);
        EXPECT_THAT(Drained(), ElementsAre("create build (1, 2)", "create unit a"));
    }
    while (std::ranges::next_permutation(order).found);
    player.OnClear();
    EXPECT_THAT(Drained(), ElementsAre("destroy build (1, 2)", "destroy unit a"));
}

TEST_F(Accounts, ALoadDropsOlderRepliesAndKeepsWhatCameMeanwhile)
{
    const Value a = Make(DefineType::Unit, "a", {3, 3}), b = Make(DefineType::Unit, "b", {4, 4});
    Make(DefineType::Unit, "old", {5, 5});
    Bind();
    // "old" exists on the server, so using the reply to this first request would create it.
    player.Account()->Units = {"old"};
    AskForLists();
    // The second request replaces the first, and just one load is counted. "gone" isn't on the
    // server: it gives no object, but its id stays in the list.
    player.Account()->Units = {"a", "gone"};
    AskForLists();
    player.OnRender(false);
    // Comes while the lists are on their way and isn't in them. It must be kept all the same, and
    // it is shown before "a".
    player.OnCreate(1, unit, "b", b);
    AwaitLoads(1);
    EXPECT_THAT(Drained(), ElementsAre("create unit b", "create unit a"));

    player.OnDelete(1, unit, "b", {});
    player.OnCreate(1, unit, "b", b);
    // "a" is already held, so creating it again makes no call.
    player.OnCreate(1, unit, "a", a);
    EXPECT_THAT(Drained(), ElementsAre("destroy unit b", "create unit b"));
    EXPECT_THAT(player.Account()->Units, ElementsAre("a", "gone", "b"));
}

TEST_F(Accounts, WhoHasNoAccountAnyMoreHoldsNothing)
{
    const Value a = Make(DefineType::Unit, "a", {3, 3});
    Bind();
    player.Account()->Units = {"a"};
    AskForLists();
    player.OnRender(false);
    player.OnCreate(1, unit, "a", a);
    Drained();
    // The request for the lists is still open here. With the account gone its reply must not count
    // as a load, and the unit already shown is destroyed.
    player.OnRegister();
    EXPECT_THAT(Drained(), ElementsAre("destroy unit a"));
    // Its answer comes after those to the lists.
    Answer<std::shared_ptr<Node>>([&](auto done) { player.GetNode({3, 3}, done); });
    EXPECT_EQ(loads, 0);
}

TEST_F(Accounts, AnIgnoredUnitLeavesTheSceneAndComesBack)
{
    Bind();
    player.OnRender(false);
    player.OnCreate(1, unit, "a", Make(DefineType::Unit, "a", {3, 3}));
    Drained();
    // The rows run in order on one unit. When it is ignored the event comes before the destroy,
    // and when it returns the event comes after the create, so the unit is in the scene each time.
    // The row with "nobody" gives no call at all, although its health is sound. While the unit is
    // ignored, a change of health makes no call either.
    const std::pair<Value, std::vector<std::string>> steps[] = {
        {Set(health, 8, 4), {"update unit a health", "event 4 unit a"}},
        {Value(), {}},
        {Change({ValueArray{health, 1}, ValueArray{2, "nobody"}}, 4), {}},
        {Set(ignore, true, 14), {"event 14 unit a", "destroy unit a"}},
        {Set(health, 5, 4), {}},
        {Set(ignore, false, 15), {"create unit a", "event 15 unit a"}},
        {Set(ignore, true), {"destroy unit a"}}};
    for (const auto& [change, calls] : steps)
    {
        player.OnUpdate(1, unit, "a", change);
        EXPECT_EQ(Drained(), calls) << change.MaskedText();
    }
    // The last row has taken the unit out of the scene, so neither a destroy nor event 22 is seen.
    player.OnDelete(1, unit, "a", Change({}, 22));
    player.OnUpdate(1, DefineType::AccountByte, 1, Change({}));
    EXPECT_THAT(Drained(), IsEmpty());
    // Leaving the scene isn't a removal: the unit is reported once as added and once as removed.
    EXPECT_THAT(scene.notices, ElementsAre("add unit a", "account", "remove unit a"));
}

TEST_F(Accounts, NoticesForWhatIsNotThereAreDropped)
{
    LogTools::LoadSettings();
    const Log::Capture log;
    const Value a = Make(DefineType::Unit, "a", {3, 3});
    player.OnRender(false);
    {
        RecordingOutput ended;
        player.BindProcessNotice(&ended);
        player.CloseInput = true;
        player.OnCreate(1, unit, "a", a);
        // CloseInput hides the account from those who ask the input, while the player himself
        // still knows it.
        EXPECT_EQ(player.Input()->GetAccountId(), -1);
        EXPECT_EQ(player.GetAccountId(), 1);

        const auto other = std::make_shared<Account>();
        other->OpenProp.Id = 9;
        const AccountExecutor executor(other);
        // An executor is found by its account's number while it lives. After the block 9 is no
        // longer found, and a notice for 9 is dropped.
        EXPECT_EQ(AccountExecutor::FindExecutor(9), &executor);
    }
    player.OnCreate(9, unit, "a", a);
    player.OnCreate(1, unit, "broken", ValueArray{1});
    player.OnUpdate(1, DefineType::BuildByte, StandardExecutor::NodeId({1, -2}), {});
    EXPECT_THAT(Drained(), IsEmpty());
    // Only "a" is held; the record of "broken" was refused.
    EXPECT_EQ(player.Container.Units.size(), 1u);
    EXPECT_FALSE(AccountExecutor::FindExecutor(9));
    EXPECT_EQ(log.Count("[ Executor ] accountId: 1: build: (1, -2)is miss"), 1u);
}

TEST_F(Accounts, FetchesGiveObjectsOrNull)
{
    const Vec2i site{1, 2};
    Make(DefineType::Unit, "a", {3, 3});
    Make(DefineType::Build, StandardExecutor::NodeId(site), site);
    const auto fetchUnit = [&](const char* id) {
        return Answer<std::shared_ptr<Unit>>([&](auto done) { player.GetUnit(id, done); });
    };
    EXPECT_FALSE(fetchUnit("none"));
    // Shared pointers compare by address, so the second fetch must give the very object of the
    // first.
    EXPECT_EQ(fetchUnit("a"), fetchUnit("a"));
    EXPECT_EQ(player.Container.Units.at(0)->BattleProp.Health, 10);
    EXPECT_EQ(Answer<std::shared_ptr<Build>>([&](auto done) { player.GetBuild(site, done); })->NodeProp.Id,
              site);
    EXPECT_EQ(Answer<std::shared_ptr<Node>>([&](auto done) { player.GetNode(site, done); })->GetPosition(),
              site);

    // The nodes come in the order asked for, and the cell (9, 9), where nothing was made, still
    // gives one.
    const auto nodes =
        Answer<std::vector<std::shared_ptr<Node>>>([&](auto done) { player.GetNodes({site, {9, 9}}, done); });
    EXPECT_EQ(nodes.at(0)->MapProp.MapNoId, "home");
    EXPECT_EQ(nodes.at(1)->GetPosition(), (Vec2i{9, 9}));

    const auto own = Answer<std::shared_ptr<Account>>([&](auto done) { player.GetAccount(1, done); });
    EXPECT_EQ(player.Account(), own);
    EXPECT_THAT(own->Units, ElementsAre("a"));
    EXPECT_FALSE(Answer<std::shared_ptr<Account>>([&](auto done) { player.GetAccountSimple(5, done); }));
    EXPECT_FALSE(Answer<std::shared_ptr<Legion>>([&](auto done) { player.GetLegionSimple(5, done); }));
}

TEST_F(Accounts, RegisteredNodesAreReportedUntilTheyAreWithdrawn)
{
    struct Watcher : RegisterNodeNotice
    {
        void OnRegisterNode(const std::shared_ptr<Node>& node) override { nodes.push_back(node); }
        std::vector<std::shared_ptr<Node>> nodes;
    } watcher;
    const Vec2i site{1, 2};
    Make(DefineType::Unit, "a", site);
    const Value record = Answer<Value>([&](auto done) {
        Corvane::Logic::CooperateConnect::Get("home", DefineType::NodeByte, StandardExecutor::NodeId(site),
                                              done);
    });
    player.BindRegisterNotice(&watcher);
    player.OnNode(record);
    player.RegisterNotice(std::array{site, site});
    player.OnNode(record);
    // The site was registered twice and is withdrawn once, so one registration is left here, and
    // again after the next pair of calls. The three reports are those after the first
    // registration.
    player.UnRegisterNotice(std::array{site});
    player.OnNode(record);
    player.RegisterNotice(std::array{site});
    player.UnRegisterNotice(std::array{site});
    player.OnNode(record);
    ASSERT_EQ(watcher.nodes.size(), 3u);
    EXPECT_THAT(watcher.nodes, testing::Each(watcher.nodes[0]));
}

TEST_F(Accounts, CommandsCarryTheAccountUntilALogout)
{
    const auto sentAccount = [&] {
        Answer<bool>([&](auto done) { player.Query().FlyUnit("a", {}, done); });
        int32_t account = -1;
        // The last matching frame wins, because frames of earlier commands are still in the log. A
        // result of -1 would mean that none was found.
        for (const Json& frame : server.Log("kind=frame&server=game"))
            if (const Json data = frame["details"]["packets"][0]["data"]; data[0].ToInt() == 17)
                account = data[2].ToInt();
        return account;
    };
    EXPECT_EQ(sentAccount(), 1);
    player.OnRegister();
    EXPECT_TRUE(player.NeedRegister());
    EXPECT_EQ(player.OwnMapNoId(), "");
    EXPECT_EQ(sentAccount(), 0);
}

}
