/*
 * Fires single shots from one squad at another and counts the frames until each cast ends, while a
 * spy effect records launches, moves, sizes and hits. The recorder is static, so a test that loops
 * over engines clears it before each cast. The cases cover where each engine lands when its target
 * moves or disappears, how a cast behaves when it is cancelled or started again from within a hit,
 * and what the ray engines need before they hit something.
 */
#include "game/objects/entities/CastColliderSystem.h"
#include "tests/game/skills/SkillScene.h"

namespace Qel {

using testing::ElementsAre;

class ShotEngineTest : public SkillScene
{
protected:
    Squad& caster = MakeSquad({});
    Squad& target = MakeSquad({10, 0, 0});
    const SpyEffect::Calls& calls = SpyEffect::calls;
};

TEST_F(ShotEngineTest, EachArrivesAtItsTimeAndBurstsAtItsPoint)
{
    // The flight takes two seconds, or 16 frames. The target steps aside after the launch.
    const struct
    {
        // ShootEngine bursts at 15/16 of the way to where the target stands now: 10 * 0.9375 =
        // 9.375 and 4 * 0.9375 = 3.75. AttackEngine reaches the moved target itself, while the two
        // after it keep to the point aimed at on launch. The ray engines report no impact here, as
        // nothing is there for them to strike.
        const char* engine;
        int frames;
        std::optional<Vec3f> impact;
    } cases[] = {{"ShootEngine", 16, Vec3f{9.375f, 0, 3.75f}}, {"AttackEngine", 17, Vec3f{10, 0, 4}},
                 {"ThrowEngine", 17, Vec3f{10, 0, 0}},         {"WreckEngine", 18, Vec3f{10, 0, 0}},
                 {"RayShootEngine", 17, std::nullopt},         {"RayThrowEngine", 21, std::nullopt}};
    for (const auto& one : cases)
    {
        SCOPED_TRACE(one.engine);
        SpyEffect::calls = {};
        target.Object().SetPosition({10, 0, 0});
        const auto cast = Fire(caster, SkillFor(one.engine), target);
        target.Object().SetPosition({10, 0, 4});
        EXPECT_EQ(FramesUntilEnd(cast), one.frames);
        EXPECT_THAT(calls.launches, ElementsAre(IsAt(0, 0, 0)));
        ASSERT_EQ(calls.hits.size(), one.impact ? 1u : 0u);
        if (one.impact)
            EXPECT_THAT(calls.hits[0], IsWithin(1e-3f, *one.impact));
    }
}

TEST_F(ShotEngineTest, AThrowRaisesTheSkinAndFliesInAnArc)
{
    FramesUntilEnd(Fire(caster, SkillFor("ThrowEngine"), target));
    EXPECT_NEAR(caster.At(0)->angle, -62.97f, 0.01f);
    // Frame 8 is one second into the flight, so the throw is halfway across and 9.8 - 4.9 = 4.9
    // high.
    EXPECT_THAT(calls.moves.at(8), IsAt(5, 4.9f, 0));
}

TEST_F(ShotEngineTest, AShotFliesOnToTheLastPointOfATargetThatIsGone)
{
    const auto cast = Fire(caster, SkillFor("ShootEngine"), target);
    RunFrames(4);
    ObjectService::single()->DestroyObj(&target.Object());
    // The move comes after the target is destroyed, so a shot that still read its position would
    // land far off at z = 99.
    target.Object().SetPosition({0, 0, 99});
    FramesUntilEnd(cast);
    EXPECT_THAT(calls.hits, ElementsAre(IsAt(9.375f, 0, 0)));
}

TEST_F(ShotEngineTest, AReadySkillGrowsUntilItsLaunch)
{
    for (const auto& [engine, base] :
         {std::pair{"ShootEngine", 0}, {"AttackEngine", 0}, {"RayShootEngine", 1}})
    {
        SCOPED_TRACE(engine);
        SpyEffect::calls = {};
        const auto skill = SkillFor(engine);
        skill->castType = SkillCastType::Ready;
        skill->readyTime = 0.5f;
        FramesUntilEnd(Fire(caster, skill, target));
        // Half a second of readying is four frames, so the size grows by a quarter in each. The
        // ray starts from size 1 instead of 0.
        EXPECT_THAT(calls.sizes, ElementsAre(base + 0.25f, base + 0.5f, base + 0.75f, base + 1));
    }
    EXPECT_EQ(target.changes.size(), 2u) << "the ray has nobody in its way";
}

TEST_F(ShotEngineTest, WithoutItsTargetACastIsCancelledAtIgnition)
{
    for (const char* name :
         {"ShootEngine", "AttackEngine", "AutoEngine", "MultipleEngine", "MultipleAutoEngine",
          "MultipleShootEngine", "MultipleSpitEngine", "LaserEngine", "BuffEngine", "BasicEngine"})
    {
        const PoolRef<BaseEngine> cast = EngineService::single()->MakeEngine(caster, SkillFor(name), 0);
        cast->Ignition();
        EXPECT_FALSE(cast) << name;
    }
    EXPECT_THAT(calls.launches, testing::IsEmpty());
}

TEST_F(ShotEngineTest, AHitMayStartTheNextCastOnTheSameEngine)
{
    const auto skill = SkillFor("ShootEngine");
    PoolRef<BaseEngine> cast = Fire(caster, skill, target);
    const BaseEngine* first = cast.Get();
    target.onChange = [&] {
        // The second cast hits the same target and calls this again; without the return each hit
        // would start another cast.
        if (target.changes.size() > 1)
            return;
        cast->Cancel();
        cast = Fire(caster, skill, target);
        // The cancelled engine is back in its pool at once, so the new cast gets the same object
        // while the old hit is still being handled.
        EXPECT_EQ(cast.Get(), first);
    };
    EXPECT_EQ(FramesUntilEnd(cast), 32);
    EXPECT_EQ(target.pending, 0);
}

TEST_F(ShotEngineTest, ARayThrowBurstsOnTerrainAndLeavesNoHitForTheNextCast)
{
    EntitySystems::Add<CastColliderSystem>();
    const Entity ground = Make({0, -1.5f, 0}, TerrainData(), EntityCollider::Box({}, {99, 2, 99}));
    caster.At(0)->LookAt({1, 0, 0});
    const auto skill = SkillFor("RayThrowEngine");
    FramesUntilEnd(Fire(caster, skill, target));
    // The top of the ground is at -1.5 + 1 = -0.5. The throw falls at about 9.8 and moves 5 across
    // when it passes y = 0 at x = 10, so the last half unit down carries it about 0.25 further.
    EXPECT_THAT(calls.hits, ElementsAre(IsWithin(0.1f, Vec3f{10.25f, -0.5f, 0})));

    const auto cancelled = Fire(caster, skill, target);
    // Stops at the moment a hit is recorded but not yet used, so that the cancel below has one to
    // clear away. The check of the cast keeps the loop from running forever if it ends first.
    while (World().Query<RayHitData>().Count() == 0 && cancelled)
        RunFrames(1);
    cancelled->Cancel();
    World().Destroy(ground);
    EXPECT_EQ(FramesUntilEnd(Fire(caster, skill, target)), 21);
    EXPECT_EQ(calls.hits.size(), 1u);
}

}
