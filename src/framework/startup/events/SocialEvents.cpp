/*
 * Signs players in through other platforms, signs them out and tells the page about their
 * real-name status. A sign-in goes from the platform's message, got silently or with its own
 * screens, to AuthLoginIn, which opens the account, calls SignIn and saves the token. BeginLogin
 * gives each attempt a run number; the coroutines compare theirs with LoginRun after waiting, so
 * that an overtaken attempt ends without touching the next one. The offline edition,
 * Project::Single, signs in without the server.
 */
#include "engine/run/Tasks.h"
#include "framework/bridges/social/TapTap.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/Project.h"
#include "framework/startup/events/SystemEvents.h"
#include "framework/startup/link/Insist.h"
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

// Silence is no refusal, which would sign him out. None when that sign-in is over: the next one has an answer
// of its own.
Task<std::optional<RealInfo>> AskRealInfo(const Lifetime& life, int32_t run)
{
    const TaskSource<std::optional<RealInfo>> source;
    Project::Insist(life, AuthConnect::Listener(), [source, run](const Project::NoAnswer& again) {
        // Ends the wait for an overtaken sign-in; otherwise each try asks for the status anew.
        if (run != Project::LoginRun())
            return source.Finish(std::nullopt);
        AuthConnect::GetRealStatus([source, run, again](const RealInfo& info) {
            // Info that needs a refresh isn't taken but asked for again. If the run has changed,
            // the next try ends at the check above.
            if (info.NeedRefresh || run != Project::LoginRun())
                again("timeout");
            else
                source.Finish(info);
        });
    });
    return Tasks::ResultOr(source.GetTask(), std::optional<RealInfo>());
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

// Not a coroutine: message is read before it returns, so the reference needn't outlive the call.
Task<PlayerPtr> SignIn(SocialManager::Platform platform, const Message& message)
{
    if (Project::Single())
        return Tasks::Done(SignInOffline(message));
    using SocialManager::AuthType;
    const TaskSource<PlayerPtr> source;
    // A failed result becomes a null player, which the callers take as a refusal.
    const auto onPlayer = [source](const Result<PlayerPtr>& player) {
        source.Finish(player ? *player : nullptr);
    };
    const std::string channel(SocialManager::ChannelName(platform));
    // The platform must have an AuthType here, as an empty optional must not be dereferenced;
    // AskPlatform turns away those without one.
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

// With its own screens. No message when it refuses.
Task<std::optional<Message>> AskPlatform(SocialManager::Platform platform)
{
    if (!SocialManager::AuthTypeOf(platform))
        co_return std::nullopt;
    const std::string channelName(SocialManager::ChannelName(platform));
    AnalyticsManager::Event(channelName + "Login");
    if (SocialManager::AuthTypeOf(platform) == SocialManager::AuthType::AppOfflineOauth)
        LogTools::Info("offline login: {0}, {1}", platform, channelName);
    const SocialManager::Answer answer = co_await SocialManager::Authorize(platform);
    LogTools::Info("login: {0}, {1}", platform, answer.code);
    co_return answer.code == SocialManager::SUCCESS ? std::optional(answer.message) : std::nullopt;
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
    page.On(ids.Logout, [this] { Logout(); });
}

void SystemEvents::BindLogin()
{
    const SystemEvent& ids = SystemEvent::Ids();
    page.On(ids.Authorized, [this] { Authorized().Detach(); });
    page.On(ids.GuestLogin, [] { Project::GuestFlow(); });
    page.On(ids.AuthLogin, [this](int32_t platform) {
        TapTap::TapTap::Init(channel.isChina);
        AuthLogin(SocialManager::Platform(platform)).Detach();
    });
}

void SystemEvents::Logout()
{
    // ForgetLocal hands back the player, whose platform is still needed below.
    const auto player = SocialManager::ForgetLocal();
    if (!Project::Single())
        Project::UnAuthFlow();
    // A page that opened for a signed-in player has no handlers for signing in yet.
    BindLogin();
    // Nobody waits for the platform, which may answer late or never.
    if (player)
        SocialManager::Logout(player->Platform).Detach();
    Send(SystemMessage::Ids().LogoutSuccess);
}

// Signs in without a word where a platform still knows the player.
Task<> SystemEvents::Authorized()
{
    TapTap::TapTap::Init(Project::Channel().isChina);
    const auto platforms = SocialManager::LocalPlatforms();
    const auto found =
        std::ranges::find_if(platforms, SocialManager::CanAuth, &SocialManager::LocalPlatform::platform);
    // With no platform to try the answer is false, and no run is begun, so a sign-in under way
    // goes on.
    if (found == platforms.end())
    {
        Send(SystemMessage::Ids().Authorized, false);
        co_return;
    }
    LogTools::Process("{0} install", found->word);
    const int32_t run = Project::BeginLogin();
    const auto message = co_await SocialManager::SilenceLogin(found->platform);
    if (run != Project::LoginRun())
        co_return;
    // A silent answer goes straight to the sign-in; without one the platform asks the player with
    // its own screens.
    if (message)
        co_await AuthLoginIn(found->platform, *message);
    else
        co_await AuthLogin(found->platform);
}

Task<> SystemEvents::AuthLogin(Platform platform, LoginCallback callback)
{
    // A second wish for a channel that is under way is dropped, not started anew.
    if (Project::IsUnderWay(SocialManager::ChannelName(platform)))
        co_return;
    const int32_t run = Project::BeginLogin();
    const auto message = co_await AskPlatform(platform);
    if (run != Project::LoginRun())
        co_return;
    if (message)
        co_await AuthLoginIn(platform, *message, callback);
    else
        Send(SystemMessage::Ids().LoginFail);
}

Task<> SystemEvents::AuthLoginIn(Platform platform, Message message, LoginCallback callback)
{
    // A run of its own: the caller's number is out of date from here on, so the callers check
    // theirs before this call and not after.
    const int32_t run = Project::BeginLogin();
    Project::SetLoginWay(SocialManager::ChannelName(platform));
    // Saved before the server is asked, so a failed sign-in leaves it saved.
    SocialManager::SaveLocal(platform, message);
    PlayerPtr player;
    if (Project::Single() || co_await Project::OpenAccount(run))
        player = co_await SignIn(platform, message);
    // Checked before SetLoginWay: an overtaken run would otherwise clear the way that the newer
    // one has set.
    if (run != Project::LoginRun())
        co_return;
    Project::SetLoginWay("");
    // A callback runs in place of SaveLoginToken: with one, no token is saved here.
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
        if (words.empty())
            Project::KeepGuest();
        const ChannelInfo& now = Project::Channel();
        // Takes the first word whose platform is known locally and belongs to the channel. The
        // others aren't tried, even if the silent login fails.
        for (const std::string& word : words)
            if (const auto platform = SocialManager::FindLocal(word);
                !now.id.empty() && platform && std::ranges::find(now.social, *platform) != now.social.end())
                return SocialManager::SilenceLogin(*platform).Detach();
    });
}

