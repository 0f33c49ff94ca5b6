/*
 * Plays fights, area skills and single directs on a small board and checks the troops, owners,
 * buffs and reports that remain. The fixture is also the Core that its AbilityCenter calls back,
 * so what the center creates, destroys or reports ends up in the fixture's lists. A test adds
 * objects, starts a fight or casts a direct, lets time pass where effects last, and then reads
 * those objects. Fights and Skills are two names for one fixture; Directs adds a table with a
 * single configurable direct.
 */
#include "tests/game/rules/abilities/SmallMatch.h"

#include "game/rules/battle/BattleManager.h"

using namespace Qel::MapData::Strategy;
using testing::ElementsAre;

namespace {

using Fights = SmallMatch;
using Skills = SmallMatch;

class Directs : public SmallMatch
{
protected:
    // Makes it direct 50, the only one. It may target builds and units of any side.
    void SetDirect(DirectMode mode, ReleaseType release, std::string_view defaults,
                   std::string_view more = "")
    {
        // The arguments go into the row as JSON text. What more holds lands right after the last
        // column here, so it must be empty or start with a comma.
        SetTable("direct", Format(R"([[50, "", "", 0, 0, false, 0, 0, 0, 5000, 0, 0, 0, {0}, 0, 0, 1, 0, {1},
            ["fort"], {2}, 0, null, "", "", [[5, []], [6, []]]{3}]])",
                                  mode, release, defaults, more));
    }
};

}

TEST_F(Fights, StormsEndAsTheRulesSay)
{
    // Thirty spears come each time. Fifteen defenders of a base fall and 8 spears move in, but 20
    // use the attackers up exactly, and a tie leaves the owner. An own building takes the squad
    // in: 50 + 30 = 80, while 990 + 30 stops at 1000.
    const struct
    {
        int32_t owner;
        const char* kind;
        int32_t garrison, left, newOwner;
    } cases[] = {{2, "base", 15, 8, 1},  {2, "base", 20, 0, 2},   {2, "fort", 20, 5, 2},
                 {0, "train", 0, 30, 1}, {1, "train", 50, 80, 1}, {1, "train", 990, 1000, 1}};
    for (const auto& [owner, kind, garrison, left, newOwner] : cases)
    {
        SCOPED_TRACE(Format("{0} of {1}", kind, garrison));
        const auto build = AddBuild(owner, kind, garrison);
        Storm(AddUnit(1, "spear", 30), build);
        EXPECT_EQ(build->BattleProp.Health, left);
        EXPECT_EQ(build->GetIdentity(), newOwner);
        EXPECT_EQ(build->GetAccountId(), newOwner);
        EXPECT_EQ(build->Account, FindAccount(newOwner));
    }
}

TEST_F(Fights, SquadsThatMeetStrikeAtFullStrength)
{
    const auto spears = AddUnit(1, "spear", 30), axes = AddUnit(2, "axe", 20);
    // Both strengths are read before either squad changes and one outcome serves both, so the
    // order of the updates favours neither. The fallen squad gets event 26, and no destroy is
    // reported.
    const auto first = center.AttackObject(*spears), second = center.AttackObject(*axes);
    const auto outcome = center.TouchTask(2, first, 2, second);
    center.UpdateUnit(spears, first, outcome);
    center.UpdateUnit(axes, second, outcome);
    EXPECT_EQ(spears->BattleProp.Health, 8);
    EXPECT_EQ(axes->BattleProp.Health, 0);
    EXPECT_THAT(reports, ElementsAre("update", "event 25", "update", "event 26"));
}

TEST_F(Fights, ATowerShootsUntilTheSquadFalls)
{
    const auto tower = AddBuild(2, "tower", 5);
    const auto squad = AddUnit(1, "spear", 20);
    center.Attack(tower, squad);
    EXPECT_EQ(squad->BattleProp.Health, 17);
    EXPECT_THAT(reports, ElementsAre("update"));

    // Adding the squad clears the reports before the shot is fired. A shot takes 3, as 20 - 17
    // showed, which is this squad's whole strength.
    center.Attack(tower, AddUnit(1, "spear", 3));
    EXPECT_THAT(reports, ElementsAre("update", "event 6", "destroy"));
    EXPECT_EQ(tower->BattleProp.Health, 5);
}

