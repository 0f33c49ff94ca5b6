/*
 * Runs attacks and touches through the rules on small hand-made snapshots and checks what comes
 * out: the field changes, the message as a receiver parses it, the schedules and the health that
 * is left. The tasks find their rules by the number of the direct, so a case puts its tables in
 * place before it starts one, then reads the outcome through the fixture's helpers. The last two
 * cases need no rules: they drive the health code of one side directly and compare it with bounds
 * worked out on their own.
 */
#include "game/rules/battle/BattleManager.h"

#include "engine/base/maths/Random.h"
#include "game/rules/battle/SceneObjectAttr.h"
#include "tests/support/RulesTest.h"

#include <numeric>

using namespace Qel::MapData;
using namespace Qel::MapData::Strategy;
using testing::ElementsAre;

namespace {

class Battle : public RulesTest
{
protected:
    // A unit at full health with attack 10.
    static AbilityCenter::Snapshot Fighter(const char* id, int32_t health, int32_t identity = 2)
    {
        auto snapshot = std::make_shared<AttackObject>();
        snapshot->DataType = DefineType::Unit;
        snapshot->Id = id;
        snapshot->Identity = identity;
        // Keys and values alternate: 1 is the current health, 5 the full health and 6 the attack.
        snapshot->AttrAbility = {1, health, 5, health, 6, 10};
        return snapshot;
    }
    static AbilityCenter::Snapshot Squad(int32_t members, int32_t each)
    {
        const auto squad = Fighter("squad", members * each);
        // Healths holds absolute numbers but AllHealths percentages of the full health: 4 members
        // of 10 have 25 each, and 25% of 40 is 10 again. The number of members should divide 100,
        // or the rounding lowers their bounds.
        squad->Healths.assign(members, each);
        squad->AllHealths.assign(members, 100 / members);
        return squad;
    }

    // The direct 1 of the game runs rule group 1, and its direct 2 group 2.
    static void SetRules(std::string_view groups) { SetTable("attrGroup", groups); }

    // Each as "id key value".
    static std::vector<std::string> FieldChanges(const AbilityCenter::Outcome& outcome)
    {
        std::vector<std::string> lines;
        for (const OperateData& entry : outcome->Operaters.at(0).Built().Operates)
        {
            const auto& update = *entry.Content.As<UpdateOperateData>();
            for (const UpdateOperateContent& change : update.Operates)
                if (change.Key != "injuryData")
                    lines.push_back(Format("{0} {1} {2}", update.Data->GetId().ToText(), change.Key,
                                           change.Value.ToText()));
        }
        return lines;
    }
    // As a receiver reads it.
    static SkillMessage MessageOf(const AbilityCenter::Outcome& outcome)
    {
        SkillMessage message;
        // Parsing the packed bytes, not the object that was built, also covers the writing and
        // reading of the message.
        DefineBaseType::Parse(message, outcome->Operaters.at(0).Built().Message->Message.Content.Packed());
        return message;
    }
};

}

TEST_F(Battle, AnAttackerWithABuffHitsAllAlikeAndPaysOnceForEach)
{
    // The target loses the attack, the attacker 1. The buff adds 5 to the attack of its owner.
    SetRules("[[1, 2, 2, [[[2, 6, 0], null, [[0, 9, 0, 6]]], [[1, 6, 0], null, [[0, 9, 5, 1]]]]]]");
    SetTable("buff",
             R"([[9, "", 0, 5, false, null, false, null, [[6, 5]], null, 0, 0, null, 0, 0, 0, 3, 0]])");
    const auto attacker = Fighter("a", 100, 1);
    attacker->BuffAbility = {9};
    const auto outcome =
        AbilityCenter::AttackTask(1, attacker, {Fighter("x", 50), Fighter("y", 50), Fighter("z", 12)});

    // The bonus makes 10 into 15 for each target and does not pile up from one to the next. The
    // third has 12 left, so its loss is cut to 12.
    EXPECT_THAT(FieldChanges(outcome), ElementsAre("a health -1", "x health -15", "a health -1",
                                                   "y health -15", "a health -1", "z health -12"));
    const SkillMessage message = MessageOf(outcome);
    ASSERT_EQ(message.TargetList.size(), 3u);
    // Here the target's loss comes first, as in the rules, although the field changes above put
    // the attacker first.
    const std::vector<ChangeInfo>& changes = message.TargetList[2].ChangeList;
    ASSERT_EQ(changes.size(), 2u);
    EXPECT_EQ(changes[0].Change.value, -12);
    EXPECT_EQ(changes[0].Mode, ChangeMode::AB);
    EXPECT_EQ(changes[1].Mode, ChangeMode::AA);
}

TEST_F(Battle, ABuildOwnsItsBuffWhateverFormItsIdHas)
{
    Build build(Vec2i{3, -4});
    const BuffInfo entry = BattleBuff::MakeBuff(1, build);
    EXPECT_TRUE(SceneObjectAttr(AbilityCenter::AttackObject(build)).IsOwner(entry));
    // Differs from the first build in the sign of one coordinate alone, so an id form that loses
    // the sign would fail here.
    Build other(Vec2i{3, 4});
    EXPECT_FALSE(SceneObjectAttr(AbilityCenter::AttackObject(other)).IsOwner(entry));
}

