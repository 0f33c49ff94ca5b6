/*
 * Checks what a unit reports while it carries out orders to walk and cast, and that its lock and
 * walking end with them. An order is given with a callback that appends its result to `results`;
 * frames are then run and the part refreshed until it reports. Some orders are settled inside the
 * call itself, others only by a later refresh, and the tests tell the two apart by whether they
 * refresh before looking. The last test drives the same orders through the unit's AiPart.
 */
#include "tests/game/skills/ControlScene.h"

namespace Qel {

using testing::ElementsAre;
using enum CommandPart::ProcessResult;

class CommandPartTest : public ControlScene
{
protected:
    CommandPart::Callback Report()
    {
        return [this](CommandPart::ProcessResult result) { results.push_back(result); };
    }
    // The frame comes first, so a refresh sees what casts and steps did in that same frame.
    void Refresh(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            RunFrames(1);
            commands.Refresh();
        }
    }

    Soldier& unit = Spawn({}, 1, "");
    Soldier& enemy = Spawn({3, 0, 0}, 2);
    // Taken from `unit`, which therefore has to be declared before it.
    CommandPart& commands = *unit.commands;
    std::shared_ptr<Skill> skill = Attack();
    std::vector<CommandPart::ProcessResult> results;
};

TEST_F(CommandPartTest, WalksIntoRangeCastsAndIsLockedMeanwhile)
{
    enemy.SetPosition({9, 0, 0});
    commands.MoveCastTarget(skill, &enemy, Report());
    // The first order is still under way, so this one is answered with `doing` and changes
    // nothing: the unit goes on towards the enemy.
    commands.MovePosition({}, Report());
    EXPECT_THAT(results, ElementsAre(doing));
    for (int frame = 0; frame < 40 && !unit.Has<AiLockStateData>(); frame++)
        Refresh(1);
    EXPECT_FALSE(unit.isWalking);
    Refresh(20);
    // It stops about 4.8 units short of the enemy at 9, as soon as the skill reaches, and does not
    // walk right up to it.
    EXPECT_NEAR(unit.GetPosition().x, 4.2f, 0.3f);
    EXPECT_THAT(results, ElementsAre(doing, success));
    EXPECT_EQ(unit.payments, 1);
    EXPECT_FALSE(unit.Has<AiLockStateData>() || commands.IsDoing());
}

TEST_F(CommandPartTest, CastsAtAPointOnItsWayThere)
{
    const auto bomb = Attack("ThrowEngine");
    bomb->caseNeed = SkillCastNeed::Position;
    commands.MoveCastPosition(bomb, {9, 0, 0}, Report());
    EXPECT_TRUE(unit.isWalking);
    for (int frame = 0; frame < 80 && results.empty(); frame++)
        Refresh(1);
    EXPECT_THAT(results, ElementsAre(success));
    // The same place as with an enemy at 9, so a point is approached just as far as a target.
    EXPECT_NEAR(unit.GetPosition().x, 4.2f, 0.3f);
}

TEST_F(CommandPartTest, RetriesWhatMayStillWorkAndEndsWhatCannot)
{
    // Being unable to pay may pass, so the order stays open and is tried again at later refreshes.
    unit.canPay = false;
    commands.CastTarget(skill, &enemy, Report());
    Refresh(8);
    EXPECT_TRUE(commands.IsDoing());
    unit.canPay = true;
    Refresh(8);
    // Taking the results out leaves the list empty for the next group of orders.
    EXPECT_THAT(std::exchange(results, {}), ElementsAre(success));

    commands.Cast(skill, Report());
    commands.CastPosition(skill, {}, Report());
    commands.CastTarget(skill, &unit, Report());
    // No frame has run since these orders, so they were refused inside the calls. Here the order
    // does not fit the skill: no target, a bare point, or the caster itself.
    EXPECT_THAT(std::exchange(results, {}), ElementsAre(error, error, error));

    // Out of reach, and this order does not walk. Unlike missing payment, that ends it at once.
    commands.CastTarget(skill, &Spawn({9, 0, 0}, 2), Report());
    commands.CastTarget(nullptr, &enemy, Report());
    commands.MoveCastTarget(skill, nullptr, Report());
    commands.MovePosition({99, 0, 0}, Report());
    enemy.Die();
    commands.MoveCastTarget(skill, &enemy, Report());
    EXPECT_THAT(results, ElementsAre(cancel, cancel, cancel, cancel, cancel));
}

