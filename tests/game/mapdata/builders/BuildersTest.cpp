/*
 * Compares what the builders for checks, changes, events, tasks and schedules produce with its
 * expected wire form. A recording executor supplies the builders and keeps what they send as text,
 * which Take returns. The tests also pin down the life of a builder's state: it is emptied after
 * its last use, can be held for another one, and is reused by later builders. Misuse, such as a
 * condition without a subject, throws a logic_error.
 */
#include "tests/support/RecordingExecutor.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace Qel::MapData;
using testing::ElementsAre;
using WireText::Unfolded;

namespace {

const BaseData first(DataType(6), "a");
const BaseData second(DataType(6), "b");

std::string Lists(CheckBuilder check)
{
    return Unfolded(CheckData::TwoArray(check.Data()));
}

class Builders : public testing::Test
{
protected:
    RecordingExecutor<> e;
};

}

TEST_F(Builders, ChecksFormGroupsAndDropWhatIsEmpty)
{
    const DataType kind(6);
    EXPECT_EQ(Lists(e.C()), "[]");
    // A subject without a condition is dropped, here "a", and a repeated Or opens no empty group.
    // Two groups remain, with code 1 for Exist and code 2 for NoExist.
    EXPECT_EQ(Lists(e.C().And(kind, "a").And(kind, "b").Exist().Or().Or().And(kind, "c").NoExist()),
              "[[[[6,'b'],[[1,'',0,nil]]]],[[[6,'c'],[[2,'',0,nil]]]]]");
    // A condition needs an And before it, as there is nothing to attach it to otherwise.
    EXPECT_THROW(e.C().Exist(), std::logic_error);

    CheckBuilder all =
        e.C().And(kind, "a").Position("p", {1, 2}, false).Data("d", 4).Data("d", 4, CheckIntMode::Less);
    all.List("l", 2, 4, CheckIntMode::Greater).Set("s", 4, CheckExistMode::NoExist);
    all.Sorted("o", 2, 4, CheckSortedMode::Less).Sustain("t", 7, 1000, CheckExistMode::Exist);
    // A mode outside the known ones is not refused but written with code 0, as the last entry
    // below shows.
    all.Set("s", 4, static_cast<CheckExistMode>(2));
    EXPECT_EQ(Lists(all), "[[[[6,'a'],[[4,'p',0,<0102>],[5,'d',0,4],[8,'d',0,4],[10,'l',2,4],[13,'s',0,4],"
                          "[17,'o',2,4],[18,'t',7,1000],[0,'s',0,4]]]]]");
}

