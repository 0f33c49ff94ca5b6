/*
 * Brings up a scene's page in steps. OnCreate starts a coroutine that waits for the project, makes
 * the page and its events, registers the page and takes its parameters from the history. The
 * page's logic follows at once or, with needProject, after the project's flow, which is also when
 * a missing sign-in is begun. Until the first wait is over there is no page, so OnUpdate and
 * OnDestroy check for it.
 */
#include "framework/startup/scenes/BaseUISpace.h"

#include "engine/view/input/Input.h"
#include "engine/view/ui/controls/BackKey.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/startup/Project.h"
#include "framework/startup/StartupFlow.h"
#include "framework/startup/events/SystemEvents.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/scenes/History.h"
#include "framework/ui/BasePage.h"

namespace Qel {

// Both are defined here because the header only declares BasePage and SystemEvents, and a
// unique_ptr needs the whole type to delete it.
BaseUISpace::BaseUISpace() = default;
BaseUISpace::~BaseUISpace() = default;

const FieldTable& BaseUISpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BaseUISpace>("BaseUISpace")
            .Add("sceneName", &BaseUISpace::sceneName,
                 "The scene, as others jump to it; its page is \"game.Page.\", this name and \"Page\"")
            .Add("Node", &BaseUISpace::Node, "The root of the scene's data-bound nodes")
            .Add("needLogin", &BaseUISpace::needLogin, "The player is signed in once all is ready")
            .Add("needProject", &BaseUISpace::needProject, "The page waits until all is ready")
            .Add("pageProject", &BaseUISpace::pageProject, "In place of \"game\" in the page's name");
    return table;
}

void BaseUISpace::OnCreate()
{
    Start().Detach();
}

Task<> BaseUISpace::Start()
{
    co_await Project::Init();
    page = InitPage();
    events = std::make_unique<SystemEvents>(*page);
    InitBefore();
    Project::SetPage(*page);
    // This also makes the scene the current one and ends the history's wait, so Jump and Back are
    // heard again from here on.
    page->param = History::InitScene(sceneName);
    page->PrevScene = History::Prev();
    Log::NotAnError("prev:{0}", page->PrevScene);
    if (!needProject)
        MakePage();
    Project::Flow(life.Guard([this] { AfterFlow(); }));
}

void BaseUISpace::MakePage()
{
    Project::CreatePage(*page, pageProject);
    InitAfter();
    // Comes after InitAfter, so a scene's override can still prepare the page before its widgets
    // are bound.
    if (Node)
        page->BindNode(Node.Get());
}

void BaseUISpace::AfterFlow()
{
    if (needProject)
        MakePage();
    const bool isLogin = Corvane::Logic::AuthConnect::IsLogin();
    Log::Info("login: {0}, needlogin: {1}", isLogin, needLogin);
    if (!isLogin && needLogin && !Project::Single())
        Project::AuthFlow("", [](const std::string& /*token*/) { SystemEvents::RenewSocialLogin(); });
}

void BaseUISpace::OnUpdate()
{
    // Or the battle below would take it too.
    if (Input::IsKeyDown(Key::Escape) && BackKey::Press())
        Input::TakeKey(Key::Escape);
    if (page)
        page->Update();
}

void BaseUISpace::OnDestroy()
{
    if (!page)
        return;
    Project::LeavePage(*page);
    page->Destroy();
}

std::unique_ptr<BasePage> BaseUISpace::InitPage()
{
    return std::make_unique<BasePage>();
}

}
