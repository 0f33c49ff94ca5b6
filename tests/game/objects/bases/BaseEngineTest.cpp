/*
 * Tests the course of a skill cast, from the ready phase through start and casts to its end. The
 * fixture registers OpenEngine as plan 0 and its Make ties each engine to one CastNotes, where
 * notices and the Cast hook add their words in order. A test ignites the engine, lets frames pass
 * or cancels, and compares the text. The targets count the changes and signs that reach them.
 */
#include "game/objects/bases/BaseEngine.h"

#include "game/objects/entities/CastData.h"
#include "game/objects/services/EngineService.h"
#include "tests/game/objects/ObjectScene.h"

namespace Qel { namespace {

using testing::ElementsAre;

struct CastNotes : Referable, BaseEngine::Notice
{
    void Start(const Skill&) override { Note("Start"); }
    void End(const Skill&) override { Note("End"); }
    void Ready(const Skill&) override { Note("Ready"); }
    void Stop(const Skill&) override { Note("Stop"); }
    void Cancel(const Skill&) override { Note("Cancel"); }
    void Note(const std::string& what)
    {
        text += what + " ";
        // Cancels from inside the notice or hook, while the engine is still in the middle of a
        // phase.
        if (what == cancelAt)
            engine->Cancel();
    }

    // Each word is followed by a space, so the expected texts end with one too.
    std::string text;
    std::string cancelAt;
    BaseEngine* engine = nullptr;
};

// Opens the protected members to the tests and notes its casts. The word is in lower case to tell
// the hook from the notices.
struct OpenEngine : BaseEngine
{
    using BaseEngine::CastTarget, BaseEngine::CheckEntity, BaseEngine::entity, BaseEngine::HitTarget,
        BaseEngine::HitTargets, BaseEngine::multiple, BaseEngine::power, BaseEngine::Stop,
        BaseEngine::UpdatePower;
    // Turns on the signs that the targets count.
    void OnInit() override { sign = true; }
    void Cast() override { notes->Note("cast"); }

    CastNotes* notes = nullptr;
};

class BaseEngineTest : public ObjectScene
{
protected:
    // Skills whose text names no plan get plan 0, and so this engine.
    BaseEngineTest() { EngineService::single()->RegisterSkillPlan(0, ComponentType::Of<OpenEngine>()); }

    OpenEngine& Make(std::shared_ptr<const Skill> skill)
    {
        auto& engine = dynamic_cast<OpenEngine&>(*EngineService::single()->MakeEngine(caster, skill, 7));
        // The service may hand out an engine that was used before, so both pointers are set anew
        // each time.
        engine.notes = &notes;
        notes.engine = &engine;
        return engine;
    }
    // Each target gets the changes 1, 2 and so on.
    static std::vector<LifeChange> Changes(std::vector<std::pair<TestControl*, int>> counts)
    {
        std::vector<LifeChange> all;
        for (const auto& [target, count] : counts)
        {
            all.push_back({target, {}});
            for (int i = 1; i <= count; i++)
                all.back().changes.emplace_back(Change::Make())->value = i;
        }
        return all;
    }

