/*
 * These tests let the match run frame by frame and check what follows from orders: storms, shots,
 * spells, training, ranks, meetings of squads and the end of a match. Most set exact garrisons,
 * send squads with the fixture's helpers, run until a condition holds and then compare troops,
 * owners and experience. Experience and time run on within a match, so several tests take a
 * reading first and compare the difference. The last group repeats meetings at several frame
 * rates, because the results must not depend on the length of a frame.
 */
#include "game/match/AiService.h"
#include "tests/game/match/MatchFixture.h"

using namespace Qel;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

class MatchRulesTest : public MatchFixture
{
protected:
    // The step is the length of a frame in seconds. The match starts here, so a derived fixture
    // can already capture sites in its constructor.
    explicit MatchRulesTest(double step = 1.0 / 30) : MatchFixture(step) { Start(1); }

    static int32_t Exp(int32_t player) { return Match().FindPlayer(player)->exp; }
    static void Cast(int32_t direct, std::string_view cell)
    {
        Obrin::ExecuteDirect(direct, 2,
                             Corvane::Logic::SerializeInt::Vector2Byte(MathTools::ToVector2(cell)));
    }
    // The seconds that a squad takes from the keep to the north.
    double TimeOfMarch(const std::function<void()>& afterLeaving)
    {
        const double start = Seconds();
        Send(keep, north, 1);
        // By now the squad is on its way, so a spell cast here has to change a march that has
        // begun.
        afterLeaving();
        RunUntilAllArrived();
        return Seconds() - start;
    }
};

TEST_F(MatchRulesTest, ThirtyTroopsStormABuilding)
{
    const struct
    {
        const char* site;
        // A garrison counts for its troops times its defence in percent. At 200, 30 attackers fell
        // 15 of 20. At 150, 20 defenders are worth exactly 30, and the emptied building keeps its
        // owner, since a capture needs a surplus. At 150, 15 are worth 22.5, so 8 attackers move
        // in. The experience equals the attackers spent: 30, 30 and 22.
        int32_t garrison, defence, owner, left, exp;
    } storms[] = {{south, 20, 200, 0, 5, 30}, {south, 20, 150, 0, 0, 30}, {north, 15, 150, 1, 8, 22}};
    for (const auto& storm : storms)
    {
        const int32_t exp = Exp(1);
        Troops(storm.site) = storm.garrison;
        At(storm.site)->AbilityProp.AttrAbility.Set("defense", storm.defence);
        const UnitPtr squad = Send(keep, storm.site, 30);
        ASSERT_TRUE(RunUntil([&] { return !Marches(squad); }));
        EXPECT_EQ(At(storm.site)->GetIdentity(), storm.owner);
        EXPECT_EQ(Troops(storm.site), storm.left);
        EXPECT_EQ(Exp(1) - exp, storm.exp);
    }
}

TEST_F(MatchRulesTest, ATowerShootsAtForeignSquadsOnly)
{
    Capture(keep, east);
    Obrin::ChangeBuild(east, "tower");
    const UnitPtr own = Send(east, middle, 20), foreign = Send(enemyKeep, east, 20);
    ASSERT_TRUE(RunUntil([&] { return foreign->BattleProp.Health != 20; }));
    // One shot fells 3 troops, and the own squad that left the tower has lost none.
    EXPECT_EQ(foreign->BattleProp.Health, 17);
    EXPECT_EQ(own->BattleProp.Health, 20);

    // The next shot is its last.
    foreign->BattleProp.Health = 1;
    // The id is copied because the scene's element is looked up after the squad has gone.
    const std::string id = foreign->IdProp.Id;
    EXPECT_TRUE(RunUntil([&] { return !Marches(foreign); }, 1.5));
    EXPECT_TRUE(RunUntil([&] { return !BigGameService::single()->FindUnit(id); }, 3));
    EXPECT_EQ(Describe(east), "1 tower 1");
    EXPECT_EQ(Exp(2), 0);

    // One that has been idle for longer than the pause between two shots shoots at first sight.
    At(east)->AbilityProp.AttrAbilityExtend.Set("attackSpeed", 20000);
    Run(25);
    const UnitPtr late = Send(enemyKeep, east, 20);
    // The wait also ends if the squad stops marching, so the next check tells a hit on the way
    // from an arrival without one.
    EXPECT_TRUE(RunUntil([&] { return late->BattleProp.Health == 17 || !Marches(late); }));
    EXPECT_TRUE(Marches(late));
}

