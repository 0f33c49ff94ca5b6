/*
 * Feeds tasks, as a server would hand them out, to the dispatcher and compares the orders that
 * result with their exact text. Helpers build the slots of a task, pack them and run it against a
 * recording executor, whose lines are the result. The task's own time, 10000, serves as the clock:
 * most changes go out for 9900, a deletion for 10500, and timed steps count their seconds from
 * 10000. The closing cases run the handlers on several threads, feed them damaged bytes and check
 * when a task reports its end.
 */
#include "game/rules/orders/TaskHandlers.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/CooperateListeners.h"
#include "framework/client/network/Quorrin.h"
#include "game/rules/orders/TaskDispatch.h"
#include "game/rules/tables/DefineManager.h"
#include "tests/support/Fuzz.h"
#include "tests/support/RecordingExecutor.h"
#include "tests/support/Rows.h"
#include "tests/support/RulesTest.h"

#include <gmock/gmock.h>

#include <thread>

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using Qel::Corvane::Logic::TaskItem;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;
using Lines = std::vector<std::string>;

namespace {

const Value cell = PositionInt::Object(PositionInt{2, 3});
// Level 0, 30 health and the direct 1.
const std::string abilityText = "[0,[1,30],[],[1],nil]";
// The same value as the text above in the notation of the tables, so the two must be changed
// together.
const Value ability = Rows("[0, [1, 30], [], [1], null]");
// A cancel is the event 127, hex 7f, scheduled just before the task's own time.
const std::string cancel = "'cancel',1,9900,[[4,#[[],<7f>,[]],0]],[],0]";

TaskItem TaskOf(TaskType type, const Value& content, Value params = {})
{
    TaskItem item;
    item.Task = static_cast<uint8_t>(type);
    item.Time = 10'000;
    item.Content = Wire::Pack(content);
    item.Params = std::move(params);
    return item;
}

Lines Work(TaskItem item)
{
    RecordingExecutor<RulesExecutor> executor;
    // The clock points into the task, which is a copy owned by this function and lives as long as
    // the executor.
    executor.now = &item.Time;
    TaskDispatch::Task(executor, item);
    return executor.Take();
}

// The slots that create, update and destroy share, for the build "fort", the unit "spear", an item or a node.
ValueArray About(uint8_t kind, std::string_view params, ValueArray rest)
{
    // A kind that is not listed here makes the lookup throw, so a typing error in a test shows at
    // once.
    const std::map<uint8_t, std::string> keys = {{2, "well"},  {3, "well"},  {5, "fort"},
                                                 {6, "spear"}, {7, "chest"}, {8, "fog"}};
    // A unit is identified by a name, the other kinds by their cell, which then stands in both the
    // id and the position.
    ValueArray slots{kind, kind == 6 ? Value("u1") : cell, 4, keys.at(kind), cell, ability, Rows(params)};
    slots.insert(slots.end(), rest.begin(), rest.end());
    return slots;
}
Lines Create(uint8_t kind, std::string_view params = "[]")
{
    return Work(TaskOf(TaskType::Create, About(kind, params, {"Ann", nullptr, nullptr})));
}
Lines Update(uint8_t kind, const char* scene, std::string_view params = "[]")
{
    // The last slot names the scene, which decides what the update resets.
    return Work(TaskOf(TaskType::Update, About(kind, params, {nullptr, nullptr, scene})));
}
Lines Destroy(uint8_t kind, std::string_view params = "[]", const char* scene = "")
{
    return Work(TaskOf(TaskType::Destroy, About(kind, params, {Value(scene)})));
}

Value Party(uint8_t kind, Value id, const char* key, int32_t identity, int32_t health)
{
    return ValueArray{
        kind,    id,     identity, identity,
        key,     cell,   0,        cell,
        false,   false,  false,    ValueArray{1, health, 2, identity, 3, identity, 5, 1000, 6, 100, 7, 150},
        nullptr, nullptr};
}
TaskItem Attack(TaskType type, int32_t troops)
{
    // The fight is read from the params, so the content stays empty. The parentheses in
    // ValueArray(1, ...) make a list of one target; braces would add the number 1 as an element.
    return TaskOf(type, Value::Array(0),
                  ValueArray{1, cell, Party(6, "u1", "spear", 1, troops),
                             ValueArray(1, Party(5, cell, "fort", 2, 15)), nullptr});
}

// The game's rules, with one row of each kind that uses what the game's own rows do not.
class TaskHandlersTest : public RulesTest
{
protected:
    void SetUp() override
    {
        // Goes first, so that the rows set below are the ones the handlers find.
        RulesTest::SetUp();
        DefineManager& tables = DefineManager::single();
        tables.SetTable("build", Rows(R"([[1, "fort", 3, 0, 65, 1, true,
            [[null, true, 0, 0, 0, 0, 0, "", "", null, null, null, [7], [], null]], "", "", ["gold"], 0, [], 9, []]])"));
        tables.SetTable("unit", Rows(R"([[1, "spear", 0, 2, 0, 64, false, false,
            [[null, 0, 0, 0, "", "", null, null, null, [8], [], [], false, null]], "", "", ["food"], [], "", []]])"));
        tables.SetTable("node", Rows(R"([[1, "well", 6, 0, null, 0, ["water"], [5], [], []]])"));
        tables.SetTable("item",
                        Rows(R"([[1, "chest", 4, 0, false, 0, null, false, null, "", "", [], [], [], []]])"));
    }
};

}

