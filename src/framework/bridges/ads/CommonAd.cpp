/*
 * Passes the ad calls of one network on to static methods of an Android class. Registering,
 * binding and loading are posted to the UI thread, while the ready check and the show call the
 * class directly and throw on an error. Load sets the kind and unit that later calls send along,
 * so it comes before IsLoaded and Show. Results come back through the listener that Bind hands
 * over.
 */
#include "framework/bridges/ads/CommonAd.h"

#include "engine/base/Log.h"
#include "engine/host/Android.h"
#include "framework/bridges/kits/AndroidSdk.h"

namespace Qel {

namespace {

constexpr char adSdk[] = "com.tavrix.ad.AdSDK";

}

CommonAd::CommonAd(AdManager::Platform platform, const std::string& appId, bool isTest) : platform(platform)
{
    const auto onRegister = [](const ValueArray& told) {
        Log::NotAnError("Ad register:{0},{1}", AdManager::Platform(told.at(0).ToInt32()),
                        told.at(1).ToBool());
    };
    const Value listener =
        Android::Listener("com.tavrix.ad.AdRegisterListener", {{"onRegister", onRegister}});
    AndroidSdk::Post(adSdk, "register", {int32_t(platform), appId, listener});
    AndroidSdk::Post(adSdk, "setDebugMode", {isTest});
}

bool CommonAd::IsLoaded()
{
    return Call("isLoaded").ToBool();
}

Task<> CommonAd::Show()
{
    AndroidSdk::Announce(adSdk);
    Call("show");
    co_return;
}

void CommonAd::Bind(Outcomes given)
{
    // The outcomes are stored first, so that they are in place before the listener can call them.
    ListeningAd::Bind(std::move(given));
    const auto one = [](auto handler) {
        return [handler](const ValueArray& told) { handler(told.at(0).ToText()); };
    };
    const auto two = [](auto handler) {
        return [handler](const ValueArray& told) { handler(told.at(0).ToText(), told.at(1).ToText()); };
    };
    // The last two handlers use this object and are therefore guarded by its lifetime; the others
    // are static and only log. OnAdClose reads the award flag from the third argument.
    const Value listener = Android::Listener(
        "com.tavrix.ad.CallbackListener",
        {{"OnPreloadAdSuccess", one(OnPreloadAdSuccess)},
         {"OnPreloadAdFailed", one(OnPreloadAdFailed)},
         {"OnAwardVideoLoadedCallback", one(OnAwardVideoLoadedCallback)},
         {"OnAdShowSuccess", two(OnAdShowSuccess)},
         {"OnAdClick", two(OnAdClick)},
         {"OnAdShowFailed", life.Guard([this](const ValueArray&) { OnAdShowFailed(); })},
         {"OnAdClose", life.Guard([this](const ValueArray& told) { OnAdClose(told.at(2).ToBool()); })}});
    AndroidSdk::Post(adSdk, "bindCallback", {listener});
}

Task<> CommonAd::Load(AdManager::AdType type, std::string wanted)
{
    // Both are set before Current() reads them: an interstitial "x" is sent as {platform, 1, "x"}.
    adType = type;
    unit = std::move(wanted);
    AndroidSdk::Post(adSdk, "preload", Current());
    co_return;
}

Value CommonAd::Call(std::string_view method) const
{
    const auto answer = Android::Get().CallStatic(adSdk, method, Current());
    if (!answer)
        throw std::runtime_error(answer.ErrorText());
    return *answer;
}

}
