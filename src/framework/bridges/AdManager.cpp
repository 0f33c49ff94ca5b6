/*
 * Forwards ad requests to a single replaceable adapter and translates channel words into
 * platforms. The shared state starts with an adapter that shows nothing, so requests are answered
 * even before Use. GetPlatform depends on what Allow stored, so its answers can change after that
 * call.
 */
#include "framework/bridges/AdManager.h"

#include "engine/run/Tasks.h"
#include "framework/core/LogTools.h"

#include <algorithm>

namespace Qel::AdManager {

namespace {

class NoAds final : public PlatformAdapt
{
public:
    Task<> PreLoad(std::string /*unit*/, Platform /*platform*/, AdType /*type*/) override
    {
        return Tasks::Done();
    }
    Task<bool> ShowAd(std::string unit, Platform platform, AdType /*type*/) override
    {
        LogTools::Warn("[ AD ] this machine shows no ads: {0} of {1}", unit, platform);
        return Tasks::Done(false);
    }
};

struct State
{
    std::unique_ptr<PlatformAdapt> adapt = std::make_unique<NoAds>();
    bool isChina = false;
    std::vector<Platform> allow;
};

State& GetState()
{
    static State state;
    return state;
}

Platform Named(std::string_view word)
{
    if (word == "google")
        return Platform::GoogleMobile;
    if (word == "yomob")
        return GetState().isChina ? Platform::YomobChina : Platform::YomobGoogle;
    if (word == "mi")
        return Platform::Mi;
    if (word == "huawei")
        return Platform::Huawei;
    // Every word not listed above ends up as Iron.
    return word == "uc" ? Platform::Uc : Platform::Iron;
}

}

void Use(std::unique_ptr<PlatformAdapt> adapt)
{
    // Destroys the adapter used before. Null must not be passed, because PreLoad and ShowAd call
    // through the pointer unchecked.
    GetState().adapt = std::move(adapt);
}

void Allow(bool isChina, std::vector<Platform> platforms)
{
    GetState().isChina = isChina;
    GetState().allow = std::move(platforms);
}

Platform GetPlatform(std::string_view word)
{
    const Platform named = Named(word);
    const std::vector<Platform>& allow = GetState().allow;
    // With Mi and Uc allowed, "google" gives Mi, the first in the list. The test for an empty list
    // has to come first, as front() needs an element.
    return allow.empty() || std::ranges::find(allow, named) != allow.end() ? named : allow.front();
}

Task<> PreLoad(std::string unit, Platform platform, AdType type)
{
    return GetState().adapt->PreLoad(std::move(unit), platform, type);
}

Task<bool> ShowAd(std::string unit, Platform platform, AdType type)
{
    return GetState().adapt->ShowAd(std::move(unit), platform, type);
}

}
