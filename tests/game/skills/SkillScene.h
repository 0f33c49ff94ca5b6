/*
 * Lets a test fire a skill engine from one group of bodies at another and read back what arrived
 * as plain numbers. The fixture registers the content classes and hands its container to the
 * object pool; SkillFor then registers a plan for one engine, MakeSquad builds the caster and the
 * target, and Fire gives the engine its changes and ignites it. The outcome is read from the
 * target squad's records and, with the default effect, from the static call log of SpyEffect.
 * SkillFor has to come before Fire, since the engine is made from the plan registered there.
 */
#pragma once

#include "engine/tree/Classes.h"
#include "engine/view/ViewContent.h"
#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/ObjectsContent.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/objects/entities/CastData.h"
#include "game/objects/services/EngineService.h"
#include "game/skills/SkillPlans.h"
#include "game/skills/SkillsContent.h"
#include "game/skills/effects/EffectComponent.h"
#include "tests/support/EntityScene.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestFighter.h"
#include "tests/support/TestSkin.h"

namespace Qel {

// One member of a squad. It is its own origin and hit object.
using Member = TestSkin;

// Casts and is hit, and counts what reaches it. Member i stands i units behind it along z.
class Squad : public Component, public TestFighter
{
public:
    SceneObject* GetSceneObject() const override { return &Object(); }
    Vec3f GetPosition() const override { return Object().Position(); }
    bool IsAuto() const override { return true; }
    int32_t GetNumber() const override { return number; }
    // A negative index turns into a huge size_t, so the one comparison rejects it together with an
    // index past the end. A squad made without skins answers null for index 0 as well.
    Member* At(int32_t i) const { return size_t(i) < members.size() ? members[size_t(i)] : nullptr; }
    Skin* GetObject(int32_t i) const override { return At(i); }
    CastSkin* GetCastObject() const override { return At(0); }
    CastSkin* GetCastObject(int32_t i) const override { return At(i); }
    SceneObject* GetHit(Cast* cast) override { return GetHit(0, cast); }
    SceneObject* GetHit(int32_t i, Cast*) override { return At(i) ? &At(i)->Object() : nullptr; }
    // Sums signed steps, so equal steps up and down bring it back to zero in whatever order they
    // come.
    void SignChange(Cast*, const Skill&, int32_t step) override { pending += step; }
    void OnChange(Change& change) override
    {
        changes.push_back(change.value);
        // The value is stored before the callback runs, so onChange already finds it at the end of
        // `changes`. An empty callback is skipped.
        if (onChange)
            onChange();
    }

    std::vector<Member*> members;
    int32_t number = 0;
    int32_t pending = 0;
    std::vector<int32_t> changes;
    std::function<void()> onChange;
};

// Records what an engine asks of its projectile.
class SpyEffect : public EffectComponent, public PowerLaunchEffect
{
public:
    struct Calls
    {
        std::vector<Vec3f> launches, moves, hits;
        std::vector<float> sizes;
    };
    // Static, so a test can read the calls without holding the effect, even after it has gone back
    // to the pool. The instances in a scene write to the same lists, and the constructor of
    // SkillScene empties them.
    static inline Calls calls;

    void OnCreate() override { entity = OwnedEntity::Create(); }
    void Ready(Vec3f, Quat) override {}
    void Size(float size) override { calls.sizes.push_back(size); }
    void Launch(Vec3f position, Quat) override { calls.launches.push_back(position); }
    void Move(Vec3f position) override { calls.moves.push_back(position); }
    // The rotation is dropped, so both ways of moving end up in the one list of positions.
    void Move(Vec3f position, Quat) override { Move(position); }
    void Hit(const RayHitData& hit) override { calls.hits.push_back(hit.point); }
    // Goes back to the pool at once, with no particle or trail to wait for.
    void Clear() override { ReturnToPool(); }
};

class SkillScene : public EntityScene
{
protected:
    SkillScene()
    {
        // The members declared below, the assets and the container among them, are already built
        // when this body runs.
        ViewContent::Register();
        ObjectsContent::Register();
        SkillsContent::Register();
        // This is the name under which the spy template in `assets` asks for the component, so it
        // must be known before that template is built.
        Classes::AddComponent(ComponentType::Of<SpyEffect>(), "SpyEffect");
        // Static state outlives a fixture; without this a test would count the calls of the one
        // before it.
        SpyEffect::calls = {};
        ObjectService::single()->SetContainer(&container);
    }

    // A skill with a plan of its own for this engine.
    std::shared_ptr<Skill> SkillFor(std::string_view engine, std::string effect = "Spy")
    {
        // The row only gives Skill 25 slots to read from. What the tests depend on is set by hand
        // below.
        Value row = Value::Array(25);
        auto skill = std::make_shared<Skill>(row);
        // One number serves as both the plan's and the skill's id. The first skill gets 1, the
        // second 2, so two skills in a test can use different engines without replacing each
        // other's plan.
        skill->skillPlan = skill->refInfo.id = ++skills;
        skill->effect = std::move(effect);
        skill->speed = 5;
        // The result of the lookup is dereferenced, so `engine` must name a class that the
        // constructor has registered.
        EngineService::single()->RegisterSkillPlan(skills, *Classes::FindComponent(engine));
        EngineService::single()->skillMap[skills] = skill;
        return skill;
    }

