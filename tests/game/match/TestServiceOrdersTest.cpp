/*
 * These tests give player 1's orders through Obrin on map 1, with a keep of 15 troops, and read
 * the outcome straight from the match. Orders that are refused are tested by comparing a text
 * snapshot of the match before and after. Orders that are accepted are tested by the troops they
 * cost and by what squads and buildings can do afterwards. The last test needs no match and feeds
 * a player's experience by hand.
 */
#include "tests/game/match/MatchFixture.h"

#include <set>

using namespace Qel;

class MatchOrdersTest : public MatchFixture
{
protected:
    MatchOrdersTest() { Start(1); }
};

TEST_F(MatchOrdersTest, AShareOfTheGarrisonLeaves)
{
    // Half of 15 is 7.5 and is rounded down, so 7 leave. A share above 1 takes all that is left,
    // here 8.
    Obrin::Move(keep, north, 0.5f);
    Obrin::Move(keep, middle, 7);
    ASSERT_EQ(Match().uList.size(), 2u);
    EXPECT_EQ(Match().uList[0]->BattleProp.Health, 7);
    EXPECT_EQ(Match().uList[1]->BattleProp.Health, 8);
    EXPECT_EQ(Match().uList[1]->IdProp.Id, "2");
    EXPECT_EQ(Match().uList[1]->MapProp.Key, "spear");
    EXPECT_EQ(Troops(keep), 0);
    EXPECT_EQ(Describe(keep), "1 base 1");
}

TEST_F(MatchOrdersTest, WhatCannotBeCarriedOutDoesNothing)
{
    const auto state = [] {
        std::string text = Format("{0} {1}", Match().uList.size(), Match().GetCardList().size());
        for (const char* key : {keep, north, enemyKeep})
            text += Format("; {0} {1}", Describe(key), Troops(key));
        return text;
    };
    const std::string before = state();
    // One hundredth of 15 troops rounds down to nobody, so it counts as no order.
    for (const float share : {0.0f, 0.01f, -1.0f, NAN})
        Obrin::Move(keep, north, share);
    for (const char* target : {keep, "0,0", "900,900", "", "x", "a,b"})
        Obrin::Move(keep, target, 1);
    Match().Move(north, keep, 1);
    // The real way to the middle stops at another site first, so a path of just the two ends is
    // refused.
    Match().Move(keep, middle, 1, {MathTools::ToVector2(keep), MathTools::ToVector2(middle)});
    for (const char* key : {enemyKeep, north, "0,0", ""})
    {
        Obrin::Move(key, east, 1);
        Obrin::UpdateLevel(key);
        Obrin::ChangeBuild(key, "tower");
    }
    Obrin::UpdateLevel(keep);
    Obrin::ChangeBuild(keep, "tower");
    Obrin::SelectCard(777);
    Obrin::ExecuteDirect(777, 5, MathTools::ToVector2(north));
    Obrin::ExecuteDirect(21, 6, "no unit");
    EXPECT_EQ(state(), before);
}

TEST_F(MatchOrdersTest, ARaisedKeepCostsTroopsAndStrengthensLaterSquads)
{
    Troops(keep) = 200;
    // The raises cost 20 and then 40 troops. The third row repeats the second, because a raise at
    // level 3 changes nothing and costs nothing.
    for (const auto& [level, troops] : {std::pair(2, 180), {3, 140}, {3, 140}})
    {
        Obrin::UpdateLevel(keep);
        EXPECT_EQ(At(keep)->AbilityProp.Level, level);
        EXPECT_EQ(Troops(keep), troops);
    }
    EXPECT_EQ(At(keep)->BattleProp.AllHealth, 80 + 15);
    EXPECT_EQ(Send(keep, north, 1)->AbilityProp.Attr.Attack(), 120);
}

TEST_F(MatchOrdersTest, AChangedBuildingStartsAtLevelOne)
{
    Capture(keep, north);
    Troops(north) = 31;
    Obrin::UpdateLevel(north);
    EXPECT_EQ(Describe(north), "1 train 2");
    // Just the fort goes through. It and the raise before it cost 22 of the 31 troops together.
    for (const char* kind : {"base", "palace", "fort", "tower"})
        Obrin::ChangeBuild(north, kind);
    EXPECT_EQ(Describe(north), "1 fort 1");
    EXPECT_EQ(Troops(north), 9);
    EXPECT_EQ(At(north)->AbilityProp.Attr.Defense(), 200);
}

TEST_F(MatchOrdersTest, CardsAddUpAndASkillIsOfferedOnce)
{
    const UnitPtr squad = Send(keep, north, 1);
    // The squad is already out, so its attack shows that cards reach marching squads too.
    for (const int32_t card : {11, 11, 2})
        Obrin::SelectCard(card);
    EXPECT_EQ(squad->AbilityProp.Attr.Attack(), 116);
    EXPECT_THAT(Match().GetDirectList(), testing::UnorderedElementsAre(21, 32));

    std::set<int32_t> offered;
    for (int draw = 0; draw < 200; draw++)
        Obrin::GetLevelUpCard([&](const JsonArray& cards) {
            for (int slot = 0; slot < 3; slot++)
                offered.insert(cards[slot]["id"].ToInt());
        });
    std::set<int32_t> others;
    for (const MapData::Strategy::Card& card : MapData::Strategy::DefineManager::single().GetCardList())
        if (card.Id != 2 && card.Id != 99)
            others.insert(card.Id);
    EXPECT_EQ(offered, others);
}

TEST(TestPlayerTest, OneAwardRaisesOneLevelAtMost)
{
    TestPlayer player;
    player.expList = {10, 30, 40};
    const struct
    {
        int32_t award, level, exp;
        // The ratio is the progress from the last threshold to the next. With 35 points at level 1
        // it is (35 - 10) / (30 - 10) = 1.25, above 1 because the second level waits for the next
        // award, even one of 0. Points stop at the last threshold, 40.
        float ratio;
    } steps[] = {{5, 0, 5, 0.5f}, {30, 1, 35, 1.25f}, {0, 2, 35, 0.5f}, {5, 3, 40, 1}, {99, 3, 40, 1}};
    for (const auto& step : steps)
    {
        player.AddExp(step.award);
        EXPECT_EQ(player.level, step.level);
        EXPECT_EQ(player.exp, step.exp);
        EXPECT_EQ(player.expRatio, step.ratio);
    }
}
