#pragma once

#include "framework/bridges/ads/PlatformAdapt.h"
#include "framework/bridges/kits/GoogleAdsKit.h"

namespace Qel {

// Holds one ad at a time: each load destroys the one before. Clicks and paid events count as rewards, except
// those of an interstitial.
class GoogleMobileAd final : public AdManager::PlatformAdapt
{
public:
    GoogleMobileAd() { InitializeKit(); }
    static void InitializeKit();

    bool IsLoaded() override;
    Task<> Show() override;
    Task<> Load(AdManager::AdType type, std::string unit) override;
    void Clear();

private:
    void OnReport(const GoogleAdsKit::Report& report);
    void OnLoadFailed(const std::string& error);
    std::string_view Name() const;

    std::unique_ptr<GoogleAdsKit::Ad> ad;
    AdManager::AdType type = AdManager::AdType::Banner;
    bool isLoad = false;
    Lifetime adLife; // what a destroyed ad still reports must not reach the next show
};

}