TEST_F(Skills, FireRainBurnsOthersFourTimesAndEmptiesNoBuilding)
{
    const auto full = AddBuild(2, "fort", 50), few = AddBuild(2, "train", 3, {1, 0}),
               empty = AddBuild(0, "train", 0, {0, 1}), own = AddBuild(1, "train", 9, {0, -1}),
               far = AddBuild(2, "train", 9, {2, 0});
    const auto squad = AddUnit(2, "spear", 6);
    Cast(21);
    ASSERT_EQ(areas.size(), 1u);
    EXPECT_EQ(areas[0]->MapProp.Key, "FireRain");
    Play(3);
    EXPECT_EQ(areas.size(), 1u);
    Play(3);
    EXPECT_TRUE(areas.empty());
    // The fort loses 16 over four burns. Buildings keep at least 1, and even the empty neutral one
    // ends with 1, while the squad of 6 falls and leaves the object list.
    EXPECT_EQ(full->BattleProp.Health, 34);
    EXPECT_EQ(few->BattleProp.Health, 1);
    EXPECT_EQ(empty->BattleProp.Health, 1);
    EXPECT_EQ(own->BattleProp.Health, 9);
    EXPECT_EQ(far->BattleProp.Health, 9);
    EXPECT_EQ(FindUnit(squad->GetId()), nullptr);
    EXPECT_EQ(objects.size(), 5u);
}

TEST_F(Skills, LightningStrikesOnceWithinItsBounds)
{
    std::vector<std::shared_ptr<Build>> builds;
    for (const int32_t troops : {50, 15, 200, 4})
        builds.push_back(AddBuild(2, "train", troops));
    Cast(22);
    Play(3);
    std::vector<int32_t> left;
    for (const auto& build : builds)
        left.push_back(build->BattleProp.Health);
    // The losses are 20, 10, 30 and 3: 15 troops lose the lower bound of 10, 200 lose the upper
    // bound of 30, and the building of 4 keeps its last troop.
    EXPECT_THAT(left, ElementsAre(30, 5, 170, 1));
}

TEST_F(Skills, ShieldGuardsAnOwnBuildingForTwelveSeconds)
{
    const auto keep = AddBuild(1, "base", 15), foreign = AddBuild(2, "base", 15, {5, 5});
    for (const auto& build : {keep, foreign})
        center.ExecuteDirect(FindAccount(1), 23, DefineType::BuildByte, build->GetId());
    BattleBuff& buffs = *keep->AbilityProp.BuffAbilityExtend;
    EXPECT_TRUE(foreign->AbilityProp.BuffAbilityExtend->List.empty());
    Wait(11);
    EXPECT_FALSE(buffs.Refresh("buffAbility", {}));
    // In the storm cases 30 spears take a base of 15. With the shield on, 5 defenders remain, and
    // these fall to 10 spears once 11 + 1 seconds have ended it.
    Storm(AddUnit(2, "spear", 30), keep);
    EXPECT_EQ(keep->BattleProp.Health, 5);
    EXPECT_EQ(keep->GetIdentity(), 1);

    Wait(1);
    EXPECT_TRUE(buffs.Refresh("buffAbility", {}));
    EXPECT_TRUE(buffs.Current().empty());
    Storm(AddUnit(2, "spear", 10), keep);
    EXPECT_EQ(keep->GetIdentity(), 2);
}

TEST_F(Skills, ForcedMarchHalvesTheStepAndAddsSiegeForAWhile)
{
    // Characters are set before the squads are added, because adding works out the speed. Speed is
    // the time a step takes, so 450 is faster than 900.
    FindAccount(1)->characterId = FindAccount(2)->characterId = 0;
    const auto own = AddUnit(1, "spear", 30, {2, 0}), foreign = AddUnit(2, "spear", 30);
    Cast(34);
    Play(2);
    EXPECT_EQ(own->MoveProp.Speed, 450);
    EXPECT_EQ(foreign->MoveProp.Speed, 900);
    const auto early = AddBuild(0, "base", 20), late = AddBuild(0, "base", 20);
    // Without the march this fight ends in a tie with 0 left, so the 10 come from the siege bonus.
    // The second base is stormed after the buff has run out and stays neutral.
    Storm(own, early);
    EXPECT_EQ(early->BattleProp.Health, 10);
    center.UpdateEffect(own);
    EXPECT_EQ(own->MoveProp.Speed, 450) << "a new card does not end it";
    Wait(9);
    center.RefreshBuffs(own);
    EXPECT_EQ(own->MoveProp.Speed, 900);
    Storm(own, late);
    EXPECT_EQ(late->GetIdentity(), 0);
}

