#pragma once

#include "framework/bridges/ads/PlatformAdapt.h"
#include "framework/bridges/kits/IronKit.h"

#include <optional>

namespace Qel {

// The units of this network are placement names. A click counts as a reward, and "no video available" as a
// close.
class IronAd final : public AdManager::PlatformAdapt
{
public:
    IronAd(std::string appKey, bool isTest);

    Task<> Init() override;
    bool IsLoaded() override;
    Task<> Show() override;
    Task<> Load(AdManager::AdType type, std::string unit) override;
    void Clear() { type.reset(); }

private:
    void OnEvent(IronKit::Event event, const std::string& placement);
    void SdkInitializationCompletedEvent() const;

    const std::string appKey;
    const bool isTest;
    std::optional<AdManager::AdType> type;
    std::string unit;
    Lifetime life;
};

}
