/*
 * Keeps track of which platforms are on offer and who is signed in, and routes each request to the
 * right provider. Init registers the Android platforms and the local ones, whose capabilities
 * decide later whether a request is passed on or refused at once. Requests that are passed on get
 * a time limit, and sign-in answers are also checked against sign-outs in the meantime. All of
 * this shares one Accounts object without locks, so it belongs to the main thread.
 */
#include "framework/bridges/social/SocialManager.h"

#include "engine/base/files/Resources.h"
#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/bridges/social/SocialSettings.h"
#include "framework/bridges/social/Steam.h"
#include "framework/bridges/social/TapTap.h"
#include "framework/core/LogTools.h"
#include "framework/shell/device/AnalyticsManager.h"

#include <algorithm>

namespace Qel::SocialManager {

namespace {

// Seconds until a silent kit is given up.
constexpr double registerLimit = 5;
constexpr double answerLimit = 10;
constexpr double playerLimit = 120; // the player fills in the platform's own screens

struct Accounts
{
    // No list allows every platform, while an empty list allows none.
    std::optional<std::vector<Platform>> allow;
    std::map<Platform, Capabilities> capabilities;
    // A provider in this map takes precedence over the Android bridge of the same platform.
    std::map<Platform, std::shared_ptr<PlatformAuth>> localPlatformAuth;
    std::map<Platform, AndroidSocial> bridges;
    std::optional<Player> localPlayer;
    int32_t forgotten = 0; // how many times
    std::function<void(Platform)> onLogout;
    // Counts the Android registrations since the last Init. Local platforms do not add to it.
    int32_t registerNum = 0;
};

Accounts& Social()
{
    return ProcessWide<Accounts>::Get();
}

bool IsAllowed(Platform platform)
{
    const auto& allow = Social().allow;
    return !allow || std::ranges::find(*allow, platform) != allow->end();
}

AndroidSocial& BridgeOf(Platform platform)
{
    // Creates the bridge at its first use. Nodes of a std::map stay in place, so the reference
    // remains valid when further platforms are added.
    return Social().bridges.try_emplace(platform, platform).first->second;
}

PlatformAuth& ProviderOf(Platform platform)
{
    const auto local = Social().localPlatformAuth.find(platform);
    return local != Social().localPlatformAuth.end() ? *local->second : BridgeOf(platform);
}

Task<Answer> Limited(Task<Answer> asked, double seconds)
{
    // Turns a late or failed task into an ordinary answer with code 0, so callers need to check
    // just the code.
    return Tasks::ResultOr(Tasks::WithLimit(std::move(asked), seconds), Answer{.errorMsg = "no answer"});
}

// Only an answer in time counts: after the limit the page has gone on as signed out, and after a sign-out the
// answer concerns nobody any more.
Task<Answer> SignInAnswer(Platform platform, Task<Answer> asked, double seconds)
{
    // A counter notices a sign-out even if somebody has signed in again since, which a look at
    // localPlayer would not. If it was 2 when asking and ForgetLocal has made it 3, an answer with
    // code 200 is dropped.
    const int32_t forgotten = Social().forgotten;
    const Answer answer = co_await Limited(std::move(asked), seconds);
    if (forgotten != Social().forgotten)
        co_return Answer{.errorMsg = "signed out"};
    // Saves the player for platforms served by the Android bridge. With a local provider this step
    // is left out, and SilenceLogin does its own saving.
    if (answer.code == SUCCESS && !Social().localPlatformAuth.contains(platform))
        SaveLocal(platform, answer.message);
    co_return answer;
}

template <class Call>
Task<Answer> Service(Platform platform, bool isSupported, double seconds, Call call)
{
    // Checked before the support flag, so a missing platform is reported as "no install" whatever
    // it could offer. The call is made only when both checks pass.
    if (!IsInstall(platform))
        return Refused("no install");
    return isSupported ? Limited(call(ProviderOf(platform)), seconds) : Refused("no support");
}

void RegisterLocalPlatforms()
{
    const Capabilities ranked = {.isInstall = true, .isLeaderboard = true, .isAchievement = true};
    Capabilities named = ranked;
    named.isReal = true;
    // The China client id decides for the global service too.
    for (const Platform platform : {Platform::TapCn, Platform::TapIo})
        if (IsAllowed(platform) && !TapTap::TapTap::Settings().ClientId.empty())
        {
            RegisterProvider(platform, named, std::make_shared<TapTap::User>());
            TapTap::TapTap::SetNeedInit();
        }
    if (IsAllowed(Platform::Steam) && Steam::Steam::In())
        RegisterProvider(Platform::Steam, ranked, std::make_shared<Steam::User>());
    // Token is marked as installed but gets no provider here.
    if (IsAllowed(Platform::Token))
        RegisterHandler(Platform::Token, {.isInstall = true});
}

}

void BindAllow(std::vector<Platform> include)
{
    Social().allow = std::move(include);
}

Task<> Init(bool force)
{
    // Only Android registrations count, so after an Init that found no app keys a second one
    // without force still goes through.
    if (Social().registerNum > 0 && !force)
        throw std::logic_error("Social already init");
    // Back to zero, so that the next Register binds the logout listener again. Capabilities from
    // an earlier Init stay until they are overwritten.
    Social().registerNum = 0;
    const auto settings = LoadSocialAsset<SocialSettings>();
    // All registrations start before the first is awaited, so their limits run side by side: three
    // silent kits cost about 5 seconds, not 15.
    std::vector<Task<>> answers;
    for (const auto& [platform, appId] : {std::pair(Platform::Wechat, settings.WechatAppKey),
                                          std::pair(Platform::Facebook, settings.FacebookAppKey),
                                          std::pair(Platform::GooglePlay, settings.GoogleAppId)})
        if (IsAllowed(platform) && !appId.empty())
            answers.push_back(Tasks::WithLimit(Register(platform, appId), registerLimit));
    RegisterLocalPlatforms();
    for (const Task<>& answer : answers)
        co_await answer.Ended();
}

Task<> Register(Platform platform, const std::string& appId)
{
    // One logout listener serves all Android platforms, so only the first registration binds it.
    // It looks up the handler at each logout, which lets Bind come later or replace it.
    if (Social().registerNum++ == 0)
        AndroidSocial::Bind([](Platform left) {
            if (const auto onLogout = Social().onLogout)
                onLogout(left);
        });
    // A kit that answers after Init has given it up still reaches RegisterHandler, so its platform
    // becomes available late.
    return BridgeOf(platform).Register(appId, RegisterHandler);
}

void RegisterHandler(Platform platform, Capabilities capabilities)
{
    Social().capabilities[platform] = capabilities;
}

void RegisterProvider(Platform platform, Capabilities capabilities, std::shared_ptr<PlatformAuth> provider)
{
    RegisterHandler(platform, capabilities);
    Social().localPlatformAuth[platform] = std::move(provider);
}

void Bind(std::function<void(Platform)> onLogout)
{
    Social().onLogout = std::move(onLogout);
}

bool IsInstall(Platform platform)
{
    // The lookup adds an entry with all flags false for an unknown platform, which therefore
    // counts as not installed.
    const bool isInstall = Social().capabilities[platform].isInstall;
    LogTools::Info("social is install: {0}, {1}", platform, isInstall);
    return isInstall;
}

bool CanAuth(Platform platform)
{
    return IsInstall(platform) && AuthTypeOf(platform);
}

bool IsShare(Platform platform)
{
    return Social().capabilities[platform].isShared;
}

bool IsLeaderboard(Platform platform)
{
    return Social().capabilities[platform].isLeaderboard;
}

bool IsAchievement(Platform platform)
{
    return Social().capabilities[platform].isAchievement;
}

bool IsReal(Platform platform)
{
    return Social().capabilities[platform].isReal;
}

const std::optional<Player>& LocalPlayer()
{
    return Social().localPlayer;
}

void SaveLocal(Platform platform, Message message)
{
    Social().localPlayer = Player{platform, std::move(message)};
}

std::optional<Player> ForgetLocal()
{
    // Counted even when nobody is signed in, because a sign-in may still be under way and its
    // answer must not count.
    Social().forgotten++;
    // The exchange leaves the stored player empty. Moving from the optional alone would leave it
    // holding a moved-from player.
    return std::exchange(Social().localPlayer, std::nullopt);
}

Task<Answer> IsAuthorized(Platform platform)
{
    return IsInstall(platform) ? SignInAnswer(platform, ProviderOf(platform).IsAuthorized(), answerLimit)
                               : Refused();
}

Task<Answer> Authorize(Platform platform)
{
    if (!IsInstall(platform))
        return Refused();
    AnalyticsManager::Event("authorize", {{"platform", int32_t(platform)}});
    if (Social().localPlatformAuth.contains(platform))
        Log::Error("local platform auth");
    return SignInAnswer(platform, ProviderOf(platform).Authorize(), playerLimit);
}

Task<std::optional<Message>> SilenceLogin(Platform platform)
{
    if (!IsInstall(platform))
        co_return std::nullopt;
    const Answer answer = co_await IsAuthorized(platform);
    LogTools::Info("authorized: {0}, {1}, {2}", platform, answer.code, "Message");
    AnalyticsManager::Event("authorized", {{"platform", int32_t(platform)}, {"code", answer.code}});
    if (answer.code != SUCCESS)
    {
        LogTools::Info("authorized: fail {0}", "Task");
        co_return std::nullopt;
    }
    // Needed for local providers, whose answers SignInAnswer does not save. For the bridge it
    // stores the same player once more.
    SaveLocal(platform, answer.message);
    co_return answer.message;
}

Task<Answer> Real(Platform platform)
{
    return Service(platform, IsReal(platform), playerLimit, [](PlatformAuth& auth) { return auth.Real(); });
}

Task<Answer> SubmitLeaderboard(std::string key, int32_t value, Platform platform)
{
    // Service makes the call before it returns, so the lambda can refer to the parameters of this
    // function.
    return Service(platform, IsLeaderboard(platform), answerLimit,
                   [&](PlatformAuth& auth) { return auth.SubmitLeaderboard(key, value); });
}

Task<Answer> AddAchievement(std::string key, int32_t value, Platform platform)
{
    return Service(platform, IsAchievement(platform), answerLimit,
                   [&](PlatformAuth& auth) { return auth.AddAchievement(key, value); });
}

Task<Answer> DirectShare(Platform platform, Share share)
{
    return Service(platform, IsShare(platform), playerLimit,
                   [&](PlatformAuth& auth) { return auth.DirectShare(share); });
}

Task<> Logout(Platform platform)
{
    // Signs out at the platform alone. The local player stays until ForgetLocal is called.
    if (IsInstall(platform))
        co_await Tasks::WithLimit(ProviderOf(platform).Logout(), answerLimit).Ended();
}

void UpdateData(const ProfileData& info, Platform platform)
{
    // Goes to the Android bridge even if the platform has a local provider, as PlatformAuth has no
    // such method.
    if (IsInstall(platform))
        BridgeOf(platform).UpdateData(info);
}

}
