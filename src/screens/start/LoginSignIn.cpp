/*
 * Turns clicks and sign-in messages into the way to the hub. A click passes through SignIn, which
 * checks the consent and notes what is awaited before it asks; the answers come back as the
 * messages that BindSignIn receives. The hub needs a fine real-name status and the map session's
 * account, in either order: OnRealStatus and the AccountSuccess handler each look for the other
 * half, and the second to arrive calls Enter. Failures lead back to ShowChoices, and ForgetPlayer
 * drops what was known of the last player.
 */
#include "screens/start/LoginPage.h"

#include "engine/base/Log.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/startup/Project.h"
#include "framework/startup/link/Login.h"
#include "game/session/CenterManager.h"
#include "screens/TypedName.h"

// The ways to sign in, and from there to the hub.
using Qel::SystemEvent;
using Qel::SystemMessage;
using Qel::UIEvent;
using Qel::SocialManager::Platform;

namespace {

// The player's own store, with what the server keeps for him.
void LoadPlayerStore(const std::string& id)
{
    namespace AuthConnect = Qel::Corvane::Logic::AuthConnect;
    // SetPlayer below gets no id, so the player must be chosen here before the answer comes. The
    // callback captures nothing of the page and does not need it to be still there.
    Qel::CacheTools::LoadPlayer(id);
    AuthConnect::GetPreference([](const AuthConnect::Preferences& kept) {
        ValueMap entries;
        for (const auto& [key, value] : kept)
            entries.emplace_back(key, value);
        Qel::CacheTools::SetPlayer(entries);
    });
}

}

void LoginPage::BindSignIn()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.AutoLogin, [this](const std::string& /*token*/) {
        // Remembered so that an AppNeedLogin after this is shown as a failed login and not as a
        // plain first visit.
        isTokenTried = true;
        // A later try leaves the word that the server is silent.
        if (awaited != Awaited::SignIn || lateTime)
            Toast("登陆中");
        Log::Info("AutoLogin");
    });
    page.Receive(ids.AppNeedLogin, [this] { OnNeedLogin(); });
    page.Receive(ids.Authorized, [this](bool isAuthorized) { OnAuthorized(isAuthorized); });
    page.Receive(ids.LoginFail, [this] {
        Log::Info("LoginFail");
        if (Qel::Project::Single())
            return;
        // The choices come back first, so they are there if the player declines the new guest.
        ShowChoices();
        if (Qel::Project::IsGuestShutOut())
            OfferNewGuest();
        else
            Error("loginFail");
    });
    page.Receive(ids.AuthOtherLogin, [this] { TurnAway("其他地方登陆描述"); });
    page.Receive(ids.LoginSuccess, [this](const Json& profile) { OnLoginSuccess(profile); });
    page.Receive(ids.GetRealStatus, [this](const Json& status) { OnRealStatus(status); });
    page.Receive(Qel::MapData::Strategy::CenterSystemMessage::Ids().AccountSuccess, [this] {
        Log::NotAnError("AccountSuccess");
        Set({{"end", true}, {"loginShow", false}, {"wait", false}, {"userTokenShow", false}});
        if (isStatusFine)
            return Enter();
        // Who was signed in before this page opened: nobody else asks for his status.
        const bool isAsked = awaited == Awaited::SignIn || awaited == Awaited::Account;
        // This replaces what is awaited, so isAsked has to be read before it. From here on only
        // the status is missing.
        Await(Awaited::SignIn);
        if (!isAsked && Qel::Corvane::Logic::AuthConnect::IsLogin())
            page.Trigger(SystemEvent::Ids().GetRealStatus);
    });
}

void LoginPage::BindChoices()
{
    // The click handler outlives this method and copies the platform. The inner lambda may capture
    // by reference, because SignIn runs it before returning.
    const auto byPlatform = [this](const char* key, Platform platform) {
        page.OnClick(key, [this, platform] {
            SignIn([&] { page.Trigger(SystemEvent::Ids().AuthLogin, int32_t(platform)); });
        });
    };
    page.OnClick("loginGuest", [this] { SignIn([&] { page.Trigger(SystemEvent::Ids().GuestLogin); }); });
    byPlatform("loginWechat", Platform::Wechat);
    byPlatform("loginFacebook", Platform::Facebook);
    byPlatform("loginTapTap", Qel::Project::Channel().isChina ? Platform::TapCn : Platform::TapIo);
    page.OnClick("start", [this] { Start(); });
}

void LoginPage::BindToken()
{
    page.OnClick("loginUser", [this] { Set({{"userTokenShow", true}, {"loginShow", false}}); });
    page.OnChange("loginUser", [this](const std::string& token) { Set({{"userToken", token}}); });
    page.OnEvent("loginUser", UIEvent::Close,
                 [this] { Set({{"userTokenShow", false}, {"loginShow", true}}); });
    // Reads what OnChange stored in the state. If trimming leaves nothing, nothing is sent and the
    // field stays open; after a sign-in OnLoginSuccess closes it.
    page.OnEvent("loginUser", UIEvent::Confirm, [this] {
        // A pasted one may have blanks around it.
        if (const std::string token = TrimName(page.state["userToken"].ToText()); !token.empty())
            SignIn([&] { Qel::Project::AuthFlow(token); });
    });
}

