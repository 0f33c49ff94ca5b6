/*
 * Supplies the functions that the program finds by name at its steps; Register publishes them.
 * OnInit binds the request wrappers to their numbered namespaces, adds the client hooks and loads
 * the tables. OnLoginSuccess connects three of the wrappers, and OnScene clears the ones in the
 * table at a change of scene. Player profiles take their own path: a hook runs LoadProfile, which
 * waits a limited time on the request that AskForProfile shares between callers.
 */
#include "game/records/Global.h"

#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/client/Client.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/shell/content/Resource.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/link/Insist.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/maps/MapTeams.h"
#include "game/records/players/Users.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/requests/ManagerConnect.h"
#include "game/records/requests/MapConnect.h"
#include "game/records/requests/PlaybookConnect.h"
#include "game/records/requests/RankConnect.h"
#include "game/records/schema/Define.h"

#include <algorithm>

namespace game::Global {

using namespace Qel;
using namespace project::core;
using namespace project::core::Corvane;
using namespace game::Corvane;
using namespace Qel::Corvane::Logic;

namespace {

// Holds a function and not the object, so that the table can be constexpr and Instance runs only
// when the table is walked.
struct Wrapper
{
    uint8_t number;
    ConnectDefine& (*instance)();
};

// OnInit and OnScene walk this table, so an entry here is bound, marked vital and cleared at scene
// changes. Connecting is separate: OnLoginSuccess names its wrappers one by one.
constexpr Wrapper wrappers[] = {{50, PlaybookConnect::Instance},
                                {100, MapConnect::Instance},
                                {126, RankConnect::Instance},
                                {127, InfoConnect::Instance}};

// They end with the game, so that a second start in one process does not add them twice.
struct ClientHooks
{
    std::vector<Connection> connections;
    // owner_less compares ownership and not the address held, so an entry can still be found and
    // removed once its player is gone. The weak key does not keep the player alive.
    std::map<std::weak_ptr<GamePlayer>, TaskSource<>, std::owner_less<>> profiles; // those asked for
    // Declared last and so destroyed first, before the map that the guarded callbacks refer to.
    Lifetime life;
};

// Only the exact text "timeout" is sent as CorvaneTimeout; other texts go out as CorvaneError.
void OnError(const std::string& message)
{
    LogTools::Error("error: {0}", message);
    const SystemMessage& ids = SystemMessage::Ids();
    ProjectUpdate::Get().Send(message == "timeout" ? ids.CorvaneTimeout : ids.CorvaneError, message);
}

// Until it is there, or nobody knows the player any more.
Task<> AskForProfile(const PlayerPtr& player)
{
    auto& [connections, asked, life] = ProcessWide<ClientHooks>::Get();
    // A second caller joins the request under way instead of sending another.
    if (const auto found = asked.find(player); found != asked.end())
        return found->second.GetTask();
    // The task is taken before the asking starts, because the callbacks below remove the entry
    // from the map and it may be gone by the return.
    const Task<> loading = asked[player].GetTask();
    const auto ask = [&asked, &life, weak = std::weak_ptr(player)](const Project::NoAnswer& again) {
        // Between attempts the player is held only weakly. Once it is gone the entry is removed
        // and its task finished, so that those waiting go on and no further request is sent.
        const PlayerPtr wanted = weak.lock();
        if (!wanted)
            return asked.extract(weak).mapped().Finish();
        const auto loaded = [&asked, wanted](const Json& profile) {
            if (ConnectManager::IsDebug()) // it is personal data
                LogTools::Info("Init User:{0}", profile);
            // The entry leaves the map first, so a call for the same player from within Inited
            // starts a new request. Finish comes last, so that those waiting resume after Inited.
            const TaskSource<> loading = asked.extract(wanted).mapped();
            RunGuarded("player profile", [&] { wanted->Inited(profile); });
            loading.Finish();
        };
        InfoConnect::Other(wanted->UserId(), {life.Guard(loaded), again});
    };
    Project::Insist(life, InfoConnect::Instance(), ask);
    return loading;
}

// Nobody waits longer for a name: until it comes the player has the one that is known, or none.
Task<> LoadProfile(const Lifetime& /*owner*/, PlayerPtr player)
{
    constexpr double patience = 3;
    const Task<> asked = AskForProfile(player);
    co_await Tasks::WithLimit(asked, patience).Ended();
    // The request goes on after the limit. When its answer comes late, Inited runs a second time
    // with the full profile, so it must bear being called twice.
    if (!asked.IsDone())
        player->Inited(OtherUser::Known(player->UserId()));
}

void AddClientHooks()
{
    auto& [hooks, asked, life] = ProcessWide<ClientHooks>::Get();
    hooks.clear();
    const auto load = [&life](const PlayerPtr& player) { return LoadProfile(life, player); };
    // One load serves two hooks: this one starts it and goes on, the next returns its task to the
    // caller. If both come for one player, AskForProfile still sends one request.
    hooks.push_back(
        ConnectManager::OnPlayerInit().Add([load](const PlayerPtr& player) { load(player).Detach(); }));
    hooks.push_back(ConnectManager::OnPlayerInitTask().Add(load));
    hooks.push_back(ConnectManager::OnTeamChangeInfo().Add(
        [](const Value& team) { return Define::Parse(TeamData::fields(), team); }));
    hooks.push_back(ConnectManager::OnTeamChangeInfoPlayer().Add([](TeamPlayerPtr member, const Value& info) {
        member->Info = Define::Parse(UserTeamData::fields(), info);
    }));
    hooks.push_back(ConnectManager::OnError().Add(OnError));
}

// The callback keeps failure as a view, so it must point to text that lives as long as the
// connection, as the literals in OnLoginSuccess do. The word is moved into the callback and has no
// such limit.
void ConnectAfterLogin(ConnectDefine& wrapper, std::string word, std::string_view failure)
{
    // Not the page's callback: it must outlive the sign-in page.
    wrapper.Connect(nullptr, [word = std::move(word), failure](bool success) {
        if (success)
            ProjectUpdate::Get().Send(SystemMessage::Ids().NamespaceConnectSuccess, word);
        else
            LogTools::Error(failure);
    });
    wrapper.LogTo(Project::CurrentPage());
}

std::vector<BundleLoad> BaseBundle()
{
    return {{"Common"}, {"OnlineData"}};
}

std::vector<BundleLoad> OnScene(const std::string& scene, const Json& /*param*/)
{
    for (const Wrapper& wrapper : wrappers)
        wrapper.instance().Clear();

    static constexpr std::array<std::string_view, 4> withCommon = {"Main", "Single", "PVP", "PVE"};
    if (scene == "Login")
        return {{scene}};
    // "PVP", for instance, gives "Common" and then "PVP". A scene that is not in the list gets no
    // bundles from here.
    if (std::ranges::find(withCommon, scene) != withCommon.end())
        return {{"Common"}, {scene}};
    return {};
}

}

void OnInit()
{
    LogTools::Process("Global Init");
    Game::TeamMaxNum = 3;
    for (const Wrapper& wrapper : wrappers)
    {
        Qel::Corvane::Network::Namespace& ns = Qel::Corvane::Client::Of(wrapper.number);
        wrapper.instance().Init(ns);
        ns.isVital = true;
    }
    AddClientHooks();
    DataLoad();
}

void DataLoad()
{
    // A required table is loaded without a look for its text; an optional one is passed over when
    // it has none.
    for (const auto& [table, presence] : StaticTables::All())
        if (presence == StaticTables::Presence::Required || Resource::LoadText(table->type))
            ConnectDefine::LoadRefererData(*table);
}

void OnLoginSuccess()
{
    Log::Info("OnLoginSuccess");
    if (Project::Single())
        return;
    ConnectAfterLogin(InfoConnect::Instance(), "info", "Info connect fail");
    ConnectAfterLogin(MapConnect::Instance(), "map", "Map connect fail");
    ConnectAfterLogin(RankConnect::Instance(), "rank", "Rank connect fail");
}

void Register()
{
    constexpr std::string_view name = "game.Global";
    Classes::AddFunction<ProjectHooks::Notice>(name, "OnInit", OnInit);
    Classes::AddFunction<ProjectHooks::BaseBundle>(name, "BaseBundle", BaseBundle);
    Classes::AddFunction<ProjectHooks::OnScene>(name, "OnScene", OnScene);
    Classes::AddFunction<ProjectHooks::Notice>(name, "OnConnectSuccess",
                                               [] { Log::Info("OnConnectSuccess"); });
    Classes::AddFunction<ProjectHooks::Notice>(name, "OnLoginSuccess", OnLoginSuccess);
    Classes::AddFunction<ProjectHooks::Notice>("manager.Global", "OnInit", manager::Global::OnInit);
}

}

// Number 101 is not in the table of wrappers, so OnScene does not clear this one.
void manager::Global::OnInit()
{
    Corvane::ManagerConnect::Instance().Init(Qel::Corvane::Client::Of(101));
}
