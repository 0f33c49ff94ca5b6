#include "engine/run/Tasks.h"
#include "framework/bridges/social/TapTap.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/Project.h"
#include "framework/startup/events/SystemEvents.h"
#include "framework/startup/link/Login.h"
#include "framework/ui/BasePage.h"

#include <algorithm>

// How players sign in by hand, and what other platforms know of them.
namespace Qel {

using Corvane::Logic::PlayerPtr;
using Corvane::Logic::RealInfo;
using SocialManager::Message;
namespace AuthConnect = Corvane::Logic::AuthConnect;

namespace {

std::string Text(const Message& message, const std::string& key)
{
    const auto found = message.find(key);
    return found == message.end() ? "" : found->second;
}

Task<RealInfo> AskRealInfo()
{
    const TaskSource<RealInfo> source;
    AuthConnect::GetRealStatus([source](const RealInfo& info) { source.Finish(info); });
    return Tasks::ResultOr(source.GetTask(), RealInfo());
}

Json ToJson(const Message& message)
{
    Json json = Json::Object();
    for (const auto& [key, value] : message)
        json.Set(key, value);
    return json;
}

// The offline edition takes the platform's word.
PlayerPtr SignInOffline(const Message& message)
{
    const PlayerPtr player = AuthConnect::Player();
    player->SetUserId(Text(message, "openId"));
    AuthConnect::SetToken(Text(message, "openId"));
    player->Inited(ToJson({{"nickName", Text(message, "nickName")},
                           {"openId", Text(message, "openId")},
                           {"avatar", Text(message, "avatar")}}));
    return player;
}

Task<PlayerPtr> SignIn(SocialManager::Platform platform, const Message& message)
{
    if (Project::Single())
        return Tasks::Done(SignInOffline(message));
    using SocialManager::AuthType;
    const TaskSource<PlayerPtr> source;
    const auto onPlayer = [source](const PlayerPtr& player) { source.Finish(player); };
    const std::string channel(SocialManager::ChannelName(platform));
    switch (*SocialManager::AuthTypeOf(platform))
    {
    case AuthType::Oauth:
        AuthConnect::Oauth(channel, Text(message, "code"), Text(message, "state"), onPlayer);
        break;
    case AuthType::AppOauth:
        AuthConnect::AppOauth(channel, Text(message, "openId"), Text(message, "accessToken"), onPlayer);
        break;
    case AuthType::AppOfflineOauth:
        AuthConnect::AppOfflineOauth(channel, ToJson(message).Write(), onPlayer);
        break;
    }
    return Tasks::ResultOr(source.GetTask(), PlayerPtr());
}

}

void SystemEvents::BindSocial()
{
    const SystemEvent& ids = SystemEvent::Ids();
    SocialManager::Bind(
        life.Guard([this](SocialManager::Platform) { Send(SystemMessage::Ids().SocialLogout); }));
    page.On(ids.SubmitLeaderboard, [](const Json& entry) {
        if (const auto& player = SocialManager::LocalPlayer())
            SocialManager::SubmitLeaderboard(entry["identity"].ToText(), entry["value"].ToInt(),
                                             player->Platform)
                .Detach();
    });
    page.On(ids.AddAchievement, [](const std::string& identity) {
        if (const auto& player = SocialManager::LocalPlayer())
            SocialManager::AddAchievement(identity, 0, player->Platform).Detach();
    });
    page.On(ids.Logout, [this] { Logout().Detach(); });
}

void SystemEvents::BindLogin()
{
    const SystemEvent& ids = SystemEvent::Ids();
    page.On(ids.Authorized, [this] { Authorized().Detach(); });
    page.On(ids.GuestLogin, [] {
        AnalyticsManager::Event("guestLogin");
        Project::GuestFlow();
    });
    page.On(ids.AuthLogin, [this](int32_t platform) {
        TapTap::TapTap::Init(channel.isChina);
        AuthLogin(SocialManager::Platform(platform)).Detach();
    });
}

Task<> SystemEvents::Logout()
{
    if (!Project::Single())
        Project::UnAuthFlow();
    // A page that opened for a signed-in player has no handlers for signing in yet.
    BindLogin();
    if (const auto& player = SocialManager::LocalPlayer())
        co_await SocialManager::Logout(player->Platform);
    Send(SystemMessage::Ids().LogoutSuccess);
}

// Signs in without a word where a platform still knows the player.
Task<> SystemEvents::Authorized()
{
    TapTap::TapTap::Init(Project::Channel().isChina);
    const auto platforms = SocialManager::LocalPlatforms();
    const auto found =
        std::ranges::find_if(platforms, SocialManager::CanAuth, &SocialManager::LocalPlatform::platform);
    if (found == platforms.end())
    {
        Send(SystemMessage::Ids().Authorized, false);
        co_return;
    }
    LogTools::Process("{0} install", found->word);
    if (const auto message = co_await SocialManager::SilenceLogin(found->platform))
        co_await AuthLoginIn(found->platform, *message);
    else
        co_await AuthLogin(found->platform);
}

Task<> SystemEvents::AuthLogin(Platform platform, LoginCallback callback)
{
    const PlayerPtr player = co_await SignInAnew(platform);
    EndLogin(player, player ? SocialManager::LocalPlayer()->message : Message(), callback);
}

Task<> SystemEvents::AuthLoginIn(Platform platform, Message message, LoginCallback callback)
{
    EndLogin(co_await SignIn(platform, message), message, callback);
}

Task<PlayerPtr> SystemEvents::SignInAnew(Platform platform)
{
    if (!SocialManager::AuthTypeOf(platform))
        co_return nullptr;
    const std::string channelName(SocialManager::ChannelName(platform));
    AnalyticsManager::Event(channelName + "Login");
    if (SocialManager::AuthTypeOf(platform) == SocialManager::AuthType::AppOfflineOauth)
        LogTools::Info("offline login: {0}, {1}", platform, channelName);
    const SocialManager::Answer answer = co_await SocialManager::Authorize(platform);
    LogTools::Info("login: {0}, {1}", platform, answer.code);
    if (answer.code != SocialManager::SUCCESS)
        co_return nullptr;
    SocialManager::SaveLocal(platform, answer.message);
    co_return co_await SignIn(platform, answer.message);
}

void SystemEvents::EndLogin(const PlayerPtr& player, const Message& message, const LoginCallback& callback)
{
    if (!player)
        Send(SystemMessage::Ids().LoginFail);
    else if (callback)
        callback(player, message);
    else
        Project::SaveLoginToken(player, Text(message, "nickName"));
}

void SystemEvents::RenewSocialLogin()
{
    AuthConnect::OauthList([](const std::vector<std::string>& words) {
        const ChannelInfo& now = Project::Channel();
        for (const std::string& word : words)
            if (const auto platform = SocialManager::FindLocal(word);
                !now.id.empty() && platform && std::ranges::find(now.social, *platform) != now.social.end())
                return SocialManager::SilenceLogin(*platform).Detach();
    });
}

Task<> SystemEvents::TellRealStatus()
{
    const SystemMessage& ids = SystemMessage::Ids();
    if (!channel.needReal)
    {
        Send(ids.GetRealStatus,
             Json::Object(
                 {{"needReal", false}, {"isUnderAge", false}, {"isMoreTime", false}, {"duration", 0}}));
        co_return;
    }
    const auto player = SocialManager::LocalPlayer();
    if (Project::Single() && player)
        co_await SocialManager::Real(player->Platform);
    RealInfo info = co_await AskRealInfo();
    if (!Project::Single() && info.NeedReal && player && SocialManager::IsReal(player->Platform))
    {
        if ((co_await SocialManager::Real(player->Platform)).code != SocialManager::SUCCESS)
            co_return;
        // The server learns the name with a new sign-in.
        if (!co_await SignIn(player->Platform, player->message))
            co_await SignInAnew(player->Platform);
        info.NeedRefresh = true;
        AuthConnect::SetRealStatus(info);
        info = co_await AskRealInfo();
    }
    const Json status = Json::Object(
        {{"needReal", info.NeedReal}, {"isUnderAge", info.IsUnderAge}, {"duration", info.Duration}});
    if (Project::Single())
        status.Set("isMoreTime", info.IsMoreTime);
    Send(ids.GetRealStatus, status);
}

}
