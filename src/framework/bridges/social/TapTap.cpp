/*
 * Signs players in through TapKit and ties the session to the play-time rules of Antiaddiction.
 * Registering a platform calls SetNeedInit, Init then starts the kit with the client id of the
 * region, and User turns tokens and profiles into an Answer. Login starts the counting of play
 * time, and Logout ends it. The settings, the init flag and the event connections sit in one
 * process-wide state. A failed sign-in ends as a default Answer, not as an exception.
 */
#include "framework/bridges/social/TapTap.h"

#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/bridges/social/Antiaddiction.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/LogTools.h"
#include "framework/shell/Game.h"

namespace Qel::TapTap {

using SocialManager::Answer;

namespace {

struct TapState
{
    TapTapSettings settings = LoadSocialAsset<TapTapSettings>();
    bool needInit = false;
    std::vector<Connection> listeners;
};

// Without a profile the answer stays the default one, even though a token was obtained: the
// sign-in counts only with both.
Answer SignedIn(const std::string& token, const std::optional<TapKit::Profile>& profile)
{
    if (!profile)
        return {};
    return {SocialManager::SUCCESS,
            {{"nickName", profile->name},
             {"avatar", profile->avatar},
             {"accessToken", token},
             {"openId", profile->openid},
             {"unionId", profile->unionid}}};
}

// No info means that the player still has to prove the real name: NeedReal becomes true and the
// rest false or 0. With info of a minor who has 45 minutes left, NeedReal is false, IsUnderAge
// true and Duration 45.
void KeepRealInfo(const std::optional<Antiaddiction::RealInfo>& info)
{
    Corvane::Logic::AuthConnect::SetRealStatus({.NeedRefresh = false,
                                                .NeedReal = !info,
                                                .IsUnderAge = info && info->IsUnderAge,
                                                .IsMoreTime = info && info->IsMoreTime,
                                                .Duration = info ? info->RemainingTimeInMinutes : 0});
}

}

const TapTapSettings& TapTap::Settings()
{
    return ProcessWide<TapState>::Get().settings;
}

void TapTap::SetNeedInit()
{
    ProcessWide<TapState>::Get().needInit = true;
}

void TapTap::Init(bool isChina)
{
    if (!ProcessWide<TapState>::Get().needInit)
        return;
    Log::NotAnError("taptap channel:{0}", isChina);
    // The global service returns here, so Antiaddiction is set up for China only.
    if (!isChina)
        return TapKit::Get().Init(Settings().IoClientId, false, true);
    TapKit::Get().Init(Settings().ClientId);
    Antiaddiction::Init(Settings().ClientId);
}

void TapTap::Login()
{
    auto& listeners = ProcessWide<TapState>::Get().listeners;
    // The events are connected once per process; a repeated sign-in finds the list filled and only
    // enters again. Without a Game yet nothing is connected, and the next Login tries again.
    if (listeners.empty() && Game::single)
    {
        listeners.push_back(Game::single->OnPauseEvent.Add(Antiaddiction::Leave));
        listeners.push_back(Game::single->OnResumeEvent.Add(Antiaddiction::Enter));
        listeners.push_back(Game::single->OnQuitEvent.Add(Antiaddiction::Leave));
    }
    Antiaddiction::Enter();
}

Task<bool> Update::NeedUpdate(bool isChina)
{
    const TapTapSettings& settings = TapTap::Settings();
    return isChina ? TapKit::Get().UpdateGameAndFailToWebInTapTap(settings.ClientId, settings.WebUrl)
                   : TapKit::Get().UpdateGameAndFailToWebInTapGlobal(settings.ClientId, settings.WebUrl);
}

Task<Answer> User::IsAuthorized()
{
    try
    {
        // A failure of either request throws and is taken as not being signed in, so a caller can
        // go on to Authorize.
        const std::string token = co_await TapKit::Get().GetAccessToken();
        LogTools::Info("已登录");
        co_return SignedIn(token, co_await TapKit::Get().FetchProfile());
    }
    catch (const std::exception&)
    {
        LogTools::Info("当前未登录");
    }
    co_return Answer();
}

Task<Answer> User::Authorize()
{
    try
    {
        const std::string token = co_await TapKit::Get().Login();
        LogTools::Info("TapTap 登录成功");
        const auto profile = co_await TapKit::Get().FetchProfile();
        LogTools::Info("TapTap 登录成功 profile: ");
        co_return SignedIn(token, profile);
    }
    catch (const TapException& error)
    {
        // Handlers are tried in order, so this one stands before the general one: only here can
        // the code tell a cancelled sign-in, logged as information, from a real error.
        LogTools::Info("encounter exception:{0} message:{1}", error.code, error.what());
        error.code == TapException::cancelled ? LogTools::Info("登录取消") : Log::Error(error.what());
    }
    catch (const std::exception& error)
    {
        Log::Error(error.what());
    }
    co_return Answer();
}

Task<Answer> User::Real()
{
    // The token serves the log alone; a failed request becomes an empty text, and the profile
    // decides whether to go on.
    const std::string token = co_await Tasks::ResultOr(TapKit::Get().GetAccessToken(), std::string());
    LogTools::Info(token.empty() ? "当前未登录" : "已登录");
    const auto profile = co_await TapKit::Get().GetProfile();
    if (!profile || !Antiaddiction::IsSetUp())
        co_return Answer();
    const TaskSource<Answer> first;
    // The callback holds its own copy of the source, as it may run after this coroutine was
    // suspended. The record is written before the task finishes, so whoever awaits Real already
    // finds it current. No info gives code 0.
    Antiaddiction::Valid(*profile, [first](const std::optional<Antiaddiction::RealInfo>& info) {
        KeepRealInfo(info);
        first.Finish(Answer{.code = info ? SocialManager::SUCCESS : 0});
    });
    co_return co_await first.GetTask();
}

Task<> User::Logout()
{
    // If the kit's logout throws, Exit is skipped.
    RunGuarded("TapTap logout", [] {
        TapKit::Get().Logout();
        Antiaddiction::Exit();
    });
    co_return;
}

}
