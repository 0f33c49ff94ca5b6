/*
 * Pins down the exact orders that the composing helpers and wraps produce. A recording executor
 * keeps each order as a line of text in place of sending it, and Take hands the lines over. In
 * that text angle brackets hold bytes in hex, so <0102> is the cell (1, 2), and a # marks an array
 * that was packed and has been unfolded for reading. The clock is fixed, which makes the times in
 * the expected lines exact.
 */
#include "game/rules/orders/StrategyCompose.h"

#include "game/rules/orders/MapWrap.h"
#include "game/rules/orders/OperateWrap.h"
#include "tests/support/RecordingExecutor.h"

#include <gmock/gmock.h>

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using testing::ElementsAre;
using testing::HasSubstr;
using WireText::Unfolded;

namespace {

const BaseData self(DefineType::Unit, "a");
const BaseData other(DefineType::Unit, "b");

class StrategyComposeTest : public testing::Test
{
protected:
    StrategyComposeTest()
    {
        e.time = 1000;
        // Bound on the composer and not on the executor, so the 'n' in the orders shows that the
        // composer's own map is used.
        compose.BindMapNoId("n");
    }
    static std::string Operations(OperateBuilder batch) { return Unfolded(OperateData::Array(batch.Data())); }

    RecordingExecutor<RulesExecutor> e;
    // Built from the executor, which must therefore be declared before it.
    StrategyCompose compose = StrategyCompose::Get(e);
};

}

TEST_F(StrategyComposeTest, SendsOneShotsAndCancelsToItsOwnMap)
{
    // The number of a call ends up in the name of its schedule, as in attackOnce17, which keeps
    // one-shots with other numbers apart.
    compose.AttackOnce(self, std::nullopt, {}, 17);
    compose.TouchTargetOne(self, other, 3, 18, 4, 5, 6);
    compose.TouchBuffOne(self, other, 7, 1, 19);
    compose.Taunt(self, {1, 2}, TargetRange::Position, 3);
    // Cancelling a buff schedules the event 7f, which is 127, at time 0. Cancelling a removal
    // writes nil to 'wait', the name under which Remove makes its schedule.
    compose.CancelBuff(self);
    compose.CancelRemove(self);
    compose.SetMode(self, DefineType::SelfTargetMode);
    EXPECT_THAT(
        e.Take(),
        ElementsAre(
            "schedule ['n',nil,[6,'a'],'attackOnce17',5,1000,[1,<>,1,#[false,true,0,[],[]],nil,nil],[],0]",
            "schedule ['n',nil,[6,'a'],'touch18',5,1000,[0,<0000>,251,#[[6,'b'],3,4,5,6],nil,nil],[],0]",
            "schedule ['n',nil,[6,'a'],'touch19',5,1000,[0,<0000>,252,#[[6,'b'],7,1],nil,nil],[],0]",
            "schedule ['n',nil,[6,'a'],'taunt',5,1000,[0,<0102>,5,#[3,1,<0102>,8,'move'],nil,nil],[],0]",
            "schedule ['n',nil,[6,'a'],'cancel',1,0,[[4,#[[],<7f>,[]],0]],[],0]",
            "batch ['n',nil,[6,'a'],[],[[2,#[nil,[6,'a'],[['wait',0,nil,32]],nil,[]]]],0,nil]",
            "batch ['n',nil,[6,'a'],[],[[2,#[nil,[6,'a'],[['mode',0,2,0]],nil,[]]]],1000,nil]"));
}

TEST_F(StrategyComposeTest, ARestoreIsScheduledAndBoundWithTheSamePayload)
{
    const std::string wait = "schedule ['n',nil,[6,'a'],'wait',1,5000,[[4,#[[],<09>,[]],0]],[],0]";
    // Event 9 is scheduled for 5000 and also bound to event 128, so the restore can be set off
    // before its time.
    compose.Remove(self, OperateBuilder::Get(), EventBuilder::Get().Event().AddEvent(9), 5000);
    EXPECT_THAT(
        e.Take(),
        ElementsAre(wait, "batch ['n',nil,[6,'a'],[],[[5,#[[6,'a'],128,4,#[[],<09>,[]]]]],1000,nil]"));
    // With the last argument false the binding is left out, but the batch is still sent, empty.
    compose.SwitchMode(self, e.O(), e.E().Event().AddEvent(9), 5000, false);
    EXPECT_THAT(e.Take(), ElementsAre(wait, "batch ['n',nil,[6,'a'],[],[],1000,nil]"));
}

