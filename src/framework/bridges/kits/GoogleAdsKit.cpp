/*
 * Plays the part of Google Mobile Ads with answers taken from KitSettings. Each load makes an ad
 * object that reports its result through StandIn, and a show reports the events of a full-screen
 * ad in order. The callbacks hold copies of what they need, not the ad, so they may run after it
 * is destroyed.
 */
#include "framework/bridges/kits/GoogleAdsKit.h"

#include "framework/bridges/kits/KitSettings.h"
#include "framework/bridges/kits/StandIn.h"

#include <atomic>

namespace Qel {

namespace {

class StandInGoogleAd final : public GoogleAdsKit::Ad
{
public:
    using Event = GoogleAdsKit::Event;

    StandInGoogleAd(AdManager::AdType type, std::function<void(GoogleAdsKit::Report)> report)
        : type(type), report(report)
    {
        // Read at load time. LoadFails reports an error and Silent reports nothing; the other
        // values load the ad, even ShowFails, which concerns the show.
        const KitSettings::Ad outcome = KitSettings::Get().ad;
        if (outcome == KitSettings::Ad::LoadFails)
            StandIn::Answer([report] { report({Event::LoadFailed, "the stand-in has no ad"}); });
        else if (outcome != KitSettings::Ad::Silent)
            StandIn::Answer([report, isReady = isReady] {
                *isReady = true;
                // The flag is set first, so a receiver that asks CanShow at once gets true.
                report({Event::Loaded, "stand-in"});
            });
    }

    bool CanShow() const override { return *isReady; }

    void Show() override
    {
        *isReady = false;
        // A banner only gives a notice: no Opened or Closed report follows.
        if (type == AdManager::AdType::Banner)
            return StandIn::Announce(name);
        StandIn::ShowAd(name, [report = report, type = type](StandIn::AdEnd end) {
            // A failed show reports OpenFailed alone. A rewarded ad watched to its end reports
            // Opened, Earned with amount 1, then Closed; one left early skips Earned.
            if (end == StandIn::AdEnd::Failed)
                return report({Event::OpenFailed, "the stand-in shows no ad"});
            report({Event::Opened});
            if (end == StandIn::AdEnd::Watched && type == AdManager::AdType::Reward)
                report({Event::Earned, "stand-in", 1});
            report({Event::Closed});
        });
    }

private:
    static constexpr char name[] = "Google Mobile Ads";

    const AdManager::AdType type;
    const std::function<void(GoogleAdsKit::Report)> report;
    // Starts as false. It is shared with the pending answer and atomic because that answer may
    // come on another thread.
    const std::shared_ptr<std::atomic<bool>> isReady = std::make_shared<std::atomic<bool>>();
};

class StandInGoogleAds final : public GoogleAdsKit
{
public:
    void Initialize(std::function<void(std::string)> done) override
    {
        StandIn::Answer([done] { done("stand-in"); });
    }

    std::unique_ptr<Ad> Load(AdManager::AdType type, const std::string&, const std::string&,
                             std::function<void(Report)> report) override
    {
        return std::make_unique<StandInGoogleAd>(type, std::move(report));
    }
};

}

GoogleAdsKit& GoogleAdsKit::Get()
{
    static StandInGoogleAds kit;
    return kit;
}

}
