/*
 * Runs rule groups through AttrTools with a small process and operand source of its own, so that
 * the order of steps shows up in one number. Event builds two bodies and an environment, handles
 * one event and returns the first body's "sum". A rule passes PreLogic and its conditions, then
 * its computations change the variables, and Process adds variable 0 to the sum and may ask for
 * another round. The last tests cover effects, which an AttrEnv puts on its objects and takes off
 * again.
 */
#include "framework/attributes/evaluation/AttrTools.h"

#include "framework/attributes/AttrManager.h"
#include "framework/attributes/ObjectAttr.h"
#include "framework/attributes/definitions/AttrEffect.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>
#include <thread>

using namespace Qel;
using testing::ElementsAre;

namespace {

struct Body : AttrObject
{
    Body(std::string_view pairs, const std::shared_ptr<const AttrManager>& manager)
        : attr(Rows(pairs), manager)
    {
    }
    ObjectAttrInf* GetAttr() const override { return &attr; }

    mutable ObjectAttr attr;
};

// Adds what the rules compute to the first object's "sum" and runs a rule again as long as variable 1 says.
class Sum : public ActionProcess
{
    bool PreEnv(const AttrEventInfo& info, std::span<int32_t>, AttrEnv& env) const override
    {
        // Set before the event is accepted or refused, so that Event can tell from what is left in
        // env which way it went.
        env.co = Change::Make();
        return info.type == 0;
    }
    bool PreLogic(const AttrEventInfo&, const AttrLogic& logic, std::span<int32_t>, AttrEnv&) const override
    {
        // A negative first parameter is how a test has a single rule refused.
        return logic.param.empty() || logic.param[0] >= 0;
    }
    bool Process(const AttrEventInfo&, const AttrLogic&, std::span<int32_t> vars, AttrEnv& env) const override
    {
        ObjectAttrInf& attr = *env.first->GetAttr();
        attr.SetWithId(1, attr.GetWithId(1) + vars[0]);
        // Variable 1 starts at 0, so a rule that does not set it drops to -1 and runs once.
        return --vars[1] > 0;
    }
};

// Operands: 0 a parameter of the logic, 1 one of the event, 2 a variable, else the number itself.
class Operands : public AttrComputeInterface
{
    int32_t ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t> vars,
                               std::span<const int32_t> logicParam, std::span<const int32_t> runtimeParam,
                               AttrEnv&) const override
    {
        // Ordered by target code: 0, 1, 2. The value must lie inside the chosen list, as it is
        // used as a position without a check.
        const std::span<const int32_t> sources[] = {logicParam, runtimeParam, vars};
        return compute.target < 3 ? sources[compute.target][static_cast<size_t>(compute.value)]
                                  : compute.value;
    }
};

class AttrToolsTest : public testing::Test
{
protected:
    AttrToolsTest()
    {
        manager->SetAttrs(
            Rows(R"([[1, 2, "sum", 0, 0, 0], [2, 1, "chance", 0, 0, 0], [3, 0, "flag", 0, 0, 0]])"));
        manager->RegisterActions(std::make_unique<Sum>());
        manager->Start();
    }

    // The sum after one event with the parameter 100 that runs group 7 of this table.
    int32_t Run(std::string_view groups, int32_t time = 0, int32_t type = 0)
    {
        manager->SetAttrGroups(Rows(groups));
        return Event(time, type);
    }
    int32_t Event(int32_t time, int32_t type = 0) const
    {
        // New bodies and a new env on each call keep events independent, which the test with
        // threads relies on. The time also seeds the random numbers.
        Body first("[2, 50, 3, 9]", manager);
        Body second("[2, 0]", manager);
        AttrEnv env(time, &first, &second);
        tools.AdditionHandle({type}, &event, env);
        EXPECT_EQ(bool(env.co), type != 0) << "only a refusal leaves the pending change";
        return first.attr.GetWithId(1);
    }

    std::shared_ptr<AttrManager> manager = std::make_shared<AttrManager>();
    Operands operands;
    // Built from the two members above, which therefore have to be declared before it.
    AttrTools tools{*manager, operands};
    // Also names group 8, which the tables in these tests do not contain, so that part of the
    // event has to be passed over.
    const AttrEvent event{Rows("[[7, [100]], [8, null]]")};
};

}

TEST_F(AttrToolsTest, RunsTheRulesOfAGroup)
{
    // Tables that load but run in different ways. In the computations 9 as the action sets a
    // variable and 9 as the target means the plain number, so [0, 9, 9, 4] sets variable 0 to 4.
    const struct
    {
        const char* what;
        const char* groups;
        int32_t sum;
    } cases[] = {
        {"operands of logic and event", "[[7, 0, 2, [[[5], null, [[0, 9, 0, 0], [0, 0, 1, 0]]]]]]", 105},
        {"later rules see the variables", "[[7, 0, 2, [[null, null, [[0, 9, 9, 4]]], [null, null, null]]]]",
         8},
        {"a rule runs twice",
         "[[7, 0, 3, [[null, null, [[0, 0, 9, 5], [2, 0, 9, 1], [1, 9, 9, 3], [1, 1, 2, 2]]]]]]", 15},
        {"a failing condition", "[[7, 0, 2, [[null, [[2, 0, 0, 1]], [[0, 9, 9, 4]]]]]]", 0},
        {"a flag reads as 1", "[[7, 0, 2, [[null, [[0, 3, 0, 1]], [[0, 9, 9, 4]]]]]]", 4},
        {"an unknown target fails", "[[7, 0, 2, [[null, [[4, 0, 0, 0]], [[0, 9, 9, 4]]]]]]", 0},
        {"refused by the process", "[[7, 0, 2, [[[-1], null, [[0, 9, 9, 4]]]]]]", 0},
        {"a process that is not there", "[[7, 1, 2, [[null, null, [[0, 9, 9, 4]]]]]]", 0},
        {"a group that is not there", "[]", 0},
    };
    for (const auto& [what, groups, sum] : cases)
        EXPECT_EQ(Run(groups), sum) << what;
    EXPECT_EQ(Run("[[7, 0, 2, [[null, null, [[0, 9, 9, 4]]]]]]", 0, 1), 0)
        << "an event that the process refuses";
}

