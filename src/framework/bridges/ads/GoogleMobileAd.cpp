/*
 * Takes one Google ad from load to outcome. Load clears the old ad and asks the kit for a new one,
 * whose reports come to OnReport on the main thread and become log lines and outcomes. Reports are
 * tied to a lifetime that each Clear renews, so those of an earlier ad are dropped.
 */
#include "framework/bridges/ads/GoogleMobileAd.h"

#include "engine/base/Log.h"
#include "framework/bridges/kits/OnMainThread.h"

namespace Qel {

using AdManager::AdType;

void GoogleMobileAd::InitializeKit()
{
    GoogleAdsKit::Get().Initialize([](const std::string& status) { Log::Info("Initialize {0}", status); });
}

bool GoogleMobileAd::IsLoaded()
{
    // A banner is ready once loaded; other kinds must also be showable at this moment. The flag is
    // tested first, as Clear leaves no ad to ask.
    return isLoad && (type == AdType::Banner || ad->CanShow());
}

Task<> GoogleMobileAd::Show()
{
    if (ad)
        ad->Show();
    co_return;
}

Task<> GoogleMobileAd::Load(AdType wanted, std::string unit)
{
    // Must come before the new callback is made: renewing the lifetime later would cut off the new
    // ad's own reports.
    Clear();
    type = wanted;
    ad = GoogleAdsKit::Get().Load(
        type, unit, "strategy",
        OnMainThread(adLife, [this](const GoogleAdsKit::Report& report) { OnReport(report); }));
    co_return;
}

void GoogleMobileAd::Clear()
{
    isLoad = false;
    adLife.Renew();
    ad = nullptr;
}

void GoogleMobileAd::OnReport(const GoogleAdsKit::Report& report)
{
    using Event = GoogleAdsKit::Event;
    switch (report.event)
    {
    case Event::Loaded:
        isLoad = true;
        return Log::Info("{0} loaded{1} with response : {2}", Name(), type == AdType::Banner ? " an ad" : "",
                         report.text);
    case Event::LoadFailed:
        return OnLoadFailed(report.text);
    case Event::Impression:
        return Log::Info("{0} recorded an impression.", Name());
    case Event::Opened:
        return Log::Info("{0} full screen content opened.", Name());
    case Event::Closed:
        Log::Info("{0} full screen content closed.", Name());
        // The close of a banner is only logged; void() gives both branches the same type.
        return type == AdType::Banner ? void() : outcomes.close();
    case Event::OpenFailed:
        Log::Error("{0} failed to open full screen content with error : {1}", Name(), report.text);
        return outcomes.fail();
    case Event::Paid:
        Log::Info("{0} paid {1} {2}.", Name(), report.amount, report.text);
        break;
    case Event::Clicked:
        Log::Info("{0} was clicked.", Name());
        break;
    case Event::Earned:
        Log::Info("Rewarded ad rewarded the user. Type: {0}, amount: {1}.", report.text, report.amount);
        break;
    }
    // Only Paid, Clicked and Earned get here, since the other cases return. A click on a rewarded
    // ad calls reward, one on an interstitial is only logged.
    if (type != AdType::Interstitial)
        outcomes.reward();
}

void GoogleMobileAd::OnLoadFailed(const std::string& error)
{
    Log::Error("{0} failed to load an ad with error : {1}",
               type == AdType::Interstitial ? "interstitial ad" : Name(), error);
    if (type == AdType::Banner)
        Log::Info("Destroying banner ad.");
    // Cleared before fail is called, so that a load started from that callback keeps its new ad.
    Clear();
    outcomes.fail();
}

std::string_view GoogleMobileAd::Name() const
{
    return type == AdType::Banner   ? "Banner view"
           : type == AdType::Reward ? "Rewarded ad"
                                    : "Interstitial ad";
}

}
