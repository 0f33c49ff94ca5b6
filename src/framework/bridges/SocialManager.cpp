/*
 * Routes sign-in and player services to the provider registered for a platform. Requests look
 * their provider up through Find, which also applies the channel's allow list, so a forbidden
 * platform looks just like one that isn't installed. SilenceLogin stores the player it finds as
 * the local player, while Authorize only returns the answer and leaves storing it to a call of
 * SaveLocal.
 */
#include "framework/bridges/SocialManager.h"

#include "engine/run/Tasks.h"
#include "framework/core/LogTools.h"
#include "framework/shell/device/AnalyticsManager.h"

#include <algorithm>
#include <array>

namespace Qel::SocialManager {

namespace {

struct Names
{
    Platform platform;
    std::string_view channel;
    std::optional<AuthType> type;
};

// Rows are found by position, not by their platform field, so they must stand in the order of the
// enum's values. A new platform needs its row at the matching index.
constexpr std::array<Names, 11> platforms = {{
    {Platform::Token, "token", std::nullopt},
    {Platform::GameCenter, "apple_game_center", AuthType::AppOfflineOauth},
    {Platform::Wechat, "wechat_app", AuthType::Oauth},
    {Platform::Facebook, "facebook_app", AuthType::AppOfflineOauth},
    {Platform::GooglePlay, "google_game_play", AuthType::AppOfflineOauth},
    {Platform::Mi, "mi_game", AuthType::Oauth},
    {Platform::Huawei, "huawei_app", AuthType::AppOfflineOauth},
    {Platform::Uc, "uc_game", AuthType::AppOfflineOauth},
    {Platform::TapCn, "tapcn_app", AuthType::AppOfflineOauth},
    {Platform::TapIo, "tapio_app", AuthType::AppOfflineOauth},
    {Platform::Steam, "steam_pc", AuthType::Oauth},
}};

struct State
{
    // No list allows every platform, but an empty list allows none.
    std::optional<std::vector<Platform>> allow;
    std::map<Platform, std::unique_ptr<PlatformAuth>> providers;
    std::optional<Player> player;
    std::function<void(Platform)> onLogout;
};

State& GetState()
{
    static State state;
    return state;
}

const Names& NamesOfPlatform(Platform platform)
{
    // A value beyond the table throws std::out_of_range instead of reading past its end.
    return platforms.at(size_t(platform));
}

bool IsAllowed(Platform platform)
{
    const auto& allow = GetState().allow;
    return !allow || std::ranges::find(*allow, platform) != allow->end();
}

// None when it is not there, or the channel does not allow it.
PlatformAuth* Find(Platform platform)
{
    const auto& providers = GetState().providers;
    const auto found = providers.find(platform);
    // The map keeps ownership. The pointer is good until another provider is registered for the
    // same platform.
    return found != providers.end() && IsAllowed(platform) ? found->second.get() : nullptr;
}

}

// This and the next two are the defaults for services that a provider leaves out. They answer with
// code 0, just as if the platform weren't installed, so callers need only one check.
Task<Answer> PlatformAuth::Real()
{
    return Tasks::Done(Answer());
}

Task<Answer> PlatformAuth::SubmitLeaderboard(std::string /*key*/, int32_t /*value*/)
{
    return Tasks::Done(Answer());
}

Task<Answer> PlatformAuth::AddAchievement(std::string /*key*/, int32_t /*value*/)
{
    return Tasks::Done(Answer());
}

std::span<const LocalPlatform> LocalPlatforms()
{
    // Static, so the returned span stays valid. These words are not always the channel names:
    // Steam is "steam" here but "steam_pc" in the table above. Wechat and Facebook are not listed,
    // so FindLocal doesn't find them.
    static constexpr LocalPlatform list[] = {{"apple_game_center", Platform::GameCenter},
                                             {"google_game_play", Platform::GooglePlay},
                                             {"steam", Platform::Steam},
                                             {"mi_game", Platform::Mi},
                                             {"huawei", Platform::Huawei},
                                             {"uc_game", Platform::Uc},
                                             {"tapcn", Platform::TapCn},
                                             {"tapio", Platform::TapIo},
                                             {"token", Platform::Token}};
    return list;
}

std::optional<Platform> FindLocal(std::string_view word)
{
    const auto found = std::ranges::find(LocalPlatforms(), word, &LocalPlatform::word);
    // Each call returns a span over the same static array, so comparing with the end of a second
    // span is valid.
    return found == LocalPlatforms().end() ? std::nullopt : std::optional(found->platform);
}

std::string_view ChannelName(Platform platform)
{
    return NamesOfPlatform(platform).channel;
}

std::optional<AuthType> AuthTypeOf(Platform platform)
{
    return NamesOfPlatform(platform).type;
}

void BindAllow(std::vector<Platform> include)
{
    GetState().allow = std::move(include);
}

void Register(Platform platform, std::unique_ptr<PlatformAuth> provider)
{
    // A second provider for the same platform replaces and destroys the first.
    GetState().providers[platform] = std::move(provider);
}

Task<> Init()
{
    // Looks only at what is registered so far, so providers have to be registered before this for
    // the log to be right.
    if (GetState().providers.empty())
        LogTools::Info("[ SOCIAL ] this machine has no platform to sign in with but the token");
    return Tasks::Done();
}

void Bind(std::function<void(Platform)> onLogout)
{
    GetState().onLogout = std::move(onLogout);
}

bool IsInstall(Platform platform)
{
    // The token needs no provider, so the allow list alone decides.
    return platform == Platform::Token ? IsAllowed(platform) : Find(platform) != nullptr;
}

bool CanAuth(Platform platform)
{
    // The token can be installed and still fails here, because its row has no auth type.
    return IsInstall(platform) && AuthTypeOf(platform);
}

bool IsReal(Platform platform)
{
    const PlatformAuth* provider = Find(platform);
    return provider && provider->HasReal();
}

const std::optional<Player>& LocalPlayer()
{
    return GetState().player;
}

void SaveLocal(Platform platform, Message message)
{
    GetState().player = Player{platform, std::move(message)};
}

Task<Answer> Authorize(Platform platform)
{
    PlatformAuth* provider = Find(platform);
    if (!provider)
        return Tasks::Done(Answer());
    // Counted before the provider is asked, so this event tells of attempts, not of successful
    // sign-ins. Platforms that Find turns down aren't counted.
    AnalyticsManager::Event("authorize", {{"platform", Value(int32_t(platform))}});
    return provider->Authorize();
}

Task<std::optional<Message>> SilenceLogin(Platform platform)
{
    PlatformAuth* provider = Find(platform);
    if (!provider)
        co_return std::nullopt;
    // Both outcomes are logged and counted below, but only with the code, as the message may hold
    // secrets.
    const Answer answer = co_await provider->IsAuthorized();
    LogTools::Info("authorized: {0}, {1}", platform, answer.code);
    AnalyticsManager::Event("authorized",
                            {{"platform", Value(int32_t(platform))}, {"code", Value(answer.code)}});
    // Anything but 200 means not signed in, including the 0 of a default answer. The local player
    // then stays who it was.
    if (answer.code != SUCCESS)
        co_return std::nullopt;
    // The answer is const, so the stored player and the caller each get a copy of the message.
    SaveLocal(platform, answer.message);
    co_return answer.message;
}

Task<Answer> Real(Platform platform)
{
    PlatformAuth* provider = Find(platform);
    // A provider without this service gives the same code 0 from its default, so IsReal is the way
    // to tell beforehand.
    return provider ? provider->Real() : Tasks::Done(Answer());
}

Task<Answer> SubmitLeaderboard(std::string key, int32_t value, Platform platform)
{
    PlatformAuth* provider = Find(platform);
    return provider ? provider->SubmitLeaderboard(std::move(key), value) : Tasks::Done(Answer());
}

Task<Answer> AddAchievement(std::string key, int32_t value, Platform platform)
{
    PlatformAuth* provider = Find(platform);
    return provider ? provider->AddAchievement(std::move(key), value) : Tasks::Done(Answer());
}

Task<> Logout(Platform platform)
{
    // Only the provider is told. The stored local player remains until SaveLocal replaces it.
    PlatformAuth* provider = Find(platform);
    return provider ? provider->Logout() : Tasks::Done();
}

}
