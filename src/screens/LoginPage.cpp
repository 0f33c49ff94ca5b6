/*
 * Runs the sign-in page on flags in the page state, from which Set derives the name of one view at
 * each write. Clicks send system events or start the sign-in flow, and messages that come back
 * raise or lower flags and show toasts. Two ways lead to the scene Main: a real status without
 * obstacles, or a refused authorization while Project::Single() holds.
 */
#include "screens/LoginPage.h"

#include "engine/base/Log.h"
#include "engine/host/Application.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/SettingsAsset.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerLink.h"
#include "screens/Brand.h"
#include "screens/LinkSettings.h"

#include <algorithm>

using namespace Qel;
using SocialManager::Platform;

namespace {

// Key of the text that stands there until the answer comes.
constexpr const char* signingIn = "登陆中";

// The player's own store, with what the server keeps for him.
void LoadPlayer(const std::string& id)
{
    // Goes first, because the entries from the server are handed to the store without an id.
    CacheTools::LoadPlayer(id);
    Corvane::Logic::AuthConnect::GetPreference([](const Corvane::Logic::AuthConnect::Preferences& kept) {
        ValueMap entries;
        for (const auto& [key, value] : kept)
            entries.emplace_back(key, value);
        CacheTools::SetPlayer(entries);
    });
}

}

void LoginPage::RegisterRefData()
{
    using Entry = std::pair<std::string_view, std::string_view>;
    // The handlers below repeat these keys as literals, so a key changed here must change there
    // too.
    constexpr Entry events[] = {{"loginGuest", "游客登录"},
                                {"loginWechat", "微信登录"},
                                {"loginFacebook", "脸书登录"},
                                {"loginTapTap", "TAPTAP登录"},
                                {"start", "开始"},
                                {"loginUser", "登陆用户"},
                                {"confrimUser", "确认用户"},
                                {"linkYHXY", "跳转用户协议"},
                                {"linkYSZC", "跳转隐私政策"},
                                {"language", "切换语言"}};
    for (const auto& [key, label] : events)
        RefData::AddRef("eventKey", key, label);
    RefData::AddRef("dataKey", "LoginPage", "login页面");
    constexpr Entry keys[] = {{"wait", "等待开始"},           {"jump", "跳转中"},
                              {"toastShow", "通知栏显示"},    {"toastText", "通知栏文字"},
                              {"toastType", "通知栏类型"},    {"userToken", "Token"},
                              {"privacyConfirm", "隐私确认"}, {"needPrivacy", "需要隐私确认"},
                              {"loginShow", "登录显示"},      {"tokenShow", "TOKEN显示"},
                              {"guestShow", "GUEST显示"},     {"weachatShow", "微信显示"},
                              {"facebookShow", "脸书显示"},   {"taptapShow", "TAPTAP显示"},
                              {"userTokenShow", "Token显示"}, {"view", "界面"}};
    for (const auto& [key, label] : keys)
        RefData::AddRef("LoginPage", key, label);
    Brand::RegisterRefData("LoginPage");
}

Json LoginPage::InitState()
{
    // The flags agree with the view given here: ChooseView falls to wait while none of the flags
    // it reads is raised.
    const Json state = Json::Object({{"wait", true},
                                     {"jump", false},
                                     {"needPrivacy", Project::Channel().needPrivacy},
                                     {"loginShow", false},
                                     {"tokenShow", false},
                                     {"guestShow", true},
                                     {"view", "wait"}});
    Brand::Fill(state);
    return state;
}

// The one view that the flags stand for.
std::string_view LoginPage::ChooseView() const
{
    const auto is = [this](const char* flag) { return page.state[flag].ToBool(); };
    // The first raised flag wins. With userTokenShow and loginShow both raised, as for a moment
    // while the token dialog opens, the view is token; with jump raised as well it is jump. The
    // results are literals, so the returned view stays valid.
    return is("jump") ? "jump" : is("userTokenShow") ? "token" : is("loginShow") ? "choices" : "wait";
}

