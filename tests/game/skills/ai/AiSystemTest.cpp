/*
 * Runs thinking units through whole frames and checks how they group, choose commands, judge
 * prerequisites and share out the work of a frame. Commands are given to Spawn as text rows; a
 * unit joins or leads a group, its commands are judged, and the chosen one is recorded in the
 * soldier's `executed` list with its index and target. Most tests read that list or count the
 * entities that carry a certain state. Frame counts matter throughout, because the work is spread
 * over several frames.
 */
#include "game/skills/ai/AiJudge.h"
#include "tests/game/skills/ControlScene.h"

namespace Qel {

using testing::ElementsAre;

class AiSystemTest : public ControlScene
{
protected:
    AiSystemTest() { AddThinking(); }

    // Follows nobody, and so ends at once, whenever it is judged.
    static std::string Idle(AI_COMMAND_FLAG flag) { return Format("[8, 0, {0}, [[]]]", int32_t(flag)); }
    static std::vector<int32_t> IndexesOf(const Soldier& soldier)
    {
        std::vector<int32_t> indexes;
        for (const auto& run : soldier.executed)
            indexes.push_back(run.first);
        return indexes;
    }
};

TEST_F(AiSystemTest, TwoSidesGroupWalkIntoRangeAndFightUntilOneIsDead)
{
    EntitySystems::Add<CastSkillSystem>();
    // One engine for each side, so the fight exercises both against living targets.
    const int32_t weapons[] = {Attack("RayShootEngine")->refInfo.id, Attack("LaserEngine")->refInfo.id};
    std::vector<Soldier*> sides[2];
    for (const int32_t side : {0, 1})
        for (int i = 0; i < 6; i++)
        {
            // At the nearest enemy that has health.
            const std::string attack =
                Format("[0, {0}, 0, [[[1, 1, 1, 1, 0, 1, 0], [0, 3, 0, 9, 0, 1, 1]]]]", weapons[side]);
            sides[side].push_back(&Spawn({side ? 8.0f : -8.0f, 0, float(i)}, side, attack));
        }
    const auto living = [&](int side) { return std::ranges::count(sides[side], true, &Soldier::isLive); };

    RunFrames(16);
    EXPECT_EQ(World().Query<AiGroupData>().Count(), 2u);
    // The sides start 16 units apart, so at this point they must still be walking and have paid
    // for no cast.
    for (const auto& side : sides)
        for (const Soldier* soldier : side)
            EXPECT_TRUE(soldier->isWalking && soldier->payments == 0);

    for (int frame = 0; frame < 2000 && living(0) > 0 && living(1) > 0; frame++)
        RunFrames(1);
    // The loop also stops after 2000 frames; both sides then still have living units and this
    // fails.
    EXPECT_EQ(std::min(living(0), living(1)), 0);
    // Gives running engines and locks time to end, since the counts below must come down to zero.
    RunFrames(40);
    // A wounded or dead soldier on both sides shows that both engines did damage.
    for (const auto& side : sides)
        EXPECT_TRUE(std::ranges::any_of(side, [](const Soldier* soldier) { return soldier->Health() < 3; }));
    EXPECT_EQ(World().Query<AiLockStateData>().Count(), 0u);
    EXPECT_EQ(World().Query<AiRunStateData>().Count(), 0u);
    EXPECT_EQ(World().Query<SkillData>().Count(), 0u);
}

TEST_F(AiSystemTest, AUnitJoinsTheNearestLeaderOfItsSideWithinItsRadius)
{
    const Soldier& first = Spawn({}, 1, "", 3);
    // Joins at distance 3.4 with a radius of 3, so the reach goes somewhat beyond the bare number.
    // The next unit, at distance 3 with a radius of 2, stays out.
    const Soldier& member = Spawn({3.4f, 0, 0}, 1, "", 3);
    const Soldier& shortSighted = Spawn({-3, 0, 0}, 1, "", 2);
    const Soldier& stranger = Spawn({1, 0, 0}, 2, "", 3);
    RunFrames(2);
    EXPECT_EQ(member.Has<AiData>()->group, first.GetEntity());
    EXPECT_TRUE(first.Has<AiGroupData>() && shortSighted.Has<AiGroupData>() && stranger.Has<AiGroupData>());

    // Distance 0 counts as no choice yet.
    const Soldier& onTop = Spawn({}, 1, "", 3);
    RunFrames(2);
    // The leader on the same spot is passed over, as is the stranger of another side at distance
    // 1, and the leader 3 units away is taken.
    EXPECT_EQ(onTop.Has<AiData>()->group, shortSighted.GetEntity());
}

TEST_F(AiSystemTest, ALeaderAmongPartnersThatMostlyDoNotFollowItGivesUp)
{
    const Soldier& leader = Spawn({}, 1, "");
    Spawn({1, 0, 0}, 1, "");
    Spawn({2, 0, 0}, 1);
    // Looks after every single frame, because a leader may take up its group again and one look at
    // the end would miss the gap.
    const auto everWaits = [&] {
        bool waits = false;
        for (int frame = 0; frame < 12; frame++)
        {
            RunFrames(1);
            waits |= !leader.Has<AiGroupData>();
        }
        return waits;
    };
    RunFrames(2);
    EXPECT_FALSE(everWaits());
    // One follower among two partners was enough to keep the group. This makes it one among three,
    // and the leader gives up.
    Spawn({3, 0, 0}, 1);
    EXPECT_TRUE(everWaits());
}

TEST_F(AiSystemTest, AStoppedUnitStaysOutAndItsMembersFindANewLeader)
{
    const Soldier& leader = Spawn({}, 1, Idle({}));
    const Soldier& member = Spawn({1, 0, 0}, 1, Idle({}));
    const Soldier& early = Spawn({}, 2, Idle({}));
    RunFrames(1);
    // Stopped after a single frame, while the unit is still being taken in. It must not be added
    // to the thinking units afterwards.
    early.brain->Stop();
    RunFrames(16);
    EXPECT_FALSE(early.Has<AiData>() || early.Has<AiGroupData>());
    leader.brain->Stop();
    const size_t before = member.executed.size();
    RunFrames(32);
    EXPECT_TRUE(member.Has<AiGroupData>());
    // One further run could have been under way when the leader stopped. More than one shows that
    // the member goes on under its own lead.
    EXPECT_GT(member.executed.size(), before + 1);
}

TEST_F(AiSystemTest, TheFlagOfACommandChoosesTheNextOneSecondLater)
{
    using enum AI_COMMAND_FLAG;
    // With no prerequisite list there is nothing that could hold, so this is never chosen. Idle
    // has one list that is empty, and that holds at once.
    const std::string never = "[8, 0, 0, []]";
    // The numbers are the indexes run, in order. In the fourth case the two continuing commands
    // lead from 0 to 1 to 2, and the returning one steps back to 1. Continuing past the last
    // command starts again at 0, as the second case shows.
    const std::pair<std::string, std::vector<int32_t>> cases[] = {
        {Idle(OnlyOnce) + "," + Idle(OnlyOnce), {0, 0, 0, 0}},
        {Idle(OnlyOnceContinue) + "," + Idle(OnlyOnceContinue), {0, 1, 0, 1}},
        {Idle(OnlyOnceContinue) + "," + Idle(HoldTarget), {0, 1, 1, 1}},
        {Idle(OnlyOnceContinue) + "," + Idle(OnlyOnceContinue) + "," + Idle(OnlyOnceReturn), {0, 1, 2, 1}},
        {Idle(OnlyOnceReturn), {0, 0, 0, 0}},
        {never + "," + Idle(OnlyOnce), {1, 1, 1, 1}},
        {never, {}},
        {"", {}},
    };
    std::vector<Soldier*> soldiers;
    // Each soldier gets the index of its case as its side, so none joins another's group though
    // they stand on one spot.
    for (const auto& one : cases)
        soldiers.push_back(&Spawn({}, int32_t(soldiers.size()), one.first));
    RunFrames(39);
    for (size_t i = 0; i < soldiers.size(); i++)
        EXPECT_EQ(IndexesOf(*soldiers[i]), cases[i].second) << i;
}

TEST_F(AiSystemTest, ACommandThatHoldsItsTargetFailsWhenAnotherIsBetter)
{
    const Soldier& unit = Spawn({}, 1, "[5, 0, 1, [[[0, 1, 0, 9, 0, 1, 1]]]]," + Idle({}));
    Soldier& first = Spawn({3, 0, 0}, 2);
    Soldier& second = Spawn({6, 0, 0}, 2);
    RunFrames(32);
    // After 32 frames there is still just one run: holding a target does not start the command
    // again.
    EXPECT_THAT(unit.executed, ElementsAre(testing::Pair(0, &first)));
    // At distance 1 against 3 the second enemy is now the better choice. The held command fails
    // and the next one in the list runs.
    second.SetPosition({1, 0, 0});
    RunFrames(5);
    EXPECT_THAT(IndexesOf(unit), ElementsAre(0, 1));
}

TEST_F(AiSystemTest, PrerequisitesCountFilterAndSort)
{
    const Entity unit = Spawn({}, 1, "").GetEntity();
    // Spawned in the order 3, 9, 4, so a result sorted by distance cannot come from the order of
    // creation.
    const Entity at3 = Spawn({3, 0, 0}, 1, "").GetEntity(), at9 = Spawn({9, 0, 0}, 1, "").GetEntity(),
                 at4 = Spawn({4, 0, 0}, 1, "").GetEntity();
    const Entity foe = Spawn({0, 0, 2}, 2).GetEntity();
    RunFrames(5);
    using Found = std::optional<std::vector<Entity>>;
    // No value means that the condition failed; an empty list means that it holds without naming
    // anybody, as in the last case, which asks for nobody. In the first case three units lie
    // within 4, enough for the 2 it asks for. The fourth case asks for 4 and fails.
    const std::pair<const char*, Found> cases[] = {
        {"[[0, 2, 0, 4, 5, 2, 1]]", std::vector{unit, at3, at4}},
        {"[[0, 0, 0, 3, 3, 1, 2]]", std::vector{at9, at4, at3}},
        {"[[0, 0, 0, 2, 4, -1, 0], [0, 3, 0, 1, 0, 2, 1]]", std::vector{foe, at3}},
        {"[[0, 2, 0, 4, 5, 4, 0]]", std::nullopt},
        {"[[0, 1, 0, 1, 99, 0, 0]]", std::nullopt},
        {"[[1, 4, 1, 0, 3, 1, 0]]", std::vector{unit}},
        {"[[0, 1, 1, 0, 1, 1, 0]]", std::vector{foe}},
        {"[[1, 5, 1, 9, 0, 1, 0]]", std::nullopt},
        {"[[0, 3, 0, 9, 0, 0, 0]]", std::vector<Entity>()},
    };
    for (const auto& [list, found] : cases)
        EXPECT_EQ(AiJudge(World(), unit, unit).OnCheck(AiPrerequisiteList(Rows(list))), found) << list;
}

TEST_F(AiSystemTest, TenUnitsAFrameAreExecutedAndRefreshedAndAFailingOneHoldsUpTheRest)
{
    // Running and refreshing go on without this system, so the units are in just the states set by
    // hand below.
    EntitySystems::Find<AiSystem>()->isOn = false;
    std::vector<Soldier*> units;
    for (int i = 0; i < 25; i++)
    {
        const Soldier& unit = *units.emplace_back(&Spawn({}, 1, "[5, 0, 0, []]"));
        unit.Has<AiBrainStateData>()->state = AiBrainState::WaitRun;
        *unit.Has<AiLastCommandData>() = {0, unit.GetEntity()};
    }
    units[2]->failsOnce = true;
    // The first frame runs units 0 and 1 and stops at the failing unit 2. The next one starts
    // again with unit 2 and runs ten, which makes 12, then 22, and the last three make 25.
    for (const size_t running : {2, 12, 22, 25})
    {
        RunFrames(1);
        EXPECT_EQ(World().Query<AiRunStateData>().Count(), running);
    }
    EXPECT_EQ(log.Count("stumbled"), 1u);
    EXPECT_THAT(units[2]->executed, ElementsAre(testing::Pair(0, units[2])));

    for (Soldier* unit : units)
        unit->refreshes = 0;
    // At ten a frame, 25 units take three frames (10, 10 and 5), so six frames refresh each of
    // them twice.
    RunFrames(6);
    for (const Soldier* unit : units)
        EXPECT_EQ(unit->refreshes, 2);
}

}
