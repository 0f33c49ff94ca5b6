/*
 * Finds the ad unit for a key, lets the adapter of its network load and show it, and answers
 * whether the reward was earned. Init has to run first, since it fills the adapters and units that
 * the other calls look up. Adapters report close, failure and reward without saying which ad they
 * mean, so those reports go to the one current Showing. A new show takes that place and fails the
 * one before it, so each caller gets an answer.
 */
#include "framework/bridges/ads/AdManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/files/Resources.h"
#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/bridges/ads/CommonAd.h"
#include "framework/bridges/ads/GoogleMobileAd.h"
#include "framework/bridges/ads/IronAd.h"
#include "framework/bridges/ads/QuietAds.h"
#include "framework/shell/device/AnalyticsManager.h"

#include <algorithm>
#include <map>

namespace Qel::AdManager {

namespace {

void Count(std::string event, const AdUnit& unit)
{
    AnalyticsManager::Event(
        std::move(event),
        {{"plane", unit.key}, {"platform", int32_t(unit.platform)}, {"type", int32_t(unit.type)}});
}

// One request for an ad. The first close or failure answers it.
struct Showing
{
    AdUnit unit = {};
    TaskSource<bool> caller = {};
    bool isClosed = false;
    bool isReward = false;

    void Reward()
    {
        // Only notes the reward; the caller hears of it when the ad closes. A reward reported
        // after the close is ignored.
        if (isClosed)
            return;
        isReward = true;
        Count("adReward", unit);
    }
    void Close()
    {
        // Later closes, and a close after a failure, are neither counted nor answered.
        if (std::exchange(isClosed, true))
            return;
        Count(isReward ? "adComplete" : "adSkip", unit);
        caller.Finish(isReward);
    }
    void Fail()
    {
        // Also runs on shows that are already answered, because each new show fails its
        // predecessor. The first Finish therefore has to be the one that counts.
        isClosed = true;
        caller.Finish(false);
    }
};

struct Mediation
{
    std::optional<AdSettings> settings;
    std::map<Platform, std::unique_ptr<PlatformAdapt>> adapters;
    std::map<std::string, std::vector<AdUnit>> unitMap;
    bool isChina = false;
    std::vector<Platform> allow;
    // Starts with a blank show and is never null, so the callbacks and the first real show need no
    // check.
    std::shared_ptr<Showing> current = std::make_shared<Showing>();
};

Mediation& Ads()
{
    return ProcessWide<Mediation>::Get();
}

Platform PlatformNamed(std::string_view word)
{
    if (word == "google")
        return Platform::GoogleMobile;
    if (word == "yomob")
        return Ads().isChina ? Platform::YomobChina : Platform::YomobGoogle;
    if (word == "mi")
        return Platform::Mi;
    if (word == "huawei")
        return Platform::Huawei;
    // Words not listed above fall back to Iron.
    return word == "uc" ? Platform::Uc : Platform::Iron;
}

// Null for a network that has no adapter.
std::unique_ptr<PlatformAdapt> MakeAdapter(const AdPlatformInfo& entry, const AdSettings& settings)
{
    const auto log = [&entry](std::string_view word) { Log::Info("ad => {0},{1}", word, entry.isTest); };
    switch (entry.platform)
    {
    case Platform::GoogleMobile:
        log("google");
        return std::make_unique<GoogleMobileAd>();
    case Platform::Iron:
        log("iron");
        return std::make_unique<IronAd>(settings.ironAndroidAppKey, entry.isTest);
    case Platform::YomobGoogle:
    case Platform::YomobChina:
        log("yomob");
        return std::make_unique<YomobAd>();
    case Platform::Mi:
        log("mi");
        return std::make_unique<CommonAd>(Platform::Mi, settings.miAndroidGameId, entry.isTest);
    case Platform::TapADN:
        log("tap");
        return std::make_unique<TapADNAd>();
    // Huawei and Uc can be named by a word but end here, so their units are refused later by
    // AdapterOf.
    default:
        return nullptr;
    }
}

bool IsKnownKey(const std::string& key)
{
    // Has to pass before ChooseUnit, whose at() throws on an unknown key.
    if (!Ads().unitMap.contains(key))
        Log::Error("Unit {0} is not exist settings", key);
    return Ads().unitMap.contains(key);
}

// Of several, the one that is listed last.
const AdUnit* ChooseUnit(const std::string& key, std::optional<Platform> platform, AdType type)
{
    const AdUnit* chosen = nullptr;
    // Without a platform, each unit is compared with its own and so matches. The loop doesn't stop
    // at a match: of two fitting units, the second is taken.
    for (const AdUnit& unit : Ads().unitMap.at(key))
        if (unit.type == type && unit.platform == platform.value_or(unit.platform))
            chosen = &unit;
    if (!chosen)
        Log::Error("Unit {0} not find adapt", key);
    return chosen;
}

PlatformAdapt* AdapterOf(const AdUnit& unit)
{
    const auto found = Ads().adapters.find(unit.platform);
    if (found != Ads().adapters.end())
        return found->second.get();
    Log::Error("Unit {0}: the platform {1} has no adapter", unit.key, unit.platform);
    return nullptr;
}

// Whether the ad is on screen.
Task<bool> LoadAndShow(PlatformAdapt& adapter, std::shared_ptr<Showing> show)
{
    Log::NotAnError("show ad inline:{0}:{1}", show->unit.isPre, adapter.IsLoaded());
    // Set before loading starts, so loading uses up the same time. With a limit of 5 seconds and 2
    // spent in Load, 3 are left for polling.
    const double limit = Clock::RealTime() + Ads().settings->loadSeconds;
    co_await adapter.Load(show->unit.type, show->unit.android);
    co_await Tasks::NextFrame();
    // A failure report or a newer show closes this one and ends the wait early.
    while (!show->isClosed && Clock::RealTime() < limit)
    {
        if (adapter.IsLoaded())
        {
            co_await adapter.Show();
            co_return true;
        }
        Log::NotAnError("show ad inline load:{0}", false);
        co_await Tasks::NextFrame();
    }
    co_return false;
}

// Takes the unit by value, as the coroutine lives on after its caller has returned.
Task<bool> ShowAdInline(AdUnit unit)
{
    PlatformAdapt* adapter = AdapterOf(unit);
    if (!adapter)
        co_return false;
    const auto show = std::make_shared<Showing>(Showing{unit});
    // The new show is in place before the old one fails, so whatever the old caller does in
    // response already meets the new one.
    std::exchange(Ads().current, show)->Fail();
    // No network closes a banner.
    if (!co_await Tasks::ResultOr(LoadAndShow(*adapter, show), false) || unit.type == AdType::Banner)
        show->Fail();
    // Already answered if the ad didn't come up or is a banner. Otherwise this waits for a close,
    // a failure or the next show.
    co_return co_await show->caller.GetTask();
}

}

Task<> Init()
{
    Mediation& ads = Ads();
    const AdSettings& settings = ads.settings.emplace(LoadSettings());
    for (const AdPlatformInfo& entry : settings.platforms)
    {
        if (ads.adapters.contains(entry.platform))
        {
            // The first entry stays in force; the second gets no adapter.
            Log::Error("AdSettings lists the platform {0} twice", entry.platform);
            continue;
        }
        auto adapter = MakeAdapter(entry, settings);
        if (!adapter)
            continue;
        // Not awaited, so a slow network doesn't hold up the others. The frame in between spreads
        // out the cost of starting them.
        adapter->Init().Detach();
        co_await Tasks::NextFrame();
        // Close and fail hold their own reference, because answering the caller may start another
        // show that replaces current while the old one is still in use. A reward answers nobody
        // and needs none. All three look up current when they are called, not when they are bound.
        adapter->Bind({.close = [] { std::shared_ptr(Ads().current)->Close(); },
                       .fail = [] { std::shared_ptr(Ads().current)->Fail(); },
                       .reward = [] { Ads().current->Reward(); }});
        // Stored only after binding, so every adapter that AdapterOf finds can report back.
        ads.adapters[entry.platform] = std::move(adapter);
    }
    // No network keeps an ad loaded from one show to the next.
    for (const AdUnit& unit : settings.units)
        ads.unitMap[unit.key].emplace_back(unit).isPre = false;
}

AdSettings LoadSettings()
{
    const auto found = Resources::Settings<AdSettings>("AdSettings");
    if (!found)
        Log::Error("AdSettings is not exist (Resources)");
    // Missing settings are logged and replaced by defaults, so Init carries on.
    return found ? *found : AdSettings();
}

void SetChina(bool isChina)
{
    Ads().isChina = isChina;
}

void BindAllow(std::vector<Platform> include)
{
    Ads().allow = std::move(include);
}

Platform GetPlatform(std::string_view key)
{
    const Platform named = PlatformNamed(key);
    const std::vector<Platform>& allow = Ads().allow;
    // If only Mi is allowed, "google" gives Mi. An empty list returns before front() could be
    // reached.
    return allow.empty() || std::ranges::find(allow, named) != allow.end() ? named : allow.front();
}

Task<> PreLoad(std::string key, Platform platform, AdType type)
{
    const AdUnit* unit = IsKnownKey(key) ? ChooseUnit(key, platform, type) : nullptr;
    if (!unit)
        co_return;
    // Counted even if the network turns out to have no adapter.
    Count("adPreLoad", *unit);
    if (PlatformAdapt* adapter = AdapterOf(*unit))
        co_await adapter->Load(type, unit->android).Ended();
}

Task<bool> ShowAd(std::string key, Platform platform, AdType type)
{
    if (!IsKnownKey(key))
        return Tasks::Done(false);
    Log::NotAnError("Unit {0} is exist settings", key);
    const AdUnit* unit = ChooseUnit(key, platform, type);
    if (!unit)
        return Tasks::Done(false);
    Log::NotAnError("Unit {0} find adapt", key);
    Count("adShow", *unit);
    return ShowAdInline(*unit);
}

Task<bool> ShowAd(std::string key, AdType type)
{
    // This path counts no "adShow"; the reward and close events still come from the Showing.
    const AdUnit* unit = IsKnownKey(key) ? ChooseUnit(key, std::nullopt, type) : nullptr;
    return unit ? ShowAdInline(*unit) : Tasks::Done(false);
}

}