void LoginPage::Set(std::string_view key, Json value)
{
    page.state.Set(key, std::move(value));
    // Derived after the write, so a value set for view itself would be replaced at once.
    page.state.Set("view", ChooseView());
    page.RefreshUI();
}

void LoginPage::Toast(const std::string& text, const std::string& type)
{
    Set("toastText", text);
    Set("toastType", type);
    // Comes last, so that the refresh it causes finds the new text and type.
    Set("toastShow", page.time);
}

void LoginPage::OnInit()
{
    ReceiveMessages();
    HearChoices();
    HearToken();
    HearLinks();
}

void LoginPage::ReceiveMessages()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.AutoLogin, [this](const std::string& /*token*/) {
        Toast(signingIn);
        Log::Info("AutoLogin");
    });
    page.Receive(ids.AppNeedLogin, [this] {
        Log::Info("AppNeedLogin");
        // The toast still says that a sign-in is running, so that attempt has come to nothing.
        // With any other text no failure is reported, and that text stays.
        if (page.state["toastText"].ToText() == signingIn)
            Toast("loginFail", "Error");
        page.Trigger(SystemEvent::Ids().Authorized);
    });
    page.Receive(ids.Authorized, [this](bool isAuthorized) {
        Log::Info("Authorized：{0}", isAuthorized);
        // Only a refusal is handled here. For a player who has signed in, TakeRealStatus makes the
        // jump.
        if (isAuthorized)
            return;
        Set("wait", false);
        if (!Project::Single())
            return ShowChoices();
        // While Project::Single() holds, no choices are offered and the refusal itself leads on to
        // Main.
        Set("jump", true);
        page.Trigger(SystemEvent::Ids().JumpScene, "Main");
    });
    page.Receive(ids.LoginFail, [this] {
        Log::Info("LoginFail");
        if (Project::Single())
            return;
        ShowChoices();
        Toast("loginFail", "Error");
    });
    page.Receive(ids.LoginSuccess, [this](const Json& profile) {
        Toast("登陆成功");
        Log::Info("LoginSuccess");
        if (!Project::Single())
            LoadPlayer(profile["userId"].ToText());
    });
    page.Receive(ids.GetRealStatus, [this](const Json& status) { TakeRealStatus(status); });
    page.Receive(ids.Error, [this](const std::string& error) {
        // Lowering jump brings back the view that the other flags stand for, such as choices if
        // loginShow is raised, so the player can try again.
        Set("jump", false);
        Toast(error, "Error");
    });
    page.Receive(ids.Reconnecting, [this] { Toast("connectFail", "Warning"); });
    page.Receive(ids.ReconnectSuccess, [this] { Set("toastText", ""); });
    page.Receive(ids.ReconnectFail, [] { Project::Reconnect(); });
    page.Receive(ids.CorvaneError, [this](const std::string& error) {
        Log::Info("CorvaneError");
        Toast(error);
    });
}

// Whether the law lets the player in.
void LoginPage::TakeRealStatus(const Json& status)
{
    // The first obstacle found ends the check: with isUnderAge and isMoreTime both true, only
    // isUnderAge is logged, Logout is sent once and no flag changes.
    for (const char* obstacle : {"needReal", "isUnderAge", "isMoreTime"})
        if (status[obstacle].ToBool())
        {
            Log::Error(obstacle);
            return page.Trigger(SystemEvent::Ids().Logout);
        }
    Log::Error("real status{0}", status);
    Set("wait", false);
    Set("jump", true);
    page.Trigger(SystemEvent::Ids().JumpScene, "Main");
}

