/*
 * Carries out the steps of the start and reports them to the page. The awaited ones set their
 * state in the shared StartupSteps to Process, do their work, then set the outcome and, on
 * success, add to the count. The content leads straight into the project, while social and connect
 * run beside them. The states decide what Flow begins next; the count is what the page hears.
 */
#include "framework/startup/StartupSteps.h"

#include "engine/base/Log.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/Localization.h"
#include "framework/scripts/Projects.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/link/ServerLink.h"
#include "framework/startup/scenes/SceneChange.h"

#include <algorithm>

namespace Qel::Project {

StartupSteps& StartupSteps::Get()
{
    static StartupSteps steps;
    return steps;
}

void TellKey(std::string_view key)
{
    Tell(SystemMessage::Ids().InitAppKey, key);
}

void TellCount()
{
    Tell(SystemMessage::Ids().InitApp, StartupSteps::Get().count);
}

namespace {

Task<> InitResource()
{
    int32_t max = 0;
    co_await Resource::Update([&max](int32_t remaining, const std::string& /*bundleName*/) {
        // The largest remaining number seen stands for the whole. With 10 left and then 4 the page
        // hears 0, then 0.6; at 0 left nothing is sent, so max is never 0 in the division.
        max = std::max(max, remaining);
        if (remaining > 0)
            Tell(SystemMessage::Ids().InitResource, float(max - remaining) / float(max));
    });
    AnalyticsManager::Event("resourceFinish");
    StartupSteps::Get().count++;
    TellKey("resourceFinish");
}

// False when the project's own code failed, which is logged.
Task<bool> LoadProject()
{
    const std::string project(ProjectHooks::mainProject);
    // A step that failed later on is tried again, but the package runs once.
    if (bool& isLoaded = StartupSteps::Get().hasScripts; Resource::Script() && !isLoaded)
        if (!(isLoaded = co_await ScriptExt::Projects::Load(project)))
            co_return false;
    // A hook or a bundle that throws ends as false, so that InitProject can report the failure.
    try
    {
        const auto bundles = ProjectHooks::Call<ProjectHooks::BaseBundle>("BaseBundle");
        if (!bundles.empty())
        {
            co_await LoadBundle(bundles,
                                [](float progress) { Tell(SystemMessage::Ids().LoadingProject, progress); });
            Localization::Instance().Update();
        }
        ProjectHooks::Call<ProjectHooks::Notice>("OnInit");
        co_return true;
    }
    catch (...)
    {
        Log::CaughtException("project");
    }
    co_return false;
}

}

Task<> InitApp()
{
    StartupSteps& steps = StartupSteps::Get();
    steps.app = LoadProcess::Process;
    TellCount();
    const Resource::ContentCheck check = co_await Resource::InitApp();
    if (!check.success)
    {
        // FinishConnect stops the loop, and has already run if the connection is good.
        if (steps.connect != LoadProcess::Finish)
            StartNetworkLoop();
        TellKey("appFail");
        steps.app = LoadProcess::Fail;
        // Counts as much as good content does, or the count could never reach 5.
        steps.count += 2;
        AnalyticsManager::Event("appFail");
        Continue();
        co_return;
    }
    LogTools::Info("app status:{0}", check.app);
    LogTools::Info("resource status:{0}", check.resource);
    if (check.app)
    {
        AnalyticsManager::Event("appNeedUpgrade");
        Tell(SystemMessage::Ids().AppNeedUpgrade);
        // The state stays at Process, so neither the project nor the end of the flow is reached
        // with this app.
        co_return;
    }
    if (check.resource)
    {
        AnalyticsManager::Event("resourceDownload");
        // One here and one at the end of InitResource make the same 2 as the other branch.
        steps.count++;
        TellKey("resourceDownload");
        TellCount();
        co_await InitResource();
    }
    else
    {
        AnalyticsManager::Event("appFinish");
        steps.count += 2;
        TellKey("appFinish");
    }
    TellCount();
    steps.app = LoadProcess::Finish;
    co_await InitProject();
}

Task<> InitProject()
{
    StartupSteps& steps = StartupSteps::Get();
    steps.project = LoadProcess::Process;
    if (!co_await LoadProject())
    {
        // No Continue and nothing counted: Flow begins only steps at None, so the start stays
        // open.
        steps.project = LoadProcess::Fail;
        TellKey("projectFail");
        AnalyticsManager::Event("projectFail");
        co_return;
    }
    steps.project = LoadProcess::Finish;
    AnalyticsManager::Event("projectSuccess");
    steps.count++;
    TellKey("projectFinish");
    TellCount();
    Continue();
}

Task<> InitSocial()
{
    StartupSteps& steps = StartupSteps::Get();
    steps.social = LoadProcess::Process;
    co_await SocialManager::Init();
    steps.social = LoadProcess::Finish;
    steps.count++;
    ProjectHooks::Call<ProjectHooks::Notice>("OnSocial");
    TellKey("socialInit");
    TellCount();
    Continue();
}

void InitConnect()
{
    StartupSteps& steps = StartupSteps::Get();
    if (!Single())
    {
        // With a server the step ends later, in FinishConnect or FailConnect.
        AutoIp();
        return;
    }
    steps.count++;
    TellKey("connectSingle");
    steps.connect = LoadProcess::Finish;
    Continue();
}

}