bool LoginPage::HasConsent()
{
    if (!Is("needPrivacy") || Is("privacyConfirm"))
        return true;
    Warning("请先同意下方用户协议和隐私政策，即可进入游戏");
    Set({{"consentMissed", true}});
    return false;
}

void LoginPage::SignIn(const std::function<void()>& ask)
{
    if (!HasConsent())
        return;
    // Set before asking: if a failure came while ask still runs, ShowChoices would reset the wait,
    // and a later Await would wrongly start it again.
    Await(Awaited::SignIn);
    Toast("登陆中");
    ask();
}

void LoginPage::OfferNewGuest()
{
    ClearToast();
    // Declining changes nothing. Accepting goes through SignIn, so the consent is checked again.
    Modal("newGuest", "newGuestLoss", [this](bool yes) {
        if (yes)
            SignIn([] { Qel::Project::GuestFlow(Qel::Project::GuestKind::New); });
    });
}

// Single needs only the consent and awaits no server. A player who is already logged in has just
// his status asked, and anyone else goes through AuthFlow. The last two use SignIn, which checks
// the consent itself, so HasConsent is called only for the first.
void LoginPage::Start()
{
    Log::NotAnError("START");
    if (Qel::Project::Single())
    {
        if (HasConsent())
            page.Trigger(SystemEvent::Ids().Authorized);
    }
    else if (Qel::Corvane::Logic::AuthConnect::IsLogin())
        SignIn([&] { page.Trigger(SystemEvent::Ids().GetRealStatus); });
    else
        SignIn([] { Qel::Project::AuthFlow(""); });
}

void LoginPage::OnNeedLogin()
{
    Log::Info("AppNeedLogin");
    ForgetPlayer();
    // Read and reset in one step, so one tried token explains one failure and the next
    // AppNeedLogin only clears the toast.
    if (std::exchange(isTokenTried, false))
        Error("loginFail");
    else
        ClearToast();
    // An installed platform would make an account at once.
    if (Is("needPrivacy") && !Is("privacyConfirm"))
        OnAuthorized(false);
    else
        page.Trigger(SystemEvent::Ids().Authorized);
}

void LoginPage::OnAuthorized(bool isAuthorized)
{
    Log::Info("Authorized：{0}", isAuthorized);
    if (isAuthorized)
        return;
    Set({{"wait", false}});
    if (Qel::Project::Single())
        Enter();
    else
        ShowChoices();
}

void LoginPage::ShowChoices()
{
    using Qel::SocialManager::IsInstall;
    Await(Awaited::Nothing);
    // One flag serves both Tap platforms: with only TapIo installed, false || true still shows the
    // button.
    Set({{"loginShow", true},
         {"tokenShow", IsInstall(Platform::Token)},
         {"weachatShow", IsInstall(Platform::Wechat)},
         {"facebookShow", IsInstall(Platform::Facebook)},
         {"taptapShow", IsInstall(Platform::TapCn) || IsInstall(Platform::TapIo)}});
}

void LoginPage::OnLoginSuccess(const Json& profile)
{
    Toast("登陆成功");
    Log::Info("LoginSuccess");
    if (Qel::Project::Single())
        return;
    // The token has done its work, so a later AppNeedLogin must not report it as failed.
    isTokenTried = false;
    // The choices close, or a click on "guest" would replace the account while it loads.
    Await(Awaited::Account);
    Set({{"wait", true}, {"loginShow", false}, {"userTokenShow", false}});
    LoadPlayerStore(profile["userId"].ToText());
}

// Whether the law lets the player in.
void LoginPage::OnRealStatus(const Json& status)
{
    // The first obstacle in this order gives the reason: with isUnderAge and isMoreTime both true,
    // the player is told of isUnderAge.
    for (const char* obstacle : {"needReal", "isUnderAge", "isMoreTime"})
        if (status[obstacle].ToBool())
            return TurnAway(obstacle);
    Log::NotAnError("real status{0}", status);
    isStatusFine = true;
    // Without the account, the AccountSuccess handler enters later, by isStatusFine. The wait
    // moves on only from SignIn, so a status that comes during the name or registration steps
    // leaves theirs alone.
    if (Qel::Project::Single() || Qel::MapData::Strategy::CenterManager::single().Account)
        Enter();
    else if (awaited == Awaited::SignIn)
        Await(Awaited::Account);
}

void LoginPage::TurnAway(std::string_view reason)
{
    Log::NotAnError("{0}", reason);
    page.Trigger(SystemEvent::Ids().Logout);
    ForgetPlayer();
    if (!Qel::Project::Single())
        ShowChoices();
    // Shown last, so that no toast change made by the steps before can hide the reason.
    Warning(reason);
}

void LoginPage::ForgetPlayer()
{
    // If this stayed true, the next player's AccountSuccess would enter on the last player's
    // status.
    isStatusFine = false;
    Set({{"nameSelectShow", false}, {"guideShow", false}, {"idSelectShow", false}, {"end", false}});
}

void LoginPage::Enter()
{
    Await(Awaited::Nothing);
    Set({{"wait", false}, {"jump", true}, {"toastText", ""}});
    page.Trigger(SystemEvent::Ids().JumpScene, "Main");
}
