/*
 * Checks the models of squads and buildings: followers in file behind a leader, members lost and
 * taken again from the pool, staggered animations, and the materials and effects put on them.
 * MakeSquad and March set three spears walking along x, and the tests read positions, animations
 * and renderers after some frames. In a squad, list holds all members it was formed with, and objs
 * those still standing.
 */
#include "engine/view/motion/MotionPlayer.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "framework/attributes/definitions/Buff.h"
#include "framework/core/interfaces/Effects.h"
#include "game/battlefield/skins/TowerSkin.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/skills/SkillsContent.h"
#include "tests/game/battlefield/LandTest.h"
#include "tests/support/Rows.h"

namespace {

class SkinsTest : public LandTest
{
protected:
    SkinsTest() { Qel::SkillsContent::Register(); }

    static UnitSkin& MakeSquad()
    {
        UnitSkin& squad = *Make("Skins/Unit")->Find<UnitSkin>();
        squad.number = 2;
        March(squad);
        return squad;
    }
    static void March(UnitSkin& squad)
    {
        squad.SetItem("spear", 3);
        squad.Show();
        squad.SetSpeed(2);
        squad.SetPosition({});
        squad.ToPosition({4, 0, 0});
    }
    static size_t EffectsOn(const SceneObject& model) { return model.FindBelow<Qel::SwitchEffect>().size(); }

    const Qel::Buff shield{
        Rows(R"([1, "Shield", 0, 0, false, null, false, null, null, null, 0, 0, null, 0, 0, 0, 0, 0])")};
};

}

TEST_F(SkinsTest, FollowersWalkInFileBehindTheLeader)
{
    UnitSkin& squad = MakeSquad();
    // An item set while the squad already shows must not change its members, so they are still
    // three spears.
    squad.SetItem("axe", 1);
    ASSERT_EQ(squad.objs.size(), 3u);
    EXPECT_THAT(squad.objs[0]->Object().Name(), testing::EndsWith("spear-3"));
    EXPECT_THAT(squad.objs[2]->Object().Name(), testing::EndsWith("spear-1"));

    // At speed 2 the leader is at x = 3 after 90 frames, which makes 60 frames a second, and the
    // others follow 1 apart. The last still has 3 to go, another 90 frames, so 150 more bring it
    // to rest.
    Run(90);
    for (size_t k = 0; k < 3; k++)
    {
        EXPECT_NEAR(squad.objs[k]->GetPosition().x, 3.0f - float(k), 0.25f) << k;
        EXPECT_EQ(squad.objs[k]->customAnimator->Playing(), "Walk");
    }
    Run(150);
    EXPECT_NEAR(squad.objs[2]->GetPosition().x, 4, 0.01f);
    EXPECT_EQ(squad.objs[2]->customAnimator->Playing(), "Idle");
}

TEST_F(SkinsTest, NothingOfOneSquadShowsOnTheNext)
{
    UnitSkin& squad = MakeSquad();
    // A copy, since it is compared with the members that the next squad gets.
    const UnitSkin::Members first = squad.list;
    squad.AddEffect(shield);
    squad.AddEffect(shield);
    EXPECT_EQ(EffectsOn(first[0]->Object()), 1u);
    squad.Select();
    // A health of 0 takes the second member out of objs; it still needs some frames to vanish.
    squad.UpdateHealth(std::vector{5, 0, 7});
    EXPECT_EQ(squad.objs, (UnitSkin::Members{first[0], first[2]}));
    Run(30);
    EXPECT_FALSE(first[1]->show());
    squad.Stop();
    squad.Die();
    squad.Destroy();

    // The pool hands out the same members in the same order, so a selection, effect, stop or death
    // left over from the first squad would show here.
    March(squad);
    EXPECT_EQ(squad.list, first) << "also the hidden one came back from the pool";
    Run(90);
    for (const auto& member : squad.list)
    {
        EXPECT_TRUE(member->show());
        EXPECT_GT(member->GetPosition().x, 0.5f);
        EXPECT_FALSE(member->renderer->Object().IsActive());
        EXPECT_EQ(EffectsOn(member->Object()), 0u);
    }
}