TEST_F(TaskHandlersTest, AReadyBuildIsCreatedWithItsDefence)
{
    // No build time is given, so the build is finished at once: its status starts and ends at
    // 10000. Its health of 30 comes from attribute 1, and the same batch already holds the
    // 'defense' listening.
    EXPECT_THAT(
        Create(5, R"(["user", 9])"),
        ElementsAre(
            "batch ['m',nil,[5,<0203>],[],[[1,#[nil,[5,<0203>],<0203>,"
            "['gold','targetMode','buildStatus','build','id','user','legion','name',"
            "'identity','mapNoId','position','type','key','source',"
            "'level','attrAbility','buffAbility','directIds',"
            "'direction','positions','buildMode','obvious','health','behaviors'],"
            "[7,65,[0,nil,10000,10000,false,''],2,<0203>,9,0,'Ann',4,'m',<0203>,3,'fort',0,"
            "0,[1,30],[],[1],<0000>,[<0203>],0,0,30,#[[1,true]]],[],[],[],"
            "[[4,3,#[[],nil,[5,<0203>],5,'defense',10000,#[-1,<0203>,1,#[true,true,0,[],[]],nil,nil],0]]],"
            "[]]]],9900,nil]"));
}

TEST_F(TaskHandlersTest, ConstructionAndLifetimeComeBackAsTasks)
{
    // 30 s from 10000 end at 40000. Until then the build has no listening; the schedule carries an
    // update with the scene 'build' that finishes it.
    EXPECT_THAT(
        Create(5, R"(["buildTime", 30])"),
        ElementsAre(
            AllOf(HasSubstr("[7,65,[2,nil,10000,40000,false,'process'],1,"), HasSubstr("<0203>,9,'fort'"),
                  EndsWith("[],[],[],[],[]]]],9900,nil]")),
            "schedule ['m',nil,[5,<0203>],'process',1,40000,[[2,#[[],nil,3,#[5,<0203>,4,'fort',<0203>," +
                abilityText + ",['buildTime',30],[],[],'build']],0]],[],0]"));
    // A lifetime works the other way round: the unit defends itself from the start, and a
    // destruction is scheduled for 70000.
    EXPECT_THAT(
        Create(6, R"(["sustainTime", 60])"),
        ElementsAre(AllOf(HasSubstr("[8,64,[0,[],10000,0,true,''],'u1',"),
                          HasSubstr("[[7,3,#[[],nil,[6,'u1'],5,'defend',")),
                    "schedule ['m',nil,[6,'u1'],'process',1,70000,[[2,#[[],nil,4,#[6,'u1',4,'spear',<0203>," +
                        abilityText + ",nil,'']],0]],[],0]"));
}