    CastNotes notes;
    TestControl& caster = TestControl::Make();
    TestControl& target = TestControl::Make({}, TestControl::Definition(2));
};

// Types 1 and 3 begin with Ready, so their Start comes at 1 s and not at once. A cancel in the
// ready phase gives Stop and no change. Between Start and cast it gives no notice, but the target
// gets its change. After the cast, types 0 and 1 still deliver the change, while types 2 and 3
// give Cancel instead. A cancel after 9 s comes after the end and does nothing.
TEST_F(BaseEngineTest, GivesTheNoticesOfEachTypeAndNothingReachesTheNextCast)
{
    // Ready for a second, cast time a second, then two seconds to the end.
    const struct
    {
        int type;
        float cancelAfter;
        const char* notices;
        size_t changes;
    } cases[] = {
        {0, 9, "Start cast End ", 0},
        {0, 0.5, "Start ", 1},
        {0, 2, "Start cast ", 1},
        {1, 9, "Ready Start cast End ", 0},
        {1, 0.5, "Ready Stop ", 0},
        {1, 1.5, "Ready Start ", 1},
        {1, 3, "Ready Start cast ", 1},
        {2, 9, "Start cast End ", 0},
        {2, 0.5, "Start ", 1},
        {2, 2, "Start cast Cancel ", 0},
        {3, 9, "Ready Start cast End ", 0},
        {3, 0.5, "Ready Stop ", 0},
        {3, 1.5, "Ready Start ", 1},
        {3, 3, "Ready Start cast Cancel ", 0},
    };
    // Lets the ready phase go on by itself; otherwise types 1 and 3 would wait for Confirm.
    caster.isAuto = true;
    for (const auto& each : cases)
    {
        SCOPED_TRACE(Format("type {0}, cancel after {1}", each.type, each.cancelAfter));
        const auto skill = SkillOf(R"({"readyTime": 1, "castTime": 1, "sustainedTime": 2})");
        skill->castType = SkillCastType(each.type);
        OpenEngine& engine = Make(skill);
        const PoolRef<BaseEngine> held = &engine;
        engine.Set(Changes({{&target, 1}})).Ignition(&notes);
        RunSeconds(each.cancelAfter);
        engine.Cancel();
        EXPECT_EQ(std::exchange(notes.text, ""), each.notices);
        EXPECT_EQ(std::exchange(target.changes, {}).size(), each.changes);
        // Whichever way the cast ended, each sign it set is taken back.
        EXPECT_EQ(target.signs, 0);

        // The pool gives the same object again. The reference from the cast before must be empty
        // by now, although the address is the same.
        ASSERT_EQ(&Make(skill), &engine);
        EXPECT_FALSE(held);
        EXPECT_FALSE(engine.HasTarget());
        // Longer than the 4 s of a whole cast, so a timer left over from the first one would add a
        // notice or end the engine.
        RunSeconds(5);
        EXPECT_TRUE(engine.IsActive());
        engine.Stop();
        EXPECT_EQ(notes.text, "");
    }
    EXPECT_EQ(World().Query<SkillData>().Count(), 0u);
}

TEST_F(BaseEngineTest, APhaseStopsWhenANoticeOrHookHasEndedTheCast)
{
    // The skill would fire three times. When the hook itself cancels, the first cast must be the
    // last.
    for (const auto& [cancelAt, notices] :
         {std::pair("Ready", "Ready Stop "), {"Start", "Ready Start "}, {"cast", "Ready Start cast "}})
    {
        notes.cancelAt = cancelAt;
        OpenEngine& engine = Make(SkillOf(R"({"castType": 1, "number": 3, "sustainedTime": 1})"));
        engine.multiple = true;
        engine.Ignition(&notes);
        // In the first case the cast has already ended in its Ready notice, and Confirm must not
        // revive it.
        engine.Confirm();
        RunSeconds(2);
        EXPECT_EQ(std::exchange(notes.text, ""), notices);
    }
}

TEST_F(BaseEngineTest, FiresAsOftenAsTheSkillSays)
{
    const struct
    {
        const char* skill;
        bool multiple;
        const char* notices;
        int payments;
    } cases[] = {
        {R"({"number": 3})", true, "Start cast cast cast ", 1},
        {R"({"number": 1})", true, "Start ", 1},
        {R"({"intervalTime": 0.75})", true, "Start cast cast ", 1},
        {R"({"castType": 2, "intervalTime": 0.75, "sustainedTime": 5})", false, "Start cast cast cast ", 1},
        {R"({"castType": 2, "intervalTime": 0.75})", false, "Start cast cast ", 2},
    };
    for (const auto& each : cases)
    {
        OpenEngine& engine = Make(SkillOf(each.skill));
        engine.multiple = each.multiple;
        engine.Ignition(&notes);
        // A second ignition during a cast changes nothing: one Start is noted, and the notes of
        // the first call stay in use.
        engine.Ignition();
        RunSeconds(1);
        EXPECT_EQ(notes.text, each.notices) << each.skill;
        // A cast of type 2 without a sustained time pays for each interval: in 1 s it fires at 0
        // and at 0.75 s, so it pays twice.
        EXPECT_EQ(std::exchange(caster.payments, 0), each.payments) << each.skill;
        engine.Stop();
        notes.text = "";
    }
    Make(SkillOf(R"({"castType": 2, "intervalTime": 0.5})")).Ignition(&notes);
    // Lets the first cast be paid. From then on the caster cannot pay, so the next interval brings
    // Cancel in place of a cast.
    Frame::Run();
    caster.canPay = false;
    RunSeconds(2);
    EXPECT_EQ(notes.text, "Start cast Cancel ");
}

TEST_F(BaseEngineTest, PowerGrowsThroughTheReadyPhase)
{
    OpenEngine& engine = Make(SkillOf(R"({"castType": 1, "readyTime": 4, "range": 3})"));
    // UpdatePower sets the member and the comma then reads it, so each call gives the value of
    // this moment.
    const auto power = [&] { return engine.UpdatePower(), engine.power; };
    EXPECT_EQ(power(), 0);
    engine.Ignition();
    EXPECT_EQ(power(), 0.15f);
    engine.Set(1.0f);
    RunSeconds(1);
    EXPECT_EQ(power(), 0.5f);
    engine.CastTarget(Vec3f());
    // At power 0.5 the radius is 1.5 times the range of 3.
    EXPECT_EQ(World().Get<CastColliderData>(engine.entity).radius, 4.5f);
    // The form of the argument decides which data the entity gets: a point gives a collider, a
    // second vector a ray, and a list of entities the targets.
    engine.CastTarget({}, {0, 0, 5});
    EXPECT_TRUE(World().Get<CastRayData>(engine.entity).multiple);
    engine.CastTarget(std::array{caster.GetEntity(), target.GetEntity()});
    EXPECT_EQ(World().Get<std::vector<CastTargetsData>>(engine.entity).size(), 2u);
    // Well past the 4 s of the ready phase, so the power has stopped at 1.
    RunSeconds(9);
    EXPECT_EQ(power(), 1);
    EXPECT_EQ(notes.text, "") << "a player's cast waits for Confirm";
}

TEST_F(BaseEngineTest, UnsignsEachTargetOnce)
{
    TestControl& second = TestControl::Make();
    TestControl& third = TestControl::Make();
    OpenEngine& engine = Make(SkillOf("{}"));
    engine.Set(Changes({{&target, 2}, {&second, 1}, {&third, 2}})).Ignition();
    // Gives the first target its change at index 1, which has the value 2, and takes back its
    // sign. The third target also has a change at that index but gets none.
    engine.HitTarget(1, true);
    EXPECT_THAT(target.changes, ElementsAre(2));
    EXPECT_THAT(third.changes, ElementsAre());
    EXPECT_THAT((std::array{target.signs, second.signs, third.signs}), ElementsAre(0, 1, 1));
    // Hitting twice and then stopping tries to take back the signs three times over; a sign
    // removed more than once would show as a negative count.
    engine.HitTargets();
    engine.HitTargets();
    engine.Stop();
    EXPECT_THAT((std::array{target.signs, second.signs, third.signs}), ElementsAre(0, 0, 0));
}

TEST_F(BaseEngineTest, GoesOnWithoutACasterOrTargetThatIsGone)
{
    TestControl& gone = TestControl::Make();
    OpenEngine& flying = Make(SkillOf(R"({"castTime": 1})"));
    flying.Set(Changes({{&gone, 1}, {&target, 1}})).Ignition();
    const PoolRef<BaseEngine> waiting = &Make(SkillOf(R"({"castType": 1})"));
    const PoolRef<BaseEngine> endless = &Make(SkillOf(R"({"castType": 2})"));
    waiting->Ignition();
    endless->Ignition();
    // No frame has run yet, so target and caster vanish before any of the three casts gets
    // further.
    gone.Recovery();
    caster.Recovery();
    RunSeconds(2);
    // The first target is gone, but the cast that was under way goes on and its changes still
    // reach the second one.
    EXPECT_EQ(flying.GetTarget(), nullptr);
    flying.HitTargets();
    EXPECT_THAT(target.changes, ElementsAre(1));
    EXPECT_THAT(gone.changes, ElementsAre());
    EXPECT_EQ(caster.payments + caster.hits, 0);
    // One waits for Confirm and the other repeats without end. Neither can finish without its
    // caster, so both must have been ended.
    EXPECT_FALSE(waiting);
    EXPECT_FALSE(endless);
}

TEST_F(BaseEngineTest, ClassifiesWhatWasHit)
{
    const OpenEngine& engine = Make(SkillOf("{}"));
    const auto flags = [&](Entity entity) {
        const EntityType type = engine.CheckEntity(entity);
        return std::string(type.self ? "self " : "") + (type.partner ? "partner " : "") +
               (type.enemy ? "enemy " : "") + (type.terrain ? "terrain " : "") +
               (type.shield ? "shield " : "");
    };
    // A shield takes its side from its master. Without one it is a shield and nothing else.
    const auto shieldOf = [](Entity master) { return EntityScene::Make({}, ShieldData{master}); };
    EXPECT_EQ(flags(caster.GetEntity()), "self ");
    EXPECT_EQ(flags(TestControl::Make().GetEntity()), "partner ");
    EXPECT_EQ(flags(target.GetEntity()), "enemy ");
    EXPECT_EQ(flags(EntityScene::Make({}, TerrainData())), "terrain ");
    EXPECT_EQ(flags(EntityScene::Make({})), "");
    EXPECT_EQ(flags(shieldOf(caster.GetEntity())), "self shield ");
    EXPECT_EQ(flags(shieldOf(target.GetEntity())), "enemy shield ");
    EXPECT_EQ(flags(shieldOf({})), "shield ");
}

TEST_F(BaseEngineTest, AnEngineFromATemplateGetsItsSkillLater)
{
    Classes::AddComponent<BaseEngine>();
    const TestAssets assets({TemplateOf("engines/spark", "BaseEngine", R"({"key": "blue"})")});
    const auto service = EngineService::single();
    // An unknown name gives null and does not throw.
    EXPECT_EQ(service->MakeEngine(caster, "none"), nullptr);
    BaseEngine& engine = *service->MakeEngine(caster, "spark");
    // The template brings no skill, so Init has to supply one before the first ignition.
    EXPECT_THROW(engine.Ignition(), std::logic_error);
    engine.Init(caster, SkillOf("{}"));
    engine.Ignition(&notes);
    EXPECT_EQ(notes.text, "Start ");
}

TEST_F(BaseEngineTest, TheRegistryKeepsTheFirstPlanAndDefinition)
{
    const auto service = EngineService::single();
    // The fixture has already registered plan 0, and this second call is ignored without an error.
    // A second skill with the same id, below, throws instead. In both cases the first entry stays.
    service->RegisterSkillPlan(0, ComponentType::Of<BaseEngine>());
    EXPECT_EQ(&service->GetType(*SkillOf("{}")), &ComponentType::Of<OpenEngine>());
    // Nothing is registered for plan 6, so the plain BaseEngine serves.
    EXPECT_EQ(&service->GetType(*SkillOf(R"({"skillPlan": 6})")), &ComponentType::Of<BaseEngine>());
    service->SetSkill(PackedRow<Skill>(R"({"id": 1203, "speed": 1})"));
    EXPECT_THROW(service->SetSkill(PackedRow<Skill>(R"({"id": 1203})")), std::logic_error);
    EXPECT_EQ(service->GetSkill(1203)->speed, 1);
    EXPECT_EQ(Make(service->GetSkill(1203)).Object().Name(), "Empty-skill1203");
}

}}