// Entries read as key, an extra slot, value and code. The extra slot holds an index, a limit or a
// data type, as the call requires: IncrDataGreater("k", 1, 2) becomes ['k',2,1,12]. A change in
// the order of calls must be matched in the expected text.
TEST_F(Builders, EachFieldChangeHasItsCodeAndSlots)
{
    const DataType kind(5);
    OperateBuilder b = e.O();
    b.ChangeData("k", first)
        .ChangeDateTime("k", 1)
        .ChangePosition({3, -4})
        .ChangeIgnore(true)
        .ChangeInherit("k", kind, 1);
    b.ChangeDataGreater("k", 1).ChangeDataLesser("k", 1).ChangeDataGreaterSync("k", 1).ChangeDataLesserSync(
        "k", 1);
    b.IncrData("k", 1).IncrDataSync("k", 1).IncrDataGreater("k", 1, 2).IncrDataLesser("k", 1, 2);
    b.IncrDataGreaterSync("k", 1, 2).IncrDataLesserSync("k", 1, 2);
    // The last call has a negative index and leaves no entry, which is why code 19 is followed
    // directly by 20 from AddSet.
    b.ChangeList("k", 2, 1).ChangeListTime("k", 2, 1).IncrList("k", 2, 1).IncrListFrom("k", 2, 1).IncrList(
        "k", -1, 1);
    b.AddSet("k", 1)
        .RemoveSet("k", 1)
        .AddSorted("k", 1, 2)
        .RemoveSorted("k", 1)
        .AddTimeSorted("k", 1, 2)
        .RemoveTimeSorted("k", 1, 2);
    // The 2 seconds are written as 2000 milliseconds, and the infinite delay as the smallest
    // 32-bit integer.
    b.ResetSchedule("k", INFINITY, 2).RemoveSchedule("k").HoldSchedule("k", e.S().Query({}));
    // Event and task contents travel as encoded text in the key slot, which leaves the value slot
    // for the number 9 or the argument list.
    b.BindEvent(e.E().Event().Data(), 9)
        .ClearEvent(9)
        .AddTask(e.T().One(3, first).Content(), ValueArray{1, 2});
    b.AddDepend("k", kind, 1)
        .RemoveDepend("k", kind, 1)
        .AddRelation("k", kind, 1)
        .RemoveRelation("k", kind, 1);
    // The final flag takes no slot of its own. It selects another pair of codes, 44 and 45 in
    // place of 42 and 43.
    b.AddLink("k", kind, 1)
        .RemoveLink("k", kind, 1)
        .AddLink("k", kind, 1, true)
        .RemoveLink("k", kind, 1, true);
    EXPECT_EQ(Unfolded(UpdateOperateContent::Array(b.DataOfUpdate())),
              "[['k',0,[6,'a'],0],['k',0,1,2],['',0,<0384>,3],['',0,true,4],['k',5,1,5],"
              "['k',0,1,6],['k',0,1,7],['k',0,1,8],['k',0,1,9],"
              "['k',0,1,10],['k',0,1,11],['k',2,1,12],['k',2,1,13],['k',2,1,14],['k',2,1,15],"
              "['k',2,1,16],['k',2,1,17],['k',2,1,18],['k',2,1,19],"
              "['k',0,1,20],['k',0,1,21],['k',2,1,23],['k',0,1,24],['k',2,1,26],['k',2,1,27],"
              "['k',2000,-2147483648,31],['k',0,nil,32],['k',0,#[0,0,0,nil],34],"
              "['k5DEAJA=',4,9,35],['',0,9,36],['kgahYQ==',3,#[1,2],37],"
              "['k',5,1,38],['k',5,1,39],['k',5,1,40],['k',5,1,41],"
              "['k',5,1,42],['k',5,1,43],['k',5,1,44],['k',5,1,45]]");
}

TEST_F(Builders, ABatchClosesItsUpdatesInOrder)
{
    OperateBuilder other = e.O().Update(second).IncrData("y", 2);
    // The update of the second item gets no change and disappears. That of the first stays open
    // until the batch is sent, so its entry comes last, behind the deletion, the appended update
    // and the reset.
    OperateBuilder batch = e.O().From(first).Target(second).Update(second).Update(first).IncrData("x", 1);
    batch.Delete(first, e.C().And(first.DataType, "a").Exist()).Append(other);
    batch.Reset(first, first.DataType, "c", nullptr, {}, {}, "build").SendMessage(first, 14, nullptr);
    batch.Operate(e.Delay(0.5f), e.C().And(first.DataType, "b").NoExist());
    EXPECT_THAT(e.Take(), ElementsAre("batch ['m',[6,'a'],[6,'b'],[[[[6,'b'],[[2,'',0,nil]]]]],["
                                      "[3,#[nil,6,'a',[[[[6,'a'],[[1,'',0,nil]]]]]]],"
                                      "[2,#[nil,[6,'b'],[['y',0,2,10]],nil,[]]],"
                                      "[4,#[[6,'a'],[6,'c'],nil,nil,[],[],[],'build']],"
                                      "[2,#[nil,[6,'a'],[['x',0,1,10]],nil,[]]]],500,[nil,[14,<>,[]],<>]]"));
    EXPECT_THROW(e.O().UpdateMessage(1, nullptr), std::logic_error);
    // The builder lacks an executor to send through. Being empty is not the reason, since an empty
    // one from the executor can be sent.
    EXPECT_THROW(OperateBuilder::Get().Operate(0), std::logic_error);
}