TEST_F(TaskHandlersTest, OtherKindsAreCreatedWithTheirOwnGroups)
{
    const std::string mapKeys = "'identity','mapNoId','position','type','key','source']";
    EXPECT_THAT(Create(2), ElementsAre(HasSubstr("[2,<0203>],<0203>,['water'," + mapKeys +
                                                 ",[5,4,'m',<0203>,6,'well',0],[],[],")));
    EXPECT_THAT(Create(3), ElementsAre(HasSubstr("[5,4,'m',<0203>,6,'well',0],nil,nil,")));
    EXPECT_THAT(Create(8), ElementsAre(HasSubstr("[8,<0203>],<0203>,[" + mapKeys)));
    // The mode and the target from the params become the first two values of the item, before its
    // position.
    EXPECT_THAT(
        Create(7, R"(["logicMode", 1, "targetId", 2])"),
        ElementsAre(HasSubstr(
            "[1,2,<0203>,0,0,'Ann',4,'m',<0203>,4,'chest',0,0,[1,30],[],[1],<0000>,[<0203>],0,0,30,")));

    // Without a position nothing is created and the batch stays empty, but the end of its lifetime
    // is still scheduled. The text in the number's slot is read as 0.
    ValueArray nowhere = About(5, R"(["sustainTime", 1])", {"Ann", nullptr, nullptr});
    nowhere[4] = nullptr;
    nowhere[2] = "no number";
    EXPECT_THAT(
        Work(TaskOf(TaskType::Create, nowhere)),
        ElementsAre("batch ['m',nil,[5,<0203>],[],[],9900,nil]", HasSubstr("#[5,<0203>,0,'fort',<>,")));
}

TEST_F(TaskHandlersTest, EachSceneResetsWhatItChanges)
{
    const std::string abilityKeys = "'level','attrAbility','buffAbility','directIds',";
    // Matches the list of keys from bracket to bracket, so an extra or missing field fails, and
    // then the event at the end of the batch.
    const auto sends = [](const std::string& keys, int event) {
        return AllOf(HasSubstr("],[" + keys + "],"),
                     EndsWith(Format("9900,[nil,[{0},<>,[]],<0203>]]", event)));
    };
    EXPECT_THAT(
        Update(5, "build"),
        ElementsAre(AllOf(sends("'gold','buildStatus','build'," + abilityKeys +
                                    "'mapNoId','position','type','key','source','health','behaviors'",
                                125),
                          HasSubstr("[7,[0,nil,10000,10000,false,'process'],2,"), HasSubstr("'defense'"))));
    // An upgrade resets the abilities but adds no second 'defense' listening to the one that is
    // already there.
    EXPECT_THAT(Update(5, "upgrade"), ElementsAre(AllOf(sends("'gold'," + abilityKeys + "'behaviors'", 129),
                                                        Not(HasSubstr("'defense'")))));
    EXPECT_THAT(Update(6, "upgrade"),
                ElementsAre(sends("'food'," + abilityKeys + "'visible','health','behaviors'", 129)));
    EXPECT_THAT(Update(6, "recovery"),
                ElementsAre(AllOf(sends(abilityKeys + "'visible','behaviors'", 128), HasSubstr("'defend'"))));
    EXPECT_THAT(Update(5, "remove"),
                ElementsAre(AllOf(sends("'buildStatus','build'", 130),
                                  HasSubstr("[[3,nil,10000,10000,false,'process'],3]"))));
    // With a time the removal becomes a destruction scheduled for 15000, and that schedule is sent
    // before the batch.
    EXPECT_THAT(
        Update(5, "remove", R"(["removeTime", 5])"),
        ElementsAre(HasSubstr("'process',1,15000,[[2,#[[],nil,4,#[5,<0203>,0,'fort',"), StartsWith("batch")));
    // Besides resetting the status this writes nil to 'process', the name under which a timed
    // removal is scheduled.
    EXPECT_THAT(Update(5, "unremove"),
                ElementsAre(AllOf(sends("'buildStatus','build'", 131),
                                  HasSubstr("'unremove']],[2,#[nil,[5,<0203>],[['process',0,nil,32]]"))));
    EXPECT_THAT(Update(2, "x"),
                ElementsAre(HasSubstr("[4,'m',<0203>,6,'well',0],[],[],[],'x']]],9900,nil]")));
    // This kind has nothing to recover, so no order is sent, not even an empty batch.
    EXPECT_THAT(Update(8, "recovery"), ElementsAre());
}

