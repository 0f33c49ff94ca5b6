#include "framework/startup/Project.h"

#include "engine/base/files/Files.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/tree/Classes.h"
#include "framework/bridges/ads/AdManager.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/bridges/social/Steam.h"
#include "framework/core/LogTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/scripts/Projects.h"
#include "framework/scripts/Register.h"
#include "framework/scripts/ScriptViews.h"
#include "framework/shell/Game.h"
#include "framework/shell/content/Resource.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/shell/device/ChannelManager.h"
#include "framework/shell/services/Manager.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/StartupFlow.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerLink.h"
#include "framework/startup/scenes/History.h"
#include "framework/ui/BasePage.h"

namespace Qel::Project {

namespace {

struct State
{
    bool init = false;
    bool debug = false;
    bool single = false;
    std::optional<EnvironmentSetting> environment;
    std::optional<UserSetting> user;
};

State& GetState()
{
    static State state;
    return state;
}

// Only from the program's own folder: a link that opens the program must not choose servers and players.
template <class T>
std::optional<T> ReadBeside(const std::string& name)
{
    const std::string path = Folders::Program() + "/" + name;
    if (!Files::Exists(path))
    {
        LogTools::Warn("setting is miss:{0}", path);
        return std::nullopt;
    }
    LogTools::Process("loading setting:{0}", path);
    const auto text = Files::Read(path);
    if (text && text->empty())
        return std::nullopt;
    const auto json = text ? Json::Parse(*text) : Error{text.ErrorText()};
    if (!json)
    {
        Log::Error("{0}: {1}", path, json.ErrorText());
        return std::nullopt;
    }
    T record;
    FieldContext context;
    T::Fields().Read(&record, *json, context);
    return record;
}

// A class of the script package wins over a compiled one.
std::shared_ptr<NodePage> MakePageLogic(const std::string& name, BasePage& page)
{
    using namespace ScriptExt;
    if (const ScriptObject type = Projects::GetType(name))
        return Register::As<NodePage>(Projects::Domain().Instantiate(type, {ViewOf(page)}));
    return Classes::Make<NodePage, BasePage&>(name, page);
}

void OnChannel()
{
    State& state = GetState();
    const ChannelInfo& channel = Channel();
    const AppMainifestSettings& settings = Resource::Settings();
    Steam::Steam::Init(channel.id);
    AnalyticsManager::Init();
    ScriptExt::Register::Init();
    AdManager::Init().Detach();
    AdManager::SetChina(channel.isChina);
    AdManager::BindAllow(channel.ad);
    SocialManager::BindAllow(channel.social);
    AnalyticsManager::RegisterDefault("Channel", channel.channel);
    SetDebug(settings.Debug);
    state.single = channel.channel.empty() ? settings.Single : channel.single;
    Log::NotAnError("Single:{0} - {1} - {2}", settings.Single, channel.single, state.single);
    BindGameServerEvent();
}

}

Task<> Init()
{
    State& state = GetState();
    if (std::exchange(state.init, true))
        co_return;
    LogTools::LoadSettings();
    Log::Info("Project start");
    state.environment = ReadBeside<EnvironmentSetting>("settings.json");
    state.user = ReadBeside<UserSetting>("user_settings.json");
    if (state.environment)
    {
        Log::Info("{0}", state.environment->gameLink);
        Manager::SetDomain(state.environment->gameLink);
    }
    Game::Init();
    Localization::Instance().Update();
    Game::single->RegisterManager(ProjectUpdate::Get());
    if (Game::DefaultCustomIpSettings(""))
        UseAddressService();
    co_await ChannelManager::Init();
    OnChannel();
}

const std::optional<EnvironmentSetting>& Environment()
{
    return GetState().environment;
}

const std::optional<UserSetting>& User()
{
    return GetState().user;
}

const ChannelInfo& Channel()
{
    return ChannelManager::Info();
}

bool Single()
{
    return GetState().single;
}

bool Debug()
{
    return GetState().debug;
}

void SetDebug(bool value)
{
    GetState().debug = value;
    AnalyticsManager::SetIgnore(value);
    LogTools::Info("Change Debug status:{0}", value);
}

void SetPage(BasePage& page)
{
    Game::single->SetCurrentPage(&page);
    Game::single->TellManagersPage();
}

void CreatePage(BasePage& page, std::string_view project)
{
    const std::string name = Format("{0}.Page.{1}Page", project.empty() ? ProjectHooks::mainProject : project,
                                    History::CurrentScene());
    LogTools::Info("setPage:{0}", name);
    const std::shared_ptr<NodePage> made = MakePageLogic(name, page);
    if (!made)
        return;
    page.RegisterRootPage(made, made->InitState());
    made->InitComponents();
}

void LeavePage(const BasePage& page)
{
    if (CurrentPage() != &page)
        return;
    Game::single->SetCurrentPage(nullptr);
    ForgetAfterInit();
}

BasePage* CurrentPage()
{
    return Game::single ? Game::single->CurrentPage() : nullptr;
}

void Tell(SystemValue message, const Payload& payload)
{
    if (BasePage* page = CurrentPage())
        RunGuarded("page message", [&] { page->Send(message, payload); });
}

}
