/*
 * Checks the engines whose effects stand at a place instead of flying. Each spell has a cast time
 * of half a second, or 4 frames, and then lasts two seconds, or 16 frames. The tests look at the
 * effect objects below the container to see where they are, when they show and in what state they
 * go back to their pool.
 */
#include "game/skills/effects/DefaultEffect.h"
#include "game/skills/effects/LaserEffect.h"
#include "tests/game/skills/SkillScene.h"

namespace Qel {

class SpellEngineTest : public SkillScene
{
protected:
    std::shared_ptr<Skill> Spell(std::string_view engine, std::string effect = "Glow")
    {
        const auto skill = SkillFor(engine, std::move(effect));
        skill->castTime = 0.5f;
        skill->sustainedTime = 2;
        return skill;
    }

    Squad& caster = MakeSquad({1, 0, 0}, 3);
    Squad& target = MakeSquad({10, 0, 0});
};

TEST_F(SpellEngineTest, EachShowsAtItsPlaceFromTheCastMomentUntilItsEnd)
{
    const std::pair<const char*, Vec3f> cases[] = {
        {"AreaEngine", {0, 0, 7}},  {"GroupEngine", {0, 0, 7}}, {"DefaultEngine", {10, 0, 0}},
        {"BuffEngine", {10, 0, 0}}, {"BasicEngine", {1, 0, 0}}, {"ComplexEngine", {1, 0, 0}}};
    for (const auto& [engine, place] : cases)
    {
        SCOPED_TRACE(engine);
        const PoolRef<BaseEngine> cast = EngineService::single()->MakeEngine(caster, Spell(engine), 0);
        // Both a target and a point are set, so the place of the effect tells which of them the
        // engine uses, or whether it stays with the caster.
        cast->Set(&target).Set(Vec3f{0, 0, 7}).Ignition();
        const DefaultEffect& effect = *container.FindBelow<DefaultEffect>().at(0);
        EXPECT_THAT(effect.Object().Position(), IsWithin(0.0f, place));
        // Only ComplexEngine shows its object before the cast moment.
        EXPECT_EQ(effect.obj->IsActive(), engine == std::string_view("ComplexEngine"));
        RunFrames(4);
        EXPECT_TRUE(effect.obj->IsActive() && effect.particle->IsPlaying());
        EXPECT_EQ(FramesUntilEnd(cast), 16);
        EXPECT_FALSE(effect.obj->IsActive() || effect.particle->IsPlaying());
    }
}

TEST_F(SpellEngineTest, ABuffOnOneselfKeepsItsSizeOnEachMember)
{
    const auto skill = Spell("BuffEngine");
    skill->targetRelation = TargetRelation::Self;
    for (Member* member : caster.members)
        member->Object().SetLocalScale({2, 2, 2});
    const auto cast = Fire(caster, skill, caster);
    // The member is scaled by 2, so the effect below it needs 1 / 2 to keep its own size.
    for (Member* member : caster.members)
        EXPECT_THAT(member->Object().Child(0)->LocalScale(), IsAt(0.5f, 0.5f, 0.5f));
    FramesUntilEnd(cast);
    // The pooled effect must be back at scale 1, or its next user would get it at half size.
    EXPECT_THAT(ObjectService::single()->GetObj("Effects", "Skill/Glow")->LocalScale(), IsAt(1, 1, 1));
}

TEST_F(SpellEngineTest, ALaserRunsFromOriginToTargetAndRequestsIt)
{
    Fire(caster, Spell("LaserEngine", "Beam"), target);
    // The target moves before the beam appears, yet the line still ends at x = 10, as its end is
    // fixed at the ignition.
    target.Object().SetPosition({});
    RunFrames(4);
    EXPECT_THAT(container.FindBelow<LineRenderer>().at(0)->points,
                testing::ElementsAre(IsAt(1, 0, 0), IsAt(10, 0, 0)));
    EXPECT_EQ(World().Query<CastTargetData>().Count(), 1u);
    EXPECT_THAT(target.changes, testing::ElementsAre(1));
}

}
