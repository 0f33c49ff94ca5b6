/*
 * Fires each skill engine from one squad at another and disturbs the casts in every way that Twist
 * lists. A cast must end by itself, apply the expected changes and give its engine and effect back
 * to the pool, once each and with nothing left below the squads. Every twist plays two rounds in
 * the same scene, because faults in what was given back show only when it is used again. Two
 * further tests check the plan numbers of a battle and the end of a scene in mid-cast.
 */
#include "engine/base/Log.h"
#include "engine/tree/ObjectTree.h"
#include "game/objects/entities/TrailData.h"
#include "tests/game/skills/SkillScene.h"

#include <set>

namespace Qel {

namespace {

struct Plan
{
    const char* engine;
    const char* effect;
    // What two whole casts of two changes each apply, from a squad of two.
    size_t changes;
    // The number under which a battle finds the engine. With -1 there is none, and the service
    // answers with BaseEngine.
    int32_t battlePlan = -1;
};

constexpr Plan plans[] = {
    {"ShootEngine", "Bullet", 4, 0},
    {"ThrowEngine", "Missile", 4, 1},
    {"AttackEngine", "Bullet", 4},
    {"WreckEngine", "Missile", 4},
    {"RayShootEngine", "Bullet", 0},
    {"RayThrowEngine", "Missile", 0},
    {"AutoEngine", "Missile", 8, 3},
    {"FallEngine", "Bullet", 8, 10},
    {"MultipleEngine", "Glow", 4, 4},
    {"MultipleShootEngine", "Bullet", 4, 8},
    {"MultipleThrowEngine", "Bullet", 4, 9},
    {"MultipleAutoEngine", "Missile", 4, 12},
    {"MultipleSpitEngine", "Bullet", 4, 13},
    {"LaserEngine", "Beam", 4, 2},
    {"BuffEngine", "Glow", 4, 5},
    {"AreaEngine", "Glow", 4, 7},
    {"GroupEngine", "Glow", 0, 11},
    {"DefaultEngine", "Glow", 4, 99},
    {"BasicEngine", "Glow", 4},
    {"ComplexEngine", "Glow", 4},
};

// The order counts: Play expects the full number of changes for everything from NoEffect to
// NoSpeed, and Count bounds the loop over all twists.
enum class Twist
{
    None,
    Cancelled,
    CancelledByItsHit,
    NoEffect,
    MissingEffect,
    WrongEffect,
    NoSkins,
    NoSpeed,
    TargetRecycled,
    CasterRecycled,
    Count
};

class EveryEngine : public SkillScene, public testing::WithParamInterface<Plan>
{
protected:
    std::shared_ptr<Skill> SkillWith(Twist twist)
    {
        const Plan& plan = GetParam();
        const auto skill =
            SkillFor(plan.engine, twist == Twist::NoEffect        ? ""
                                  : twist == Twist::MissingEffect ? "Missing"
                                  : twist == Twist::WrongEffect ? (plan.effect[0] == 'G' ? "Bullet" : "Glow")
                                                                : plan.effect);
        skill->number = 2;
        skill->castTime = 0.25f;
        skill->intervalTime = 0.25f;
        skill->sustainedTime = StandsStill() ? 1 : 0;
        skill->speed = twist == Twist::NoSpeed ? 0 : 5;
        return skill;
    }
    bool StandsStill() const
    {
        // Beams and glows stay in place and need a time to stand. MultipleEngine has a glow too
        // but is left out, so it gets no sustained time.
        return std::set<std::string_view>{"Beam", "Glow"}.contains(GetParam().effect) &&
               GetParam().engine != std::string_view("MultipleEngine");
    }

    static void Recycle(Squad& squad)
    {
        const std::string key = squad.Object().Name();
        ObjectService::single()->DestroyObj(&squad.Object());
        // Takes the same object out of the pool again and puts it far away, so casts still running
        // meet a squad that is in use but is no longer theirs. The key is copied first, while the
        // object is surely in place.
        CacheService::single()->GetCache(key)->SetPosition({0, 0, 99});
        squad.pending = 0;
        squad.changes.clear();
    }

