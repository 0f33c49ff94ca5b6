/*
 * Runs attribute rules through the shared AttrService and watches what reaches two fighters. The
 * fixture fills the service and registers both processes before End, and its destructor drops the
 * service so that the next test gets an empty one. Run hands a literal group straight to the rule
 * tools, together with an AttrEnv that names the first and second object and carries the result
 * from one run to the next. Fighters write down what they are told or asked, and the tests compare
 * those notes.
 */
#include "framework/attributes/AttrService.h"

#include "framework/attributes/ObjectAttr.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/attributes/evaluation/CastChangeProcess.h"
#include "framework/attributes/evaluation/TransformProcess.h"
#include "tests/support/Rows.h"
#include "tests/support/TestFighter.h"

#include <gmock/gmock.h>

using namespace Qel;
using namespace Qel::Services;
using testing::ElementsAre;

namespace {

class Fighter : public TestFighter
{
public:
    explicit Fighter(std::string_view pairs) : attr(Rows(pairs), AttrService::single()) {}

    ObjectAttrInf* GetAttr() const override { return &attr; }
    void OnChange(DataObject* from, Change& change) override
    {
        changes.push_back((from == this ? "own " : "") + change.ToString());
    }
    // Refuses whatever it is asked, so a run that asks ends with a negative result. The note
    // "asked: " keeps a question apart from a change that was really applied.
    bool OnCheckChange(Change& change) override
    {
        changes.push_back("asked: " + change.ToString());
        return false;
    }

    // Mutable because GetAttr is const yet hands out a pointer through which the values can be
    // changed.
    mutable ObjectAttr attr;
    std::vector<std::string> changes;
};

class AttrServiceTest : public testing::Test
{
protected:
    AttrServiceTest()
    {
        AttrService& service = *AttrService::single();
        service.SetAttrs(Rows(R"([[1, 2, "health", true, true, 0], [2, 2, "attack", true, true, 0]])"));
        service.RegisterActions(std::make_unique<TransformProcess>());
        service.RegisterActions(std::make_unique<CastChangeProcess>());
        service.End();
    }
    // The service outlives a single test, so without this the attributes and processes of one test
    // would still be there in the next.
    ~AttrServiceTest() override { AttrService::single()->OnDestroy(); }

    static void Run(std::string_view group, AttrEnv& env, int32_t type = 0)
    {
        // The two numbers are the event's parameters. The second slot of the group row picks the
        // process: 1 the one that makes changes, 0 the transform.
        AttrService::single()->tools.GroupHandle({type}, AttrGroup(Rows(group)), std::vector{30, 40}, env);
    }
};

}

TEST_F(AttrServiceTest, FindsTheOperandOfAComputation)
{
    Fighter master("[2, 70]");
    Fighter first("[2, 50]");
    Fighter second("[2, 60]");
    second.master = &master;
    AttrEnv env(0, &first, &second);
    const int32_t vars[] = {10, 11, 12};
    const int32_t logic[] = {20, 21, 22};
    const int32_t runtime[] = {30, 31, 32};
    const auto operand = [&](int target) {
        // The third slot is the target under test and the last one, 2, is its value: an attribute
        // id, a position in a list or the plain number, depending on the target.
        const AttrCompute compute(Rows(Format("[0, 0, {0}, 2]", target)));
        return AttrService::single()->ParseComputeTarget(compute, vars, logic, runtime, env);
    };
    std::vector<int32_t> operands;
    for (int target = 0; target < 12; target++)
        operands.push_back(operand(target));
    // By target: 0 and 1 read attribute 2 of the first and second fighter, 2 to 4 read position 2
    // of the logic, event and variable lists, 5 to 8 give the number itself, and 10 reads the
    // second fighter's master.
    EXPECT_THAT(operands, ElementsAre(50, 60, 22, 32, 12, 2, 2, 2, 2, 0, 70, 0));

    AttrEnv alone(0, &first, nullptr);
    const AttrCompute ofSecond(Rows("[0, 0, 1, 2]"));
    // Target 4 reads the variables, and position 3 lies just past the three of them.
    const AttrCompute far(Rows("[0, 0, 4, 3]"));
    for (const AttrCompute& compute : {ofSecond, far})
        EXPECT_THROW(AttrService::single()->ParseComputeTarget(compute, vars, logic, runtime, alone),
                     DataError);
}

