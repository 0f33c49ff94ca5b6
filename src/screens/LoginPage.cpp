#include "screens/LoginPage.h"

#include "engine/base/Log.h"
#include "engine/host/Application.h"
#include "framework/core/Localization.h"
#include "framework/core/Platforms.h"
#include "framework/core/RefData.h"
#include "framework/core/SettingsAsset.h"
#include "framework/core/SystemEvent.h"
#include "framework/core/SystemMessage.h"
#include "framework/shell/ChannelManager.h"
#include "framework/shell/Game.h"
#include "screens/Brand.h"
#include "screens/LinkSettings.h"

#include <algorithm>

using namespace Qel;
using SocialManager::Platform;

namespace {

bool IsOffered(Platform platform)
{
    return std::ranges::find(ChannelManager::Info().social, platform) != ChannelManager::Info().social.end();
}

}

void LoginPage::RegisterRefData()
{
    using Entry = std::pair<std::string_view, std::string_view>;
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
                              {"userTokenShow", "Token显示"}};
    for (const auto& [key, label] : keys)
        RefData::AddRef("LoginPage", key, label);
    Brand::RegisterRefData("LoginPage");
}

Json LoginPage::InitState()
{
    const Json state = Json::Object({{"wait", true},
                                     {"jump", false},
                                     {"needPrivacy", ChannelManager::Info().needPrivacy},
                                     {"loginShow", false},
                                     {"tokenShow", false},
                                     {"guestShow", true}});
    Brand::Fill(state);
    return state;
}

void LoginPage::Set(std::string_view key, Json value)
{
    page.state.Set(key, std::move(value));
    page.RefreshUI();
}

void LoginPage::Toast(const std::string& text, const std::string& type)
{
    Set("toastText", text);
    Set("toastType", type);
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
        Toast("登陆中");
        Log::Info("AutoLogin");
    });
    page.Receive(ids.AppNeedLogin, [this] {
        Log::Info("AppNeedLogin");
        page.Trigger(SystemEvent::Ids().Authorized);
    });
    page.Receive(ids.Authorized, [this](bool isAuthorized) {
        Log::Info("Authorized：{0}", isAuthorized);
        if (isAuthorized)
            return;
        Set("wait", false);
        if (!ChannelManager::Info().single)
            return ShowChoices();
        Set("jump", true);
        page.Trigger(SystemEvent::Ids().JumpScene, "Main");
    });
    page.Receive(ids.LoginFail, [this] {
        Log::Info("LoginFail");
        if (!ChannelManager::Info().single)
            ShowChoices();
    });
    page.Receive(ids.LoginSuccess, [this](const Json& /*profile*/) {
        Toast("登陆成功");
        Log::Info("LoginSuccess");
    });
    page.Receive(ids.CorvaneError, [this](const std::string& error) {
        Log::Info("CorvaneError");
        Toast(error);
    });
}

void LoginPage::ShowChoices()
{
    Set("loginShow", true);
    Set("tokenShow", IsOffered(Platform::Token));
    Set("weachatShow", IsOffered(Platform::Wechat));
    Set("facebookShow", IsOffered(Platform::Facebook));
    Set("taptapShow", IsOffered(Platform::TapCn) || IsOffered(Platform::TapIo));
}

void LoginPage::HearChoices()
{
    const auto signIn = [this](const char* key, auto choose) {
        page.OnClick(key, [this, choose] { page.Trigger(SystemEvent::Ids().AuthLogin, int32_t(choose())); });
    };
    page.OnClick("loginGuest", [this] { page.Trigger(SystemEvent::Ids().GuestLogin); });
    signIn("loginWechat", [] { return Platform::Wechat; });
    signIn("loginFacebook", [] { return Platform::Facebook; });
    signIn("loginTapTap", [] { return ChannelManager::Info().isChina ? Platform::TapCn : Platform::TapIo; });
    page.OnClick("language", [this] { ChangeLanguage(); });
}

void LoginPage::HearToken()
{
    const auto open = [this](bool isOpen) {
        Set("userTokenShow", isOpen);
        Set("loginShow", !isOpen);
    };
    page.OnClick("loginUser", [open] { open(true); });
    page.OnChange("loginUser", [this](const std::string& token) { Set("userToken", token); });
    page.OnEvent("loginUser", UIEvent::Close, [open] { open(false); });
}

void LoginPage::HearLinks()
{
    page.OnClick("confrimUser", [this] { Set("privacyConfirm", !page.state["privacyConfirm"].ToBool()); });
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
    const std::string& next = current == all.end() || current + 1 == all.end() ? all.front() : *(current + 1);
    if (Game* game = Game::single.Get())
        game->ChangeLanguage(next);
    else
        Localization::Instance().Refresh(next);
    Brand::Fill(page.state);
    page.RefreshUI();
}
