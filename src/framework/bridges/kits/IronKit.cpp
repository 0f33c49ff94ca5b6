/*
 * Plays the part of IronSource with one process-wide object that sends its events to the last
 * listener given. Load picks the event from the kind of ad and the outcome in KitSettings, and
 * Show reports the steps of a full-screen ad. Pending answers hold copies of the listener and the
 * ready flag, so a later Listen or Load does not change them.
 */
#include "framework/bridges/kits/IronKit.h"

#include "engine/tree/ProcessWide.h"
#include "framework/bridges/kits/KitSettings.h"
#include "framework/bridges/kits/StandIn.h"

#include <atomic>

namespace Qel {

namespace {

class StandInIron final : public IronKit
{
public:
    using AdType = AdManager::AdType;

    void Listen(Listener given) override { listener = std::move(given); }
    // The real kit's switches change nothing here.
    void SetMetaData(const std::string&, const std::string&) override {}
    void SetAdaptersDebug(bool) override {}
    void SetManualLoad(bool) override {}
    void TrackNetworkState(bool) override {}
    void LaunchTestSuite() override {}
    void Init(const std::string&) override { Raise(Event::Initialized); }

    void Load(AdType type) override
    {
        // Both arrays are indexed by AdType: Interstitial is 1, which gives InterstitialReady or
        // InterstitialLoadFailed.
        constexpr Event loaded[] = {Event::BannerLoaded, Event::InterstitialReady, Event::VideoAvailable};
        constexpr Event failed[] = {Event::BannerLoadFailed, Event::InterstitialLoadFailed,
                                    Event::VideoUnavailable};
        // Each load gets a new flag, so a late answer to an earlier load cannot make this one
        // ready.
        isReady = std::make_shared<std::atomic<bool>>();
        const KitSettings::Ad outcome = KitSettings::Get().ad;
        if (outcome == KitSettings::Ad::LoadFails)
            Raise(failed[size_t(type)]);
        else if (outcome != KitSettings::Ad::Silent)
            StandIn::Answer([listener = listener, isReady = isReady, event = loaded[size_t(type)]] {
                *isReady = true;
                listener(event, "");
            });
    }
    // The pointer is null before the first load and after a show. The kind is ignored, as one flag
    // serves the last load.
    bool IsReady(AdType) const override { return isReady && *isReady; }
    bool IsCapped(const std::string&) const override { return false; }

    void Show(AdType type, const std::string& placement) override
    {
        // One load allows one show; the next needs a new load.
        isReady = nullptr;
        if (type == AdType::Banner)
            return StandIn::Announce("IronSource");
        const bool isVideo = type == AdType::Reward;
        StandIn::ShowAd("IronSource", [listener = listener, isVideo, placement](StandIn::AdEnd end) {
            if (end == StandIn::AdEnd::Failed)
                return listener(isVideo ? Event::VideoShowFailed : Event::InterstitialShowFailed, "");
            listener(isVideo ? Event::VideoOpened : Event::InterstitialOpened, "");
            // Sent between opened and closed, and only for a video watched to its end. It is the
            // one event here that carries the placement.
            if (end == StandIn::AdEnd::Watched && isVideo)
                listener(Event::VideoRewarded, placement);
            listener(isVideo ? Event::VideoClosed : Event::InterstitialClosed, "");
        });
    }

private:
    void Raise(Event event) const
    {
        StandIn::Answer([listener = listener, event] { listener(event, ""); });
    }

    // Does nothing by default, as calling an empty std::function would throw.
    Listener listener = [](Event, std::string) {};
    std::shared_ptr<std::atomic<bool>> isReady;
};

}

IronKit& IronKit::Get()
{
    return ProcessWide<StandInIron>::Get();
}

}
