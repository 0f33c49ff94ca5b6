/*
 * Checks tweens on two levels: as bare records in the entity world, and as components that play
 * such a record and copy its value to a scene object. Time moves only through Run, and a frame is
 * 0.125 seconds, as a record of 0.5 seconds needs four of them to reach 1. Records are read right
 * after the frame, whereas components lag one frame behind, which is why the frame counts of the
 * two kinds differ. The component cases also watch that the entities behind the tweens are gone
 * when a run ends or its object dies.
 */
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

using testing::ElementsAre;

class MotionTest : public RunningWidgets
{
protected:
    MotionTest() { Open("[]"); }

    Entity Start(AnimationData tween)
    {
        const Entity entity = world.Create();
        world.Set(entity, tween);
        return entity;
    }
    // Gives the value after each of the frames. The record is fetched anew every time, because the
    // system changes the one in the world and not the copy that was passed to Start.
    std::vector<float> Values(Entity entity, int frames)
    {
        std::vector<float> values;
        for (int i = 0; i < frames; i++)
        {
            Run(1);
            values.push_back(world.Get<AnimationData>(entity).value);
        }
        return values;
    }
    // Moves along x from 0 to 8.
    SceneObject* Slider(const std::string& settings)
    {
        return FromContent(
            R"({"components": [{"SimpleAnimationHelper": {"type": "Position", "end": [8, 0, 0], )" +
            settings + "}}]}");
    }

    // Members are initialized before the constructor's body runs, so the world must already exist
    // when the base class is done; Open comes too late to create it.
    EntityWorld& world = *EntitySystems::World();
};

// Writes down the notices in the order in which they arrive, so that one string shows both their
// number and their sequence.
struct TweenOwner : Component, AnimationHelper::Notice
{
    using Component::OnStart;
    void OnStart(const std::string& key) override { heard += "start " + key + ";"; }
    void OnEnd(const std::string& key) override { heard += "end " + key + ";"; }

    std::string heard;
};

TEST_F(MotionTest, ARecordRunsByItsDelayAndLoop)
{
    const Entity plain = Start({.time = 0.5f});
    EXPECT_THAT(Values(plain, 4), ElementsAre(0.25, 0.5, 0.75, 1));
    // The value 1 is visible for one frame before the record counts as ended, so whoever waits for
    // the end has seen the last value.
    EXPECT_FALSE(world.Get<AnimationData>(plain).end);
    Run(1);
    EXPECT_TRUE(world.Get<AnimationData>(plain).end);

    // A delay of 0.25 seconds takes two frames with the value 0. Without a time the record then
    // jumps to 1 in the very frame in which the delay is over, hence 0, 1 below.
    EXPECT_THAT(Values(Start({.time = 0.5f, .delay = 0.25f}), 4), ElementsAre(0, 0, 0.25, 0.5));
    EXPECT_THAT(Values(Start({.delay = 0.25f}), 2), ElementsAre(0, 1));
    EXPECT_THAT(Values(Start({.time = 0.25f, .loopType = LoopType::pingPong}), 6),
                ElementsAre(0.5, 1, 0.5, 0, 0.5, 1));
    EXPECT_THAT(Values(Start({.time = 0.25f, .stop = true}), 2), ElementsAre(0, 0));
    // An ease that does not clamp shows whether the delay of a new round is waited out at the start.
    EXPECT_THAT(Values(Start({.time = 0.25f,
                              .delay = 0.375f,
                              .loopType = LoopType::loop,
                              .easeType = EaseType::easeInQuad}),
                       10),
                ElementsAre(0, 0, 0, 0.25, 1, 0, 0, 0, 0.25, 1));
}

TEST_F(MotionTest, ARecordMovesItsEntityBetweenLinkedOnes)
{
    const Entity from = world.Create();
    const Entity to = world.Create();
    world.Set(from, LocalToWorld{Placement({2, 0, 0}, {}, {1, 1, 1})});
    world.Set(to, LocalToWorld{Placement({6, 4, 0}, {}, {1, 1, 1})});
    const Entity line = Start({.time = 0.5f});
    world.Set<LocalTransform>(line);
    world.Set<AnimationTranslationData>(line);
    world.Set(line, AnimationEntityData{from, to});
    world.Set(line, AnimationScaleData{{1, 9, 9}, {3, 0, 0}});
    Run(1);
    // Destroyed at a quarter of the way. The tween must go on with the last known place of its
    // goal: halfway from (2, 0) to (6, 4) is (4, 2).
    world.Destroy(to);
    Run(1);
    EXPECT_THAT(world.Get<LocalTransform>(line).position, IsAt(4, 2));
    // The scale is a single number taken from x: halfway from 1 to 3 is 2, while the 9 and 0 of
    // the other axes have no influence.
    EXPECT_EQ(world.Get<LocalTransform>(line).scale, 2);
}

