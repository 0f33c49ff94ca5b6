/*
 * Checks the marks shown while the player aims: the arrow, route and lines of an order, the marker
 * of a skill and the pop-up of a cast. The fixture places three builds and readies an order from
 * the player's own one; the tests then select one target after another and read colours, points
 * and active objects. Much of it is about what an earlier target leaves behind, so the order of
 * the selections is part of the tests. With pictures switched on, the main states are also kept as
 * images.
 */
#include "engine/view/renderers/ArrowRenderer.h"
#include "engine/view/ui/graphics/Image.h"
#include "game/battlefield/aiming/DragSelect.h"
#include "game/battlefield/aiming/DragSelectNode.h"
#include "game/battlefield/aiming/SkillShow.h"
#include "game/rules/battle/BattleManager.h"
#include "game/skills/effects/DefaultEffect.h"
#include "tests/game/battlefield/OverlaysTest.h"

using namespace Qel;
using namespace testing;

namespace {

class DragTest : public OverlaysTest
{
protected:
    DragTest()
    {
        // Puts the camera between the two builds, so that both are in view; the frames after it
        // let the camera settle before the order starts.
        battle.space->FreeCamera->SetPosition((home.GetPosition() + neighbour.GetPosition()) / 2);
        Run(3);
        Start(home);
    }

    void Start(BuildElement& from) { order.Ready(HexCube::FromOffset(from.Offset()), from); }
    const std::vector<Vec3f>& Route() const { return order.roadShow->line->points; }
    std::vector<size_t> PointCounts() const
    {
        // The order is move, disabled, attack, throw, and the lists in the tests rely on it.
        return {order.moveLine->PointCount(), order.disabledLine->PointCount(),
                order.attackLine->PointCount(), order.throwLine->PointCount()};
    }
    static Skill SkillOfSpeed(int32_t speed)
    {
        // Works on a copy, so the shared definition of the skill keeps its speed.
        Skill skill = *MapData::Strategy::BattleManager::single().GetSkill(3);
        skill.speed = speed;
        return skill;
    }

    // The members are set up in this order, after the battle of the base class. The first two
    // builds stand at the ends of one road, and the third is several roads away. Their owners are
    // the player, nobody and an opponent.
    BuildElement& home = Place(1, "base", battle.roads[0].front());
    BuildElement& neighbour = Place(0, "tower", battle.roads[0].back());
    BuildElement& enemy = Place(2, "train", battle.sites.back());
    DragSelectNode& order = *Make("Base/DragSelectNode")->Find<DragSelectNode>();
    const MapData::Strategy::Direct& fire = MapData::Strategy::DefineManager::single().GetDirect(21);
};

}

TEST_F(DragTest, AnOrderShowsArrowAndRouteInTheTargetsColour)
{
    // Ready alone shows nothing; the order appears with its first target.
    EXPECT_FALSE(order.Object().IsActive());
    order.SelectBuild(neighbour);
    Keep("order");
    EXPECT_TRUE(order.Object().IsActive() && order.IsTarget() && order.IsBuild() && !order.IsPartner());
    EXPECT_EQ(order.material->GetColor(), order.red);
    EXPECT_THAT(order.arrowRenderer->start, IsAt(home.GetPosition()));
    EXPECT_THAT(order.arrowRenderer->end, IsAt(neighbour.GetPosition()));

    order.SelectBuild(enemy);
    const auto legs = RoadService::single()->FindRoads(home.Offset(), enemy.Offset());
    // With a single leg the joint between legs would go untested.
    ASSERT_GT(legs.size(), 1u);
    std::vector<Vec2i> cells;
    for (const auto& leg : legs)
        cells.insert(cells.end(), leg.begin(), leg.end());
    // Two legs share the cell where they meet, so it stands twice in a row: A B and B C give A B B
    // C, and unique makes A B C of it.
    cells.erase(std::unique(cells.begin(), cells.end()), cells.end());
    EXPECT_EQ(Route().size(), RoadShow::MakeLine(cells).size());

    order.SelectNone(home.GetPosition() + Vec3f{1, 0, 2});
    Keep("order-none");
    EXPECT_TRUE(order.IsDisabled() && Route().empty() && !order.tag->IsActive() && !order.ring->IsActive());
    EXPECT_EQ(order.material->GetColor(), order.none);
    // The same build as before the empty spot, so its route must be drawn again and not be taken
    // as still there.
    order.SelectBuild(enemy);
    EXPECT_FALSE(Route().empty());

    // The next drag, to the same target.
    order.Hide();
    Start(neighbour);
    order.SelectBuild(enemy);
    EXPECT_THAT(order.arrowRenderer->start, IsAt(neighbour.GetPosition()));
    // The target has not changed but the start has, so a route kept from the last drag would begin
    // at the wrong build.
    EXPECT_LT(Distance(Route().front(), neighbour.GetPosition()), 0.1f);
    order.SelectBuild(home);
    EXPECT_TRUE(order.IsPartner());
    EXPECT_EQ(order.material->GetColor(), order.green);

    // The extra shared_ptr holds the data while its build is being destroyed. First the target
    // goes, then the start of the order, and without a start no selection may show it again.
    scene.DestroyBuild(std::shared_ptr(home.Data()));
    Run(2);
    EXPECT_FALSE(order.IsPartner());
    scene.DestroyBuild(std::shared_ptr(neighbour.Data()));
    Run(2);
    order.SelectBuild(enemy);
    EXPECT_FALSE(order.IsShow());
}

