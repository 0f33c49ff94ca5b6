#include "framework/startup/StartupFlow.h"

#include "engine/base/Clock.h"
#include "framework/bridges/SocialManager.h"
#include "framework/core/Localization.h"
#include "framework/core/LogTools.h"
#include "framework/core/SystemMessage.h"
#include "framework/shell/AnalyticsManager.h"
#include "framework/shell/Game.h"
#include "framework/shell/LoopTimer.h"
#include "framework/shell/Resource.h"
#include "framework/startup/Login.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/SceneChange.h"
#include "framework/startup/ServerLink.h"

namespace Qel {

std::span<const EnumName> NamesOf(LoadProcess)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Process"}, {2, "Finish"}, {3, "Fail"}};
    return names;
}

namespace Project {

namespace {

constexpr int32_t End = 5;

enum class FlowProcess
{
    None,
    Process,
    ReProcess,
    Finish
};

struct State
{
    FlowProcess flow = FlowProcess::None;
    LoadProcess app = LoadProcess::None;
    LoadProcess project = LoadProcess::None;
    LoadProcess social = LoadProcess::None;
    LoadProcess connect = LoadProcess::None;
    int32_t count = 0;
    std::function<void()> finishAction;
    std::shared_ptr<LoopTimer> networkLoop;
};

State& GetState()
{
    static State state;
    return state;
}

void TellKey(std::string_view key)
{
    Tell(SystemMessage::Ids().InitAppKey, key);
}

void TellCount()
{
    Tell(SystemMessage::Ids().InitApp, GetState().count);
}

void Continue()
{
    Flow(GetState().finishAction);
}

// The program goes on with the content it has, also when the content server was not there.
bool IsAppOver()
{
    return GetState().app == LoadProcess::Finish || GetState().app == LoadProcess::Fail;
}

bool IsAllOver()
{
    const State& state = GetState();
    return IsAppOver() && state.project == LoadProcess::Finish && state.social == LoadProcess::Finish &&
           state.connect == LoadProcess::Finish;
}

// Runs between a failure and the next good connection.
void LookAtNetwork()
{
    if (!Game::CheckNetwork())
    {
        Tell(SystemMessage::Ids().NetworkOffline, float(Clock::GameTime()));
        return;
    }
    if (GetState().connect == LoadProcess::Fail || IsLoginPending())
        ConnectAgain();
    if (GetState().flow == FlowProcess::Process)
        Continue();
}

void StartNetworkLoop()
{
    auto& loop = GetState().networkLoop;
    if (!loop)
        loop = Game::single->GlobalLoop(1.9f, nullptr);
    loop->Resume();
    loop->Restart(LookAtNetwork);
}

// False when the project's own code failed, which is logged.
Task<bool> LoadProject()
{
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

Task<> InitProject()
{
    State& state = GetState();
    state.project = LoadProcess::Process;
    if (!co_await LoadProject())
    {
        state.project = LoadProcess::Fail;
        TellKey("projectFail");
        AnalyticsManager::Event("projectFail");
        co_return;
    }
    state.project = LoadProcess::Finish;
    AnalyticsManager::Event("projectSuccess");
    state.count++;
    TellKey("projectFinish");
    TellCount();
    Continue();
}

Task<> InitResource()
{
    int32_t max = -1;
    co_await Resource::Update([&max](int32_t remaining, const std::string& /*bundleName*/) {
        max = max < 0 ? remaining : max;
        if (remaining > 0)
            Tell(SystemMessage::Ids().InitResource, float(max - remaining) / float(max));
    });
    AnalyticsManager::Event("resourceFinish");
    GetState().count++;
    TellKey("resourceFinish");
}

Task<> InitApp()
{
    State& state = GetState();
    state.app = LoadProcess::Process;
    TellCount();
    const Resource::ContentCheck check = co_await Resource::InitApp();
    if (!check.success)
    {
        StartNetworkLoop();
        TellKey("appFail");
        state.app = LoadProcess::Fail;
        state.count += 2;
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
        co_return;
    }
    if (check.resource)
    {
        AnalyticsManager::Event("resourceDownload");
        state.count++;
        TellKey("resourceDownload");
        TellCount();
        co_await InitResource();
    }
    else
    {
        AnalyticsManager::Event("appFinish");
        state.count += 2;
        TellKey("appFinish");
    }
    TellCount();
    state.app = LoadProcess::Finish;
    co_await InitProject();
}

Task<> InitSocial()
{
    State& state = GetState();
    state.social = LoadProcess::Process;
    co_await SocialManager::Init();
    state.social = LoadProcess::Finish;
    state.count++;
    ProjectHooks::Call<ProjectHooks::Notice>("OnSocial");
    TellKey("socialInit");
    TellCount();
    Continue();
}

void InitConnect()
{
    State& state = GetState();
    if (!Single())
    {
        AutoIp();
        return;
    }
    state.count++;
    TellKey("connectSingle");
    state.connect = LoadProcess::Finish;
    Continue();
}

}

void Flow(std::function<void()> afterInit)
{
    State& state = GetState();
    Log::Info("init{0}->{1}->{2}->{3}", true, state.app, state.project, state.social);
    if (IsAllOver())
    {
        state.finishAction = nullptr;
        if (afterInit)
            afterInit();
        TellKey("flowFinish");
        TellCount();
        state.flow = FlowProcess::Finish;
        return;
    }
    if (state.flow == FlowProcess::Process && state.finishAction)
        state.flow = FlowProcess::ReProcess;
    else
    {
        state.finishAction = std::move(afterInit);
        state.flow = FlowProcess::Process;
    }

    if (state.app == LoadProcess::None)
        InitApp().Detach();
    else if (state.project == LoadProcess::None && IsAppOver())
        InitProject().Detach();
    if (state.social == LoadProcess::None)
        InitSocial().Detach();
    if (state.connect == LoadProcess::None)
        InitConnect();
}

void ForgetAfterInit()
{
    GetState().finishAction = nullptr;
}

bool FinishInit()
{
    return GetState().count == End;
}

void FinishConnect()
{
    State& state = GetState();
    if (state.networkLoop)
        state.networkLoop->Stop();
    if (state.connect == LoadProcess::Finish)
        return;
    state.connect = LoadProcess::Finish;
    state.count++;
    ProjectHooks::Call<ProjectHooks::Notice>("OnConnectSuccess");
    TellCount();
    TellKey("connectSuccess");
    Continue();
}

void FailConnect()
{
    State& state = GetState();
    StartNetworkLoop();
    if (FinishInit())
        return;
    // What was counted and is lost again counts when it comes back.
    if (state.connect == LoadProcess::Finish)
        state.count--;
    state.connect = LoadProcess::Fail;
    TellKey("connectFail");
}

}

}
