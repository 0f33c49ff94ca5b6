/*
 * Plays the aiming overlays of a battle scene and reads back what they drew: line points, marker
 * scales, lit areas and rocks. The fixture hands a scene description to OverlaysTest; a test then
 * fetches a component with The, calls it, lets frames or seconds pass, and checks the result. Time
 * has to pass between call and check wherever the overlay works frame by frame, which is why Run,
 * Play and PlayUntil stand between them.
 */
#include "engine/view/renderers/MeshRenderer.h"
#include "game/battlefield/aiming/ArrowShow.h"
#include "game/battlefield/aiming/AttackGuide.h"
#include "game/battlefield/aiming/AutoNavMesh.h"
#include "game/battlefield/aiming/LinkNode.h"
#include "game/rules/battle/BattleManager.h"
#include "tests/game/battlefield/OverlaysTest.h"

using namespace Qel;

namespace {

class GuidesTest : public OverlaysTest
{
protected:
    GuidesTest() : OverlaysTest("aiming/Guides.json") {}
};

}

TEST_F(GuidesTest, TheStandingArcBendsTowardsItsControlPoint)
{
    auto& arrow = The<ArrowShow>();
    // Start and end in one place leave no direction to pull them along, so the end has to stay as
    // given.
    arrow.Set({1, 0, 1}, {1, 0, 1});
    EXPECT_THAT(arrow.end, IsAt(Vec3f{1, 0, 1}));
    // Both ends are pulled in by half a unit, so the arc runs from 0 to 4. The point expected
    // below has x = 2/√5 = 0.894 and z = -4/√5 = -1.789, which fits only a start at 0.
    arrow.Set({-0.5f, 0, 0}, {4.5f, 0, 0});
    // At 2 from the start, at the angle whose tangent is 2.
    EXPECT_THAT(arrow.GetThreePoint(arrow.start, arrow.end), IsAt(Vec3f{0.894f, 0, -1.789f}));
    arrow.Create();
    arrow.SetRelation(Relation::Enemy);
    arrow.SetRelation(Relation::Self);
    Keep("arc");
    EXPECT_EQ(arrow.lineRenderer->PointCount(), 21u);
    EXPECT_THAT(arrow.arrow->Position(), IsAt(Vec3f{4, 0, 0}));
    EXPECT_EQ(arrow.spriteRenderer->SharedMaterial()->GetColor(), arrow.red);
}

TEST_F(GuidesTest, AThrowLandsOneUnitShortAndOneWithoutSpeedIsStraight)
{
    auto& arrow = The<ArrowShow>();
    arrow.Set({-5.5f, 0, 0}, {5.5f, 0, 0});
    // The second throw has to begin anew, with about 60 points again and not 120.
    for (int round = 0; round < 2; round++)
    {
        arrow.Make();
        ASSERT_TRUE(PlayUntil([&] { return !arrow.IsFlying(); }));
        EXPECT_NEAR(double(arrow.lineRenderer->PointCount()), 60, 1);
        EXPECT_GT(arrow.lineRenderer->points[30].y, 1);
        EXPECT_LT(Distance(arrow.arrow->Position(), {4, 0, 0}), 0.4f);
        EXPECT_NEAR(arrow.lineRenderer->startWidth, arrow.max, 0.01);
    }
    Keep("thrown");
    // Without speed there is no flight to wait for, and the line has its two ends at once.
    arrow.speed = 0;
    arrow.Make();
    EXPECT_FALSE(arrow.IsFlying());
    EXPECT_THAT(arrow.lineRenderer->points, testing::ElementsAre(IsAt(arrow.start), IsAt(arrow.end)));
}

TEST_F(GuidesTest, AGuideFollowsItsTargetUntilThatIsGone)
{
    auto& guide = The<AttackGuide>();
    UnitElement& unit = March(2);
    guide.Init(Place(1, "tower", battle.sites.back()));
    guide.Target(unit);
    Play(1);
    EXPECT_TRUE(guide.Check());
    EXPECT_LT(Distance(guide.line->points.at(1), unit.GetPosition()), 0.05f);
    // The pointer made here keeps the data alive during the call. The reference to the unit is not
    // used after it.
    scene.DestroyUnit(std::shared_ptr(unit.Data()));
    EXPECT_TRUE(PlayUntil([&] { return guide.line->points.empty(); }));
    EXPECT_FALSE(guide.Check());
}