TEST_F(DragTest, EachTargetHasItsOwnLine)
{
    const HexCube cell = HexCube::AddOffset(HexCube::FromOffset(home.Offset()), {4, -1});
    order.SelectNode(cell);
    EXPECT_THAT(PointCounts(), ElementsAre(2, 0, 0, 0));
    EXPECT_THAT(order.end->Position(), IsAt(cell.ToPosition() + order.offset));
    order.SelectThrow(cell, SkillOfSpeed(3));
    Keep("throw");
    // The arc has 21 points, so 10 is its middle and highest part and 19 the last but one, which
    // has to be close to the target.
    EXPECT_THAT(PointCounts(), ElementsAre(0, 0, 0, 21));
    EXPECT_GT(order.throwLine->points[10].y, 1);
    EXPECT_LT(Distance(order.throwLine->points[19], cell.ToPosition()), 0.5f);
    order.SelectThrow(cell, SkillOfSpeed(0));
    EXPECT_THAT(PointCounts(), ElementsAre(0, 0, 0, 21)) << "the same cell keeps its arc";
    order.SelectThrow(HexCube::Neighbor(cell, 0), SkillOfSpeed(0));
    // Speed 0 gives a straight line of two points, but only once the cell changes.
    EXPECT_THAT(PointCounts(), ElementsAre(0, 0, 0, 2));
    order.SelectThrow(HexCube::FromOffset(home.Offset()), SkillOfSpeed(3));
    EXPECT_THAT(PointCounts(), ElementsAre(0, 0, 0, 2));
    // An opponent's unit gets the attack line and an own one the move line. The line used before
    // must be empty each time.
    order.SelectUnit(March(2));
    EXPECT_THAT(PointCounts(), ElementsAre(0, 0, 2, 0));
    order.SelectUnit(March(1));
    EXPECT_THAT(PointCounts(), ElementsAre(2, 0, 0, 0));
    EXPECT_TRUE(order.IsUnit() && order.IsPartner());
    order.SelectDisabled(cell);
    EXPECT_THAT(PointCounts(), ElementsAre(0, 2, 0, 0));
    EXPECT_TRUE(order.cover->IsActive() && !order.point->IsActive() && !order.IsPartner());
    order.Cancel();
    EXPECT_THAT(PointCounts(), Each(0));
    EXPECT_FALSE(order.IsOpen() || order.Object().IsActive());
}

TEST_F(DragTest, ArrowsToSeveralBuildsAreReused)
{
    order.SetBuildList({neighbour.Data(), neighbour.Data(), neighbour.Data()});
    order.SetBuildList({enemy.Data()});
    // Three arrows were made for the first list. The shorter one takes the first of them and
    // switches off the rest instead of removing them.
    ASSERT_EQ(order.arrowRendererList.size(), 3u);
    EXPECT_THAT(order.arrowRendererList[0]->end, IsAt(enemy.GetPosition()));
    EXPECT_TRUE(order.arrowRendererList[0]->Object().IsActive());
    EXPECT_FALSE(order.arrowRendererList[1]->Object().IsActive());
}

