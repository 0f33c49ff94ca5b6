/*
 * Applies recorded orders to a local unit and checks its fields, the reported changes and the
 * collected messages. Builders gather entries for a snapshot and hand them over with Operate;
 * Result then applies what was aimed at the snapshot it is given. That match goes by the object
 * itself, not by equal content.
 */
#include "game/rules/orders/SimulateExecutor.h"

#include "game/rules/payloads/AttackObject.h"
#include "game/rules/things/Unit.h"
#include "tests/support/RulesTest.h"
#include "tests/support/WireText.h"

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;

namespace {

class SimulateExecutorTest : public RulesTest
{
protected:
    const std::shared_ptr<AttackObject> snapshot = std::make_shared<AttackObject>();
    std::vector<Qel::Corvane::Logic::EventMessage> messages;
};

}

TEST_F(SimulateExecutorTest, IncrementsStopAtTheirBounds)
{
    struct Case
    {
        int32_t before, by, bound, after;
    };
    // A bound stops a step but does not pull back a value already beyond it: -2 stays below the
    // bound 0, and 12 stays above the bound 10.
    for (const Case c : {Case{5, -8, 0, 0},
                         {0, -8, 0, 0},
                         {-2, -1, 0, -2},
                         {5, -2, 0, 3},
                         {9, 3, 10, 10},
                         {12, 3, 10, 12},
                         {4, 3, 10, 7}})
    {
        Unit unit;
        unit.BattleProp.Health = c.before;
        SimulateExecutor executor;
        OperateBuilder batch = executor.O().Update(snapshot);
        (c.by < 0 ? batch.IncrDataGreaterSync("health", c.by, c.bound)
                  : batch.IncrDataLesserSync("health", c.by, c.bound))
            .Operate(0);
        // A step that leaves the value as it was is not reported as a change.
        EXPECT_EQ(executor.Result(unit, *snapshot, messages).IsChangeField("health"), c.after != c.before);
        EXPECT_EQ(unit.BattleProp.Health, c.after);
    }
}

TEST_F(SimulateExecutorTest, AppliesOnlyWhatNamesThatVerySnapshot)
{
    // Equal in content but another object, so what is aimed at it must leave the unit alone.
    const auto twin = std::make_shared<AttackObject>(*snapshot);
    Unit unit;
    {
        // The inner scope ends the executor and its builders before the references to the snapshot
        // are counted.
        SimulateExecutor executor;
        EXPECT_TRUE(executor.Result(unit, *snapshot, messages).ChangeFields.empty());

        OperateBuilder batch =
            executor.O().Target(snapshot).SendMessage(snapshot, 4, nullptr, BaseData(), ValueArray{1, 2});
        batch.Update(twin).ChangeData("user", 5).UpdateMessage(1, BaseData()).Delete(snapshot);
        batch.Update(snapshot).ChangeData("identity", 2).ChangeData("healths", 0).ChangeData("unknown", 1);
        batch.IncrData("health", 3).UpdateMessage(20, BaseData(DefineType::Unit, "u2")).Operate(0);
        executor.O()
            .Target(twin)
            .SendMessage(twin, 2, nullptr)
            .Update(snapshot)
            .ChangeData("identity", 3)
            .Operate(0);

        const UpdateResult result = executor.Result(unit, *snapshot, messages);
        // Four fields are named for this snapshot and the identity is set by both batches, yet a
        // single change is reported.
        ASSERT_EQ(result.ChangeFields.size(), 1u);
        EXPECT_EQ(result.ChangeFields[0].second.ToInt32(), 0);
    }
    EXPECT_EQ(unit.GetIdentity(), 3);
    ASSERT_EQ(messages.size(), 2u);
    // The message of the update comes before that of its batch, although the batch's was added
    // first.
    EXPECT_EQ(messages[0].Event, 20);
    EXPECT_EQ(WireText::Unfolded(messages[0].Content), "#[6,'u2']");
    EXPECT_EQ(WireText::Unfolded(messages[1].Params), "[1,2]");
    EXPECT_EQ(snapshot.use_count(), 1) << "the builders let go of it";
}
