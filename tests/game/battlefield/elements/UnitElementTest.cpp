/*
 * Checks how squads walk, stand, meet and disappear, by giving the scene records and events and
 * playing time until their elements reach a state. The tests hold the records, while ElementOf
 * looks up the element by id, and an element may outlast DestroyUnit for a while. Meet brings two
 * enemies into an encounter, a BattleShow that is found through BattleService, and the tests about
 * the cloud start from there. ExpectNothingLeft shows whether a finished walk or encounter has
 * left something in the scene.
 */
#include "engine/view/motion/MotionPlayer.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/ui/graphics/Image.h"
#include "game/battlefield/elements/BattleService.h"
#include "tests/game/battlefield/ElementsTest.h"

using namespace Qel;
using namespace Qel::MapData::Strategy;

namespace {

class UnitElementTest : public ElementsTest
{
protected:
    using Status = BattleShow::Status;

    // The result is null once the scene has let go of the element, so callers that dereference it
    // rely on the squad being there.
    UnitElement* ElementOf(const std::shared_ptr<Unit>& unit) { return scene.FindUnit(unit->IdProp.Id); }
    void Send(const std::shared_ptr<Unit>& unit, uint8_t event, ValueArray params = {})
    {
        scene.MessageUnit(unit, MadeUpBattle::Event(event, std::move(params)));
    }
    static bool IsSeen(const UnitElement& unit)
    {
        return unit.GetObject()->GetSceneObject()->IsActiveInHierarchy();
    }
    // How far the figure on screen is from the place where the element has the squad. The two
    // differ while a figure steps aside or catches up.
    static float LeaderLag(const UnitElement& unit)
    {
        return Distance(unit.GetObject()->GetPosition(), unit.GetPosition());
    }

    // Two squads walk towards each other until their encounter is in that state.
    void Meet(Status state)
    {
        // back is road reversed, so index size - 4 of back is road[3]: with 10 cells, back[6] is
        // road[3]. The enemies start three cells apart, and the road needs at least four cells.
        a = battle.March(1, road, 0);
        b = battle.March(2, back, int32_t(road.size()) - 4);
        // A failed ASSERT leaves only this helper, so callers wrap Meet in ASSERT_NO_FATAL_FAILURE
        // to stop as well.
        ASSERT_TRUE(PlayUntil([&] {
            const auto shows = BattleService::single()->GetBattle(*ElementOf(a));
            return !shows.empty() && shows.front()->GetStatus() == state;
        }));
    }

    // The longest road gives the squads the most room. It must be declared before back, which is
    // initialised from it.
    const std::vector<Vec2i> road = std::ranges::max(battle.roads, {}, &std::vector<Vec2i>::size);
    const std::vector<Vec2i> back = {road.rbegin(), road.rend()};
    std::shared_ptr<Unit> a;
    std::shared_ptr<Unit> b;
};

// Notes the cells in the order in which the scene reports them, so that a skipped, repeated or
// swapped cell shows up when the lists are compared with the road.
struct Steps : Referable, UnitNotice
{
    void JoinUnit(Vec2i cell, Velkarn::Elements::UnitElement&) override { joined.push_back(cell); }
    void LeaveUnit(Vec2i cell, Velkarn::Elements::UnitElement&) override { left.push_back(cell); }
    void ReachUnit(Vec2i, Velkarn::Elements::UnitElement&) override {}

    std::vector<Vec2i> joined;
    std::vector<Vec2i> left;
};

}

TEST_F(UnitElementTest, ASquadWalksItsRoadCellByCellAtItsSpeed)
{
    Steps steps;
    scene.SetUnitNotice(&steps);
    for (const int32_t speed : {900, 450, 1800})
    {
        SCOPED_TRACE(speed);
        const auto unit = battle.March(1, road);
        const UnitElement& element = *ElementOf(unit);
        EXPECT_EQ(RouteLines(), 1u);
        unit->MoveProp.Speed = speed;
        scene.UpdateUnit(unit, MadeUpBattle::Changed({"speed"}));
        const double start = Clock::GameTime();
        float lag = 0;
        ASSERT_TRUE(PlayUntil([&] {
            lag = std::max(lag, LeaderLag(element));
            return element.IsIdle();
        }));
        // Speed is the time for one cell in milliseconds, so a higher value is slower: 11 cells at
        // 450 are 10 steps and take 4.5 seconds.
        const double expected = double(road.size() - 1) * speed / 1000;
        // A change of speed takes a second.
        EXPECT_NEAR(Clock::GameTime() - start, expected, 1);
        EXPECT_LT(lag, 0.5f);
        EXPECT_LT(Distance(element.Object().Position(), scene.Get(road.back())->position), 0.001f);
        scene.DestroyUnit(unit);
        // Compared after DestroyUnit because left must also hold the last cell, where the squad
        // stood until then. The exchange empties both lists for the next speed.
        EXPECT_EQ(std::exchange(steps.joined, {}), road);
        EXPECT_EQ(std::exchange(steps.left, {}), road);
        Run(2);
        ExpectNothingLeft();
    }
}