TEST_F(MatchRulesTest, FireRainNeverEmptiesABuilding)
{
    // The fire takes 16 of 25 troops, but 3 end as 1, and even an empty building ends with 1.
    for (const auto& [garrison, left] : {std::pair(3, 1), {0, 1}, {25, 9}})
    {
        Troops(middle) = garrison;
        Cast(21, middle);
        ASSERT_TRUE(RunUntil([] { return Match().aList.empty(); }));
        EXPECT_EQ(Troops(middle), left);
    }
}

TEST_F(MatchRulesTest, AChangeOfSpeedReachesTheWalk)
{
    Troops(north) = 100;
    EXPECT_NEAR(TimeOfMarch([] {}), 7 * 0.9, 0.4);
    // The plain march takes about 6.3 seconds. Under the spell it must stay below 3.15 + 1 = 4.15,
    // which the plain march cannot reach even with its tolerance.
    EXPECT_LT(TimeOfMarch([] { Cast(34, keep); }), 7 * 0.45 + 1);
}

TEST_F(MatchRulesTest, AShieldHoldsForItsTime)
{
    Capture(keep, east);
    // Read before the shield is cast, to compare with once it has run out.
    const int32_t plain = At(east)->AbilityProp.Attr.Defense();
    Obrin::ExecuteDirect(33, 5, MathTools::ToVector2(east));
    Troops(east) = 50;
    Send(enemyKeep, east, 100);
    RunUntilAllArrived();
    // Player 1 still holds the site although twice its garrison attacked.
    EXPECT_EQ(Describe(east), "1 train 1");
    Run(8);
    EXPECT_EQ(At(east)->AbilityProp.Attr.Defense(), plain);
}

TEST_F(MatchRulesTest, OwnedBuildingsTrainUntilTheyAreFull)
{
    // The first 3 troops have come by now, 15 + 3 = 18. At that pace the next 40 seconds would
    // lead past 45, where training stops. A garrison already above its limit is neither trained
    // nor cut, and a building without an owner does not train.
    Run(3.5);
    EXPECT_EQ(Troops(keep), 18);
    Troops(enemyKeep) = 500;
    Run(40);
    EXPECT_EQ(Troops(keep), 45);
    EXPECT_EQ(Troops(enemyKeep), 500);
    EXPECT_EQ(Troops(north), 5);
}

TEST_F(MatchRulesTest, ASquadStormsWhatIsOnItsWayAndPassesWhatIsItsOwn)
{
    const UnitPtr first = Send(keep, middle, 60);
    // Entry 0 of the plan is the start, so entry 1 is the first site on the way.
    const std::string between = MathTools::ToString(first->MoveProp.Plan.at(1));
    const int32_t garrison = Troops(between);
    ASSERT_TRUE(RunUntil([&] { return !Marches(first); }));
    EXPECT_EQ(Describe(between), "1 train 1");
    EXPECT_EQ(Troops(between), 0);
    // The squad that stormed is finished, and its survivors march on as a new squad at the end of
    // the list. They all go, which leaves the captured site empty.
    EXPECT_EQ(Match().uList.back()->BattleProp.Health, 60 - garrison);
    RunUntilAllArrived();
    EXPECT_EQ(Describe(middle), "1 train 1");

    const int32_t exp = Exp(1);
    Troops(between) = Troops(middle) = 100;
    Send(keep, middle, 7);
    RunUntilAllArrived();
    // An own site on the way is passed without leaving or taking troops. At the goal the 7 join
    // the garrison, and no experience is earned.
    EXPECT_EQ(Troops(between), 100);
    EXPECT_EQ(Troops(middle), 107);
    EXPECT_EQ(Exp(1), exp);
}

