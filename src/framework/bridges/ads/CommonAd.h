#pragma once

#include "engine/base/values/Value.h"
#include "framework/bridges/ads/QuietAds.h"

namespace Qel {

// The networks that the game's own Android class AdSDK serves.
class CommonAd final : public ListeningAd
{
public:
    CommonAd(AdManager::Platform platform, const std::string& appId, bool isTest);

    bool IsLoaded() override;
    Task<> Show() override;
    void Bind(Outcomes given) override;
    Task<> Load(AdManager::AdType type, std::string unit) override;

private:
    ValueArray Current() const { return {int32_t(platform), int32_t(adType), unit}; }
    // About the current ad, on this thread. Throws what the class answers with an error.
    Value Call(std::string_view method) const;

    const AdManager::Platform platform;
    AdManager::AdType adType = AdManager::AdType::Banner;
    std::string unit;
    Lifetime life;
};

}