    // Without skins, it still has the number.
    static Squad& MakeSquad(Vec3f position, int32_t number = 1, bool hasSkins = true)
    {
        // Counts across the tests of a process, so the names squad0, squad1 and so on do not
        // repeat.
        static int made = 0;
        Squad& squad = *ObjectService::single()->MakeEmpty<Squad>("squad" + std::to_string(made++), position);
        squad.number = number;
        // Without skins the loop body never runs: `number` is kept while `members` stays empty,
        // and At then answers null.
        for (int32_t i = 0; hasSkins && i < number; i++)
        {
            squad.members.push_back(SceneObject::New("member", &squad.Object())->Add<Member>());
            squad.members.back()->Object().SetLocalPosition({0, 0, float(i)});
        }
        return squad;
    }

    // At the target and its position, with the changes 1 to `changes`.
    static PoolRef<BaseEngine> Fire(Squad& caster, const std::shared_ptr<Skill>& skill, Squad& target,
                                    int32_t changes = 1)
    {
        LifeChange result = {&target, {}};
        // The values tell the changes apart: 3 gives 1, 2, 3, so a squad's `changes` shows which
        // of them arrived and in what order. Zero gives a result without changes.
        for (int32_t value = 1; value <= changes; value++)
            result.changes.emplace_back(Change::Make())->value = value;
        const PoolRef<BaseEngine> engine = EngineService::single()->MakeEngine(caster, skill, 0);
        // Ignition comes last, once the engine has its target, its changes and its point. The
        // point is where the target stands now; it is passed by value and does not follow the
        // squad.
        engine->Set(std::move(result)).Set(target.GetPosition()).Ignition();
        return engine;
    }

    // Runs frames until the reference turns empty, which it does once the engine is back in the
    // pool, and returns how many it took. An engine that is already over gives 0. The limit of 200
    // keeps one that does not end from hanging the test, so a result of 200 should be read as a
    // failure to end.
    static int FramesUntilEnd(const PoolRef<BaseEngine>& engine)
    {
        int frames = 0;
        for (; engine && frames < 200; frames++)
            RunFrames(1);
        return frames;
    }

    // A "#name" refers to the object with that id, which is either a child or, as with "#all", the
    // object itself. Some numbers are relied on by tests: the bullet's body has scale 0.5, so a
    // charge of 0.8 must show as 0.4. Objects marked inactive stay hidden until their effect
    // switches them on.
    const TestAssets assets{{
        {"effects/skill/spy", AssetKind::Template, R"({"components": [{"SpyEffect": {}}]})"},
        {"effects/skill/bullet", AssetKind::Template, R"({
            "components": [{"BulletEffect": {"projectileParticle": "#body", "explosionParticle": "#burst"}}],
            "children": [{"id": "body", "scale": [0.5, 0.5, 0.5], "components": [{"ParticlePlayer": {"loop": true}}]},
                         {"id": "burst", "components": [{"ParticlePlayer": {"burst": 1}}]}]})"},
        {"effects/skill/missile", AssetKind::Template, R"({
            "components": [{"MissileEffect": {"projectile": "#body", "trails": ["#body"]}}],
            "children": [{"id": "body", "active": false, "components": [{"TrailRenderer": {}}]}]})"},
        {"effects/skill/glow", AssetKind::Template, R"({
            "components": [{"DefaultEffect": {"obj": "#light", "particle": "#sparks"}}],
            "children": [{"id": "light", "active": false},
                         {"id": "sparks", "active": false, "components": [{"ParticlePlayer": {"loop": true}}]}]})"},
        {"effects/skill/beam", AssetKind::Template, R"({
            "components": [{"LaserEffect": {"projectile": "#line"}}],
            "children": [{"id": "line", "active": false, "components": [{"LineRenderer": {}}]}]})"},
        {"effects/warp", AssetKind::Template, R"({"components": [{"WarpEffect": {}}]})"},
        {"effects/buff", AssetKind::Template, R"({"id": "all",
            "components": [{"BuffEffect": {"particle": "#all"}}, {"ParticlePlayer": {"loop": true}}]})"},
        {"effects/rain", AssetKind::Template, R"({"id": "all",
            "components": [{"EnvironmentEffect": {"particle": "#all"}}, {"ParticlePlayer": {"loop": true}}]})"},
    }};
    SceneObject& container = *SceneObject::New("Container");
    // The last id given out. Ids start at 1, so 0 belongs to no skill of this fixture.
    int32_t skills = 0;
};

}
