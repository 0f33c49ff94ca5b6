/*
 * Runs the login page as a set of flags from which one view is derived. Clicks and session
 * messages change flags through Set, which then works out "view" and "heading" and refreshes the
 * page. Await notes the answer the page is waiting for and when the wait began; WatchTime looks at
 * that in every round and warns or gives up. Whoever changes the flags directly must see to the
 * refresh himself.
 */
#include "screens/start/LoginPage.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/host/Application.h"
#include "framework/client/Client.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/SettingsAsset.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/Localization.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "framework/startup/link/Login.h"
#include "framework/startup/link/ServerLink.h"
#include "screens/start/Brand.h"
#include "screens/start/LinkSettings.h"

#include <algorithm>

using Qel::SystemMessage;
using Qel::UIEvent;

namespace {

// After this time the player is only warned; the wait itself goes on.
constexpr float patienceSeconds = 10;
// Longer than the game waits for the answer. A player who may choose another side too early finds himself in
// the first one.
constexpr float registrationSeconds = 40;

// "view" and "heading" are results: Set overwrites them from the other keys each time.
StateKeys LoginKeys()
{
    return Brand::With({
        {"loading", "加载进度", 0},
        {"isLoading", "加载中", false},
        {"downloading", "下载进度", 0},
        {"isDownloading", "下载中", false},
        {"appDownloading", "app下载进度", 0},
        {"isAppDownloading", "app下载中", false},
        {"update", "更新中"},
        {"wait", "等待开始", true},
        {"jump", "跳转中", false},
        {"toastShow", "通知栏显示"},
        {"toastText", "通知栏文字"},
        {"toastType", "通知栏类型"},
        {"modalShow", "弹框显示"},
        {"modalTitle", "弹框标题"},
        {"modalDesc", "弹框描述"},
        {"process", "进度"},
        {"appSize", "app尺寸"},
        {"resourceSize", "资源尺寸"},
        {"loadingText", "加载文案", ""},
        {"identity", "身份"},
        {"identityTab", "身份TAB", 1},
        {"nickName", "昵称"},
        {"avatar", "头像", 1},
        {"userId", "ID"},
        {"guideShow", "引导显示"},
        {"guideList", "引导列表", Json::Array({"登陆对白1", "登陆对白2", "登陆对白3"})},
        {"guideIndex", "引导索引"},
        {"guideLast", "引导结束"},
        {"end", "结束"},
        {"userToken", "Token"},
        {"privacyConfirm", "隐私确认"},
        {"needPrivacy", "需要隐私确认"},
        {"consentMissed", "缺少隐私确认", false},
        {"loginShow", "登录显示", false},
        {"tokenShow", "TOKEN显示", false},
        {"guestShow", "GUEST显示", true},
        {"weachatShow", "微信显示"},
        {"facebookShow", "脸书显示"},
        {"taptapShow", "TAPTAP显示"},
        {"idSelectShow", "ID选择", false},
        {"nameSelectShow", "昵称选择", false},
        {"userTokenShow", "Token显示"},
        {"view", "界面", "wait"},
        {"heading", "界面标题", "flowFinish"},
    });
}

// While the player can only wait, a message tells what for.
std::string_view HeadingOf(std::string_view view, bool hasMessage)
{
    // The message matters only in the "wait" view: with a text it says "connecting", without one
    // "flowFinish". Views such as "name" or "jump" say "loading".
    return view == "choices" ? "chooseLogin"
           : view == "token" ? "loginUser"
           : view != "wait"  ? "loading"
           : hasMessage      ? "connecting"
                             : "flowFinish";
}

}

void LoginPage::RegisterRefData()
{
    // clang-format off
    PageKeys::AddEvents("", {
        {"showModal", "显示弹框"}, {"loginGuest", "游客登录"}, {"loginWechat", "微信登录"},
        {"loginFacebook", "脸书登录"}, {"loginTapTap", "TAPTAP登录"}, {"start", "开始"}, {"loading", "加载"},
        {"selectId", "选择ID"}, {"inputName", "输入昵称"}, {"showGuide", "显示引导"},
        {"nextGuide", "下一个引导"}, {"closeGuide", "关闭引导"}, {"loginUser", "登陆用户"},
        {"confrimUser", "确认用户"}, {"linkYHXY", "跳转用户协议"}, {"linkYSZC", "跳转隐私政策"},
        {"language", "切换语言"}});
    // clang-format on
    PageKeys::AddPage("LoginPage", "login页面", LoginKeys());
}

Json LoginPage::InitState()
{
    const Json state = Brand::Fill(PageKeys::InitState(LoginKeys()));
    state.Set("needPrivacy", Qel::Project::Channel().needPrivacy);
    return state;
}

void LoginPage::OnInit()
{
    BindModal();
    BindLinks();
    BindConnection();
    BindSignIn();
    BindChoices();
    BindToken();
    BindName();
    BindGuide();
    BindSide();
    page.Round("watchTime", [this] { WatchTime(); });
}

std::string_view LoginPage::ChooseView() const
{
    // A jump or a running registration hides every step, even if its flag is still set.
    if (Is("jump") || awaited == Awaited::Registration)
        return "jump";
    // The order is the priority: if "nameSelectShow" and "loginShow" are both set, the view is
    // "name".
    constexpr std::pair<std::string_view, std::string_view> views[] = {{"nameSelectShow", "name"},
                                                                       {"guideShow", "guide"},
                                                                       {"idSelectShow", "side"},
                                                                       {"userTokenShow", "token"},
                                                                       {"loginShow", "choices"}};
    for (const auto& [flag, view] : views)
        if (Is(flag))
            return view;
    return "wait";
}

