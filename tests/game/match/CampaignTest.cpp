/*
 * Plays whole matches with scripted players and checks who wins, what gold is recorded, what is
 * left after a match and whether long frames lose squads. The fixture's tests go through
 * Campaign::Play or drive the match themselves with Start, Send and Run. The last test makes its
 * own MatchRun for each play and compares their summaries, so a match may depend on nothing but
 * its seed.
 */
#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/EntityData.h"
#include "tests/game/match/MatchFixture.h"

using namespace Qel;
using MapData::Strategy::DefineManager;

namespace {

// Who won and when, the scores, and what is left on the map.
std::string Summary(MatchRun& run)
{
    // Scores and health build up over the whole match, so an early difference between two runs can
    // still show in them.
    std::string text = Format("won {0} after {1} s;", run.IsWon(), run.end["time"].ToInt());
    for (const TestPlayer& player : run.Match().pList)
        text += Format(" {0}/{1}", player.score, player.exp);
    for (const auto& build : run.Match().bList)
        text += Format(" {0}{1}{2}:{3}", build->GetIdentity(), build->MapProp.Key, build->AbilityProp.Level,
                       build->BattleProp.Health);
    for (const auto& unit : run.Match().uList)
        text += Format(" #{0}:{1}", unit->IdProp.Id, unit->BattleProp.Health);
    return text;
}

class CampaignTest : public MatchFixture
{
};

}

// The program "balance-table" plays many more.
TEST_F(CampaignTest, APassivePlayerFallsOnEveryMapButTheFirst)
{
    // The enemy of map 1 never moves, so the time limit ends this match with nobody beaten.
    EXPECT_FALSE(Campaign::Play(*this, 1, "passive", 1, 7 * 60).decided);
    for (int32_t map = 2; map <= Campaign::mapCount; map++)
    {
        const Campaign::Outcome outcome = Campaign::Play(*this, map, "passive", 1, 7 * 60);
        EXPECT_TRUE(outcome.decided && !outcome.won) << map;
        EXPECT_GE(outcome.seconds, 60) << map;
    }
}

TEST_F(CampaignTest, ANaivePlayerWinsEarlyMapsAndLosesLateOnes)
{
    for (const int32_t map : {2, 4, 9, 12})
    {
        int wins = 0;
        for (int32_t seed = 1; seed <= 3; seed++)
        {
            const Campaign::Outcome outcome = Campaign::Play(*this, map, "naive", seed);
            EXPECT_TRUE(outcome.decided) << map;
            wins += outcome.won;
        }
        // Maps 2 and 4 need at least two wins of three, maps 9 and 12 allow one at most.
        EXPECT_EQ(wins >= 2, map < 9) << map;
    }
}

TEST_F(CampaignTest, AGoodPlayerWinsTheWholeCampaignAndNoMatchReachesTheNext)
{
    const auto leftOver = [] {
        return Format("{0} objects, {1} entities", ObjectTree::Get().Roots().size(),
                      ObjectService::EntityManager().Query<EntityData>().Count());
    };
    // The count to compare with is taken after a Leave, just as the later counts are.
    Leave();
    const std::string clean = leftOver();
    int32_t gold = 9999;
    for (int32_t map = 1; map <= Campaign::mapCount; map++)
    {
        // It wins about nine matches of ten, and any change of the rules deals them anew.
        Campaign::Outcome outcome;
        // The first win ends the tries, so the reward of a map is added once below. At nine wins
        // of ten, three tries in a row fail about once in a thousand.
        for (int32_t seed = 1; seed <= 3 && !outcome.won; seed++)
            outcome = Campaign::Play(*this, map, "good", seed);
        EXPECT_TRUE(outcome.won) << map;
        for (const Value& reward : DefineManager::single().GetChallengeMap(map).WinResult.Items())
            if (reward.At(1).ToInt32() == SingleService::GetUserAttrId("gold"))
                gold += reward.At(2).ToInt32();

        // Weak pointers do not keep their objects alive, so they expire only if Leave lets go of
        // the match and its buildings.
        const std::weak_ptr<TestService> match = TestService::single();
        const std::weak_ptr<MapData::Strategy::Build> build = Match().bList.back();
        Leave();
        EXPECT_TRUE(match.expired() && build.expired()) << map;
        EXPECT_EQ(leftOver(), clean) << map;
        // A timer that had survived would act now.
        const Log::Capture afterwards;
        Run(5);
        EXPECT_THAT(afterwards.Lines(), testing::IsEmpty()) << map;
    }
    EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), gold);
}

TEST_F(CampaignTest, AMatchLeftHalfWayRecordsNothing)
{
    Campaign::Play(*this, 2, "good", 1, 60);
    ASSERT_FALSE(IsOver());
    // This handler belongs to the match being left. Start has to drop it, or the next match would
    // call it and fail the test.
    Obrin::OnChangeInfo([](const Json&) { ADD_FAILURE() << "a handler of the last scene"; });
    Start(3);
    Run(10);
    EXPECT_FALSE(IsOver());
    EXPECT_EQ(Match().pList.size(), 2u);
    EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), 9999);
    EXPECT_EQ(SingleService::single()->GetFinishChallengeMapId(), 0);
}

TEST_F(CampaignTest, AMapWithoutARowStartsNoMatch)
{
    Start(99);
    EXPECT_EQ(Match().GetStatus(), TestService::Status::None);
    EXPECT_EQ(log.Count("no challenge map 99"), 1u);
}

TEST_F(CampaignTest, AfterAFrameOfTwoSecondsNoSquadIsLost)
{
    // At each moment of the march: on a road, at a building that it passes, and at its goal.
    Start(1);
    // East must belong to the player first, so that arriving troops add to the garrison and 100 +
    // 7 gives 107.
    Capture(keep, east);
    for (int32_t moment = 0; moment < 20; moment++)
    {
        Troops(east) = 100;
        Send(keep, east, 7);
        Run(moment);
        // One step at this scale is the frame of two seconds, taken after the squad has marched
        // for the given moment. The scale goes back to 1 before the march continues.
        Clock::SetTimeScale(60);
        Step();
        Clock::SetTimeScale(1);
        RunUntilAllArrived();
        EXPECT_EQ(Troops(east), 107) << moment;
    }
}

TEST_F(CampaignTest, AMatchFullOfLongFramesComesToItsEnd)
{
    Start(7, 2);
    GoodPlayer player(1);
    std::map<UnitPtr, double> born;
    for (int frame = 0; !IsOver(); frame++)
    {
        // Frame 0 and every 101st after it are long, the others normal.
        Clock::SetTimeScale(frame % 101 == 0 ? 60 : 1);
        player.Update();
        Step();
        for (const UnitPtr& unit : Match().uList)
            ASSERT_LT(Seconds() - born.try_emplace(unit, Seconds()).first->second, 120) << "a squad is stuck";
    }
    Clock::SetTimeScale(1);
    EXPECT_TRUE(IsWon() || !Match().player->live);
}

TEST(SeededMatchTest, EndsTheSameWayTwice)
{
    const auto play = [](int32_t seed) {
        MatchRun run;
        Campaign::Play(run, 5, "good", seed);
        return Summary(run);
    };
    const std::string first = play(1);
    EXPECT_EQ(play(1), first);
    // Another seed has to change the summary; otherwise the equality above would prove little.
    EXPECT_NE(play(2), first);
    // For comparing builds by hand.
    RecordProperty("match", first);
}
