#include "game/records/Global.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/ProjectUpdate.h"

#include <algorithm>
#include <array>

namespace game::Global {

using namespace Qel;

namespace {

void OnError(const std::string& message)
{
    LogTools::Error("error: {0}", message);
    const SystemMessage& ids = SystemMessage::Ids();
    ProjectUpdate::Get().Send(message == "timeout" ? ids.CorvaneTimeout : ids.CorvaneError, message);
}

void OnInit()
{
    LogTools::Process("Global Init");
    Game::TeamMaxNum = 3;
    Corvane::Logic::ConnectManager::OnError().Add(OnError).KeepForever();
}

std::vector<BundleLoad> BaseBundle()
{
    return {{"Common"}, {"OnlineData"}};
}

std::vector<BundleLoad> OnScene(const std::string& scene, const Json& /*param*/)
{
    static constexpr std::array<std::string_view, 4> withCommon = {"Main", "Single", "PVP", "PVE"};
    if (scene == "Login")
        return {{scene}};
    if (std::ranges::find(withCommon, scene) != withCommon.end())
        return {{"Common"}, {scene}};
    return {};
}

}

void Register()
{
    constexpr std::string_view name = "game.Global";
    Classes::AddFunction<ProjectHooks::Notice>(name, "OnInit", OnInit);
    Classes::AddFunction<ProjectHooks::BaseBundle>(name, "BaseBundle", BaseBundle);
    Classes::AddFunction<ProjectHooks::OnScene>(name, "OnScene", OnScene);
    for (const std::string_view notice : {"OnConnectSuccess", "OnLoginSuccess"})
        Classes::AddFunction<ProjectHooks::Notice>(name, notice, [notice] { Log::Info("{0}", notice); });
}

}