TEST_F(TaskHandlersTest, ADestroyedObjectRecoversGoesOrStays)
{
    // The build stays: its pending steps are cleared, its listeners are cancelled, and after 20 s
    // an update with the scene 'recovery' follows at 30000.
    EXPECT_THAT(
        Destroy(5, R"(["recoverTime", 20])"),
        ElementsAre(
            "batch ['m',nil,[5,<0203>],[],[[2,#[nil,[5,<0203>],[['combat',0,0,0],"
            "['buildStatus',0,[1,nil,10000,30000,false,'recovery'],0],"
            "['wait',0,nil,32],['move',0,nil,32],['process',0,nil,32]],nil,[]]]],9900,nil]",
            "schedule ['m',nil,[5,<0203>]," + cancel,
            "schedule ['m',nil,[5,<0203>],'recovery',1,30000,[[2,#[[],nil,3,#[5,<0203>,4,'fort',<0203>," +
                abilityText + ",nil,[],[],'recovery']],0]],[],0]"));
    // The force wins over the recovery time, so the third order deletes the build, 500 after the
    // task.
    EXPECT_THAT(Destroy(5, R"(["recoverTime", 20, "forceDestroy", true])", "transfer"),
                ElementsAre(EndsWith("[nil,[14,<>,[]],<0203>]]"), EndsWith(cancel),
                            "batch ['m',nil,[5,<0203>],[],[[3,#[nil,5,<0203>,[]]]],10500,nil]"));
    // Something that can revive is kept even under force; the two orders are the change and the
    // cancel.
    EXPECT_EQ(Destroy(5, R"(["canRevive", true, "forceDestroy", true])").size(), 2u);
    // A unit with a user stays without any further flag, as its user may revive it.
    EXPECT_THAT(Destroy(6, R"(["user", 9])", "transfer"),
                ElementsAre(EndsWith("9900,nil]"), EndsWith(cancel)));
    EXPECT_EQ(Destroy(6).size(), 3u) << "nobody would revive it";
    EXPECT_THAT(Destroy(7, "[]", "pickup").at(0), EndsWith("[nil,[24,<>,[]],<0203>]]"));
    // The scene is the last slot, and a record that ends before it is taken like one with an empty
    // scene.
    EXPECT_EQ(Work(TaskOf(TaskType::Destroy, About(7, "[]", {}))).size(), 3u) << "a record without a scene";
}

TEST_F(TaskHandlersTest, ADirectAttacksACellOrAnObjectOnce)
{
    const auto direct = [](uint8_t kind, uint8_t targetKind, Value target, int32_t id) {
        return Work(TaskOf(TaskType::Direct,
                           ValueArray{kind, "u1", 4, "spear", targetKind, target, nullptr, nullptr, id}));
    };
    const auto once = [](const std::string& content) {
        // The number that ends the schedule's name is left open; all else is compared.
        return ElementsAre(AllOf(StartsWith("schedule ['m',nil,[6,'u1'],'attackOnce"),
                                 EndsWith("',5,10000," + content + ",[],0]")));
    };
    // A cell goes into the slot for positions and the two flags are false and true. With an object
    // as target the positions are empty, the object has its own slot and the flags are the other
    // way round.
    EXPECT_THAT(direct(6, 2, cell, 11), once("[1,<0203>,1,#[false,true,0,[],[[11,false]]],nil,nil]"));
    EXPECT_THAT(direct(6, 6, "u2", 11), once("[1,<>,1,#[true,false,0,[],[[11,false]]],[6,'u2'],nil]"));
    EXPECT_THAT(direct(6, 6, "u2", 9999), ElementsAre());
    EXPECT_THAT(direct(8, 6, "u2", 11), ElementsAre());
    // Kind 5 has the key looked up among the builds, where 'spear' has no row.
    EXPECT_THROW(direct(5, 6, "u2", 11), DataError) << "there is no such build";
}

TEST_F(TaskHandlersTest, AnAttackerIsDestroyedOnePingLater)
{
    // A reference to state that the whole process shares, so the ping must be put back.
    auto& ping = Qel::Corvane::Logic::ConnectManager::GameClient().PingTime;
    ping = 40;
    const Lines sent = Work(Attack(TaskType::DestroyAttack, 30));
    // Comes before the assertion, which would leave the test on failure and keep the ping for the
    // next one.
    ping = 0;
    ASSERT_EQ(sent.size(), 4u);
    // The attack itself is the same with and without a ping; the cancel and the deletion below
    // move by 40, to 9940 and 10540.
    EXPECT_THAT(Work(Attack(TaskType::Attack, 30)), ElementsAre(sent[0]));
    EXPECT_THAT(sent[2], HasSubstr("[6,'u1'],'cancel',1,9940,"));
    EXPECT_THAT(sent[3], EndsWith("[[3,#[nil,6,'u1',[]]]],10540,nil]"));
    // The same sides under a touch send nothing, so the orders above do come from the type of the
    // task.
    EXPECT_THAT(Work(Attack(TaskType::Touch, 30)), ElementsAre());
}