TEST_F(DragTest, ASkillsMarkerShowsWhetherItsTargetIsValid)
{
    auto& marker = *Make("Base/DragSelect")->Find<DragSelect>();
    // Reads the colour anew at each call, as the selection changes it.
    const auto bodyColor = [&] { return marker.tag->FindBelow<Renderer>()[0]->SharedMaterial()->GetColor(); };
    battle.space->FreeCamera->SetPosition(neighbour.GetPosition());
    marker.SetDirect(fire);
    marker.Ready();
    EXPECT_FALSE(marker.tag->IsActive()) << "it has no place yet";
    const Vec3f top = neighbour.GetPosition() + Vec3f{0, neighbour.GetHeight(), 0};
    marker.Select(true, top);
    Play(0.5f);
    Keep("marker");
    EXPECT_TRUE(marker.IsSelect() && marker.effect->IsActiveInHierarchy());
    EXPECT_EQ(bodyColor(), marker.selectColor);
    EXPECT_THAT(marker.image->Position(), IsAt(top));

    // It keeps its size on the screen.
    for (const float zoom : {0.0f, 4.0f})
    {
        battle.space->FreeCamera->SetProcess(zoom);
        Run(2);
        const Camera& camera = *battle.space->Camera;
        // The distance on the screen, in pixels, must equal the child's local height at either
        // zoom, so the marker neither shrinks nor grows with the camera.
        EXPECT_NEAR(camera.WorldToScreen(marker.tag->Child(0)->Position()).y - camera.WorldToScreen(top).y,
                    marker.tag->Child(0)->LocalPosition().y, 0.5);
    }

    marker.Select(false, {});
    Keep("marker-invalid");
    EXPECT_FALSE(marker.IsSelect() || marker.effect->IsActive() || marker.ring->IsActive());
    EXPECT_EQ(bodyColor(), marker.unSelectColor);
    // Puts in a cell as an earlier drag would have left it. Ready has to clear it, or the next
    // drag would start with an old choice.
    marker.selectP = {1, 1};
    marker.Cancel();
    EXPECT_FALSE(marker.Object().IsActive());
    marker.Ready();
    EXPECT_EQ(marker.selectP, DragSelect::noCell);
}

TEST_F(DragTest, EverySkillHasAnIcon)
{
    // A failure names the id that has no icon.
    for (const int32_t id : {11, 12, 14, 15, 16, 21, 22, 23, 25, 31, 32, 33, 34, 35, 36})
        EXPECT_TRUE(DragSelect::IconOf(MapData::Strategy::DefineManager::single().GetDirect(id))) << id;
}

TEST_F(DragTest, ThePopUpKeepsToItsTargetAndASecondCastIsNotCutShort)
{
    auto& popUp = *Make("Base/SkillShow")->Find<SkillShow>();
    // The pop-up lives among the overlays, so its position is compared in screen pixels, with the
    // depth left out.
    popUp.Object().SetParent(battle.space->OverlayBody.Get());
    const auto onScreen = [this](Vec3f point) {
        const Vec3f seen = battle.space->Camera->WorldToScreen(point);
        return Vec3f{seen.x, seen.y, 0};
    };
    const auto hasEnded = [&] { return !popUp.image->IsActive(); };
    // Copied now, because the build is destroyed while the pop-up is still showing.
    const Vec3f target = neighbour.GetPosition();
    popUp.SetDirect(fire);
    popUp.Show(neighbour);
    Run(5);
    Keep("pop-up");
    EXPECT_TRUE(popUp.image->IsActiveInHierarchy());
    scene.DestroyBuild(std::shared_ptr(neighbour.Data()));
    Run(2);
    // A new build elsewhere must not draw the pop-up to itself. The camera moves as well, so the
    // pop-up has to follow the old place on the ground and not a fixed spot on the screen.
    Place(2, "fort", battle.sites[battle.sites.size() - 2]);
    battle.space->FreeCamera->SetPosition(target);
    ASSERT_TRUE(PlayUntil(hasEnded));
    EXPECT_LT(Distance(popUp.Object().Position(), onScreen(target)), 2);
    Run(10);
    Keep("pop-up-end");
    EXPECT_TRUE(popUp.endEffect->obj->IsActiveInHierarchy());

    // With the ten frames above about 0.87 seconds have gone by since the first image ended, and
    // the pop-up closes about one second after that. The second cast starts just before, so a
    // closing left over from the first would cut it short.
    Play(0.7f);
    popUp.Show(home.GetPosition());
    ASSERT_TRUE(PlayUntil(hasEnded));
    // The second cast gets its full time: still there after 0.9 seconds, gone after 1.1.
    Play(0.9f);
    EXPECT_TRUE(popUp.Object().IsActive());
    Play(0.2f);
    EXPECT_FALSE(popUp.Object().IsActive());
}