TEST_F(UnitElementTest, AStandingSquadsMembersStandApart)
{
    const auto unit = battle.March(1, road);
    const UnitElement& element = *ElementOf(unit);
    // Compares neighbours in the order of their index, not all pairs. The result is at most 1,
    // which is also what a squad of one member gives.
    const auto nearest = [&] {
        float least = 1;
        for (int32_t i = 1; i < element.GetNumber(); i++)
            least = std::min(least, Distance(element.GetObject(i)->GetPosition(),
                                             element.GetObject(i - 1)->GetPosition()));
        return least;
    };
    ASSERT_TRUE(PlayUntil([&] { return element.IsIdle() && nearest() > 0.1f; }));
    // The members must keep their distance, not just pass through it, so the checks are repeated
    // after a while.
    Play(3);
    for (int32_t i = 0; i < element.GetNumber(); i++)
        EXPECT_LT(Distance(element.GetObject(i)->GetPosition(), element.GetPosition()), 0.35f) << i;
    EXPECT_GT(nearest(), 0.1f);
}

TEST_F(UnitElementTest, SquadsOfOneCellMarchSideBySide)
{
    const std::vector<std::shared_ptr<Unit>> units = {battle.MakeUnit(1, road), battle.MakeUnit(1, road)};
    for (const auto& unit : units)
        scene.CreateUnit(unit);
    UnitElement &left = *ElementOf(units[0]), &right = *ElementOf(units[1]);
    // Of the leaders as they are seen and shot at.
    const auto gap = [&] {
        return Distance(left.GetHit(0, nullptr)->Position(), right.GetHit(0, nullptr)->Position());
    };
    Play(1);
    EXPECT_GT(gap(), 0.5f);
    for (const auto& unit : units)
        Send(unit, MessageEvent::Move, {0});
    Play(1);
    // Keeps the smallest gap of the whole walk, so that a brief overlap on the way is noticed too.
    // The limit is lower than for standing squads, 0.4 instead of 0.5.
    float least = 1;
    ASSERT_TRUE(PlayUntil([&] {
        least = std::min(least, gap());
        return left.IsIdle() && right.IsIdle();
    }));
    EXPECT_GT(least, 0.4f);
    Play(3);
    EXPECT_GT(gap(), 0.5f);
    EXPECT_LT(LeaderLag(left) + LeaderLag(right), 1) << "the rules look for them on their way";
}

TEST_F(UnitElementTest, ManySquadsOfOneCellStayNearTheirWay)
{
    std::vector<std::shared_ptr<Unit>> units;
    for (int i = 0; i < 6; i++)
        scene.CreateUnit(units.emplace_back(battle.MakeUnit(1, road)));
    for (const auto& unit : units)
        Send(unit, MessageEvent::Move, {0});
    Play(2);
    for (const auto& unit : units)
    {
        // The figure may step aside from its item's own position to make room, but with six squads
        // on one road it must not drift off further and further.
        const UnitSkinItem& leader = *ElementOf(unit)->UnitSkin().objs[0];
        EXPECT_LT(Distance(leader.Figure().Position(), leader.GetPosition()), 0.7f);
    }
}

