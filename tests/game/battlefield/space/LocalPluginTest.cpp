/*
 * Checks two plugins inside a small game space that registers just the plugins under test. The
 * first test starts a whole program in a fresh process, opens an in-memory pack of templates and
 * logs how many control slots exist when the page hears of Init, Start and StartTime. The second
 * compares the engine types chosen for a skill with the table of skill plans.
 */
#include "game/battlefield/space/LocalPlugin.h"

#include "engine/tree/ObjectTree.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "game/battlefield/space/OtherPlugin.h"
#include "game/objects/bases/BaseControl.h"
#include "game/objects/ground/PlainTerrain.h"
#include "game/objects/plugins/MapPlugin.h"
#include "game/objects/services/ControlService.h"
#include "game/objects/services/EngineService.h"
#include "game/skills/SkillPlans.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/game/objects/ObjectScene.h"
#include "tests/support/FreshProcess.h"

namespace Qel { namespace {

auto* const freshForSandbox = FreshProcess<int>::Register();

template <class... Plugins>
class SpaceWith : public BaseGameSpace
{
    // The fold over the comma operator registers the plugins from left to right, so MapPlugin
    // comes before LocalPlugin in the first test.
    void OnInit() override { (RegisterPlugin(std::make_shared<Plugins>()), ...); }
};

TEST(LocalPlugin, OpensItsTerrainAndThenPopulatesIt)
{
    // The lambda captures nothing, so whatever the run needs is built inside it, and its result
    // comes back as a string.
    const auto play = [](const int&) {
        StartedProgram program;
        Classes::AddComponent<PlainTerrain>();
        Classes::AddComponent<BaseControl>();
        Resources::Open(*Pack::FromBytes(Pack::Write({TemplateOf("terrains/base", "PlainTerrain"),
                                                      TemplateOf("controls/animal", "BaseControl"),
                                                      TemplateOf("controls/player", "BaseControl")}),
                                         "sandbox"));
        // The UI space is looked up in the tree and its page used below, so a page has to be there
        // first.
        program.RunUntil([] { return Project::CurrentPage() != nullptr; });
        auto& space = *SceneObject::New("Game")->Add<SpaceWith<MapPlugin, LocalPlugin>>();
        ObjectTree::Get().Tell([&space](Component& component) {
            if (auto* ui = dynamic_cast<BaseUISpace*>(&component))
                space.UiSpace = ui;
        });
        std::string heard;
        const auto note = [&heard](const char* name) {
            heard += Format("{0} with {1}; ", name, ControlService::single()->SlotCount());
        };
        // The handlers go in before Init so that no early message is missed. The slot count is
        // read when a message arrives: 0 at Start and 11 at StartTime place the filling of the
        // terrain between the two.
        BasePage& page = *space.UiSpace->Page();
        page.Receive(SystemMessage::Ids().Init, [&] { note("Init"); });
        page.Receive(SystemMessage::Ids().Start, [&] { note("Start"); });
        page.Receive(SystemMessage::Ids().StartTime, [&](int32_t) { note("StartTime"); });
        space.Init();
        program.RunUntil([&] { return heard.find("StartTime") != heard.npos; });
        return heard;
    };
    EXPECT_EQ(freshForSandbox->Run(play, 0), "Init with 0; Start with 0; StartTime with 11; ");
}

class OtherPluginTest : public ObjectScene
{
};

TEST_F(OtherPluginTest, ItsSkillPlansOutlastTheStartOfTheEngineService)
{
    SceneObject::New("Game")->Add<SpaceWith<OtherPlugin>>()->Init();
    Skill skill = *SkillOf(R"({"id": 1})");
    for (const auto& [plan, engine] : {std::pair(1, "ShootEngine"), {2, "ThrowEngine"}})
    {
        skill.skillPlan = plan;
        const auto expected = std::ranges::find(SkillPlans::Engines(), engine, &SkillPlans::Engine::name);
        // Comparing addresses demands the very entry of the table, so an equal type registered by
        // something else would fail.
        EXPECT_EQ(&EngineService::single()->GetType(skill), &expected->type);
    }
}

}}