TEST_F(AttrServiceTest, AppliesChangesOrAsksForThem)
{
    Fighter first("[]");
    Fighter second("[]");
    const char* group = R"([1, 1, 2, [
        [[2, 6, 0], null, [[0, 9, 5, 10], [1, 9, 5, 3]]],
        [[1, 5, 0], null, [[0, 9, 5, 4]]],
        [[0, 5, 0], null, null],
        [[3, 5, 0], null, null]]])";
    {
        AttrEnv env(0, &first, &second);
        Run(group, env);
        // The first rule sets variable 0 to 10 and variable 1 to 3, which arrive as value 20 and
        // index 3. The next rule sets variable 0 to 4 and still reports index 3, because variables
        // carry over between rules. The last two rules leave no change on either fighter.
        EXPECT_THAT(second.changes, ElementsAre("Change: type->SubHealth value->20 index->3"));
        EXPECT_THAT(first.changes, ElementsAre("own Change: type->AddHealth value->8 index->3"));
    }
    {
        // With 0.5 in front the amount 10 becomes 15 rather than 20. Event type 1 asks the fighter
        // instead of applying the change.
        AttrEnv env(0.5f, 0, &first, &second);
        Run(group, env, 1);
        EXPECT_THAT(second.changes.back(), "asked: Change: type->SubHealth value->15 index->3");
        EXPECT_EQ(env.result, AttrEnv::Result(false));
        EXPECT_EQ(first.changes.size(), 1u) << "a refusal passes over the other rules";
        Run(group, env);
        EXPECT_EQ(second.changes.size(), 2u) << "and over the groups that follow";
        // Hold clears the decision kept in env, so the same group works again with the same env.
        env.Hold();
        Run(group, env);
        EXPECT_EQ(second.changes.size(), 3u);
    }
    AttrEnv env(0, &first, &second);
    // This rule has two parameters where the working ones above have three.
    EXPECT_THROW(Run("[1, 1, 2, [[[2, 6], null, [[0, 9, 5, 1]]]]]", env), DataError);
}

TEST_F(AttrServiceTest, FindsTheLivingObject)
{
    Fighter master("[]");
    Fighter first("[]");
    Fighter second("[]");
    first.master = &master;
    const auto target = [&](int code) { return AttrService::GetLife(&first, &second, AttrTarget(code)); };
    EXPECT_EQ(target(0), nullptr);
    EXPECT_EQ(target(1), &first);
    EXPECT_EQ(target(2), &second);
    EXPECT_EQ(target(3), &master);
    EXPECT_EQ(target(4), nullptr);
    EXPECT_EQ(AttrService::GetLife(nullptr, &second, AttrTarget::FirstMaster), nullptr);
}

TEST_F(AttrServiceTest, IndexesCountFromTheNextEndOn)
{
    const auto service = AttrService::single();
    service->AddProcessData(4);
    service->AddRealtimeIndex(5);
    EXPECT_FALSE(service->ContainsProcessData(4));
    service->End();
    EXPECT_THAT(service->GetRealtime(), ElementsAre(5));
    // The second End shows the difference: process data stays, while the realtime list holds just
    // what was added since the End before.
    service->End();
    EXPECT_TRUE(service->ContainsProcessData(4));
    EXPECT_THAT(service->GetRealtime(), ElementsAre());

    service->OnDestroy();
    // The local pointer keeps the old service alive, so the new one cannot turn up at the same
    // address.
    EXPECT_NE(AttrService::single(), service);
    EXPECT_EQ(AttrService::single()->AttrLength(), 0);
}

TEST_F(AttrServiceTest, ATransformRunsOnlyForASkillWithoutTargetAndUntilItIsDecided)
{
    Fighter first("[]");
    Fighter second("[]");
    // A logic that runs reads a variable that is not there, and so throws.
    const char* reads = "[1, 0, 2, [[null, null, [[0, 9, 4, 7]]]]]";
    // The first rule sets variable 1 to 1, which decides the run, so the second rule with its
    // missing variable 7 is not reached.
    const char* decidesFirst = "[1, 0, 2, [[null, null, [[1, 9, 5, 1]]], [null, null, [[0, 9, 4, 7]]]]]";
    AttrEnv alone(0, &first, nullptr), aimed(0, &first, &second);
    EXPECT_NO_THROW(Run(reads, alone));
    alone.result = aimed.result = std::make_shared<const Skill>(
        Rows(R"([1, "", 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, false, null, null, null])"));
    EXPECT_NO_THROW(Run(reads, aimed));
    EXPECT_THROW(Run(reads, alone), DataError);
    EXPECT_NO_THROW(Run(decidesFirst, alone));
}
