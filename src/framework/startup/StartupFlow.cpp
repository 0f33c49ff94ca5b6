/*
 * Drives the start by entering the same method again and again: Flow begins what is still at None,
 * and steps that end lead back to it through Continue until all are over. The waiting action and
 * the network timer live in one FlowState, the progress in StartupSteps. FinishConnect and
 * FailConnect enter the outcome of the connect step and stop or start the timer, whose ticks can
 * also lead to Flow.
 */
#include "framework/startup/StartupFlow.h"

#include "engine/base/Clock.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/shell/LoopTimer.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/StartupSteps.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerLink.h"

namespace Qel {

std::span<const EnumName> NamesOf(LoadProcess)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "Process"}, {2, "Finish"}, {3, "Fail"}};
    return names;
}

namespace Project {

namespace {

// Content 2, project 1, social 1 and connect 1: the count in StartupSteps when nothing is left.
constexpr int32_t End = 5;

enum class FlowProcess
{
    None,
    Process,
    ReProcess,
    Finish
};

struct FlowState
{
    FlowProcess flow = FlowProcess::None;
    std::function<void()> finishAction;
    std::shared_ptr<LoopTimer> networkLoop;
};

FlowState& GetFlowState()
{
    static FlowState state;
    return state;
}

// The program goes on with the content it has, also when the content server was not there.
bool IsAppOver()
{
    const LoadProcess app = StartupSteps::Get().app;
    return app == LoadProcess::Finish || app == LoadProcess::Fail;
}

// Only the content may have failed; a failed project or connection keeps the flow open.
bool IsAllOver()
{
    const StartupSteps& steps = StartupSteps::Get();
    return IsAppOver() && steps.project == LoadProcess::Finish && steps.social == LoadProcess::Finish &&
           steps.connect == LoadProcess::Finish;
}

// Runs between a failure and the next good connection.
void LookAtNetwork()
{
    if (!Game::CheckNetwork())
    {
        Tell(SystemMessage::Ids().NetworkOffline, float(Clock::GameTime()));
        return;
    }
    if (StartupSteps::Get().connect == LoadProcess::Fail || IsLoginPending())
        ConnectAgain();
    if (GetFlowState().flow == FlowProcess::Process)
        Continue();
}

}

void Continue()
{
    // Hands in a copy of the stored action, so Flow keeps the same one whether it stores or drops
    // its argument.
    Flow(GetFlowState().finishAction);
}

void StartNetworkLoop()
{
    auto& loop = GetFlowState().networkLoop;
    if (!loop)
        loop = Game::single->GlobalLoop(1.9f, nullptr);
    loop->Resume();
    loop->Restart(LookAtNetwork);
}

void Flow(std::function<void()> afterInit)
{
    FlowState& state = GetFlowState();
    const StartupSteps& steps = StartupSteps::Get();
    Log::Info("init{0}->{1}->{2}->{3}", true, steps.app, steps.project, steps.social);
    if (IsAllOver())
    {
        // Cleared before the call: afterInit holds its own copy, and a Flow from inside the action
        // can't run it twice.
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

    // InitApp goes on to the project itself when the content is good; after a failure the second
    // branch begins it.
    if (steps.app == LoadProcess::None)
        InitApp().Detach();
    else if (steps.project == LoadProcess::None && IsAppOver())
        InitProject().Detach();
    if (steps.social == LoadProcess::None)
        InitSocial().Detach();
    if (steps.connect == LoadProcess::None)
        InitConnect();
}

void ForgetAfterInit()
{
    GetFlowState().finishAction = nullptr;
}

bool FinishInit()
{
    return StartupSteps::Get().count == End;
}

void FinishConnect()
{
    if (const auto& loop = GetFlowState().networkLoop)
        loop->Stop();
    StartupSteps& steps = StartupSteps::Get();
    // A connection lost after the start was over has kept its state and its count, so nothing is
    // added when it returns.
    if (steps.connect == LoadProcess::Finish)
        return;
    steps.connect = LoadProcess::Finish;
    steps.count++;
    ProjectHooks::Call<ProjectHooks::Notice>("OnConnectSuccess");
    TellCount();
    TellKey("connectSuccess");
    Continue();
}

void FailConnect()
{
    StartNetworkLoop();
    // Once the count is 5, a lost connection only starts the timer; the steps stay finished.
    if (FinishInit())
        return;
    StartupSteps& steps = StartupSteps::Get();
    // What was counted and is lost again counts when it comes back.
    if (steps.connect == LoadProcess::Finish)
        steps.count--;
    steps.connect = LoadProcess::Fail;
    TellKey("connectFail");
}

}

}