TEST_F(Battle, ABuffIsTakenUnlessItsGroupHoldsAStrongerOne)
{
    // Buffs 7 and 8 share group 4, at levels 1 and 2; both are of the kind 6.
    SetTable("buff", R"([[7, "", 0, 5, false, null, false, null, null, null, 4, 1, [6], 0, 0, 0, 0, 0],
                         [8, "", 0, 5, false, null, false, null, null, null, 4, 2, [6], 0, 0, 0, 0, 0]])");
    // The results are kept for the whole test because the calls below are given bare pointers to
    // the rows.
    const auto weak = BattleManager::single().GetBuff(7), strong = BattleManager::single().GetBuff(8);
    SceneObjectAttr side(Fighter("a", 9));
    EXPECT_TRUE(side.FilterBuff(weak.get(), 0));
    BuffInfo held;
    held.BuffId = 8;
    held.Time = 100;
    side.AddBuff(held);
    EXPECT_TRUE(side.ContainsBuff(strong.get()));
    EXPECT_FALSE(side.FilterBuff(weak.get(), 50));
    // The held buff ends at 100, so at 101 it no longer keeps the weaker one out, though it is
    // still in the list.
    EXPECT_TRUE(side.FilterBuff(weak.get(), 101)) << "it ends before";
    // Whatever the name suggests, the lookup goes by the kind 6; the group that the two buffs
    // share is 4.
    EXPECT_EQ(side.FindByGroup(6).size(), 1u);
    side.RemoveBuff(held);
    EXPECT_TRUE(side.FilterBuff(weak.get(), 50));
    EXPECT_TRUE(side.FindByGroup(6).empty());
}

TEST_F(Battle, AChainedDirectRunsWithTheSidesSwitched)
{
    // Direct 1 makes the target answer with direct 2, which takes 7.
    SetRules("[[1, 1, 2, [[[1], null, [[0, 9, 5, 2]]]]], [2, 2, 2, [[[2, 6, 0], null, [[0, 9, 5, 7]]]]]]");
    const auto outcome = AbilityCenter::AttackTask(1, Fighter("a", 100, 1), {Fighter("x", 50)});
    EXPECT_THAT(FieldChanges(outcome), ElementsAre("a health -7"));
    // The answer gets an entry of its own after that of the first direct, and BA marks that it
    // runs from the target to the attacker.
    EXPECT_EQ(MessageOf(outcome).TargetList.at(1).ChangeList.at(0).Mode, ChangeMode::BA);
}

TEST_F(Battle, DirectsThatTriggerEachOtherComeToAnEnd)
{
    SetRules("[[1, 1, 2, [[[1], null, [[0, 9, 5, 2]]]]], [2, 1, 2, [[[2], null, [[0, 9, 5, 1]]]]]]");
    // Must exist before the task runs, since it counts what is logged from here on.
    const Log::Capture log;
    EXPECT_EQ(
        MessageOf(AbilityCenter::AttackTask(1, Fighter("a", 9, 1), {Fighter("x", 9)})).TargetList.size(),
        256u);
    EXPECT_EQ(log.Count("chains more than 256"), 1u);
}

TEST_F(Battle, BuffsAndFollowUpsGoToTheServerAsSchedules)
{
    // The first rule gives the target buff 8 and the second starts direct 6; the texts are the
    // logic that each puts in its schedule.
    const std::pair<const char*, const char*> cases[] = {
        {"[[1, 2, 2, [[[2, 3, 0], null, [[1, 9, 5, 8]]]]]]", R"([[6,"x"],8,1])"},
        {"[[1, 3, 2, [[[], null, [[0, 9, 5, 40], [1, 9, 5, 6]]]]]]", R"([[6,"x"],40,6,0,0])"}};
    for (const auto& [rules, logic] : cases)
    {
        SetRules(rules);
        const auto outcome = AbilityCenter::AttackTask(1, Fighter("a", 9, 1), {Fighter("x", 9)});
        // The logic is the fourth slot of the scheduled content and is packed once more, so it
        // needs its own unpacking.
        const Value touch = outcome->Scheduler.Built().Content.Object();
        EXPECT_EQ(Wire::Unpack(touch.At(3)).MaskedText(), logic);
        // Nothing has happened to the target yet, so the message names it without a change.
        EXPECT_TRUE(MessageOf(outcome).TargetList.at(0).ChangeList.empty());
    }
}