TEST_F(MatchRulesTest, ACapturedKeepEliminatesItsOwner)
{
    Capture(enemyKeep, east);
    Capture(keep, middle);
    const UnitPtr attacker = Send(middle, north, 500), straggler = Send(east, middle, 10);
    // Reach delivers the squad to the keep at once, wherever it stands, so the fall happens
    // without a march.
    Match().Reach(attacker, At(enemyKeep));

    EXPECT_EQ(Describe(enemyKeep), "1 train 2");
    // The loser's other land goes back to nobody but keeps its kind and level.
    EXPECT_EQ(Describe(east), "0 train 1");
    EXPECT_FALSE(At(east)->Account);
    EXPECT_FALSE(Marches(straggler));
    const TestPlayer& loser = *Match().FindPlayer(2);
    EXPECT_FALSE(loser.live);
    EXPECT_THAT(loser.buildList, IsEmpty());
    EXPECT_THAT(loser.unitList, IsEmpty());
    EXPECT_FALSE(AiService::single()->aiList.at(0)->free);

    ASSERT_TRUE(RunUntil([&] { return IsOver(); }, 1));
    EXPECT_TRUE(IsWon());
    EXPECT_EQ(end["time"].ToInt(), int32_t(Seconds()));
    EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), 9999 + 600);
    // The reward must be paid once, not again in each frame after the end.
    Run(2);
    EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), 9999 + 600);
}

TEST_F(MatchRulesTest, ASquadOfAnEliminatedPlayerDoesNotArrive)
{
    // It stands at its goal when its keep falls, and a shot on its way keeps its element.
    Capture(enemyKeep, north);
    const UnitPtr winner = Send(keep, south, 500), late = Send(north, keep, 500);
    auto* element = BigGameService::single()->FindUnit(late->IdProp.Id);
    // Raised before the keep falls, so that the element outlasts its squad and can still report
    // that it stopped.
    element->signNum++;
    Match().Reach(winner, At(enemyKeep));
    element->SetUp(MathTools::ToVector2(keep));
    element->OnMoveStop();
    EXPECT_EQ(Match().FindTargets(MathTools::ToVector2(keep), 0).size(), 1u);
    ASSERT_TRUE(RunUntil([&] { return IsOver(); }, 1));
    // Had the 500 late troops arrived, they would have taken the winner's keep.
    EXPECT_TRUE(IsWon());
}

TEST_F(MatchRulesTest, TheMatchIsLostWithTheKeepOrByTheClock)
{
    // A copy, so the time limit does not touch the shared map.
    auto limited = *Match().map;
    limited.TimeOut = 5;
    const std::function<void()> losses[] = {[&] { Send(enemyKeep, keep, 500); },
                                            [&] { Match().DestroyBuild(At(keep)); },
                                            [&] { Match().SetMap(limited); }};
    for (const auto& lose : losses)
    {
        // Each loss gets a fresh match, as the one before has already ended.
        Start(1);
        lose();
        ASSERT_TRUE(RunUntil([&] { return IsOver(); }));
        EXPECT_FALSE(IsWon());
        Step();
        EXPECT_FALSE(AiService::single()->aiList.at(0)->free);
    }
    EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), 9999);
}