TEST_F(GuidesTest, AGuideMarksTheAreaOfASkillThatIsReadied)
{
    auto& guide = The<AttackGuide>();
    Skill skill = *MapData::Strategy::BattleManager::single().GetSkill(3);
    // Readies the one skill with another time and range, and tells whether the guide is on and
    // which of its two areas is lit.
    const auto aim = [&](float readyTime, int32_t range) {
        skill.readyTime = readyTime;
        skill.range = range;
        guide.Set(skill);
        guide.Position({1, 0, 1});
        return std::tuple(guide.Check(), guide.area1->IsActive(), guide.area2->IsActive());
    };
    guide.Set(Relation::Partner);
    EXPECT_EQ(aim(0, 1), std::tuple(false, false, false));
    // Range 3 switches neither area: both are dark here, but after range 2 the second stays lit.
    // The order of these calls therefore matters.
    EXPECT_EQ(aim(1, 3), std::tuple(true, false, false));
    EXPECT_EQ(aim(1, 1), std::tuple(true, true, false));
    EXPECT_EQ(aim(1, 2), std::tuple(true, false, true));
    EXPECT_EQ(aim(1, 3), std::tuple(true, false, true));
    EXPECT_EQ(guide.area2->Find<Renderer>()->SharedMaterial()->GetColor(), guide.blue);
    Keep("area");
    guide.Clear();
    EXPECT_FALSE(guide.Check() || guide.area2->IsActive());
}

TEST_F(GuidesTest, ALinksMarkerStaysBehindAndGoesWithIt)
{
    auto& link = The<LinkNode>();
    // A Ref turns false once its object is destroyed, so the marker can still be asked about at
    // the end.
    const Ref<SceneObject> marker = link.center;
    UnitElement& unit = March(1);
    link.Init(unit);
    link.SetSize(2);
    link.To({2, 0, 2});
    // Moving the link's own object must move neither end of the line, which hang on the unit and
    // on the point given to To.
    link.Object().SetPosition({9, 0, 9});
    Play(0.5f);
    EXPECT_THAT(marker->Scale(), IsAt(Vec3f{1.5f, 1, 1.5f}));
    EXPECT_LT(Distance(link.line->points.at(0), unit.GetPosition()), 0.05f);
    EXPECT_THAT(link.line->points.at(1), IsAt(Vec3f{2, 0, 2}));
    link.Object().SetActive(false);
    EXPECT_FALSE(marker->IsActive());
    link.Object().Destroy();
    Run(2);
    EXPECT_FALSE(marker);
}

TEST_F(GuidesTest, ObstaclesFollowTheTargetOneAFrame)
{
    auto& wilds = The<AutoNavMesh>();
    // One mesh below the object is no rock, hence the minus one. The cast keeps the differences
    // below signed.
    const auto rocks = [&] { return int(wilds.Object().FindBelow<MeshRenderer>().size()) - 1; };
    Run(10);
    EXPECT_EQ(rocks(), 0);
    // At 40 the rocks from 2.5 are all out of reach. Three go and three come, which is six changes
    // at one a frame and fits into the 12 frames.
    for (const float x : {2.5f, 40.0f})
    {
        wilds.target->SetPosition({x, 0, 0});
        for (int frame = 0; frame < 12; frame++)
        {
            const int before = rocks();
            Run(1);
            EXPECT_LE(std::abs(rocks() - before), 1);
        }
        EXPECT_EQ(rocks(), 3);
        // The x is cut to a whole number, so the first rocks lie between -2 and 6 and the later
        // ones between 36 and 44. The name leaves out the mesh that is no rock.
        for (const MeshRenderer* rock : wilds.Object().FindBelow<MeshRenderer>())
            if (rock->Object().Name() == "Rock")
                EXPECT_NEAR(rock->Object().Position().x, int(x), 4);
    }
}
