/*
 * Turns what a page asks for into calls on the framework and sends answers back to that page. The
 * constructor registers the handlers group by group, and each then runs when the page raises its
 * event. A scene change is carried out in the handler itself, while showing an ad runs as a
 * detached task that answers through Send once it is over.
 */
#include "framework/startup/events/SystemEvents.h"

#include "framework/bridges/ads/AdManager.h"
#include "framework/bridges/social/TapTap.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/shell/device/AndroidPermission.h"
#include "framework/startup/Project.h"
#include "framework/startup/scenes/History.h"
#include "framework/ui/BasePage.h"

#include <optional>

namespace Qel {

namespace {

struct AdWish
{
    std::string unit;
    AdManager::Platform platform;
};

// From "unit|channel word".
std::optional<AdWish> ReadAd(const std::string& text)
{
    // Only the first bar counts: "a|b|c" gives the unit "a" and the channel word "b|c".
    const size_t bar = text.find('|');
    if (bar != std::string::npos)
        return AdWish{text.substr(0, bar), AdManager::GetPlatform(text.substr(bar + 1))};
    LogTools::Error("An ad needs its unit and platform with a bar between them: {0}", text);
    return std::nullopt;
}

}

SystemEvents::SystemEvents(BasePage& page) : page(page), channel(Project::Channel())
{
    BindScenes();
    BindDevice();
    BindAccount();
    BindProfile();
    BindSocial();
    BindLobby();
    BindTeam();
    BindRoom();
    if (!Corvane::Logic::AuthConnect::IsLogin())
        BindLogin();
    // Who came signed in may have to do it anew.
    refusal = Corvane::Logic::AuthConnect::Listener().OnRefused.Add([this] { BindLogin(); });
}

SystemEvents::~SystemEvents()
{
    // Members are destroyed in reverse order, so life, declared first, would otherwise end last,
    // after refusal and newTeam. Ended here, it goes while they still exist.
    life.End();
}

void SystemEvents::Send(SystemValue message, const Payload& payload)
{
    page.Send(message, payload);
}

void SystemEvents::BindScenes()
{
    const SystemEvent& ids = SystemEvent::Ids();
    page.On(ids.JumpScene, [](const std::string& scene) { History::Jump(scene); });
    // The same event with Json hands on the whole wish beside the scene's name.
    page.On(ids.JumpScene, [](const Json& wish) { History::Jump(wish["scene"].ToText(), wish); });
    page.On(ids.BackScene, [] { History::Back(); });
    page.On(ids.ReplaceScene, [] { History::Replace(); });
}

void SystemEvents::BindDevice()
{
    const SystemEvent& ids = SystemEvent::Ids();
    page.On(ids.GetChannel, [this] {
        Send(SystemMessage::Ids().GetChannel, Json::Object({{"channel", channel.channel},
                                                            {"id", channel.id},
                                                            {"needReal", channel.needReal},
                                                            {"isChina", channel.isChina}}));
    });
    page.On(ids.Permission, [](const std::string& permission) {
        AndroidPermission::Request(AndroidPermission::ToDefine(permission));
    });
    const auto updateLocation = [this] {
        // On any other channel the request does nothing.
        if (channel.channel == "taptap")
            TapTap::Update::NeedUpdate(Project::Channel().isChina).Detach();
    };
    page.On(ids.UpdateLocation, updateLocation);
    page.On(ids.UpdateLocation, [updateLocation](const std::string& /*text*/) { updateLocation(); });

    page.On(ids.PreAd, [](const std::string& text) {
        if (const auto ad = ReadAd(text))
            AdManager::PreLoad(ad->unit, ad->platform, AdManager::AdType::Reward).Detach();
    });
    page.On(ids.ShowAd, [this](const std::string& text) { ShowAd(text).Detach(); });
}

// The text is taken by value because the coroutine can outlive the string that the handler got by
// reference.
Task<> SystemEvents::ShowAd(std::string text)
{
    LogTools::Info("show ad:{0}", text);
    const auto ad = ReadAd(text);
    // For text without a bar ad is empty, so nothing is awaited and the result is false.
    const bool isEarned = ad && co_await AdManager::ShowAd(ad->unit, ad->platform, AdManager::AdType::Reward);
    LogTools::Info("ad result:{0}", isEarned);
    // Goes out with false as well, despite its name, so the page has to read the value.
    Send(SystemMessage::Ids().ShowAdSuccess, isEarned);
}

}