TEST_F(Builders, AHoldKeepsABuilderForOneMoreUse)
{
    // Alloc adds one use: the first Operate spends it, the second empties the builder, and the
    // third has nothing left to send.
    OperateBuilder batch = e.O().Target(first).Delete(first).Alloc();
    batch.Operate(0);
    batch.Operate(0);
    const std::vector<std::string> sent = e.Take();
    EXPECT_EQ(sent.at(0), sent.at(1));
    EXPECT_THROW(batch.Operate(0), std::logic_error) << "it is empty now";
}

TEST_F(Builders, AForgottenBuilderComesBackEmpty)
{
    // The temporary builder dies at the end of this statement without being sent, which gives its
    // state back. The pointer serves just to compare addresses and show that the next builder
    // receives the same state.
    const OperateState* forgotten = &e.O().Target(first).Update(first).IncrData("x", 1).Alloc().Built();
    OperateBuilder next = e.O();
    EXPECT_EQ(&next.Built(), forgotten);
    next.Operate(0);
    EXPECT_THAT(e.Take(), ElementsAre("batch ['m',nil,nil,[],[],0,nil]"));
    // Had the hold survived, the first Operate would have left the builder filled, and its map
    // number would still be there.
    EXPECT_EQ(next.MapNoId(), "") << "the hold is gone too";
}

TEST_F(Builders, SchedulesCarryEventsAndTasks)
{
    EventBuilder list = e.E().Bind(9).Event().AddEvent(127);
    // An event without a subject joins the one named before it, so 1 and 2 end up together as
    // <0102> under 'b'.
    list.AddEvent(second.DataType, "b", 1).AddEvent(2);
    e.S().From(second).Bind(first, "wait", 5000).Once(list).Schedule();
    e.S()
        .Bind(first, "again", 1, ValueArray{8, 9}, 2)
        .Repeat(30, e.T().One(4, second).ToEvent(), 90)
        .Schedule();
    e.S().Bind(first, "all", 1).Repeat(30, DataType(5), e.O().IncrData("x", 1), nullptr, 90).Schedule();
    e.S().Bind(first, "later", 1).Once(e.O().Target(first).Delete(second).ToEvent()).Schedule();
    // The map number "n" applies to this task alone; the next one is back to 'm'.
    e.T().BindMapNoId("n").From(first).One(2, TaskDemo()).Task(7, ValueArray{1, 2});
    e.T().From(first).One(2, TaskDemo()).Task(8);
    EXPECT_THAT(
        e.Take(),
        ElementsAre(
            "schedule ['m',[6,'b'],[6,'a'],'wait',1,5000,[[4,#[[],<7f>,[[[6,'b'],<0102>]]],0]],[],0]",
            "schedule ['m',nil,[6,'a'],'again',2,1,[30,90,[2,#[[],nil,4,#[6,'b']],0]],[8,9],2]",
            "schedule ['m',nil,[6,'a'],'all',3,1,[[],30,90,5,[['x',0,1,10]]],[],0]",
            "schedule "
            "['m',nil,[6,'a'],'later',1,1,[[1,#['','m',[],nil,nil,[[3,#[nil,6,'b',[]]]],nil],0]],[],0]",
            "task ['n',[6,'a'],2,7,nil,[1,2],'']", "task ['m',[6,'a'],2,8,nil,[],'']"));

    EXPECT_THAT(e.T().Callback([] {}).Built().Uuid, testing::MatchesRegex("[0-9a-f]{32}"));
    // An event builder carries one sort of content, so adding an event to one that holds an
    // operation is refused.
    EXPECT_THROW(e.E().Operate(e.O()).AddEvent(1), std::logic_error);
    EXPECT_THROW(e.E().Item(), std::logic_error);
}

TEST(StandardExecutor, ConvertsDelays)
{
    const StandardExecutor executor;
    // Delays become milliseconds and keep their sign, while whole seconds are cut off, so 2.9
    // gives 2. Infinity maps to the smallest integer of the result type.
    EXPECT_EQ(executor.Delay(-0.1f), -100);
    EXPECT_EQ(executor.Delay(INFINITY), INT64_MIN);
    EXPECT_EQ(executor.DelaySecond(2.9f), 2);
    EXPECT_EQ(executor.DelaySecond(INFINITY), INT32_MIN);
}