TEST_F(MotionTest, ATweenWaitsPausesWhileOffAndLeavesNoEntity)
{
    SceneObject* object = Slider(R"("time": 1, "delay": 0.5, "key": "k", "autoPlay": false)");
    TweenOwner* owner = object->Add<TweenOwner>();
    object->Find<AnimationHelper>()->SetNotice(owner);
    object->Find<AnimationHelper>()->Forward();
    // The component shows each value in the frame after the system has made it.
    Run(5);
    EXPECT_EQ(object->LocalPosition().x, 0);
    // The delay takes 4 frames and the display lags by one, so frame 9 shows the value of frame 8:
    // four of eight steps, or 4 of 8 units.
    Run(4);
    EXPECT_FLOAT_EQ(object->LocalPosition().x, 4);
    object->SetActive(false);
    // Longer than the whole run. Had the time counted while the object was off, the end would have
    // been heard before the four remaining steps were shown.
    Run(16);
    object->SetActive(true);
    Run(4);
    EXPECT_FLOAT_EQ(object->LocalPosition().x, 8);
    EXPECT_EQ(owner->heard, "start k;");
    Run(1);
    EXPECT_EQ(owner->heard, "start k;end k;");
    EXPECT_EQ(TweenEntities(), 0u);

    object->Find<AnimationHelper>()->Backward();
    Run(6);
    // End jumps to the goal of the current direction, which for a backward run is the starting
    // point 0.
    object->Find<AnimationHelper>()->End();
    EXPECT_EQ(object->LocalPosition().x, 0);
    object->Find<AnimationHelper>()->Forward();
    object->DestroyNow();
    EXPECT_EQ(TweenEntities(), 0u);
}

TEST_F(MotionTest, ARunDoesNotOutliveItsUseFromThePool)
{
    SceneObject* once = Slider(R"("time": 1)");
    SceneObject* looping = Slider(R"("time": 1, "loopType": "loop")");
    Run(3);
    for (SceneObject* object : {once, looping})
    {
        // Given back in the middle of a run and then used again like a new object.
        ObjectService::single()->DestroyObj(object);
        object->SetActive(true);
        object->SetLocalPosition({});
    }
    Run(2);
    // The single run is dropped for good, while the loop begins anew: after two frames it shows
    // its first step, 8 * 0.125 = 1. Had it gone on from before, it would be further along.
    EXPECT_EQ(once->LocalPosition().x, 0);
    EXPECT_FLOAT_EQ(looping->LocalPosition().x, 1);
}

TEST_F(MotionTest, EachKindEndsWhereItsSettingsSay)
{
    // With "autoStart" the end is added to the present place, (10, 20) + (0, 100) = (10, 120);
    // without it the end is taken as it is. Equal least and greatest radii leave nothing to
    // chance: a radius of 5 at angle 0 turns (1, 2) into (6, 2), and an offset of 90 degrees turns
    // (5, 0) into (0, 5).
    const std::pair<std::string, Vec2f> cases[] = {
        {R"("SimpleAnimationHelper": {"type": "Position", "autoStart": true, "end": [0, 100, 0]})",
         {10, 120}},
        {R"("SimpleAnimationHelper": {"type": "Position", "end": [5, 0, 0], "system": false})", {5, 0}},
        {R"("RandomCurveAnimationHelper": {"type": "Position", "end": [1, 2, 3], "randomEnd": true,
            "radiusEndMin": 5, "radiusEndMax": 5, "angle": 0})",
         {6, 2}},
        {R"("RandomMultipleAnimationHelper": {"position": true, "randomEnd": true, "radiusEndMin": 5,
            "radiusEndMax": 5, "angle": 0, "offsetAngle": 90})",
         {0, 5}}};
    for (const auto& [tween, end] : cases)
    {
        const SceneObject* object =
            FromContent(R"({"position": [10, 20, 0], "components": [{)" + tween + "}]}");
        Run(3);
        EXPECT_THAT(object->LocalPosition(), IsAt(end.x, end.y)) << tween;
    }
}

TEST_F(MotionTest, AShowHelperPlaysItsGroupBothWays)
{
    const SceneObject* panel = Open(R"([{"id": "p", "components": [{"Rect": {"size": [100, 40]}},
        {"ShowHelper": {"dataKey": "open", "simple": false}}, {"AnimationManagerHelper": {"list": ["#p"]}},
        {"ListAnimationHelper": {"type": "Vertical", "time": 0.25, "autoPlay": false}}]}])")
                                   ->Child(0);
    // No value is bound for "open", which counts as closed. The panel folds to height 0 but stays
    // active, as it has to be there to unfold again.
    Run(4);
    EXPECT_THAT(panel->Find<Rect>()->Size(), IsAt(100, 0));
    EXPECT_TRUE(panel->IsActive());
    Set("open", true);
    Run(4);
    EXPECT_THAT(panel->Find<Rect>()->Size(), IsAt(100, 40));
}

}}