void LoginPage::Set(std::initializer_list<Json::Member> members)
{
    // The members are written first, because the view and the heading are worked out from them. An
    // empty list just derives both again, which Await uses after changing what is awaited.
    for (const auto& [key, value] : members)
        page.state.Set(key, value);
    const std::string_view view = ChooseView();
    const bool isSigningIn = awaited == Awaited::SignIn || awaited == Awaited::Account;
    page.state.Set("view", view);
    page.state.Set("heading",
                   isSigningIn ? "登陆中" : HeadingOf(view, !page.state["toastText"].ToText().empty()));
    page.RefreshUI();
}

void LoginPage::ShowToast(std::string_view text, std::string_view type)
{
    // "toastShow" gets the time instead of true, so the same text shown again later still changes
    // the state.
    Set({{"toastText", text}, {"toastType", type}, {"toastShow", page.time}});
}

void LoginPage::Await(Awaited next)
{
    awaited = next;
    awaitedSince = static_cast<float>(Clock::GameTime());
    // Each new wait drops the old deadline; with Nothing awaited there is none.
    lateTime.reset();
    if (next != Awaited::Nothing)
        lateTime = awaitedSince + patienceSeconds;
    Set({});
}

void LoginPage::WatchTime()
{
    // The scene's space signs in by itself with a kept token.
    if (awaited == Awaited::Nothing && Qel::Project::IsLoginPending())
        Await(Awaited::SignIn);
    // A registration begun at 100 brings the warning at 110 and is given up at 140, which returns
    // the player to the sides.
    if (awaited == Awaited::Registration && page.time >= awaitedSince + registrationSeconds)
        return OnRegisterFail();
    if (!lateTime || page.time < *lateTime)
        return;
    // Cleared before the warning, so there is one warning for each wait.
    lateTime.reset();
    // Never sign out here: that would erase the token, which is a guest's only key.
    Warning("serverSilent");
}

void LoginPage::BindConnection()
{
    const SystemMessage& ids = SystemMessage::Ids();
    page.Receive(ids.Reconnecting, [this] { Warning("connectFail"); });
    page.Receive(ids.ReconnectSuccess, [this] { ClearToast(); });
    // A failed attempt starts the next one, so the page does not give up by itself.
    page.Receive(ids.ReconnectFail, [] { Qel::Project::Reconnect(); });
    // The scene that was jumped to could not be opened.
    page.Receive(ids.Error, [this](const std::string& error) {
        // Without this the view would stay on "jump" and the player could not go on.
        Set({{"jump", false}});
        Error(error);
    });
    page.Receive(ids.CorvaneError, [this](const std::string& error) {
        Log::Info("CorvaneError");
        // The wait ends before the message is shown, since ShowSides clears the text. A wait for
        // sign-in goes on after an error.
        if (awaited == Awaited::Registration)
            ShowSides();
        else if (awaited == Awaited::Name)
            Await(Awaited::Nothing);
        Toast(error);
    });
    // Unlike an error, a timeout ends the wait for sign-in too.
    page.Receive(ids.CorvaneTimeout, [this](const std::string& text) {
        if (awaited == Awaited::Registration)
            ShowSides();
        else if (awaited == Awaited::SignIn || awaited == Awaited::Name)
            Await(Awaited::Nothing);
        Warning(text);
    });

    // Another page has given up on the connection; this one goes on trying.
    if (!Qel::Project::Single() && Qel::Corvane::Logic::AuthConnect::IsLogin() &&
        !Qel::Corvane::Client::Connected())
        page.Sync([this] {
            Warning("connectFail");
            Qel::Project::Reconnect();
        });
}

void LoginPage::Modal(std::string_view title, std::string_view desc, std::function<void(bool)> action)
{
    // There is room for one action: a new dialog replaces the former one's, which is then never
    // called.
    modalAction = std::move(action);
    Set({{"modalTitle", title}, {"modalDesc", desc}, {"modalShow", true}});
}

void LoginPage::BindModal()
{
    // Cancel and Close both answer false.
    for (const UIEvent event : {UIEvent::Confirm, UIEvent::Cancel, UIEvent::Close})
        page.OnEvent("showModal", event, [this, event] {
            Set({{"modalShow", false}});
            // The action is taken out before it runs. It may therefore open another dialog and
            // store a new action, and a second event finds nothing to run.
            if (const auto action = std::exchange(modalAction, nullptr))
                action(event == UIEvent::Confirm);
        });
}

void LoginPage::BindLinks()
{
    page.OnClick("confrimUser", [this] {
        // The click toggles the consent and takes back the reminder that it is missing.
        Set({{"privacyConfirm", !Is("privacyConfirm")}, {"consentMissed", false}});
        ClearToast(); // it may have asked for this
    });
    page.OnClick("linkYHXY",
                 [] { Application::OpenAddress(Qel::LoadSettingsAsset<LinkSettings>().userAgreement); });
    page.OnClick("linkYSZC",
                 [] { Application::OpenAddress(Qel::LoadSettingsAsset<LinkSettings>().privacyPolicy); });
    page.OnClick("language", [this] { ChangeLanguage(); });
}

void LoginPage::ChangeLanguage()
{
    const std::vector<std::string> all = Qel::Localization::GetLanguageList();
    const auto current = std::ranges::find(all, page.state["language"].ToText());
    // Goes to the next language in the list and from the last back to the first: of three, the
    // third leads to the first. A language not in the list also leads to the first. The list must
    // not be empty.
    Qel::Game::single->ChangeLanguage(current == all.end() || current + 1 == all.end() ? all.front()
                                                                                       : *(current + 1));
    // After the change, as Fill reads the language now in force. It writes past Set, so the page
    // is refreshed by hand.
    Brand::Fill(page.state);
    page.RefreshUI();
}
