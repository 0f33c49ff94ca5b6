/*
 * Runs calls against a live map and checks that a request with a callback is answered once with
 * the expected value, that pushed notices come out as the right calls on scene and manager, and
 * that pushed tasks change the map. The cases are rows of tables, and two Check overloads take
 * them one at a time, waiting on a row before starting the next. Later rows may therefore rest on
 * what earlier ones left, so moving a row can break others. The request test uses the player as
 * the fixture gives it, while the other two call EnterMap first.
 */
#include "game/mapdata/builders/ScheduleBuilder.h"
#include "game/rules/orders/TaskDispatch.h"
#include "game/rules/payloads/TaskRecords.h"
#include "game/rules/tables/DefineManager.h"
#include "game/session/executors/ManagerExecutor.h"
#include "game/session/executors/TaskExecutor.h"
#include "tests/game/session/executors/MapServerTest.h"
#include "tests/online/Done.h"

// The requests, commands and notices of the map server, on the stand-in's live map "home" and without a scene
// of the game.
namespace Qel::MapData::Strategy {

namespace {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;

// A row of the request tables. The lambdas capture nothing, as a plain function pointer demands,
// so all they use comes from their two parameters or from names at namespace scope.
struct Request
{
    void (*start)(Executor& player, Done done);
    // A dotted path into the answer, with "" for the whole of it. List asks for accounts 9 and 1
    // and reads "1.8", which is member 8 of the second one, the same "player" that Get finds under
    // "8" for account 1.
    const char* member = nullptr; // none for a request without a callback
    const char* expected = nullptr;
};

// What the server sends, and what the program then tells its scene and the manager of the map.
struct Notice
{
    // Query pairs that Check puts unchanged behind "push?records=1&", so they must already be
    // joined by "&".
    const char* push;
    const char* parameters;
    // The calls in the order they are made, joined by ", ". Its length also tells Check when to
    // stop waiting.
    const char* heard;
};

constexpr uint8_t account = DefineType::AccountByte, unit = DefineType::UnitByte;
constexpr int32_t taskIndexes[] = {4, 5};
constexpr uint8_t kinds[] = {6};
// Holds the one unit that the test makes before the commands run, so PutUnit and DownUnit can
// answer "true".
const std::string units[] = {"a"};
// The position answers read "-3,4", which is not this value echoed: GetRandomPositions gets the
// same text without being given a position.
const Vec2i at{3, 4};
// The rows that use these run before unit "a" is made and have no callback, so no result is
// compared for them.
const BaseData a(DefineType::Unit, "a"), b(DefineType::Unit, "b");

// clang-format off
// In this order.
const Request requests[] = {
    {[](Executor&, Done done) { CooperateConnect::RegisterAccount(2, done); }, "8", "player"},
    {[](Executor&, Done done) { CooperateConnect::Apply("home", 4, done); }, "", "2"},
    {[](Executor&, Done done) { CooperateConnect::Get("home", account, 1, done); }, "8", "player"},
    {[](Executor&, Done done) { CooperateConnect::GetSync("home", account, 2, done); }, "0.0", "2"},
    {[](Executor&, Done done) { CooperateConnect::List("home", account, ValueArray{9, 1}, done); }, "1.8", "player"},
    {[](Executor&, Done done) { CooperateConnect::ListSync("home", account, ValueArray{1, 2}, done); }, "1.0.0", "2"},
    {[](Executor&, Done done) { CooperateConnect::GetPart("home", account, 1, ValueArray{"a"}, ValueArray{"b"}, done); }, "3", "player"},
    {[](Executor&, Done done) { CooperateConnect::GetPartSync("home", account, 1, ValueArray{"a"}, done); }, "3", "player"},
    {[](Executor&, Done done) { CooperateConnect::QueryMap("home", 1, 0, 4, ValueArray{6, "gone"}, done); }, "", "you have no such object"},
    {[](Executor&, Done done) { CooperateConnect::ApplyManager(2, done); }, "", "true"},
    {[](Executor&, Done done) { CooperateConnect::IdleManager([done](const auto& text, bool) { done.Keep(text.value_or("")); }); }, "", "node-1"},
    {[](Executor&, Done done) { CooperateConnect::SwitchMap("home", false, [done](auto status, int32_t, int32_t) { done.Keep(Format("{0}", status)); }); }, "", "Success"},
    {[](Executor&, Done) { CooperateConnect::RefreshAuth(); }},
    {[](Executor&, Done) { CooperateConnect::Register(ValueArray{1}); }},
    {[](Executor&, Done) { CooperateConnect::UnRegister(ValueArray{1}); }},
    {[](Executor&, Done) { CooperateConnect::TaskDisp(1, {}, {}); }},
    {[](Executor&, Done) { CooperateConnect::GetTasks(1, taskIndexes); }},
    {[](Executor&, Done) { CooperateConnect::FinishTask(4, "reply", true); }},
    {[](Executor& player, Done) { player.O().Update(a).ChangeData("combat", 1).Operate(0); }},
    {[](Executor& player, Done) { player.S().Bind(a, "rest", 0).Once(player.O().Delete(b).ToEvent()).Schedule(); }},
    {[](Executor& player, Done) { player.T().From(a).One(uint8_t(TaskType::Destroy), b).Task(0); }},
};

// The player has the unit "a". What makes or changes an object is answered before a client has computed it.
const Request commands[] = {
    {[](Executor& player, Done done) { player.Query().Create(unit, "b", "spear", ValueArray{1}, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().Update(unit, "a", "train", done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().Upgrade(unit, "a", done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().UseDirect(unit, "a", 3, ValueArray{1}, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().UseDirect(unit, "a", 11, DefineType::NodeByte, at, ValueArray{1}, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().CreateUnit("spear", at, "Ann", 1, "", done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().CreateBuild("tower", at, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().MoveUnit("a", MoveMode::Normal, DefineType::Node, at, 0, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().MoveUnit("gone", MoveMode::Normal, DefineType::Node, at, 0, done); }, "", "false"},
    {[](Executor& player, Done done) { player.Query().FlyUnit("a", at, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().RobotUnit("a", at, true, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().ResetNode("well", at, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().PutUnit(units, PositionInt{3, 4}, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().DownUnit(units, done); }, "", "true"},
    {[](Executor& player, Done) { player.Query().DependUpdate(unit, "a", kinds, units, "build"); }},
    {[](Executor& player, Done done) { player.Query().ChangeTargetMode("a", TargetMode(3), done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().ChangeAi("a", TargetMode(1), done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().ChangeBehaviorPattern("a", BehaviorPattern::Defense, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().TrainUnit("a", true, false, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().RepairUnit("a", false, true, done); }, "", "true"},
    {[](Executor& player, Done done) { player.Query().GetValidPositions(std::array{at}, 3, true, false, done); }, "1", "-3,4"},
    {[](Executor& player, Done done) { player.Query().GetRandomPositions(3, true, false, 4, done); }, "1", "-3,4"},
    {[](Executor& player, Done done) { player.Query().GetRandomPositionsWithNode(at, 5, 3, true, false, 4, done); }, "1", "-3,4"},
    {[](Executor& player, Done done) { player.Query().TriggerEvent(a, 8, 9, nullptr, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().CreateUnitGroupToTarget(4, at, {0, 0}, done); }, "", ""},
    {[](Executor& player, Done done) { player.Query().Destroy(unit, "a", done); }, "", ""},
};

// Kinds, records and tasks that the stand-in never makes itself. The records are those of samples.json.
const Notice notices[] = {
    {"namespace=4&event=126", R"([1, 7, {"cell": [5, 6]}, "@ItemOnMap"])", "create item (5, 6)"},
    {"namespace=4&event=127", R"([1, 7, {"cell": [5, 6]}, [[[22, 9]], null, null, null, null, null, [65535, 24, null, [], false]]])", "update item (5, 6) health, event 24 item (5, 6)"},
    {"namespace=4&event=128", R"([1, 7, {"cell": [5, 6]}])", "destroy item (5, 6)"},
    {"namespace=4&event=126", R"([1, 2, {"cell": [7, -8]}, "@NodeOnMap"])", "create node (7, -8)"},
    {"namespace=4&event=127", R"([1, 2, {"cell": [7, -8]}, [[[8, "well"]], null, null, null, null, null, null]])", "update node (7, -8)"},
    {"namespace=4&event=128", R"([1, 2, {"cell": [7, -8]}])", "destroy node (7, -8)"},
    {"server=center&transport=websocket&service=3&event=5", R"([[4, {"packed": [8, "fog", [65535, {"cell": [1, 2]}, ["fog", "", 0, 0, 1, 0, "Frost", null, null, 0, 0, 0, 0, 2, 500, ""], null, null, null, null, null]]}, 0]])", "create area fog"},
    {"server=center&transport=websocket&service=3&event=5", R"([[2, {"packed": [65535, 8, "fog", [[[14, 900]], null, null, null, null, null, null], {"cell": [1, 2]}]}, 0]])", "update area fog"},
    {"server=center&transport=websocket&service=3&event=5", R"([[3, {"packed": [65535, 8, "fog", {"cell": [1, 2]}, null]}, 0]])", "destroy area fog"},
    {"namespace=4&event=23", R"(["home/2/7/3/hills"])", "manage home"},
    {"namespace=4&event=22", R"(["node-2"])", "move to node-2"},
    {"namespace=4&event=129", R"(["home", 5, {"cell": [1, 2]}, 6, "x", []])", "managed create x"},
    {"namespace=4&event=130", R"(["home", 5, {"cell": [1, 2]}, 6, "x", null])", "managed update x"},
    {"namespace=4&event=131", R"(["home", 5, {"cell": [1, 2]}, 6, "x", null])", "managed delete x"},
    {"namespace=4&event=20", R"(["home"])", "release home"},
};
// Cell [3, 3] is where the test puts unit "a". The last row destroys that unit, so a row that
// needs it has to stand before it.
const Notice tasks[] = {
    {"namespace=4&event=140", R"([[["home", null, 6, {"packed": []}, 0, [1, {"cell": [3, 3]}, "@Attacker"], 1, false]]])", "event 20 unit a"},
    {"namespace=4&event=140", R"([[["home", null, 7, {"packed": []}, 0, [3, {"cell": [3, 3]}, "@Attacker", "@Victim"], 2, false]]])", "update unit b health, event 3 unit b"},
    {"namespace=4&event=140", R"([[["home", null, 1, {"packed": []}, 0, [3, {"cell": [3, 3]}, "@Attacker", ["@Victim"], []], 3, false]]])", "update unit b health, event 4 unit a, event 22 unit a, destroy unit a"},
};
// clang-format on

// Puts what a manager of maps is told among the calls of the scene.
struct Manager : Referable, OnManagerNotice, ManagerProcess
{
    explicit Manager(std::vector<std::string>& heard) : heard(heard) {}

    // Told when this process is given a map. The push names "home/2/7/3/hills", yet the text heard
    // is "manage home", since CurrentMapNoId yields the first part alone.
    void OnAllocManager(const std::shared_ptr<ManagerExecutor>& map) override
    {
        // Being bound as notice receiver in EnterMap does not cover the map's data; the object is
        // bound to the map itself here, so the "manage home" row stands before the "managed" rows.
        map->BindManagerProcess(this);
        heard.push_back("manage " + map->CurrentMapNoId());
    }
    void OnSwitchManager(const std::string& node) override { heard.push_back("move to " + node); }
    void OnReleaseManager(const std::string& mapNoId) override { heard.push_back("release " + mapNoId); }
    void OnCreateData(const ManagerCreate& data) override
    {
        heard.push_back("managed create " + data.Id.ToText());
    }
    void OnUpdateData(const ManagerUpdate& data) override
    {
        heard.push_back("managed update " + data.Id.ToText());
    }
    void OnDeleteData(const ManagerDelete& data) override
    {
        heard.push_back("managed delete " + data.Id.ToText());
    }

    std::vector<std::string>& heard;
};

// The table's element type picks the Check overload: rows of Request are started and their answers
// compared, rows of Notice are pushed and the resulting calls compared.
class MapRequestsTest : public MapServerTest
{
protected:
    // The channel keeps its listeners beyond the test.
    void TearDown() override
    {
        // Static, so it outlives the fixture. It takes the place of the player, whose address
        // would dangle once the test object is gone.
        static Corvane::Logic::CooperateNoticeListener nobody;
        CooperateConnect::BindUpdateNotice(&nobody);
        CooperateConnect::SetChess(nullptr);
        MapServerTest::TearDown();
    }

    void Check(std::span<const Request> table)
    {
        for (const Request& line : table)
        {
            // Passed by value but read here afterwards, so this relies on copies of a Done sharing
            // their count and answer. A new one for each row keeps a late call from being counted
            // for the next.
            const Done done;
            line.start(player, done);
            const auto number = &line - table.data();
            // A row without a member passes at once. A timeout leaves only this Check, not the
            // test, so the statements after the call still run.
            ASSERT_TRUE(Until([&] { return !line.member || done.Calls() > 0; })) << "line " << number;
            // One more round trip after each row. It gives a second callback time to show before
            // the count is read, and lets a request without a callback reach the server before the
            // next row starts.
            Answer<Value>([&](auto answer) { CooperateConnect::Get("home", account, 1, answer); });
            if (!line.member)
                continue;
            EXPECT_EQ(done.Calls(), 1) << "line " << number;
            EXPECT_EQ(done.Member(line.member), line.expected) << "line " << number;
        }
        EXPECT_THAT(told, testing::IsEmpty());
    }
    void Check(std::span<const Notice> table)
    {
        for (const Notice& line : table)
        {
            server.Control(Format("push?records=1&{0}", line.push), line.parameters);
            std::string heard;
            // Text gathers over several polls until it is as long as expected. "move to node-2"
            // needs 14 characters; wrong text of that length or more also ends the wait and is
            // caught by the comparison below, while shorter text runs into the timeout.
            EXPECT_TRUE(Until([&] {
                for (const std::string& call : Drained())
                    heard += (heard.empty() ? "" : ", ") + call;
                // The test for empty text matters for a row that expects "", which would otherwise
                // be satisfied before anything was pushed.
                return !heard.empty() && heard.size() >= std::string_view(line.heard).size();
            }));
            EXPECT_EQ(heard, line.heard) << line.parameters;
        }
    }
    // The player's client, as the session has it on a map.
    void EnterMap()
    {
        // All receivers are bound before Connect, so that they are in place when the server starts
        // to send.
        CooperateConnect::BindUpdateNotice(&player);
        CooperateConnect::SetChess(&feed);
        ManagerExecutor::BindOnNotice(&manager);
        player.BindProcessNotice(&scene);
        player.Load(false);
        Answer<bool>([](auto done) {
            CooperateConnect::Connect(nullptr, nullptr, &ManagerExecutor::Instance(), done);
        });
        Answer<int32_t>([](auto done) {
            // The callback gets three values and Answer takes one, so the lambda passes on the
            // second and drops the others.
            CooperateConnect::SwitchMap("home", false, [done](auto, int32_t map, int32_t) { done(map); });
        });
        CooperateConnect::Join();
        // Join is given no callback here, so the player's own flag tells when the map has been
        // entered.
        EXPECT_TRUE(Until([&] { return player.CanRender; }));
    }

    // Shares the scene's list, so calls to the scene and to the manager stand in one sequence and
    // Drained returns both.
    Manager manager{scene.calls};
};

}

TEST_F(MapRequestsTest, EachRequestAndCommandIsTakenAndAnswered)
{
    Check(requests);
    // Must come between the tables: the commands name "a", and MoveUnit answers "true" for it but
    // "false" for "gone".
    Make(DefineType::Unit, "a", {0, 0});
    Check(commands);
    // What an upgrade, a direct, a unit, a build and a destruction lead to, and the task among the requests.
    EXPECT_EQ(server.Map("home")["tasks"]["waiting"].ToInt(), 7);
    // Limited to namespace 4, where RequestsTest asks without a filter. The text is empty only if
    // the rows above, together with the fixture, have covered that namespace.
    EXPECT_EQ(server.Unasked("?namespace=4"), "");
}

TEST_F(MapRequestsTest, NoticesReachTheSceneAndTheManager)
{
    EnterMap();
    Check(notices);
}

TEST_F(MapRequestsTest, TasksAreComputedOnTheLiveMap)
{
    EnterMap();
    // The pack has to be open before DefineManager loads its definitions out of the resources.
    Resources::Open(*Pack::Open(BUILD_FOLDER "/packaged/resources.pack"));
    DefineManager::single().LoadResourcesInAsset();
    TaskExecutor& worker = TaskExecutor::Dispatch(
        20, 1, 4, true, [](TaskExecutor& task) { TaskDispatch::Task(task, task.Item); });
    // The worker is bound and started before the first task is pushed, so there is something to
    // compute it.
    CooperateConnect::BindTask(&worker);
    TaskExecutor::Start();
    Make(DefineType::Unit, "a", {3, 3});
    Make(DefineType::Unit, "b", {3, 4});
    // Takes the two creation calls off the list, which would otherwise stand at the front of the
    // first row's text.
    EXPECT_THAT(Drained(), testing::ElementsAre("create unit a", "create unit b"));
    Check(tasks);
    // The second and third rows each strike "b" for 2, so 10 - 2 - 2 = 6. Unit "a" was made first
    // but is destroyed by the last row, which leaves "b" at index 0.
    EXPECT_EQ(server.Map("home")["objects"][0]["health"].ToInt(), 6) << "of 10, after two strikes of 2";
    // Reached even after a mismatch, because the Check for notices uses EXPECT and does not return
    // early.
    TaskExecutor::Finish();
}

}