TEST_F(Skills, FieldSurgeonHealsOwnSquadsAndBuildingsFourTimes)
{
    const auto build = AddBuild(1, "train", 30), foreign = AddBuild(2, "train", 5, {1, 0});
    const auto squad = AddUnit(1, "spear", 10);
    Cast(25);
    Play(6);
    // Four healings bring 12 troops to the building and to the squad alike, 3 each time.
    EXPECT_EQ(build->BattleProp.Health, 42);
    EXPECT_EQ(squad->BattleProp.Health, 22);
    EXPECT_EQ(foreign->BattleProp.Health, 5);
}

TEST_F(Skills, FrostSlowsAndWeakensOthers)
{
    FindAccount(2)->characterId = 0;
    const auto squad = AddUnit(2, "spear", 30, {2, 0});
    const auto keep = AddBuild(2, "base", 20), empty = AddBuild(2, "train", 0, {1, 0});
    Cast(36);
    Play(2);
    EXPECT_EQ(squad->MoveProp.Speed, 1800);
    EXPECT_EQ(FindBuild(empty->GetId()), empty);
    // Twenty troops hold a base against 30 spears in the storm cases; weakened by the frost, they
    // lose it with 6 spears left.
    Storm(AddUnit(1, "spear", 30), keep);
    EXPECT_EQ(keep->BattleProp.Health, 6);
    EXPECT_EQ(keep->GetIdentity(), 1);
}

TEST_F(Skills, AreasOfOneFrameHaveTheirOwnIdsAndAMissingTargetGetsNone)
{
    // A target that cannot be found is passed over without an area, whereas an unknown direct
    // throws. No time passes between the two casts, so ids made from the clock alone would
    // collide.
    center.ExecuteDirect(FindAccount(1), 21, DefineType::UnitByte, "gone");
    Cast(21);
    Cast(22);
    ASSERT_EQ(areas.size(), 2u);
    EXPECT_NE(areas[0]->IdProp.Id, areas[1]->IdProp.Id);
    EXPECT_THROW(Cast(999), DataError);
}

TEST_F(Directs, ADestroyedTargetIsLeftOutOfTheRest)
{
    const auto tower = AddBuild(2, "tower", 5);
    const auto squad = AddUnit(1, "spear", 1);
    // The tower's shot, then a buff.
    SetDirect(DirectMode::Release, ReleaseType::Attack, "[3, 3]");
    // The shot kills the squad of 1, so the buff that comes second must not be given to an object
    // already destroyed.
    center.ExecuteDirect(50, tower, squad);
    EXPECT_THAT(reports, ElementsAre("update", "event 6", "destroy"));
    EXPECT_TRUE(squad->AbilityProp.BuffAbilityExtend->List.empty());
}

TEST_F(Directs, AnAccountCannotFightButItsBuffIsGiven)
{
    const auto squad = AddUnit(1, "spear", 9);
    SetDirect(DirectMode::Release, ReleaseType::Attack, "[3, 3]");
    center.ExecuteDirect(50, FindAccount(2), squad);
    EXPECT_EQ(squad->BattleProp.Health, 9);
    EXPECT_TRUE(squad->AbilityProp.BuffAbilityExtend->Find(3));
}

