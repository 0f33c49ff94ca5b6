/*
 * Drives IronSource through its process-wide kit and turns the kit's events into outcomes. The
 * constructor registers the listener and sets the switches, then Init starts the kit, and Load and
 * Show act on the current kind and placement. Events are brought to the main thread, looked up in
 * one table, logged and, where the table names an outcome, passed on to it.
 */
#include "framework/bridges/ads/IronAd.h"

#include "engine/base/Log.h"
#include "framework/bridges/kits/OnMainThread.h"

#include <algorithm>

namespace Qel {

using AdManager::AdType;

namespace {

using AdOutcomes = AdManager::PlatformAdapt::Outcomes;

// Ties a kit event to its log name and to the member of Outcomes that it calls; a null pointer
// means that the event is only logged.
struct IronHandler
{
    IronKit::Event event;
    std::string_view name;
    std::function<void()> AdOutcomes::* outcome = nullptr;
};

// Needs an entry for every event except Initialized, because OnEvent uses the result of the search
// without a check for a miss.
constexpr IronHandler ironHandlers[] = {
    {IronKit::Event::VideoAvailable, "RewardedVideoOnAdAvailable"},
    {IronKit::Event::VideoUnavailable, "RewardedVideoOnAdUnavailable", &AdOutcomes::close},
    {IronKit::Event::VideoOpened, "RewardedVideoOnAdOpenedEvent"},
    {IronKit::Event::VideoClosed, "RewardedVideoOnAdClosedEvent", &AdOutcomes::close},
    {IronKit::Event::VideoRewarded, "RewardedVideoOnAdRewardedEvent", &AdOutcomes::reward},
    {IronKit::Event::VideoShowFailed, "RewardedVideoOnAdShowFailedEvent", &AdOutcomes::fail},
    {IronKit::Event::VideoClicked, "RewardedVideoOnAdClickedEvent", &AdOutcomes::reward},
    {IronKit::Event::InterstitialReady, "InterstitialOnAdReadyEvent"},
    {IronKit::Event::InterstitialLoadFailed, "InterstitialOnAdLoadFailed", &AdOutcomes::fail},
    {IronKit::Event::InterstitialOpened, "InterstitialOnAdOpenedEvent"},
    {IronKit::Event::InterstitialClicked, "InterstitialOnAdClickedEvent", &AdOutcomes::reward},
    {IronKit::Event::InterstitialShowFailed, "InterstitialOnAdShowFailedEvent", &AdOutcomes::fail},
    {IronKit::Event::InterstitialClosed, "InterstitialOnAdClosedEvent", &AdOutcomes::close},
    {IronKit::Event::InterstitialShowSucceeded, "InterstitialOnAdShowSucceededEvent"},
    {IronKit::Event::BannerLoaded, "BannerOnAdLoadedEvent"},
    {IronKit::Event::BannerLoadFailed, "BannerOnAdLoadFailedEvent"},
    {IronKit::Event::BannerClicked, "BannerOnAdClickedEvent"},
    {IronKit::Event::BannerPresented, "BannerOnAdScreenPresentedEvent"},
    {IronKit::Event::BannerDismissed, "BannerOnAdScreenDismissedEvent"},
    {IronKit::Event::BannerLeftApplication, "BannerOnAdLeftApplicationEvent"},
};

}

IronAd::IronAd(std::string appKey, bool isTest) : appKey(std::move(appKey)), isTest(isTest)
{
    IronKit& kit = IronKit::Get();
    // Registered before Init, so that the Initialized event finds its listener. The lifetime ties
    // the callback to this object.
    kit.Listen(OnMainThread(
        life, [this](IronKit::Event event, const std::string& placement) { OnEvent(event, placement); }));
    if (isTest)
    {
        kit.SetMetaData("is_test_suite", "enable");
        kit.SetAdaptersDebug(true);
    }
    kit.SetManualLoad(false);
    kit.TrackNetworkState(true);
}

Task<> IronAd::Init()
{
    // Without a key the kit is not started, so no Initialized event follows from here.
    if (appKey.empty())
        co_return;
    Log::NotAnError("iron init:");
    IronKit::Get().Init(appKey);
}

bool IronAd::IsLoaded()
{
    // The cap is only logged and does not change the answer.
    if (type == AdType::Reward)
        Log::NotAnError("reward:{0}", IronKit::Get().IsCapped(unit));
    // Only interstitials and rewarded videos ask the kit. A banner counts as ready without waiting
    // for its load, and so does the state with no kind set, in which Show does nothing.
    return !type || type == AdType::Banner || IronKit::Get().IsReady(*type);
}

Task<> IronAd::Show()
{
    if (type && !RunGuarded("IronAd.Show", [this] { IronKit::Get().Show(*type, unit); }))
        outcomes.fail();
    co_return;
}

Task<> IronAd::Load(AdType wanted, std::string placement)
{
    if (wanted == AdType::Reward)
        Log::NotAnError("reward:{0}->1", placement);
    type = wanted;
    // The kit's Load takes only the kind, so the placement is kept here for Show and the cap
    // query.
    unit = std::move(placement);
    IronKit::Get().Load(wanted);
    co_return;
}

void IronAd::OnEvent(IronKit::Event event, const std::string& placement)
{
    // Initialized has no entry in the table and must be handled before the search.
    if (event == IronKit::Event::Initialized)
        return SdkInitializationCompletedEvent();
    const IronHandler& handler = *std::ranges::find(ironHandlers, event, &IronHandler::event);
    Log::NotAnError(handler.name);
    // A VideoRewarded event without a placement is logged but gives no reward; the other events
    // call their outcome whatever the placement is. The kit may report one event twice, and then
    // the outcome is called twice.
    if (handler.outcome && (event != IronKit::Event::VideoRewarded || !placement.empty()))
        (outcomes.*handler.outcome)();
}

void IronAd::SdkInitializationCompletedEvent() const
{
    if (isTest)
        IronKit::Get().LaunchTestSuite();
    Log::NotAnError("iron init complete");
}

}
