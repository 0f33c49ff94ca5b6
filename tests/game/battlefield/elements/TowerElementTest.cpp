/*
 * Drives a single tower by direct calls and by events made by hand, and counts the active
 * BaseEngine objects to see whether a cast is under way. The tower is built by the fixture and not
 * created through the scene, while its targets do stand in the scene, because their elements keep
 * the count of shots. The cells {0, -3} and {4, 0} lie in different directions, so the turret has
 * to turn from one target to the next.
 */
#include "game/battlefield/elements/TowerElement.h"

#include "game/battlefield/skins/BuffManager.h"
#include "game/battlefield/skins/TowerSkin.h"
#include "game/objects/services/ElementService.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/payloads/Messages.h"
#include "tests/game/battlefield/ElementsTest.h"

using namespace Qel;
using namespace Qel::MapData::Strategy;
using Velkarn::Elements::TowerElement;

namespace {

class TowerElementTest : public ElementsTest
{
protected:
    static constexpr int32_t bolt = 3;
    static constexpr int32_t readiedBolt = 4;

    // The members below are initialised before this body runs, so build and tower can be used
    // here. The readied skill is a copy, which leaves the plain bolt unchanged when the id and
    // cast type are set.
    TowerElementTest()
    {
        auto plain = BattleManager::single().GetSkill(bolt);
        auto readied = std::make_shared<Skill>(*plain);
        readied->refInfo.id = readiedBolt;
        readied->castType = SkillCastType::Ready;
        readied->readyTime = 100;
        BattleManager::single().SetSkills({plain, readied});

        tower.BuffManager = tower.Object().Add<BuffManager>();
        tower.Init(ElementService::single()->Add(tower));
        tower.InitData(build);
    }

    std::shared_ptr<Unit> Stand(Vec2i cell)
    {
        const auto unit = battle.MakeUnit(2, {cell});
        scene.CreateUnit(unit);
        return unit;
    }
    int32_t ShotsAt(const Unit& unit) { return scene.FindUnit(unit.IdProp.Id)->signNum; }
    // The position of the unit's cell is taken as the direction to it, which holds only for a
    // tower at the origin. A distance of 0.05 between two unit vectors is an angle of just under 3
    // degrees.
    bool Faces(const Unit& unit)
    {
        return Distance(tower.TowerSkin()->GetForward(),
                        Normalised(scene.Get(unit.GetPosition())->position)) < 0.05f;
    }
    // Without the shot of the plain build.
    void Attack(const Unit& unit) { tower.Attack(Read(MadeUpBattle::Shot(unit))); }
    static SkillMessage Read(const Corvane::Logic::EventMessage& event)
    {
        SkillMessage message;
        MapData::DefineBaseType::Parse(message, event.Content);
        return message;
    }
    void Ready(const Unit& unit)
    {
        ReadyMessage message;
        message.SkillId = readiedBolt;
        message.TargetList = {MapData::BaseData::From(unit)};
        auto event = MadeUpBattle::Event(MessageEvent::ReadyBehavior);
        event.Content = MapData::Wire::Pack(message.Object());
        tower.OnMessage(event);
    }

    const std::shared_ptr<Build> build = battle.MakeBuild(1, "tower", {0, 0});
    TowerElement& tower = *SceneObject::New("Tower")->Add<TowerElement>();
};

}

TEST_F(TowerElementTest, ItTurnsBeforeItFiresAlsoWithANewSkin)
{
    for (const Vec2i cell : {Vec2i{0, -3}, Vec2i{4, 0}})
    {
        const auto unit = Stand(cell);
        Attack(*unit);
        Run(5);
        // The turret is still turning, so no shot may be counted yet.
        EXPECT_EQ(ShotsAt(*unit), 0);
        ASSERT_TRUE(PlayUntil([&] { return ShotsAt(*unit) == 1; }, 3));
        EXPECT_TRUE(Faces(*unit));
        // The second pass starts with the skin of the upgrade and has to turn it away from the
        // first cell.
        battle.SetKind(build, "tower", 2);
        tower.OnMessage(MadeUpBattle::Event(MessageEvent::Upgrade));
    }
}

TEST_F(TowerElementTest, ACastWhoseAimIsReplacedOrLostIsCancelled)
{
    const auto first = Stand({0, -3}), second = Stand({4, 0});
    Attack(*first);
    Attack(*second);
    Run(2);
    // One engine for two attacks: the second has taken the place of the first.
    EXPECT_EQ(Active<BaseEngine>().size(), 1u);
    scene.DestroyUnit(second);
    Run(5);
    EXPECT_TRUE(Active<BaseEngine>().empty());

    // A target that comes with the build's record, without any cast, must turn the turret as well.
    build->BattleProp.AttackTarget = std::make_shared<MapData::BaseData>(MapData::BaseData::From(*first));
    tower.UpdateData(build, MadeUpBattle::Changed({"attackTarget"}));
    EXPECT_TRUE(PlayUntil([&] { return Faces(*first); }, 3));
}

TEST_F(TowerElementTest, WhatItAimsEndsWhenItIsHiddenOrGone)
{
    const auto unit = Stand({0, -3});
    tower.LookAt(scene.Get({0, -3})->position);
    EXPECT_TRUE(Faces(*unit));
    const auto other = Stand({4, 0});
    using Call = void (TowerElement::*)();
    for (const Call leave : {Call(&TowerElement::Hide), Call(&TowerElement::Recovery)})
    {
        // Undoes the Hide of the pass before. The tower faces the first unit here, so the cast on
        // the other is caught while it aims.
        tower.Show();
        Ready(*other);
        EXPECT_EQ(Active<BaseEngine>().size(), 1u);
        (tower.*leave)();
        Run(5);
        EXPECT_TRUE(Active<BaseEngine>().empty());
    }
}

TEST_F(TowerElementTest, AReadiedCastIsReplacedBrokenOrConfirmed)
{
    const auto unit = Stand({0, -3});
    Ready(*unit);
    Play(2);
    Ready(*unit);
    Run(5);
    EXPECT_EQ(Active<BaseEngine>().size(), 1u);
    tower.OnMessage(MadeUpBattle::Event(MessageEvent::BreakBehavior));
    Run(5);
    EXPECT_TRUE(Active<BaseEngine>().empty());

    // Also while the turret is still turning.
    const auto other = Stand({4, 0});
    Ready(*other);
    // No time passes after Ready, so the confirmation comes before the turret has turned. The
    // tower lets go of readyEngine at once, but the engine lives on until its shot is done.
    tower.ConfrimAttack(Read(MadeUpBattle::Shot(*other, readiedBolt)));
    EXPECT_FALSE(tower.readyEngine);
    EXPECT_TRUE(PlayUntil([&] { return ShotsAt(*other) == 1; }, 1));
    EXPECT_TRUE(PlayUntil([&] { return Active<BaseEngine>().empty(); }, 3));
}
