#pragma once

#include "engine/run/Task.h"
#include "framework/bridges/ads/AdSettings.h"

#include <functional>
#include <string>

namespace Qel::AdManager {

// One ad network. It keeps one current ad, that of the last load. Main thread: an adapter posts its kit's
// events there before it calls back.
class PlatformAdapt
{
public:
    struct Outcomes
    {
        std::function<void()> close = [] {};  // a shown ad was dismissed
        std::function<void()> fail = [] {};   // a load or a show failed
        std::function<void()> reward = [] {}; // the player earned the reward
    };

    virtual ~PlatformAdapt() = default;

    virtual Task<> Init();
    virtual bool IsLoaded() = 0;
    virtual Task<> Show() = 0;
    virtual void Bind(Outcomes given) { outcomes = std::move(given); }
    // Each is done once the kit was asked; only IsLoaded says that the ad is there.
    Task<> Banner(std::string unit) { return Load(AdType::Banner, std::move(unit)); }
    Task<> Interstitial(std::string unit) { return Load(AdType::Interstitial, std::move(unit)); }
    Task<> Reward(std::string unit) { return Load(AdType::Reward, std::move(unit)); }
    virtual Task<> Load(AdType type, std::string unit) = 0;

protected:
    Outcomes outcomes;
};

inline Task<> PlatformAdapt::Init()
{
    co_return;
}

}
