#include "framework/startup/scenes/History.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/run/Tasks.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/scenes/SceneChange.h"

#include <algorithm>
#include <vector>

namespace Qel::History {

namespace {

// A visited scene and what it was entered with.
struct U
{
    std::string Scene;
    Json Param;
};

struct State
{
    std::vector<U> sceneList; // the open one last
    std::string currentScene;
    std::string prevScene;
    bool wait = false;       // a scene is on its way
    bool isChanging = false; // until what was replaced is cleared away
    int32_t changes = 0;
    double begin = 0;   // of the open scene
    std::string target; // of the newest change
    double rest = 0;    // seconds before the target is tried again; none unless it failed
};

State& GetState()
{
    static State state;
    return state;
}

Value ParamText(const Json& param)
{
    return param.IsNone() ? "null" : param.MaskedText();
}

int32_t BeginChange()
{
    GetState().wait = true;
    return ++GetState().changes;
}

// The new scene may have wished for the next change already. That begins only now, since the bundle of the
// scene that was left goes last: who returned there earlier would lose it while it loads.
void EndChange(int32_t change)
{
    GetState().isChanging = false;
    if (change == GetState().changes)
        GetState().wait = false;
}

// Opens the last scene of the list with bundles of its own.
Task<bool> OpenLast()
{
    const U target = GetState().sceneList.back();
    try
    {
        Resource::PopBundle();
        Resource::PushBundle();
        co_return co_await Project::ChangeScene(target.Scene, target.Param);
    }
    catch (...)
    {
        Log::CaughtException("scene " + target.Scene);
    }
    co_return false;
}

// Opens what is now the last scene of the list. When that fails, the list is as it was before, and the old
// scene begins anew and is told.
Task<> Leave(std::vector<U> before)
{
    State& state = GetState();
    const int32_t change = BeginChange();
    state.isChanging = true;
    const std::string prevScene = std::exchange(state.prevScene, state.currentScene);
    const std::string target = state.sceneList.back().Scene;
    const double lastRest = target == std::exchange(state.target, target) ? state.rest : 0;
    state.rest = 0;
    if (!co_await OpenLast())
    {
        state.rest = std::clamp(2 * lastRest, 1.0, 30.0);
        state.sceneList = std::move(before);
        state.prevScene = prevScene;
        if (co_await OpenLast())
            Project::Tell(SystemMessage::Ids().Error, "sceneFail");
        else
            Log::Error("Scene {0} can't be opened again", state.currentScene);
    }
    EndChange(change);
}

// Wishes of one frame are carried out one after the other, here and below.
Task<> JumpTo(std::string scene, Json param)
{
    State& state = GetState();
    while (state.wait || state.isChanging)
        co_await Tasks::NextFrame();
    // Else a page that leaves as soon as it begins would go round in circles when the scene can't be opened.
    const int32_t change = state.changes;
    while (scene == state.target && Clock::RealTime() < state.begin + state.rest)
        co_await Tasks::NextFrame();
    if (scene == state.currentScene || change != state.changes)
        co_return;
    AnalyticsManager::Event("jumpScene", {{"scene", Value(scene)}, {"param", ParamText(param)}});
    const std::vector<U> before = state.sceneList;
    state.sceneList.push_back({scene, param});
    co_await Leave(before);
}

Task<> GoBack()
{
    State& state = GetState();
    while (state.wait || state.isChanging)
        co_await Tasks::NextFrame();
    if (state.sceneList.size() < 2)
        co_return;
    const std::vector<U> before = state.sceneList;
    state.sceneList.pop_back();
    AnalyticsManager::Event(
        "backScene", {{"scene", Value(state.sceneList.back().Scene)}, {"front", Value(before.back().Scene)}});
    co_await Leave(before);
}

Task<> ReloadCurrent()
{
    const int32_t change = BeginChange();
    while (GetState().isChanging)
        co_await Tasks::NextFrame();
    GetState().isChanging = true;
    co_await Project::ReloadScene(GetState().currentScene);
    EndChange(change);
}

}

Json InitScene(const std::string& scene)
{
    State& state = GetState();
    if (state.sceneList.empty())
        state.sceneList.push_back({scene, {}});
    const U& last = state.sceneList.back();
    if (last.Scene != scene)
        LogTools::Error("Scene no match history:{0}->{1}", last.Scene, scene);
    state.currentScene = scene;
    state.begin = Clock::RealTime();
    state.wait = false;
    return last.Param;
}

const std::string& CurrentScene()
{
    return GetState().currentScene;
}

const std::string& Prev()
{
    return GetState().prevScene;
}

std::string FailedScene()
{
    return GetState().rest > 0 ? GetState().target : std::string();
}

void Jump(const std::string& scene, Json param)
{
    if (GetState().wait || scene == GetState().currentScene)
        return;
    LogTools::Process("Scene {0} jump", scene);
    ProjectUpdate::Get().Call([scene, param] { JumpTo(scene, param).Detach(); });
}

void Back()
{
    if (!GetState().wait && GetState().sceneList.size() > 1)
        ProjectUpdate::Get().Call([] { GoBack().Detach(); });
}

void Replace(const Json& param)
{
    State& state = GetState();
    if (state.wait || state.sceneList.empty())
        return;
    const std::string& scene = state.sceneList.back().Scene;
    LogTools::Process("Scene {0} replace", scene);
    AnalyticsManager::Event("replaceScene", {{"scene", Value(scene)}, {"param", ParamText(param)}});
    ReloadCurrent().Detach();
}

}