TEST_F(MatchRulesTest, TheHighestScoreLeads)
{
    std::vector<std::string> gains;
    Obrin::OnChangeMessage([&](const Json& gain) { gains.push_back(gain["type"].ToText()); });
    const auto ranks = [] {
        std::vector<int32_t> places;
        Obrin::GetSortList(
            [&](const JsonArray& rows) { places = {rows[0]["sort"].ToInt(), rows[1]["sort"].ToInt()}; });
        return places;
    };
    // Equal scores share the first place.
    EXPECT_THAT(ranks(), Each(1));
    Run(5.5);
    EXPECT_THAT(ranks(), ElementsAre(1, 2));
    EXPECT_THAT(gains, ElementsAre("score"));
    Capture(enemyKeep, east);
    Run(5.5);
    // The rows keep their order and just the places in them change, otherwise this would read 1, 2
    // again.
    EXPECT_THAT(ranks(), ElementsAre(2, 1));
}

TEST_F(MatchRulesTest, WhoeverFallsIsAGainAndAnEmptyBuildingIsNone)
{
    for (const int32_t troops : {0, 5})
    {
        Start(1);
        std::vector<int32_t> gains;
        Obrin::OnChangeMessage([&](const Json& gain) {
            if (gain["type"].TextView() == "exp")
                gains.push_back(gain["value"].ToInt());
        });
        Troops(north) = troops;
        Capture(keep, north);
        EXPECT_EQ(gains.size(), troops > 0 ? 1u : 0u);
    }
}

TEST_F(MatchRulesTest, SquadsFightWheneverTwoLongFramesCome)
{
    for (double moment = 0; moment < 4; moment += 0.05)
    {
        Start(1);
        Capture(keep, east);
        const UnitPtr own = Send(east, enemyKeep, 30), foreign = Send(enemyKeep, east, 20);
        Run(moment);
        // A frame of 1/30 second at thirtyfold speed moves the match by a whole second, so two
        // squads could step past each other. The outer loop shifts the start of these two frames
        // by 0.05 seconds at a time to try many positions.
        Clock::SetTimeScale(30);
        Step();
        Step();
        Clock::SetTimeScale(1);
        ASSERT_TRUE(RunUntil([&] { return !Marches(foreign); }));
        EXPECT_EQ(own->BattleProp.Health, 8) << moment;
    }
}

// Whatever the frame rate.
class MeetingTest : public MatchRulesTest, public testing::WithParamInterface<int>
{
protected:
    MeetingTest() : MatchRulesTest(1.0 / GetParam()) { Capture(keep, east); }
};

TEST_P(MeetingTest, TheStrongerSquadMarchesOn)
{
    const int32_t exp = Exp(1);
    const UnitPtr own = Send(east, enemyKeep, 30), foreign = Send(enemyKeep, east, 20);
    ASSERT_TRUE(RunUntil([&] { return !Marches(foreign); }));
    ASSERT_TRUE(Marches(own));
    // The 20 foreign troops cost 22 of the 30, and each side earns experience for the foes that
    // fell. The 8 left then fall at the enemy keep, which gives player 2 another 8.
    EXPECT_EQ(own->BattleProp.Health, 8);
    EXPECT_EQ(Exp(1) - exp, 20);
    EXPECT_EQ(Exp(2), 22);
    RunUntilAllArrived();
    EXPECT_EQ(Exp(2), 22 + 8);
}

TEST_P(MeetingTest, ASquadFightsEachOfAColumn)
{
    Troops(east) = 100;
    std::vector<UnitPtr> column;
    const UnitPtr foreign = Send(enemyKeep, east, 100);
    // The pause after each departure keeps the three squads apart, so that they meet the enemy one
    // after another.
    for (int i = 0; i < 3; i++, Run(0.3))
        column.push_back(Send(east, enemyKeep, 11));
    ASSERT_TRUE(RunUntil([&] { return std::ranges::none_of(column, Marches); }));
    // Each squad of 11 fells 10, so three of them take 30 from 100.
    EXPECT_EQ(foreign->BattleProp.Health, 70);
    RunUntilAllArrived();
}

INSTANTIATE_TEST_SUITE_P(FramesASecond, MeetingTest, testing::Values(5, 15, 30, 60, 144));