TEST_F(Directs, AnAttributeIsTheChanceThatABuffTakes)
{
    constexpr int32_t attack = 6;
    const auto squad = AddUnit(1, "spear", 9);
    squad->AbilityProp.AttrAbility.SetWithId(attack, 20);
    const auto takenBy = [&](int32_t attribute) {
        SetDirect(DirectMode::Release, ReleaseType::Anti, Format("[0, 3, {0}]", attribute));
        int taken = 0;
        for (int i = 0; i < 60; i++)
        {
            // Emptying the list makes each round count afresh. At 20 percent about 12 of 60 buffs
            // would take, so the limit of 40 leaves wide room for luck.
            squad->AbilityProp.BuffAbilityExtend->Reset({});
            center.ExecuteDirect(50, FindAccount(2), squad);
            taken += squad->AbilityProp.BuffAbilityExtend->Find(3).has_value();
        }
        return taken;
    };
    EXPECT_EQ(takenBy(0), 60) << "without it every buff takes";
    EXPECT_LT(takenBy(attack), 40);
}

TEST_F(Directs, ChangeIdentityKindAndLevel)
{
    const auto build = AddBuild(2, "train", 5);
    // Starting at 3 makes the reset to 0 visible when the kind changes. The next direct then
    // raises the level to 1, not to the 3 in its defaults.
    build->AbilityProp.Level = 3;
    SetDirect(DirectMode::ChangeKey, ReleaseType::None, "[3]");
    center.ExecuteDirect(50, FindAccount(1), build);
    EXPECT_EQ(build->MapProp.Key, "fort");
    EXPECT_EQ(build->AbilityProp.Level, 0);
    SetDirect(DirectMode::ChangeLevel, ReleaseType::None, "[3]");
    center.ExecuteDirect(50, FindAccount(1), build);
    EXPECT_EQ(build->AbilityProp.Level, 1);
    SetDirect(DirectMode::ChangeIdentity, ReleaseType::None, "[]");
    center.ExecuteDirect(50, FindAccount(1), build);
    EXPECT_EQ(build->GetIdentity(), 1);
}

TEST_F(Directs, ATransmitAddsItsEffectAndIsCoveredOnlyAfterItsTime)
{
    const auto build = AddBuild(0, "train", 5);
    SetDirect(DirectMode::Status, ReleaseType::None, "[]",
              R"(, null, 0, [1, [1, 3], true, 7], [["attr", 7, 11]])");
    center.ExecuteDirect(50, FindAccount(1), build);
    const auto first = build->MapProp.Transmit;
    ASSERT_TRUE(first);
    EXPECT_EQ(first->TriggerAction, 5);
    EXPECT_EQ(first->Params.At(1).ToInt32(), 7);
    center.UpdateEffect(build);
    EXPECT_EQ(build->AbilityProp.Attr.Defense(), 111);

    // The direct is cast again after 4 and after 4 + 1 seconds. The first transmit outlasts the
    // earlier cast and gives way to the later one.
    for (const int seconds : {4, 1})
    {
        EXPECT_EQ(build->MapProp.Transmit, first);
        Wait(seconds);
        center.ExecuteDirect(50, FindAccount(1), build);
    }
    EXPECT_NE(build->MapProp.Transmit, first);
}

TEST_F(Directs, AnAreaActsOnWhatEntersOnlyInThatMode)
{
    const auto area = std::make_shared<Area>(std::string("1"));
    area->Setting.BuffId = 3;
    const auto squad = AddUnit(1, "spear", 9);
    center.TouchArea(area, squad);
    EXPECT_FALSE(squad->AbilityProp.BuffAbilityExtend->Find(3));
    // The same area and squad as before: the mode alone decides whether entering gives buff 3.
    area->LogicMode = Area::actsOnEntry;
    center.TouchArea(area, squad);
    EXPECT_TRUE(squad->AbilityProp.BuffAbilityExtend->Find(3));
}

TEST_F(Directs, ABuffTickChangesItsCarrier)
{
    // Its Trigger event runs the rules of the field surgeon.
    SetTable("buff", R"([[9, "", 1, 5, false, null, true, [null, null, null, null, null, null, [[5, [7]]]],
        null, null, 0, 0, null, false, false, false, 0, 0]])");
    const auto squad = AddUnit(1, "spear", 10);
    center.ExecuteBuff(*BattleManager::single().GetBuff(9), squad);
    // The squad gains the 7 from the effect listed in the buff's row: 10 + 7.
    EXPECT_EQ(squad->BattleProp.Health, 17);
    EXPECT_THAT(reports, ElementsAre("update", "event 20"));
}
