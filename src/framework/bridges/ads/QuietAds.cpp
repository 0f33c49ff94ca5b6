/*
 * Gives the ad interface to cases where no ad is loaded, and holds the log handlers that listening
 * adapters share. TapADNAd answers a show with fail, while YomobAd calls no outcome and leaves the
 * end to the caller's time limit.
 */
#include "framework/bridges/ads/QuietAds.h"

#include "engine/base/Log.h"
#include "framework/bridges/ads/GoogleMobileAd.h"

namespace Qel {

TapADNAd::TapADNAd()
{
    // Starts the Google kit, although this adapter loads no ad from it.
    GoogleMobileAd::InitializeKit();
}

Task<> TapADNAd::Show()
{
    outcomes.fail();
    co_return;
}

Task<> TapADNAd::Load(AdManager::AdType, std::string)
{
    co_return;
}

void ListeningAd::OnPreloadAdSuccess(const std::string& ret)
{
    Log::Info("OnPreloadAdSuccess .{0}", ret);
}

void ListeningAd::OnPreloadAdFailed(const std::string& error)
{
    Log::Info("OnPreloadAdFailed .{0}", error);
}

void ListeningAd::OnAwardVideoLoadedCallback(const std::string& ret)
{
    Log::Info("OnAwardVideoLoadedCallback .{0}", ret);
}

void ListeningAd::OnAdShowSuccess(const std::string& scene, const std::string& name)
{
    Log::Info("OnAdShowSuccess .{0}:{1}", scene, name);
}

void ListeningAd::OnAdClick(const std::string& scene, const std::string& name)
{
    Log::Info("OnAdClick .{0}:{1}", scene, name);
}

void ListeningAd::OnAdClose(bool award) const
{
    // The reward comes before the close, so a caller that ends its wait on close already knows of
    // it. Without the award only close is called.
    if (award)
        outcomes.reward();
    outcomes.close();
}

Task<> YomobAd::Show()
{
    co_return;
}

Task<> YomobAd::Load(AdManager::AdType, std::string)
{
    co_return;
}

void YomobAd::OnInterstitialVideoLoadedCallback(const std::string& ret)
{
    Log::Info("OnInterstitialVideoLoadedCallback .{0}", ret);
}

void YomobAd::OnInterstitialLoadedCallback(const std::string& ret)
{
    Log::Info("OnInterstitialLoadedCallback .{0}", ret);
}

}