TEST_F(Battle, MultiHitRulesRecordTheirSalvos)
{
    // Damage 5, with the counts 3 and 2 in variables 2 and 3.
    const struct
    {
        int type;
        // How many changes are recorded, and how many hits each of them lists. Type 6 uses both
        // counts, 3 changes of 2 hits, which takes 30 from the 500.
        size_t changes, hitsEach;
    } cases[] = {{6, 3, 2}, {4, 3, 1}, {5, 1, 3}};
    for (const auto& [type, changes, hitsEach] : cases)
    {
        SetRules(Format(
            "[[1, {0}, 4, [[[2, 6, 0, 2, 3], null, [[0, 9, 5, 5], [2, 9, 5, 3], [3, 9, 5, 2]]]]]]", type));
        const auto squad = Squad(5, 100);
        const auto outcome = AbilityCenter::AttackTask(1, Fighter("a", 9, 1), {squad});
        const std::vector<ChangeInfo> recorded = MessageOf(outcome).TargetList.at(0).ChangeList;
        ASSERT_EQ(recorded.size(), changes) << type;
        EXPECT_EQ(*recorded.back().Change.values, std::vector(hitsEach, 5)) << type;
        EXPECT_EQ(std::reduce(squad->Healths.begin(), squad->Healths.end()),
                  500 - 5 * int(changes * hitsEach));
        // The change of the members' healths comes last and carries 0, not the new list.
        EXPECT_EQ(FieldChanges(outcome).back(), "squad healths 0");
    }
}

TEST_F(Battle, AnUnknownDirectSendsNothing)
{
    EXPECT_TRUE(AbilityCenter::AttackTask(999, Fighter("a", 9), {Fighter("x", 9)})->Operaters.empty());
    EXPECT_TRUE(AbilityCenter::TouchTask(2, Fighter("a", 9), 999, Fighter("x", 9))->Operaters.empty());
}

TEST_F(Battle, ASplitAddsUpAndKeepsEachMemberWithinItsBounds)
{
    // A fixed seed repeats the same rounds, so the round number in a failure is enough to find it
    // again.
    SeededRandom random(1);
    for (int round = 0; round < 2000; round++)
    {
        const auto mode = static_cast<ChangeHealthMode>(random.Next(4));
        // An odd mode may raise members from 0. Outside a reviving round the drawn mode is not
        // used and Base is passed.
        const bool revives = round % 2 == 0 && static_cast<int>(mode) % 2 == 1;
        const auto squad = Fighter("squad", 1000);
        // Half full, so that the whole never bounds the amount.
        squad->AttrAbility[1] = 500;
        // The side stands at 500 of 1000, so at most 400 either way stays within the whole and
        // just the members' bounds can cut it.
        const int32_t amount = random.Next(-400, 400);
        int32_t room = 0;
        for (int member = random.Next(1, 9); member > 0; member--)
        {
            // A share is a percentage of 1000, so a member holds up to 10 * share; about one in
            // four starts dead.
            const int32_t share = random.Next(1, 13),
                          health = random.Next(4) ? random.Next(10 * share + 1) : 0;
            squad->AllHealths.push_back(share);
            squad->Healths.push_back(health);
            // Adds up what the members can lose or gain. A dead one has nothing to lose, and gains
            // nothing unless the mode revives.
            if (health > 0 || revives)
                room += amount < 0 ? health : 10 * share - health;
        }
        const std::vector<int32_t> before = squad->Healths;
        SceneObjectAttr(squad).Runtime.ChangeHealth(amount, revives ? mode : ChangeHealthMode::Base);

        int32_t sum = 0;
        for (size_t i = 0; i < before.size(); i++)
        {
            ASSERT_GE(squad->Healths[i], amount < 0 ? 0 : before[i]);
            ASSERT_LE(squad->Healths[i], amount < 0 ? before[i] : 10 * squad->AllHealths[i]);
            sum += squad->Healths[i] - before[i];
        }
        // The split must be exact, with nothing lost to rounding: an amount of 300 with room for
        // 250 changes 250, with room for 350 it changes 300.
        ASSERT_EQ(std::abs(sum), std::min(std::abs(amount), room)) << round;
    }
}

TEST_F(Battle, SalvosStopAtTheBoundsAndRefuseBadCounts)
{
    SceneObjectAttr body(Fighter("a", 25));
    // The body is already full, so healing changes nothing; the negative count below is refused
    // with 0 as well.
    EXPECT_EQ(body.Runtime.MultiChangeHealth(10, ChangeHealthMode::Base, 3, 1).total, 0);
    EXPECT_EQ(body.Runtime.MultiChangeHealth(-10, ChangeHealthMode::Base, -1, 1).total, 0);
    // Three salvos of 10 would take 30, but the body has 25.
    EXPECT_EQ(body.Runtime.MultiChangeHealth(-10, ChangeHealthMode::Base, 3, 1).total, -25);

    const auto squad = Squad(4, 10);
    SceneObjectAttr side(squad);
    EXPECT_EQ(side.Runtime.MultiChangeHealth(-7, ChangeHealthMode::Random, 9, 0).total, 0);
    // Nine salvos of 3 hits at 7 could take 189; the total stops at the 40 that the four members
    // have.
    EXPECT_EQ(side.Runtime.MultiChangeHealth(-7, ChangeHealthMode::Random, 9, 3).total, -40);
    EXPECT_EQ(side.Runtime.AliveNumber(), 0);
    // Members and shares must be equally many, or the bounds of a member are unknown.
    squad->AllHealths.pop_back();
    EXPECT_THROW(SceneObjectAttr(squad).Runtime.ChangeHealth(-1, ChangeHealthMode::Base), DataError);
}