TEST_F(UnitElementTest, OddMovesAreSurvived)
{
    const auto unit = battle.MakeUnit(1, road);
    unit->MoveProp.Speed = 0;
    scene.CreateUnit(unit);
    const UnitElement& element = *ElementOf(unit);
    // The indices just before and just after the road. Neither event may change the status or read
    // a cell outside the road.
    for (const int32_t index : {-1, int32_t(road.size())})
    {
        Send(unit, MessageEvent::Move, {index});
        Send(unit, MessageEvent::Wait, {index, 0});
    }
    EXPECT_EQ(element.status, UnitElement::Status::Init);
    // With speed 0 a step takes no time, so this would divide by zero in a careless calculation of
    // progress. The squad has to end up on the first cell.
    Send(unit, MessageEvent::Move, {0});
    Play(1);
    EXPECT_LT(Distance(element.GetPosition(), scene.Get(road.front())->position), 0.001f);

    unit->MoveProp.Speed = 500;
    scene.UpdateUnit(unit, {});
    // The last cell has no next one to walk to. The squad must take it as its goal and come to
    // rest.
    Send(unit, MessageEvent::Move, {int32_t(road.size()) - 1});
    EXPECT_EQ(element.Offset(), road.back());
    EXPECT_TRUE(PlayUntil([&] { return element.IsIdle(); }));
}

TEST_F(UnitElementTest, TheWinnerOfAnEncounterWalksOn)
{
    // The second time all comes from the pool.
    for (int round = 0; round < 2; round++)
    {
        ASSERT_NO_FATAL_FAILURE(Meet(Status::Battle));
        const UnitElement& winner = *ElementOf(a);
        // During the battle the cloud hides both squads, and neither has finished its fight yet.
        EXPECT_FALSE(IsSeen(winner) || IsSeen(*ElementOf(b)) || winner.battlend || ElementOf(b)->battlend);
        EXPECT_TRUE(BattleService::single()->GetBattle(winner).at(0)->IsBattle());
        Send(a, MessageEvent::Win);
        Send(b, MessageEvent::Lose);
        // The record goes at once, but the loser's element stays until the encounter has played
        // out: it is still found after 0.3 seconds and gone after 0.6.
        scene.DestroyUnit(b);
        Play(0.3f);
        EXPECT_TRUE(ElementOf(b));
        Play(0.3f);
        EXPECT_FALSE(ElementOf(b));
        EXPECT_TRUE(IsSeen(winner) && !winner.IsBusy());
        ASSERT_TRUE(PlayUntil([&] { return winner.IsIdle() && LeaderLag(winner) < 0.1f; }));
        // The encounter is long over, so this late result has nothing to act on and must do no
        // harm.
        Send(a, MessageEvent::Win);
        scene.DestroyUnit(a);
        Play(1);
    }
}

TEST_F(UnitElementTest, FriendsAndThoseWhoShareOnlyTheirGoalDoNotMeet)
{
    battle.March(1, road);
    // Starts on road[2] and comes towards the first squad, but has the same owner.
    battle.March(1, back, int32_t(road.size()) - 3);
    // An enemy from far off the road whose way has only its last cell in common with the others.
    battle.March(2, {road[1] + Vec2i{0, 20}, road.back()});
    // An enemy with a route of one cell stands right in the way of the first squad, and still no
    // encounter may begin.
    battle.March(2, {road[1]});
    EXPECT_FALSE(PlayUntil([] { return !Active<BattleShow>().empty(); }, 3));
}

TEST_F(UnitElementTest, NothingIsLeftOfAnEncounterHoweverItEnds)
{
    const auto tower = battle.MakeBuild(0, "tower", road[0]);
    // What can happen to a squad just before its record is destroyed. The loop destroys both
    // records after their fates, so vanishing needs no step of its own.
    const std::map<std::string, std::function<void(const std::shared_ptr<Unit>&)>> fates = {
        {"vanishes", [](const auto&) {}},
        {"wins", [&](const auto& unit) { Send(unit, MessageEvent::Win); }},
        {"loses", [&](const auto& unit) { Send(unit, MessageEvent::Lose); }},
        {"arrives", [&](const auto& unit) { Send(unit, MessageEvent::Wait, {2, 0}), Play(1); }},
        {"stands", [&](const auto& unit) { unit->MoveProp.Speed = 0, scene.UpdateUnit(unit, {}); }},
        {"is shot", [&](const auto& unit) {
             scene.MessageBuild(tower, MadeUpBattle::Shot(*unit));
             Send(unit, MessageEvent::Destroy);
         }}};
    // Four states and six fates for each squad make 4 * 6 * 6 = 144 encounters. Both orders of two
    // fates are tried, since a always goes first.
    for (const Status state : {Status::Ready, Status::Find, Status::Near, Status::Battle})
        for (const auto& [first, befallsA] : fates)
            for (const auto& [second, befallsB] : fates)
            {
                SCOPED_TRACE(Format("in state {0} one {1}, the other {2}", state, first, second));
                scene.CreateBuild(tower);
                ASSERT_NO_FATAL_FAILURE(Meet(state));
                befallsA(a);
                scene.DestroyUnit(a);
                befallsB(b);
                scene.DestroyUnit(b);
                scene.DestroyBuild(tower);
                Play(3);
                ExpectNothingLeft();
                // Stops at the first combination that fails, because what it left behind would
                // make the following ones fail as well.
                ASSERT_FALSE(HasFailure());
            }
}

