/*
 * Takes buildings through their life in the scene and compares the one line that Seen makes of all
 * that shows. A test first changes the made-up battle's data, then reports the change with
 * UpdateBuild and, for events, MessageBuild: the data alone tells the scene nothing. The other
 * tests cover a shot at a dying unit and the buff mirror, where the order of calls decides the
 * result.
 */
#include "tests/game/battlefield/elements/BuildElementTest.h"

#include "game/battlefield/skins/BuffManager.h"
#include "game/skills/effects/BulletEffect.h"

using namespace Qel;
using namespace Qel::MapData::Strategy;

TEST_F(BuildElementTest, EachStepOfItsLifeShowsAndNothingStaysForTheNextBuild)
{
    const auto build = battle.MakeBuild(1, "train", battle.sites[0], 30);
    scene.CreateBuild(build);
    EXPECT_EQ(Seen(), "train_1 30 " + own + " clock land 1");

    // The data is changed first, then the fields are named, then the event follows. The skin, the
    // number and the ring all have to come from this one round.
    battle.SetKind(build, "tower", 1);
    build->BattleProp.Health = 20;
    scene.UpdateBuild(build, MadeUpBattle::Changed({"key", "level", "health"}));
    scene.MessageBuild(build, MadeUpBattle::Event(MessageEvent::Build));
    EXPECT_EQ(Seen(), "tower_1 20 " + own + " ring 3 land 1");

    scene.UpdateBuild(build, MadeUpBattle::SetBuff(*build, 1));
    scene.FindBuild(battle.sites[0])->Select();
    EXPECT_EQ(Seen(), "tower_1 20 " + own + " ring 3 effect icon selected land 1");

    // The upgrade takes a new skin. The selection ends with the old one, while the buff's effect
    // and icon have to move over.
    battle.SetKind(build, "tower", 3);
    scene.UpdateBuild(build, MadeUpBattle::Changed({"level", "attrAbility"}));
    scene.MessageBuild(build, MadeUpBattle::Event(MessageEvent::OnUpgrade));
    EXPECT_EQ(Seen(), "tower_3 20 " + own + " ring 4 effect icon land 1");

    // The land goes from 1 to 2 with the owner, and the old border must not stay beside the new.
    battle.SetOwner(*build, 2);
    scene.UpdateBuild(build, MadeUpBattle::Changed({"identity"}));
    scene.FindBuild(battle.sites[0])->Select();
    EXPECT_EQ(Seen(), "tower_3 20 " + enemy + " ring 4 effect icon selected land 2");
    scene.DestroyBuild(build);
    Run(5);
    ExpectNothingLeft();

    // Both skins come from the pool again.
    for (const int32_t level : {1, 3})
    {
        // The new build belongs to nobody, so it has no land. A leftover effect, icon or selection
        // from the first build would show in the text.
        const auto next = battle.MakeBuild(0, "tower", battle.sites[1], 7);
        battle.SetKind(next, "tower", level);
        scene.CreateBuild(next);
        EXPECT_EQ(Seen(), Format("tower_{0} 7 {1} ring {2}", level, neutral, level == 1 ? 3 : 4));
        scene.DestroyBuild(next);
        Run(1);
    }
}

// Of its end the server says nothing.
TEST_F(BuildElementTest, ABuffThatIsOverLeavesTheBuildAndItsPlate)
{
    const auto build = battle.MakeBuild(1, "tower", battle.sites[0]);
    scene.CreateBuild(build);
    BuffInfo shield;
    shield.BuffId = 1;
    // The end is a point in time in Unix seconds, two from now. The four seconds played below pass
    // it with no further update, so the element has to notice by itself.
    shield.Time = int32_t(Clock::UnixSeconds()) + 2;
    build->AbilityProp.BuffAbilityExtend->Add(std::array{shield});
    MapData::UpdateResult result;
    result.AddExtend("buffAbility");
    scene.UpdateBuild(build, result);
    EXPECT_EQ(Seen(), "tower_1 20 " + own + " ring 3 effect icon land 1");
    Play(4);
    EXPECT_EQ(Seen(), "tower_1 20 " + own + " ring 3 land 1");
}

