/*
 * Fires casts of several shots and checks who shoots, at whom, and how the changes to the target
 * are shared out. The caster has three members and the target two, so that turns wrap round at
 * different points. Shots are half a second, or 4 frames, apart unless a test sets another
 * interval. The last tests take away shooters or ask for more moments than there are shots, and
 * the cast must still end with nothing pending.
 */
#include "tests/game/skills/SkillScene.h"

namespace Qel {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class VolleyEngineTest : public SkillScene
{
protected:
    std::shared_ptr<Skill> Volley(std::string_view engine, int32_t number = 0)
    {
        const auto skill = SkillFor(engine);
        skill->number = number;
        skill->intervalTime = 0.5f;
        return skill;
    }

    Squad& caster = MakeSquad({}, 3);
    Squad& target = MakeSquad({10, 0, 0}, 2);
    const SpyEffect::Calls& calls = SpyEffect::calls;
};

TEST_F(VolleyEngineTest, MembersShootInTurnAtTheMembersOfTheTarget)
{
    for (const char* engine : {"MultipleShootEngine", "MultipleSpitEngine"})
    {
        SpyEffect::calls = {};
        target.changes.clear();
        FramesUntilEnd(Fire(caster, Volley(engine), target, 3));
        EXPECT_THAT(calls.launches, ElementsAre(IsAt(0, 0, 0), IsAt(0, 0, 1), IsAt(0, 0, 2)));
        // The third shot finds no third member in the target and starts again with the first, at z
        // = 0.
        EXPECT_THAT(calls.hits, ElementsAre(IsAt(10, 0, 0), IsAt(10, 0, 1), IsAt(10, 0, 0)));
        EXPECT_THAT(target.changes, ElementsAre(1, 2, 3));
    }
    FramesUntilEnd(Fire(caster, Volley("MultipleAutoEngine", 2), target, 6));
    // The first three entries remain from the loop above. The six new ones are two shots for each
    // of three members.
    EXPECT_THAT(target.changes, ElementsAre(1, 2, 3, 1, 2, 3, 4, 5, 6));
}

TEST_F(VolleyEngineTest, AutoShotsFollowTheirMembersAndEachAppliesTheWholeCast)
{
    const auto cast = Fire(caster, Volley("AutoEngine", 3), target, 2);
    RunFrames(4);
    target.Object().SetPosition({10, 0, 5});
    FramesUntilEnd(cast);
    EXPECT_THAT(calls.hits, ElementsAre(IsAt(10, 0, 5), IsAt(10, 0, 6), IsAt(10, 0, 5)));
    // Each of the three shots applies both moments, so 1, 2 comes three times instead of being
    // divided among them.
    EXPECT_THAT(target.changes, ElementsAre(1, 2, 1, 2, 1, 2));
}

TEST_F(VolleyEngineTest, FallingShotsScatterAlikeInEveryCast)
{
    const auto skill = Volley("FallEngine", 4);
    skill->range = 5;
    for (int cast = 0; cast < 2; cast++)
        FramesUntilEnd(Fire(caster, skill, target));
    ASSERT_EQ(calls.hits.size(), 8u);
    for (size_t i = 0; i < 4; i++)
    {
        const Vec3f offset = calls.hits[i] - Vec3f{10, 0, 0};
        EXPECT_THAT(std::max(std::abs(offset.x), std::abs(offset.z)),
                    testing::AllOf(testing::Gt(0), testing::Le(4)));
        // Launch and hit are shifted by the same offset, so what remains is the place of the
        // member: 0, 1, 2 and again 0 for the fourth shot.
        EXPECT_THAT(calls.launches[i] - offset, IsAt(0, 0, float(i % 3)));
        // The second cast must repeat the offsets of the first exactly.
        EXPECT_THAT(calls.hits[i + 4], IsWithin(0.0f, calls.hits[i]));
    }
}

TEST_F(VolleyEngineTest, ACastEndsAlsoWhenItsLastShotsHaveNobodyToFireThem)
{
    const auto skill = Volley("MultipleShootEngine");
    // The flight of 10 / 100 = 0.1 s is shorter than a frame, so the first shot has landed before
    // the squad is emptied.
    skill->speed = 100;
    const auto cast = Fire(caster, skill, target, 3);
    RunFrames(2);
    caster.number = 0;
    FramesUntilEnd(cast);
    EXPECT_FALSE(cast);
    EXPECT_THAT(target.changes, ElementsAre(1));

    EXPECT_EQ(FramesUntilEnd(Fire(caster, skill, target, 3)), 1);
    EXPECT_EQ(target.pending, 0);
}

TEST_F(VolleyEngineTest, MomentsBeyondTheShotsDoNothing)
{
    const auto skill = Volley("MultipleThrowEngine", 5);
    skill->intervalTime = 0;
    FramesUntilEnd(Fire(caster, skill, target, 5));
    // Without an interval the throws arrive together, so their order is left open. Five moments
    // meet three throws, and the last two are dropped without staying pending.
    EXPECT_THAT(target.changes, UnorderedElementsAre(1, 2, 3));
    EXPECT_EQ(target.pending, 0);
}

}