TEST_F(CommandPartTest, CancelsTheSkillThatRunsAndNotTheFirstOne)
{
    commands.CastTarget(skill, &enemy, Report());
    Refresh(8);
    // A skill of its own, because the first has already reported success and cancelling must reach
    // the one still running.
    const auto second = Attack();
    commands.CastTarget(second, &enemy, Report());
    commands.Cancel();
    EXPECT_THAT(results, ElementsAre(success, cancel));
    EXPECT_FALSE(unit.cast->HasEngine(*second) || unit.Has<AiLockStateData>());
}

TEST_F(CommandPartTest, NoticesACastThatEndsInSilence)
{
    commands.CastTarget(skill, &enemy, Report());
    // Withdrawn after the order was accepted, so the cast ends without calling back and only a
    // refresh can notice it.
    unit.canPay = false;
    Refresh(2);
    EXPECT_THAT(results, ElementsAre(cancel));
    EXPECT_FALSE(unit.cast->IsCasting(*skill) || unit.Has<AiLockStateData>());

    // Cancelled at ignition, for want of a target.
    unit.canPay = true;
    // With no need for a target the order is accepted at first, and the cast fails only when it is
    // ignited.
    skill->caseNeed = SkillCastNeed::None;
    commands.Cast(skill, Report());
    Refresh(1);
    EXPECT_THAT(results, ElementsAre(cancel, cancel));

    // Outside any command nobody refreshes the unit.
    const auto foreign = Attack();
    unit.cast->Cast(foreign, &enemy);
    unit.cast->CancelCast(*foreign);
    RunFrames(8);
    EXPECT_FALSE(unit.Has<AiLockStateData>());
}

TEST_F(CommandPartTest, TheAiPartCountsItsRunsAndRemembersErrors)
{
    const Soldier& thinker =
        Spawn({}, 1, "[8, 0, 0, []], [0, 1, 0, []], [1, 1, 0, []], [0, 99, 0, []], [7, 0, 0, []]");
    AiPart& brain = *thinker.brain;
    brain.OnExecute(0, &enemy);
    EXPECT_TRUE(brain.GetCommand(0)->executing && thinker.Has<AiRunStateData>() && thinker.isWalking);

    // Each lacks its target, its skill or itself.
    for (const auto& [index, target] :
         {std::pair<int32_t, Life*>{1, nullptr}, {2, nullptr}, {0, nullptr}, {3, &enemy}, {9, &enemy}})
    {
        brain.OnExecute(index, target);
        EXPECT_FALSE(brain.GetCommand(0)->executing || thinker.Has<AiRunStateData>() || thinker.isWalking)
            << index;
    }
    EXPECT_EQ(log.Count("Command: 0, TargetCast, 2"), 1u);
    EXPECT_EQ(log.Count("TargetCast: "), 0u);

    // The target is on the thinker's own side, so the cast is refused as an error and the command
    // remembers it.
    brain.OnExecute(1, &unit);
    EXPECT_TRUE(brain.GetCommand(1)->isError);

    brain.OnExecute(4, nullptr);
    for (int frame = 0; frame < 80 && thinker.Has<AiRunStateData>(); frame++)
    {
        RunFrames(1);
        brain.OnRefresh();
    }
    // The thinker started at the origin, so this is how far the order without a target took it.
    EXPECT_NEAR(Length(thinker.GetPosition()), 10, 0.2f);
    EXPECT_FALSE(brain.GetCommand(4)->executing);
}

}