TEST_F(BuildElementTest, AnOwnerWhoArrivesLateGetsLandAndNameAndLosesThemWithTheBase)
{
    const auto build = battle.MakeBuild(2, "base", battle.sites[0]);
    // Takes the account away but leaves the identity: the plate is already in the enemy's colour,
    // while name and land are missing.
    const auto owner = std::exchange(build->Account, nullptr);
    scene.CreateBuild(build);
    EXPECT_EQ(Seen(), "base_1 20 " + enemy + " clock of ");
    build->Account = owner;
    // The result names no changed field, and still the account has to be picked up.
    scene.UpdateBuild(build, {});
    EXPECT_EQ(Seen(), "base_1 20 " + enemy + " clock of Player 2 land 2");

    battle.SetOwner(*build, 1);
    battle.SetKind(build, "train", 1);
    scene.UpdateBuild(build, MadeUpBattle::Changed({"identity", "key"}));
    scene.MessageBuild(build, MadeUpBattle::Event(MessageEvent::Build));
    EXPECT_EQ(Seen(), "train_1 20 " + own + " clock land 1");
}

TEST_F(BuildElementTest, ATowerShootsAtWhatLivesAndTheDeathWaitsForTheShot)
{
    // The value list holds a text with its unit, so the language decides what is compared.
    Localization::Instance().Refresh("中文");
    const auto tower = battle.MakeBuild(1, "tower", battle.roads[0].front());
    scene.CreateBuild(tower);
    EXPECT_EQ(scene.FindBuild(tower->GetPosition())->GetValue().Write(),
              R"([{"key":"shoot","value":4},{"key":"defense","value":130},{"key":"time","value":"1 秒"}])");
    const auto unit = battle.March(2, battle.roads[0], 2);
    // Shot, death and removal all come before the next frame. The unit has to stay until the
    // bullet arrives, or the bullet would have no target.
    scene.MessageBuild(tower, MadeUpBattle::Shot(*unit));
    scene.MessageUnit(unit, MadeUpBattle::Event(MessageEvent::Destroy));
    scene.DestroyUnit(unit);
    Run(2);
    EXPECT_EQ(Active<BulletEffect>().size(), 1u);
    // The tower has turned towards the field the unit stood on; 0.2 leaves room for the turn.
    const BuildElement& shooter = *scene.FindBuild(tower->GetPosition());
    const Vec3f way = scene.Get(unit->GetPosition())->position - shooter.GetPosition();
    EXPECT_LT(Distance(shooter.BuildSkin()->GetForward(), Normalised(way)), 0.2f);
    EXPECT_TRUE(scene.FindUnit(unit->IdProp.Id));
    EXPECT_TRUE(PlayUntil([&] { return !scene.FindUnit(unit->IdProp.Id); }, 1));

    Play(3);
    // The unit is gone by now, and the second shot names no unit either. Neither may start an
    // effect.
    scene.MessageBuild(tower, MadeUpBattle::Shot(*unit));
    scene.MessageBuild(tower, MadeUpBattle::Shot(*tower, 999));
    EXPECT_TRUE(Active<BaseEngine>().empty());
}

TEST_F(BuildElementTest, TheMirrorFollowsTheBuffsAndSweepsOnlyThoseThatEnd)
{
    auto& mirror = *SceneObject::New("Mirror")->Add<BuffManager>();
    BattleBuff buffs;
    std::array<BuffInfo, 4> infos;
    const int32_t ids[] = {3, 99, 1, 2};
    for (size_t i = 0; i < infos.size(); i++)
    {
        infos[i].BuffId = ids[i];
        // A time of 0 is a buff without end. The others end in two seconds.
        infos[i].Time = ids[i] == 1 ? 0 : int32_t(Clock::UnixSeconds()) + 2;
    }
    buffs.Add(infos);
    // Before Init the mirror has no buffs of its own to follow, so this Refresh must do nothing.
    mirror.Refresh(buffs);
    EXPECT_EQ(mirror.GetBuffList().Count(), 0u);
    mirror.Init(&buffs, nullptr);
    mirror.Refresh(buffs);
    // Three of the four infos reach the mirror.
    EXPECT_EQ(mirror.GetSimpleBuffList().Count(), 3u);

    Play(4);
    // One Check removes at most one ended buff, so three become two and then one. The third call
    // finds only the buff without end and leaves it.
    for (const size_t left : {2, 1, 1})
    {
        mirror.Check();
        EXPECT_EQ(mirror.GetBuffList().Count(), left);
    }
    EXPECT_EQ(mirror.GetBuffList().Write(), R"([{"key":"Shield","number":0}])");
    EXPECT_EQ(mirror.GetSimpleBuffList().Write(), R"([{"key":"buffShielded"}])");
    mirror.Clear();
    EXPECT_EQ(mirror.GetSimpleBuffList().Count(), 0u);
}