    void Play(Twist twist)
    {
        const auto skill = SkillWith(twist);
        Squad& caster = MakeSquad({}, 2, twist != Twist::NoSkins);
        Squad& target = MakeSquad({5, 0, 0}, 2, twist != Twist::NoSkins);
        // The second round runs on what the first gave back.
        for (int round = 0; round < 2; round++)
        {
            target.changes.clear();
            PoolRef<BaseEngine> casts[2];
            // The callback refers to casts, which lives for one round, so it is removed before the
            // round ends.
            target.onChange = [&] {
                for (const auto& cast : casts)
                    if (cast && twist == Twist::CancelledByItsHit)
                        cast->Cancel();
            };
            for (auto& cast : casts)
            {
                cast = Fire(caster, skill, target, 2);
                // The second cast starts one frame after the first, so both are under way when the
                // twist strikes.
                RunFrames(1);
            }
            RunFrames(2);
            if (twist == Twist::TargetRecycled)
                Recycle(target);
            if (twist == Twist::CasterRecycled)
                Recycle(caster);
            for (const auto& cast : casts)
            {
                // The reference is empty if the cast has already ended, for example by its own
                // hit.
                if (cast && twist == Twist::Cancelled)
                    cast->Cancel();
                FramesUntilEnd(cast);
                EXPECT_FALSE(cast);
            }
            target.onChange = nullptr;

            EXPECT_EQ(target.pending, 0);
            if (twist == Twist::TargetRecycled)
                EXPECT_THAT(target.changes, testing::IsEmpty());
            else if (twist == Twist::None || (twist >= Twist::NoEffect && twist <= Twist::NoSpeed))
                EXPECT_EQ(target.changes.size(), GetParam().changes);
            // A recycled squad stands at 99, and the second round has to start from the same
            // distance as the first.
            target.Object().SetPosition({5, 0, 0});
            caster.Object().SetPosition({});
        }
        RunFrames(1);
        for (const SceneObject* root : {&container, &caster.Object(), &target.Object()})
        {
            EXPECT_THAT(root->FindBelow<Effect>(), testing::IsEmpty());
            EXPECT_THAT(root->FindBelow<BaseEngine>(), testing::IsEmpty());
        }
        // Two casts overlapped, so at least two engine objects must have come back; for the effect
        // one is enough, and none may exist if it was empty or missing.
        ExpectPooledOnce("Empty-skill" + std::to_string(skill->refInfo.id), 2);
        const bool hasEffect = twist != Twist::NoEffect && twist != Twist::MissingEffect;
        ExpectPooledOnce("Effects-Skill/" + skill->effect, hasEffect ? 1 : 0);
    }

    // Empties the pool under this key. An object that was given back twice comes out twice and
    // fails the insert. The objects are then destroyed, so the next twist starts without them.
    static void ExpectPooledOnce(const std::string& key, size_t least)
    {
        std::set<SceneObject*> pooled;
        while (SceneObject* object = CacheService::single()->GetCache(key))
            EXPECT_TRUE(pooled.insert(object).second) << key;
        EXPECT_GE(pooled.size(), least) << key;
        for (SceneObject* object : pooled)
        {
            // An object with an engine must come back without children. Others, such as effects,
            // may keep theirs and count as 0.
            EXPECT_THAT(object->FindBelow<BaseEngine>().empty() ? 0 : object->ChildCount(), 0u)
                << "left below " << key;
            object->DestroyNow();
        }
    }
};

}

TEST_P(EveryEngine, EndsCleanlyWhateverHappensToTwoOverlappingCasts)
{
    Log::SetConsole(false);
    for (int twist = 0; twist < int(Twist::Count); twist++)
    {
        SCOPED_TRACE(twist);
        // A new capture for each twist, so a missing effect in one does not count for the next.
        const Log::Capture log;
        Play(Twist(twist));
        EXPECT_EQ(log.Count("GetObj miss") > 0, Twist(twist) == Twist::MissingEffect);
        for (const Log::Line& line : log.Lines())
            EXPECT_NE(line.severity, Log::Severity::Exception) << line.text;
        EXPECT_EQ(
            World().Query<SkillData>().Count() + World().Query<CastRayData>().Count() +
                World().Query<CastShootTrailData>().Count() + World().Query<CastTargetTrailData>().Count() +
                World().Query<CastThrowTrailData>().Count() + World().Query<CastAutoTrailData>().Count(),
            0u);
    }
    Log::SetConsole(true);
}

TEST_P(EveryEngine, HasItsPlanInABattle)
{
    const auto skill = SkillFor(GetParam().engine);
    EngineService::single()->OnInit();
    SkillPlans::RegisterForBattle();
    skill->skillPlan = GetParam().battlePlan;
    EXPECT_EQ(Classes::NameOf(EngineService::single()->GetType(*skill)),
              skill->skillPlan < 0 ? "BaseEngine" : GetParam().engine);
}

TEST_P(EveryEngine, EndsWithItsSceneInMidCast)
{
    const PoolRef<BaseEngine> cast = Fire(MakeSquad({}, 2), SkillWith(Twist::None), MakeSquad({5, 0, 0}, 2));
    RunFrames(4);
    // If the cast were already over, the end of the scene would have nothing to interrupt.
    ASSERT_TRUE(cast);
    ObjectTree::Get().EndScene();
    RunFrames(20);
    EXPECT_FALSE(cast);
    EXPECT_EQ(World().Query<LocalTransform>().Count() + World().Query<SkillData>().Count(), 0u);
}

INSTANTIATE_TEST_SUITE_P(, EveryEngine, testing::ValuesIn(plans),
                         [](const auto& info) { return info.param.engine; });

}