TEST_F(TaskHandlersTest, ABuffTellsItsOwnerAndAnArrivalWhomItReached)
{
    const Value unit = Party(6, "u1", "spear", 1, 30);
    const auto work = [](TaskType type, ValueArray params) {
        return Work(TaskOf(type, Value::Array(0), std::move(params)));
    };
    EXPECT_THAT(
        work(TaskType::Buff, {1, cell, unit}),
        ElementsAre(AllOf(StartsWith("batch ['m',[6,'u1'],[6,'u1'],"), HasSubstr("[20,#[<0203>,1,"))));
    // The batch runs from the unit to the build that it reached, and the build takes the unit's
    // identity, 1.
    EXPECT_THAT(work(TaskType::Reach, {1, cell, unit, Party(5, cell, "fort", 2, 15)}),
                ElementsAre(AllOf(StartsWith("batch ['m',[6,'u1'],[5,<0203>],"),
                                  HasSubstr("['identity',0,1,0]"), HasSubstr("[3,#[<0203>,"))));
    EXPECT_THAT(work(TaskType::Buff, {999, cell, unit}), ElementsAre());
}

TEST_F(TaskHandlersTest, EightWorkersGiveWhatOneGives)
{
    const auto workAll = [] {
        Lines all;
        for (int32_t troops = 1; troops <= 40; ++troops)
            for (const Lines& sent :
                 {Work(Attack(TaskType::DestroyAttack, troops)), Create(5 + troops % 3), Update(5, "build")})
                all.insert(all.end(), sent.begin(), sent.end());
        return all;
    };
    // Each worker writes to an element of its own, so the results need no lock.
    std::array<Lines, 8> results;
    {
        // These threads join when the scope ends, so all results are complete before they are
        // compared.
        std::vector<std::jthread> workers;
        for (Lines& result : results)
            workers.emplace_back([&] { result = workAll(); });
    }
    EXPECT_THAT(results, testing::Each(workAll()));
}

TEST_F(TaskHandlersTest, ABrokenTaskFailsWithADataError)
{
    const TaskItem attack = Attack(TaskType::DestroyAttack, 30);
    const Value create = About(5, R"(["buildTime", 30, "user", 9])",
                               {"Ann", Rows(R"([["user", [1, 9]]])"), Rows("[[3, 1, null]]")});
    int failed = 0;
    const auto work = [&](TaskType type, const std::string& bytes) {
        try
        {
            // Unpacking stands inside the try as well, since damaged bytes may fail there before a
            // handler sees them. An exception of another type escapes and fails the test.
            const Value slots = Wire::Unpack(Value::Bytes(bytes));
            // The slots serve as content and as params, so the same function suits a creation,
            // which reads the first, and an attack, which reads the second.
            Work(TaskOf(type, slots, slots));
        }
        catch (const DataError&)
        {
            ++failed;
        }
    };
    Fuzz(MessagePack::Write(create), 1500, [&](const std::string& bytes) { work(TaskType::Create, bytes); });
    Fuzz(MessagePack::Write(attack.Params), 1500,
         [&](const std::string& bytes) { work(TaskType::DestroyAttack, bytes); });
    EXPECT_GT(failed, 0);
    // Of the 3000 inputs some must fail and some must get through; if all failed, the damage would
    // not reach the handlers' own checks.
    EXPECT_LT(failed, 3000);
}

TEST(TaskInstance, ReportsOnceAllHoldsAreFinished)
{
    DirectTask task;
    const Value form = Rows(R"([6, "u1", 4, "spear", 5, 7, [0, [1, 30], [], [1], null], [], 11])");
    task.Parse(form);
    // What was parsed must write back to an equal form, so no slot is lost or moved.
    EXPECT_TRUE(Equivalent(task.Object(), form));

    std::vector<bool> reports;
    task.LocalAction([&](bool success) { reports.push_back(success); }, nullptr);
    // Adds a second hold to the one the action begins with, so the first Finish reports nothing.
    task.Alloc();
    task.Finish(false);
    task.Finish(true);
    // One report for two calls, and it is true although the first Finish passed false.
    EXPECT_THAT(reports, ElementsAre(true));
}
