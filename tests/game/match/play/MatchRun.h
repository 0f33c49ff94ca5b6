/*
 * Runs the offline program and steps matches through it frame by frame. The constructor opens the
 * program and loads its data, then Load or Start builds a match scene from a template, and Step,
 * Run and RunUntil move it on. The result comes back through a callback into end, which IsOver and
 * IsWon read. Load calls Leave first, so one object can play several matches in turn.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/tree/Endings.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/ViewContent.h"
#include "engine/view/window/Screen.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/Program.h"
#include "framework/startup/Project.h"
#include "framework/ui/Widgets.h"
#include "game/battlefield/BattlefieldContent.h"
#include "game/match/GameSpace.h"
#include "game/match/MatchContent.h"
#include "game/match/ObrinConnect.h"
#include "game/match/StartMatch.h"
#include "game/match/TestService.h"
#include "game/match/graph/BehaviourGraph.h"
#include "game/objects/ObjectsContent.h"
#include "game/records/Global.h"
#include "game/records/SingleService.h"
#include "game/rules/tables/DefineManager.h"
#include "game/skills/SkillsContent.h"
#include "game/terrain/TerrainContent.h"
#include "tests/support/TestFolder.h"

// The offline edition with a fresh profile, on the stepped clock, and matches in it without any page.
class MatchRun
{
public:
    explicit MatchRun(double step = 1.0 / 30, Qel::Program::Display display = Qel::Program::Display::None)
        : program(*Qel::Program::Open({.registerClasses = Register,
                                       .display = display,
                                       .seed = 1,
                                       .step = step,
                                       .data = folder / "data",
                                       .packaged = BUILD_FOLDER "/packaged"}))
    {
        Log::SetConsole(false);
        Screen::SetResolution({1280, 720}, false);
        // The start-up runs detached from this constructor, so frames are stepped until the
        // project's single exists. The loads below come after that.
        Qel::Project::Init().Detach();
        while (!Qel::Project::Single())
            Step();
        Qel::CacheTools::LoadData();
        game::Global::DataLoad();
        Qel::MapData::Strategy::DefineManager::single().LoadResources();
        Qel::SingleService::single()->OnInit();
    }

    // In a new scene. The match begins two frames later.
    void Load(int32_t map, int32_t characterLevel = 1)
    {
        Leave();
        const auto profile = Qel::SingleService::single();
        profile->SetCharacterAttr(profile->GetSelectCharacterId(), "level", characterLevel);
        profile->SaveCharacter();
        game::Corvane::ObrinConnect::SelectChallengeMap(map);
        // The callback keeps the address of this object, so it has to stay in place while a match
        // may still end.
        game::Corvane::ObrinConnect::OnEndMessage([this](const Json& result) { end = result; });
        SceneObject* root = Instantiate(Assets::Load<Template>("Base/Match")->Root());
        board = root->Find<BehaviourGraph>();
        StartMatch(*root->Find<GameSpace>(), *board);
    }
    void Start(int32_t map, int32_t characterLevel = 1)
    {
        Load(map, characterLevel);
        // The loop stops at the first frame that has a player. After ten frames it returns even
        // without one.
        for (int frame = 0; frame < 10 && !Match().player; frame++)
            Step();
    }
    // Ends the scene, as the change to another one does.
    void Leave()
    {
        ObjectTree::Get().EndScene();
        Endings::EndScene();
        // Without this the result of the last match would make IsOver true at the start of the
        // next.
        end = {};
    }

    void Step() { program->RunFrame(Qel::Program::Drawing::Off); }
    // Returns false if that many seconds pass first.
    bool RunUntil(const std::function<bool()>& isDone, double seconds = 60)
    {
        // The limit is in game time. The condition is tested before each step and before the
        // limit, so one that already holds costs no frame, and one that comes true in the very
        // last frame still counts.
        for (const double limit = Clock::GameTime() + seconds; !isDone(); Step())
            if (Clock::GameTime() >= limit)
                return false;
        return true;
    }
    void Run(double seconds)
    {
        // The condition never holds, so RunUntil ends at its limit and the false it returns is no
        // failure here.
        RunUntil([] { return false; }, seconds);
    }

    static Qel::TestService& Match() { return *Qel::TestService::single(); }
    // Since the match clock started.
    static double Seconds() { return Clock::GameTime() - Match().startTime; }
    bool IsOver() const { return !end.IsMissing(); }
    bool IsWon() const { return end["win"].ToBool(); }

    // Must stay declared before program: members are initialised in this order and destroyed in
    // reverse, so the folder exists when program opens its data in it and outlasts it.
    TestFolder folder;
    std::unique_ptr<Qel::Program> program;
    // Belongs to the scene that Load made, so it is of use until the next Leave.
    Ref<BehaviourGraph> board;
    // The MapEndInfo; missing while the match runs.
    Json end;

private:
    static void Register()
    {
        ViewContent::Register();
        Qel::Widgets::Register();
        Qel::ObjectsContent::Register();
        Qel::SkillsContent::Register();
        TerrainContent::Register();
        BattlefieldContent::Register();
        MatchContent::Register();
    }
};