TEST_F(SkinsTest, AScenesOwnSquadIsFormedPaintedAndSeenFromAfar)
{
    UnitSkin& squad = MakeSquad();
    const auto shown = [&] {
        return std::ranges::count_if(squad.list, [](const auto& m) { return m->show(); });
    };
    squad.InitHealth(std::vector{5, 0, 7});
    EXPECT_EQ(squad.objs, (UnitSkin::Members{squad.list[0], squad.list[2]}));
    EXPECT_GT(Distance(squad.objs[0]->offset, squad.objs[1]->offset), 0.1f);
    squad.small = SceneObject::New("far", &squad.Object());
    squad.ShowSmall();
    EXPECT_TRUE(squad.small->IsActive() && shown() == 0);
    // Two, not three: coming back to the normal view must not revive the member that began with
    // health 0.
    squad.ShowNormal();
    EXPECT_TRUE(!squad.small->IsActive() && shown() == 2);

    const auto& painted = squad.list[0]->renderers.at(0);
    Material* const gold = Assets::Load<Material>("Players/Yellow");
    squad.ChangeMaterial([gold](Material*) { return gold; });
    squad.SwitchShadow(false);
    EXPECT_TRUE(painted->SharedMaterial() == gold && !painted->castsShadow);
    // From here on painted must not be read, as it refers to an entry of this list. GetRenderer
    // has to fill the list again.
    squad.list[0]->renderers.clear();
    squad.list[0]->GetRenderer();
    EXPECT_FALSE(squad.list[0]->renderers.empty());

    squad.item = &squad.list[0]->Object();
    squad.SetNum(5);
    EXPECT_EQ(squad.list.size(), 5u);
}

TEST_F(SkinsTest, MembersStartAnAnimationOneByOne)
{
    auto& squad = *SceneObject::New("squad")->Add<AnimUnitSkin>();
    squad.number = 2;
    March(squad);
    squad.Stop();
    squad.PlayAnim("Attack", 0.2f);
    // With 0.2 seconds between them, 12 frames, the members start at about frames 0, 12 and 24.
    // The checks fall on frames 2, 14 and 26, just after each start.
    for (const size_t started : {1u, 2u, 3u})
    {
        Run(started == 1 ? 2 : 12);
        for (size_t k = 0; k < squad.objs.size(); k++)
            EXPECT_EQ(squad.objs[k]->customAnimator->Playing() == "Attack", k < started) << k;
    }
}

TEST_F(SkinsTest, ABuildingShowsItsSideAndItsBuffs)
{
    TowerSkin& tower = *Make("Skins/Build/tower_2")->Find<TowerSkin>();
    const auto roof = [&tower] { return tower.renderers.at(0)->SharedMaterial(); };
    tower.Set(Identity::Green, Group::None, Relation::Enemy);
    EXPECT_EQ(roof(), Assets::Load<Material>("Relations/Enemy"));
    tower.Set(Identity::None, Group::Dark, Relation::Self);
    EXPECT_EQ(roof(), tower.dark.Get());
    // With keepColor set, Blue must leave the roof as it is.
    tower.keepColor = true;
    tower.Blue();
    EXPECT_EQ(roof(), tower.dark.Get());

    tower.AddEffect(shield);
    // A second shield adds no second effect, so one removal is enough to clear it.
    tower.AddEffect(shield);
    EXPECT_EQ(EffectsOn(tower.Object()), 1u);
    tower.RemoveEffect(shield);
    EXPECT_EQ(EffectsOn(tower.Object()), 0u);

    tower.SetAlpha(0.5f);
    EXPECT_FALSE(tower.renderers[0]->castsShadow);
    EXPECT_FLOAT_EQ(tower.renderers[0]->OwnMaterial()->GetColor().a, 0.5f);
    // The target lies to the left of the header, so the muzzle has to swing to negative x.
    tower.LookAt(tower.header->Position() + Vec3f{-3, 0, 0});
    EXPECT_LT(tower.muzzle->Position().x, -0.3f);
    EXPECT_EQ(tower.GetHit(nullptr), tower.center.Get());
}