TEST_F(AttrToolsTest, ConditionsAfterAFailureDrawNothing)
{
    // Seed 42 draws 66, 14, 12 of 100. The chance of the first object is 50, that of the second 0.
    const char* rules = R"([[7, 0, 2, [
        [null, [[2, 0, 0, 1], [0, 2, 0, 1]], null],
        [null, [[1, 2, 0, 1]], null],
        [null, [[0, 2, 0, 1]], [[0, 0, 9, 1]]],
        [null, [[0, 2, 0, 1]], [[0, 0, 9, 10]]],
        [null, null, [[0, 9, 9, 100], [0, 10, 9, 100]]]]]])";
    // The first two rules draw nothing: one fails before its chance is read, the other meets a
    // chance of 0. So 66 fails the third rule, 14 passes the fourth and adds 10, and 12 percent
    // turn the final 100 into 112. An extra draw would shift these numbers.
    EXPECT_EQ(Run(rules, 42), 10 + 112);
}

TEST_F(AttrToolsTest, ARuleThatNamesWhatIsNotThereEndsTheRun)
{
    const auto problem = [&](std::string_view groups) -> std::string {
        try
        {
            Run(groups);
        }
        catch (const DataError& error)
        {
            return error.what();
        }
        return "";
    };
    // These tables load without complaint; the fault shows when the rule runs, and the message
    // counts logics from 0.
    EXPECT_EQ(problem("[[7, 0, 2, [[null, null, null], [null, null, [[2, 0, 9, 1]]]]]]"),
              "attribute group 7, logic 1: there is no variable 2, only 2 of them");
    EXPECT_EQ(problem("[[7, 0, 2, [[null, [[0, 77, 0, 1]], null]]]]"),
              "attribute group 7, logic 0: there is no attribute with the id 77");
    EXPECT_NE(problem("[[7, 0, 2, [[null, null, [[0, 10, 9, -1]]]]]]"), "");
}

TEST_F(AttrToolsTest, RunsOnSeveralThreadsAtOnce)
{
    // Loads the group once. The threads then call Event and not Run, because Run would replace the
    // table while others read it.
    Run("[[7, 0, 9, [[null, null, [[0, 9, 9, 1000], [0, 12, 9, 50]]]]]]");
    std::vector<int32_t> expected;
    for (int32_t time = 0; time < 500; time++)
        expected.push_back(Event(time));
    // Declared after expected, so the threads are joined before the list they read is destroyed.
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; i++)
        threads.emplace_back([&] {
            for (int32_t time = 0; time < 500; time++)
                EXPECT_EQ(Event(time), expected[static_cast<size_t>(time)]);
        });
}

TEST_F(AttrToolsTest, EffectsLastAsLongAsTheirRun)
{
    Body first("[1, 10]", manager);
    Body second("[1, 20]", manager);
    const AttrEffectList one(Rows("[[1, 3]]"));
    const AttrEffectList two(Rows("[[1, 5]]"));
    {
        AttrEnv env(0, &first, &second);
        env.EffectFirst(&one);
        env.EffectSecond(&one);
        env.EffectSecond(&two);
        EXPECT_EQ(first.attr.GetWithId(1), 13);
        EXPECT_EQ(second.attr.GetWithId(1), 28);
        // Takes 3 off the first body and 5, the newer list, off the second, which keeps the
        // earlier 3.
        env.RestoreEffect();
        EXPECT_EQ(first.attr.GetWithId(1), 10);
        // Put on after a restore, to see that the end of env takes off this one as well.
        env.EffectFirst(&two);
    }
    EXPECT_EQ(first.attr.GetWithId(1), 10);
    EXPECT_EQ(second.attr.GetWithId(1), 23) << "only the newest list is taken off";
}

TEST_F(AttrToolsTest, EffectsEndWhenTheirObjectIsExchanged)
{
    Body first("[1, 10]", manager);
    Body second("[1, 20]", manager);
    Body next("[1, 30]", manager);
    const AttrEffectList one(Rows("[[1, 3]]"));
    {
        AttrEnv env(0, &first, &second);
        env.EffectFirst(&one);
        env.EffectSecond(&one);
        // The null leaves the second object and its effect in place. The first body loses its 3,
        // and the new one does not inherit it.
        env.BindObject(&next, nullptr);
        EXPECT_EQ(env.first, &next);
        EXPECT_EQ(env.second, &second);
        EXPECT_EQ(first.attr.GetWithId(1), 10);
        EXPECT_EQ(second.attr.GetWithId(1), 23);
        // Binding the same objects again must not end the effect, so the second body stays at 23
        // until env is gone.
        env.BindObject(&next, &second);
        EXPECT_EQ(second.attr.GetWithId(1), 23);
    }
    EXPECT_EQ(second.attr.GetWithId(1), 20);
    EXPECT_EQ(next.attr.GetWithId(1), 30);
}
