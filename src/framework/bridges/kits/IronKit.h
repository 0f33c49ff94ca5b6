#pragma once

#include "framework/bridges/ads/AdSettings.h"

#include <functional>
#include <string>

namespace Qel {

// What the game calls of IronSource. Events come on any thread, and most in two forms, an older and a newer
// one: the listener gets both, so it may hear of one event twice.
class IronKit
{
public:
    enum class Event
    {
        VideoAvailable,
        VideoUnavailable,
        VideoOpened,
        VideoClosed,
        VideoRewarded,
        VideoShowFailed,
        VideoClicked,
        InterstitialReady,
        InterstitialLoadFailed,
        InterstitialOpened,
        InterstitialClicked,
        InterstitialShowFailed,
        InterstitialClosed,
        InterstitialShowSucceeded,
        BannerLoaded,
        BannerLoadFailed,
        BannerClicked,
        BannerPresented,
        BannerDismissed,
        BannerLeftApplication,
        Initialized
    };
    // The placement comes with VideoRewarded, and may be empty.
    using Listener = std::function<void(Event event, std::string placement)>;

    virtual ~IronKit() = default;

    virtual void Listen(Listener listener) = 0;
    virtual void SetMetaData(const std::string& key, const std::string& value) = 0;
    virtual void SetAdaptersDebug(bool on) = 0;
    virtual void SetManualLoad(bool on) = 0;
    virtual void TrackNetworkState(bool on) = 0;
    virtual void Init(const std::string& appKey) = 0;
    virtual void LaunchTestSuite() = 0;

    // A banner has the standard size and stands at the bottom of the screen.
    virtual void Load(AdManager::AdType type) = 0;
    virtual bool IsReady(AdManager::AdType type) const = 0;
    virtual bool IsCapped(const std::string& placement) const = 0;
    virtual void Show(AdManager::AdType type, const std::string& placement) = 0;

    // On this machine, the stand-in.
    static IronKit& Get();
};

}