TEST_F(StrategyComposeTest, ListeningIsUndoneByTheCancelEvent)
{
    // Collects the bindings of both calls. They stay here, so the one order that is sent is the
    // schedule of Buffer.
    OperateBuilder batch = e.O();
    compose.Buffer(self, {1, 2}, {{1, 3}}, e.O().Delete(other), e.O(), batch);
    compose.Defend(self, {1, 2}, batch, 0, 7);
    EXPECT_THAT(
        e.Take(),
        ElementsAre(
            "schedule "
            "['n',nil,[6,'a'],'onceEnter',5,1000,[-1,<0102>,2,#[[<0103>],4,<02>,true],nil,nil],[],0]"));
    // The last two entries listen for event 127, the one that a cancel sends. They carry the
    // undoing of each listening, with false where the schedule that starts it has true.
    EXPECT_EQ(Operations(batch), "[[5,#[[6,'a'],2,1,#['','m',[],nil,nil,[[3,#[nil,6,'b',[]]]],nil]]],"
                                 "[5,#[[6,'a'],3,1,#['','m',[],nil,nil,[],nil]]],"
                                 "[5,#[[6,'a'],127,3,#[[],nil,[6,'a'],5,'cancelEnter',0,#[-1,<0102>,2,#[[<"
                                 "0103>],4,<03>,false],nil,nil],0]]],"
                                 "[5,#[[6,'a'],127,3,#[[],nil,[6,'a'],5,'cancelFind',7,#[1,<0102>,2,#[[<0102>"
                                 "],8,<>,false],nil,nil],0]]]]");
    EXPECT_EQ(Unfolded(compose.BindCustomListen(self, {1, 2}, 7).Item().Object()),
              "[7,3,#[[],nil,[6,'a'],5,'custom',0,#[0,<0102>,250,<>,nil,nil],0]]");
}

TEST_F(StrategyComposeTest, MovesAreCommands)
{
    std::vector<std::string> commands;
    // Replaces the sending of the query, so that the arguments are caught as they would leave.
    e.Query().QueryFunc = [&](auto, auto, auto, uint8_t, Value params, auto) {
        commands.push_back(Unfolded(params));
    };
    compose.Move(self, {1, 2});
    compose.MoveAndAutoAttack(self, {1, 2});
    compose.MoveAndForce(self, DefineType::Unit, "b");
    // The second slot tells the three moves apart. The third is the kind of the target: a cell
    // goes as bytes under 2, a unit by its id under 6.
    EXPECT_THAT(commands, ElementsAre("[['a'],0,2,<0102>,0]", "[['a'],1,2,<0102>,0]", "[['a'],2,6,'b',0]"));
}

TEST_F(StrategyComposeTest, AWrapAddsItsOwnerAndKeepsOneDependencyAKey)
{
    OperateWrap wrap = OperateWrap::Get(e).From(other).BindAccountId(9);
    // A key is kept once and the later value wins: 'build' ends as b, and 'user' gives way to the
    // bound account, written as [1,9].
    wrap.BindDepends({{"user", self}, {"build", self}}).BindDepends({{"build", other}});
    wrap.CreateUnit("a", std::nullopt, ExtendContent::Sync(), InfoContent::Empty());
    wrap.Update(self).ChangeDirection({1, 2}).ChangePositions(std::array{Vec2i{1, 2}});
    EXPECT_EQ(Operations(wrap.Builder()),
              "[[1,#[[6,'b'],[6,'a'],<>,[],[],[],[],[['user',[1,9]],['build',[6,'b']]],[],[]]],"
              "[2,#[[6,'b'],[6,'a'],[['direction',0,[1,2],0],['positions',0,[<0102>],0]],nil,[]]]]");
    EXPECT_EQ(wrap.AccountId(), 0);
}

TEST_F(StrategyComposeTest, AnAttackCarriesTheMoveOrTouchBeforeIt)
{
    // The same logic goes into both forms, each of which nests the other step in its last slot: a
    // touch that holds a move, then a move that holds a touch.
    const AttackLogic logic = AttackLogic::Move({});
    const std::string attack = "1,#[false,false,0,[],[]]";
    EXPECT_EQ(
        Unfolded(ScheduleWrap::Get().AddMove({{1, 2}}, 3, 4).TouchWithAttack({}, 2, logic).Touch()->Object()),
        "[2,<>," + attack + ",nil,[[],0,[<0102>],0,3,4,[],0,1,<>,<>,nil]]");
    ScheduleWrap::Get(e)
        .AddTouch(2)
        .MoveWithAttack({{1, 2}}, {}, logic, 3, 4)
        .MoveBuilder()
        .Bind(self, "move", 5)
        .Schedule();
    EXPECT_THAT(e.Take(), ElementsAre(HasSubstr("'move',4,5,[[<0102>],0,[],0,3,4,[],0," + attack +
                                                ",<0000>,[2,<0000>,1,<>,nil,nil]]")));
}

TEST(MapWrap, PlacesObjectsByKind)
{
    MapWrap map = MapWrap::Get().AddBuild("b", {1, 2}).AddArea("a", {3, 4});
    EXPECT_EQ(map.Builder().InitData().Write(), R"({"nodes":[{"dataType":5,"key":"b","position":"1,2"},)"
                                                R"({"dataType":8,"key":"a","position":"3,4"}]})");
    map.Pve().AddUser({5, 6});
    // The user at (5, 6) is gone, as each call of Pve starts a new list.
    EXPECT_THAT(map.Pve().AddUser({1, 2}).Data().Users, ElementsAre(Vec2i{1, 2}));
}