TEST_F(UnitElementTest, AShotThatLandsInTheCloudKillsNobody)
{
    const auto tower = battle.MakeBuild(0, "tower", road[0]);
    scene.CreateBuild(tower);
    ASSERT_NO_FATAL_FAILURE(Meet(Status::Battle));
    scene.MessageBuild(tower, MadeUpBattle::Shot(*a));
    // The win arrives while the shot is in the air. When its count is back at 0 the squad must
    // still be found, with its fight ended.
    Send(a, MessageEvent::Win);
    ASSERT_TRUE(PlayUntil([&] { return ElementOf(a)->signNum == 0; }, 1));
    EXPECT_TRUE(ElementOf(a)->battlend);
}

TEST_F(UnitElementTest, ASquadThatStopsInTheCloudComesOutAgain)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Status::Battle));
    Send(a, MessageEvent::Wait, {2, 0});
    ASSERT_TRUE(PlayUntil([&] { return Active<BattleShow>().empty(); }, 2));
    // Only a was told to wait, but b has to come out of the cloud with it.
    for (const auto& unit : {a, b})
        EXPECT_TRUE(IsSeen(*ElementOf(unit)) && !ElementOf(unit)->IsBusy());
}

TEST_F(UnitElementTest, ASquadThatDiesOnItsWayStaysDown)
{
    for (const bool hasChangedHands : {false, true})
    {
        auto unit = battle.March(1, road);
        Play(1);
        if (hasChangedHands)
        {
            // The end of its first record is told later.
            const std::string id = unit->IdProp.Id;
            unit = battle.MakeUnit(1, road);
            unit->IdProp.Id = id;
            scene.CreateUnit(unit);
        }
        // Taken before the record is destroyed, since ElementOf need not find the squad
        // afterwards. The leader must go on playing its death all the same.
        const UnitSkinItem& leader = *ElementOf(unit)->UnitSkin().objs.front();
        Send(unit, MessageEvent::DieUnit);
        scene.DestroyUnit(unit);
        Play(0.5f);
        EXPECT_EQ(leader.customAnimator->Playing(), "Die");
    }
}

TEST_F(UnitElementTest, ARecordThatComesBackWhileItsSquadIsInTheCloudIsShown)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Status::Battle));
    scene.DestroyUnit(a);
    scene.CreateUnit(a);
    Play(2);
    ASSERT_TRUE(ElementOf(a));
    // One element for each record: the returning one must not get a second beside the squad in the
    // cloud.
    EXPECT_EQ(Active<UnitElement>().size(), 2u);
}

TEST_F(UnitElementTest, ASquadThatChangesHandsShowsItsNewOwner)
{
    const auto look = [&](const std::shared_ptr<Unit>& unit) {
        const UnitElement& squad = *ElementOf(unit);
        const auto colorOf = [](const auto& part) {
            return ToText(part->Object().template Find<Image>()->GetColor());
        };
        return std::tuple(squad.UnitSkin().objs[0]->renderers.at(0)->SharedMaterial(),
                          colorOf(squad.Panel->owner), colorOf(squad.Panel->tint));
    };
    a = battle.March(1, road);
    b = battle.March(2, {road[0]});
    Run(5);
    EXPECT_NE(look(a), look(b));
    // The line belongs to a, as b has a route of one cell. It has to go when a changes to the
    // other owner.
    EXPECT_EQ(RouteLines(), 1u);
    a->IdProp.Account = a->MapProp.Identity = 2;
    scene.UpdateUnit(a, MadeUpBattle::Changed({"user", "identity"}));
    Run(5);
    EXPECT_EQ(look(a), look(b));
    EXPECT_EQ(RouteLines(), 0u);
}
