#include "framework/startup/link/Login.h"

#include "engine/base/Clock.h"
#include "engine/run/Tasks.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/bridges/social/TapTap.h"
#include "framework/client/Client.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/network/Patience.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectHooks.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/link/LoginTokens.h"
#include "framework/startup/link/ServerLink.h"
#include "framework/ui/BasePage.h"

namespace Qel::Project {

using Corvane::Logic::PlayerPtr;
namespace AuthConnect = Corvane::Logic::AuthConnect;

namespace {

using SignInAnswer = Result<PlayerPtr>;

struct LoginState
{
    std::optional<Task<SignInAnswer>> answer; // to the last request
    std::string asked;                        // the token with which the present run is signing in
    std::function<void()> pending;            // a sign-in, until the player is in or has to choose
    int32_t run = 0;
    std::string way; // see SetLoginWay
    Corvane::Network::Patience patience;
    bool isOnOtherDevice = false;
    bool isGuestShutOut = false;
};

LoginState& GetLoginState()
{
    static LoginState state;
    return state;
}

// A request is dropped with its callback when the line is cut: that is a failure like any other.
Task<bool> OpenChannel()
{
    const TaskSource<bool> source;
    AuthConnect::App([source](bool success) { source.Finish(success); });
    return Tasks::ResultOr(source.GetTask(), false);
}

// What each way to sign in begins with.
Task<bool> ConnectAccount(int32_t run)
{
    // To connect would drop an answer that is still under way, and with it perhaps the player's new token.
    if (const auto answer = GetLoginState().answer)
        co_await answer->Ended();
    if (run != LoginRun())
        co_return false;
    const Task<bool> isOpen = OpenChannel();
    co_await LoginTokens::Load();
    co_return co_await isOpen;
}

// Silence is none.
bool IsRefusal(const SignInAnswer& answer)
{
    return !answer && answer.ErrorText() != "timeout" && answer.ErrorText() != "no connect";
}

// Without a token, as a guest.
Task<SignInAnswer> Authenticate(const std::optional<std::string>& token)
{
    const TaskSource<SignInAnswer> source;
    const auto answered = [source, run = LoginRun()](const SignInAnswer& answer) {
        if (run == LoginRun())
            GetLoginState().asked.clear();
        else if (answer) // the player has chosen otherwise meanwhile
            AuthConnect::Logout();
        source.Finish(answer);
    };
    GetLoginState().asked = token.value_or("");
    if (token)
        AuthConnect::Auth(*token, answered);
    else
        AuthConnect::Guest(answered);
    GetLoginState().answer = Tasks::ResultOr(source.GetTask(), SignInAnswer(Error{"no connect"}));
    return *GetLoginState().answer;
}

bool HasSetToken()
{
    return User() && !User()->token.empty();
}

// Of the player who is signed in. Where the server has named none, the one that is kept stays: it may be a
// guest's only key.
void KeepToken(std::string_view name)
{
    if (!HasSetToken() && AuthConnect::IsLogin())
        LoginTokens::Keep(name, *AuthConnect::Token());
}

bool IsKept(std::string_view name, const Result<std::string>& token)
{
    const Result<std::string> kept = LoginTokens::Get(name);
    return token && kept && *token == *kept;
}

std::string ChooseToken(const std::string& given)
{
    if (!given.empty())
        return given;
    if (HasSetToken())
        return User()->token;
    const Result<std::string> kept = LoginTokens::Get(LoginTokens::last);
    return kept ? *kept : "";
}

// One that waits already goes first; the new one is dropped. So a run is begun before it waits.
void WaitForLine(std::function<void()> signIn)
{
    LogTools::Info("[ PROJECT ] Need connect client");
    if (!GetLoginState().pending)
        GetLoginState().pending = std::move(signIn);
    if (Corvane::Client::IsRunning())
        Reconnect();
    else
        ConnectAgain();
}

void AskForLogin()
{
    GetLoginState().pending = nullptr;
    AnalyticsManager::Event("needLogin");
    Tell(SystemMessage::Ids().AppNeedLogin);
}

Task<> LogIn(std::string given, TokenCallback callback)
{
    LoginState& state = GetLoginState();
    const int32_t run = BeginLogin();
    // Whatever token is held by then: the answer to an earlier run brings one, but tells nobody.
    state.pending = [given, callback] { LogIn(given, callback).Detach(); };
    ChangeLocation();
    const bool isConnected = co_await ConnectAccount(run);
    if (run != state.run)
        co_return;
    LogTools::Info("[ PROJECT ] App Auth:{0}", isConnected);
    Tell(SystemMessage::Ids().InitAppKey, "authConnect");
    const std::string token = ChooseToken(given);
    if (token.empty())
    {
        AskForLogin();
        co_return;
    }
    AnalyticsManager::Event("autoLogin");
    Tell(SystemMessage::Ids().AutoLogin, token);
    const SignInAnswer answer = co_await Authenticate(token);
    if (run != state.run)
        co_return;
    if (!answer && (!IsRefusal(answer) || !Corvane::Client::Connected()))
    {
        // The wish stays. A new line carries it out; on this one the server has not answered, or has refused
        // the channel.
        co_await Tasks::Delay(state.patience.OnFailed(Clock::RealMilliseconds()));
        if (run == state.run && Corvane::Client::Connected())
            ResumeLogin();
        co_return;
    }
    state.pending = nullptr;
    if (answer)
    {
        SaveLoginToken(*answer);
        if (callback)
            callback(token);
    }
    else
        AskForLogin();
}

Task<> LogInGuest(GuestKind kind)
{
    const int32_t run = BeginLogin();
    SetLoginWay("guest");
    const bool isOpen = co_await OpenAccount(run);
    const Result<std::string> kept = LoginTokens::Get(LoginTokens::guest);
    const bool isNew = kind == GuestKind::New || (kept && kept->empty());
    SignInAnswer answer = Error{"no connect"};
    if (isOpen && (kept || isNew))
        answer = co_await Authenticate(isNew ? std::nullopt : std::optional(*kept));
    if (run != LoginRun())
        co_return;
    if (answer)
    {
        // His way stays: the button that he may click once more is still there.
        SaveLoginToken(*answer);
        KeepToken(LoginTokens::guest);
        co_return;
    }
    SetLoginWay("");
    GetLoginState().isGuestShutOut = !isNew && (!kept || IsRefusal(answer));
    Tell(SystemMessage::Ids().LoginFail);
}

void OnLoginSuccess(const Json& profile)
{
    AnalyticsManager::Event("loginSuccess");
    TapTap::TapTap::Login();
    BasePage* page = CurrentPage();
    if (!page)
        return;
    page->Send(SystemMessage::Ids().LoginSuccess, profile);
    page->Trigger(SystemEvent::Ids().GetRealStatus);
}

}

void AuthFlow(const std::string& token, TokenCallback callback)
{
    LogTools::Process("[ PROJECT ] start auth flow");
    if (!Corvane::Client::Connected())
    {
        if (!token.empty())
            BeginLogin();
        return WaitForLine([token, callback] { AuthFlow(token, callback); });
    }
    if (AuthConnect::IsLogin())
    {
        LogTools::Info("[ PROJECT ] Already login success");
        return;
    }
    // A second click. The server may take the token only once.
    if (const std::string& asked = GetLoginState().asked; !asked.empty() && (token.empty() || token == asked))
        return;
    LogIn(token, callback).Detach();
}

void GuestFlow(GuestKind kind)
{
    AnalyticsManager::Event("guestLogin");
    if (!IsUnderWay("guest"))
        LogInGuest(kind).Detach();
}

int32_t BeginLogin()
{
    SocialManager::ForgetLocal();
    GetLoginState().pending = nullptr;
    GetLoginState().asked.clear();
    GetLoginState().way.clear();
    GetLoginState().isOnOtherDevice = false;
    GetLoginState().isGuestShutOut = false;
    return ++GetLoginState().run;
}

int32_t LoginRun()
{
    return GetLoginState().run;
}

void SetLoginWay(std::string_view way)
{
    GetLoginState().way = way;
}

bool IsUnderWay(std::string_view way)
{
    return Corvane::Client::Connected() && GetLoginState().way == way;
}

Task<bool> OpenAccount(int32_t run)
{
    if (!Corvane::Client::Connected())
    {
        TaskSource<> line;
        const Task<> wait = line.GetTask();
        WaitForLine([line = std::move(line)] { line.Finish(); });
        co_await wait.Ended();
    }
    co_return co_await ConnectAccount(run);
}

void YieldToOtherDevice()
{
    GetLoginState().isOnOtherDevice = true;
    // The client is at work while it tells.
    ProjectUpdate::Get().Call([] {
        if (IsOnOtherDevice())
            Corvane::Client::Close();
    });
    ProjectUpdate::Get().Send(SystemMessage::Ids().AuthOtherLogin);
}

bool IsOnOtherDevice()
{
    return GetLoginState().isOnOtherDevice;
}

bool IsLoginPending()
{
    return GetLoginState().pending != nullptr;
}

void ResumeLogin()
{
    if (const auto signIn = std::exchange(GetLoginState().pending, nullptr))
        signIn();
}

void UnAuthFlow()
{
    LogTools::Process("[ PROJECT ] start unauth flow");
    // A sign-in that is under way must not end up in the game after all.
    BeginLogin();
    if (AuthConnect::IsLogin())
    {
        AnalyticsManager::Event("logout");
        AuthConnect::Logout();
        LoginTokens::Keep(LoginTokens::last, "");
    }
    if (Corvane::Client::IsRunning())
        Corvane::Client::Disconnect();
}

void LeaveAccount()
{
    LogTools::Warn("[ PROJECT ] the sign-in is refused");
    BeginLogin();
    AuthConnect::Logout();
    ProjectUpdate::Get().Send(SystemMessage::Ids().LogoutSuccess);
    ProjectUpdate::Get().Call(AskForLogin);
}

void RenewToken(const std::string& old)
{
    for (const std::string_view name : {LoginTokens::last, LoginTokens::guest})
        if (IsKept(name, old))
            KeepToken(name);
}

void GiveUpGuest()
{
    if (!AuthConnect::IsLogin() || IsKept(LoginTokens::guest, LoginTokens::Get(LoginTokens::last)))
        LoginTokens::Keep(LoginTokens::guest, "");
}

bool IsGuestShutOut()
{
    return GetLoginState().isGuestShutOut;
}

void KeepGuest()
{
    if (const Result<std::string> kept = LoginTokens::Get(LoginTokens::guest); kept && kept->empty())
        KeepToken(LoginTokens::guest);
}

void SaveLoginToken(const PlayerPtr& player, const std::string& nickName)
{
    KeepToken(LoginTokens::last);
    const Json profile = player->Instance();
    if (!profile["nickName"].ToBool() && !nickName.empty())
        profile.Set("nickName", nickName);
    ProjectUpdate::Get().Call([profile] { OnLoginSuccess(profile); });
    ProjectHooks::Call<ProjectHooks::Notice>("OnLoginSuccess");
}

}
