/*
 * Sets up a skill scene in which controls can think, choose commands and cast at each other
 * without a server. Spawn builds a Soldier from a definition and passes it through the sync
 * service, which comes back to OnInstance for the control. The soldier's parts then call its
 * command methods, which record what happens and hand it on to the brain. The destructor checks
 * the log of the whole test for unexpected exceptions.
 */
#pragma once

#include "engine/base/Log.h"
#include "engine/world/navigation/NavMeshData.h"
#include "framework/attributes/AttrService.h"
#include "framework/client/logic/sync/SyncService.h"
#include "game/objects/entities/CastColliderSystem.h"
#include "game/objects/parts/LifePart.h"
#include "game/skills/ai/AiData.h"
#include "game/skills/ai/AiExecSystem.h"
#include "game/skills/ai/AiPart.h"
#include "game/skills/ai/AiSystem.h"
#include "game/skills/spells/CastSkillSystem.h"
#include "tests/game/skills/SkillScene.h"
#include "tests/support/Rows.h"
#include "tests/support/TestControl.h"

namespace Qel {

// A control with all parts. It thinks if its definition has a soul, and each skill costs it one health.
class Soldier : public TestControl, public Ai
{
public:
    static constexpr int32_t health = 1; // the attribute

    void Init() override
    {
        TestControl::Init();
        isAuto = true;
        (cast = Object().Add<CastPart>())->Init(*this);
        Object().Add<MovePart>()->Init(*this);
        Object().Add<LifePart>()->Init(*this);
        (commands = Object().Add<CommandPart>())->Init(*this);
        // The part is added even without a soul, so brain is not null in the methods below; only
        // its Init depends on one.
        brain = Object().Add<AiPart>();
        if (!detail.ai.IsNil())
            brain->Init(AiSoul(detail.ai), *this);
    }
    void OnLateUpdate() override { UpdatePosition(GetPosition()); }

    void OnSkill(DataObject*, const Skill&, float, int32_t) override
    {
        // Spawn gives three health, so the third skill ends the soldier. Its brain and its waiting
        // command are stopped and its collider record is taken away, so that it neither acts nor
        // is hit after that.
        attr->SetWithId(health, Health() - 1);
        if (Health() > 0)
            return;
        Die();
        brain->Stop();
        commands->Cancel();
        EntitySystems::World()->Remove<EntityCollider>(GetEntity());
    }
    int32_t Health() const { return attr->GetWithId(health); }

    void ExecuteCommand(int32_t commandIndex, Life* life) override
    {
        // The flag is cleared before the throw, so one command fails and the next one runs. The
        // failed command is not recorded, and its text is the one that the scene's destructor
        // accepts.
        if (std::exchange(failsOnce, false))
            throw std::runtime_error("stumbled");
        executed.emplace_back(commandIndex, life);
        brain->OnExecute(commandIndex, life);
    }
    const AiCommand* GetCommand(int32_t commandIndex) const override
    {
        return brain->GetCommand(commandIndex);
    }
    void RefreshCommand() override
    {
        refreshes++;
        brain->OnRefresh();
    }

    template <class Record>
    Record* Has() const
    {
        return EntitySystems::World()->Find<Record>(GetEntity());
    }

    CastPart* cast = nullptr;
    CommandPart* commands = nullptr;
    AiPart* brain = nullptr;
    std::vector<std::pair<int32_t, Life*>> executed;
    int refreshes = 0;
    bool failsOnce = false;
};

// Soldiers with network ids, offline, on open ground.
class ControlScene : public SkillScene, public Referable, public Corvane::Logic::SyncListener
{
protected:
    ControlScene()
    {
        Log::SetConsole(false);
        // The first number is the attribute's id and must equal Soldier::health, or Spawn's three
        // health would belong to no known attribute.
        Services::AttrService::single()->SetAttrs(Rows(R"([[1, 2, "health", true, true, 0]])"));
        Corvane::Logic::SyncService::StartInit(this);
        const auto mesh = std::make_shared<NavMeshData>(NavPose());
        // Two triangles over four corners make a flat square of 40 by 40 around the origin.
        mesh->Build({{.voxelSize = 0.5f},
                     {{-20, 0, -20}, {-20, 0, 20}, {20, 0, 20}, {20, 0, -20}},
                     {0, 1, 2, 2, 3, 0},
                     {{-20, -1, -20}, {20, 3, 20}}});
        ground = NavMeshInstance(mesh, {});
    }
    ~ControlScene() override
    {
        // The log is a member, so it has collected since before the constructor's body ran, and it
        // is still there here because members end after this body.
        for (const Log::Line& line : log.Lines())
            EXPECT_TRUE(line.severity != Log::Severity::Exception ||
                        line.text.find("stumbled") != std::string::npos)
                << line.text;
        Corvane::Logic::SyncService::Leave(false);
        Log::SetConsole(true);
    }

    static void AddThinking()
    {
        EntitySystems::Add<AiSystem>();
        EntitySystems::Add<AiExecSystem>();
        EntitySystems::Add<CastColliderSystem>();
    }

    // The commands are rows, with commas between them.
    Soldier& Spawn(Vec3f position, int32_t side, std::optional<std::string> commands = {},
                   int32_t scanRadius = 20)
    {
        ObjectInfo info = TestControl::Definition(side);
        info.attr = ValueArray{Soldier::health, 3};
        // The commands "[1, 2]" with a radius of 20 become "[[[[[1, 2]], 20, 0, 0]]]". Without
        // commands the definition's ai stays as it is.
        if (commands)
            info.ai = Rows("[[[[" + *commands + "], " + std::to_string(scanRadius) + ", 0, 0]]]");
        // Must be set before Instance, because OnInstance hands this pointer to the sync service.
        spawned = &TestControl::Make<Soldier>(position, info, ObjectControl::Ai);
        Corvane::Logic::SyncService::Instance(0, 0, position);
        return *spawned;
    }

    // A beam at an enemy, which is over after three frames.
    std::shared_ptr<Skill> Attack(std::string_view engine = "LaserEngine")
    {
        const auto skill = SkillFor(engine, "");
        skill->caseNeed = SkillCastNeed::Target;
        skill->targetRelation = TargetRelation::Enemy;
        skill->distance = 5;
        skill->castTime = 0.25f;
        // The laser casts for 0.25 and then stands for 0.125, together 0.375. Other engines get no
        // standing time.
        skill->sustainedTime = engine == "LaserEngine" ? 0.125f : 0;
        return skill;
    }

    const Log::Capture log;

private:
    void OnInstance(int32_t, uint8_t, const Corvane::Logic::PlayerPtr&, Vec3f, bool,
                    Corvane::Logic::NetworkEsse*, const Created& created) override
    {
        created(spawned);
    }

    NavMeshInstance ground;
    Soldier* spawned = nullptr;
};

}
