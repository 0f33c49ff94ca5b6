#pragma once

#include "engine/run/Task.h"
#include "framework/bridges/AdSettings.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Ads that the player watches for a reward. Main thread.
namespace Qel::AdManager {

// Who shows them. Without one, as on this machine, no ad is shown and no reward earned.
class PlatformAdapt
{
public:
    virtual ~PlatformAdapt() = default;

    virtual Task<> PreLoad(std::string unit, Platform platform, AdType type) = 0;
    // Whether the reward was earned.
    virtual Task<bool> ShowAd(std::string unit, Platform platform, AdType type) = 0;
};
void Use(std::unique_ptr<PlatformAdapt> adapt);

// From the distribution channel.
void Allow(bool isChina, std::vector<Platform> platforms);
// The one that a channel word names, or the first allowed one in its place.
Platform GetPlatform(std::string_view word);

Task<> PreLoad(std::string unit, Platform platform, AdType type);
Task<bool> ShowAd(std::string unit, Platform platform, AdType type);

}