void LoginPage::ShowChoices()
{
    Set("loginShow", true);
    Set("tokenShow", SocialManager::IsInstall(Platform::Token));
    Set("weachatShow", SocialManager::IsInstall(Platform::Wechat));
    Set("facebookShow", SocialManager::IsInstall(Platform::Facebook));
    // One button stands for two platforms; HearChoices picks between them by the channel.
    Set("taptapShow", SocialManager::IsInstall(Platform::TapCn) || SocialManager::IsInstall(Platform::TapIo));
}

void LoginPage::HearChoices()
{
    // choose runs at the click, not at registration, so the channel is read only then. The
    // platform travels with the event as an int32_t.
    const auto signIn = [this](const char* key, auto choose) {
        page.OnClick(key, [this, choose] { page.Trigger(SystemEvent::Ids().AuthLogin, int32_t(choose())); });
    };
    page.OnClick("loginGuest", [this] { page.Trigger(SystemEvent::Ids().GuestLogin); });
    signIn("loginWechat", [] { return Platform::Wechat; });
    signIn("loginFacebook", [] { return Platform::Facebook; });
    signIn("loginTapTap", [] { return Project::Channel().isChina ? Platform::TapCn : Platform::TapIo; });
    page.OnClick("start", [this] { Start(); });
    page.OnClick("language", [this] { ChangeLanguage(); });
}

void LoginPage::Start()
{
    Log::Error("START");
    // Consent comes before every other branch: with needPrivacy true and privacyConfirm false,
    // only the toast appears. With needPrivacy false the confirmation is not looked at.
    if (page.state["needPrivacy"].ToBool() && !page.state["privacyConfirm"].ToBool())
        Toast("请先同意下方用户协议和隐私政策，即可进入游戏");
    else if (Project::Single())
        page.Trigger(SystemEvent::Ids().Authorized);
    else if (Corvane::Logic::AuthConnect::IsLogin())
        page.Trigger(SystemEvent::Ids().GetRealStatus); // back from a scene: he is signed in already
    else
        Project::AuthFlow("");
}

void LoginPage::HearToken()
{
    // Keeps the two flags opposite, so closing the token dialog leads back to the choices.
    const auto open = [this](bool isOpen) {
        Set("userTokenShow", isOpen);
        Set("loginShow", !isOpen);
    };
    page.OnClick("loginUser", [open] { open(true); });
    // Keeps the typed text in the state, where Confirm reads it.
    page.OnChange("loginUser", [this](const std::string& token) { Set("userToken", token); });
    page.OnEvent("loginUser", UIEvent::Close, [open] { open(false); });
    page.OnEvent("loginUser", UIEvent::Confirm, [this] {
        // An empty token starts nothing, and the dialog stays open.
        if (const std::string token = page.state["userToken"].ToText(); !token.empty())
            Project::AuthFlow(token);
    });
}

void LoginPage::HearLinks()
{
    page.OnClick("confrimUser", [this] {
        Set("privacyConfirm", !page.state["privacyConfirm"].ToBool());
        Set("toastText", ""); // it may have asked for this
    });
    page.OnClick("linkYHXY",
                 [] { Application::OpenAddress(LoadSettingsAsset<LinkSettings>().userAgreement); });
    page.OnClick("linkYSZC",
                 [] { Application::OpenAddress(LoadSettingsAsset<LinkSettings>().privacyPolicy); });
}

void LoginPage::ChangeLanguage()
{
    const std::vector<std::string> all = Localization::GetLanguageList();
    const auto current =
        std::ranges::find(all, Localization::LanguageToString(Localization::Instance().language));
    // With three languages the first leads to the second and the third back to the first; a
    // current one that is not listed also gives the first. The test against end must precede the
    // step past it, and the list must have at least one entry.
    const std::string& next = current == all.end() || current + 1 == all.end() ? all.front() : *(current + 1);
    if (Game* game = Game::single.Get())
        game->ChangeLanguage(next);
    else
        Localization::Instance().Refresh(next);
    // InitState wrote the brand values into the state, so they are written anew after the change;
    // a refresh alone would not renew them.
    Brand::Fill(page.state);
    page.RefreshUI();
}