Task<> SystemEvents::TellRealStatus()
{
    const SystemMessage& ids = SystemMessage::Ids();
    // No need for a real name: a fixed answer at once, without asking server or platform.
    if (!channel.needReal)
    {
        Send(ids.GetRealStatus,
             Json::Object(
                 {{"needReal", false}, {"isUnderAge", false}, {"isMoreTime", false}, {"duration", 0}}));
        co_return;
    }
    // LoginRun and not BeginLogin: this only watches for a change and must not overtake a sign-in.
    const int32_t run = Project::LoginRun();
    const auto player = SocialManager::LocalPlayer();
    // Offline the platform's own check comes first; its answer isn't looked at here.
    if (Project::Single() && player)
        co_await SocialManager::Real(player->Platform);
    auto info = co_await AskRealInfo(life, run);
    // Taken before TellRealName, whose sign-in may replace it; RenewToken is given the earlier
    // one.
    const std::string token = AuthConnect::Token().value_or("");
    // TellRealName comes last, so the platform is only asked when there is a server, info wants a
    // real name and IsReal holds.
    if (!Project::Single() && info && info->NeedReal && player && SocialManager::IsReal(player->Platform) &&
        co_await TellRealName(*player, run))
    {
        Project::RenewToken(token);
        // AskRealInfo refuses info with this mark, so the status from before the sign-in is not
        // taken for the new one.
        info->NeedRefresh = true;
        AuthConnect::SetRealStatus(*info);
        info = co_await AskRealInfo(life, run);
    }
    // It is no news for whoever has come after him.
    if (!info || run != Project::LoginRun())
        co_return;
    const Json status = Json::Object(
        {{"needReal", info->NeedReal}, {"isUnderAge", info->IsUnderAge}, {"duration", info->Duration}});
    if (Project::Single())
        status.Set("isMoreTime", info->IsMoreTime);
    Send(ids.GetRealStatus, status);
}

// Signs in through SignIn alone, without a new run, so that the run of the status question stays
// valid.
Task<bool> SystemEvents::TellRealName(SocialManager::Player player, int32_t run)
{
    const auto answer = co_await SocialManager::Real(player.Platform);
    if (answer.code != SocialManager::SUCCESS || run != Project::LoginRun())
        co_return false;
    // The server learns the name with a new sign-in.
    if (co_await SignIn(player.Platform, player.message))
        co_return true;
    // The saved message brought no player, so the platform is asked for a fresh one.
    const auto message = co_await AskPlatform(player.Platform);
    co_return message&& run == Project::LoginRun() && co_await SignIn(player.Platform, *message);
}

}
