#pragma once

#include "engine/run/Task.h"
#include "framework/bridges/ads/AdSettings.h"

#include <string>
#include <string_view>
#include <vector>

// Shows the ads of AdSettings through the adapter of their network. Main thread.
namespace Qel::AdManager {

// Starts one network a frame, then files the units. Until then no key is known.
Task<> Init();
AdSettings LoadSettings();

// Both come from the distribution channel. An empty list allows every platform.
void SetChina(bool isChina);
void BindAllow(std::vector<Platform> include);
// The platform that a word names, or the first allowed one in its place.
Platform GetPlatform(std::string_view key);

Task<> PreLoad(std::string key, Platform platform, AdType type);
// Whether the reward was earned. Every show is answered: with false when it cannot be shown, is not loaded in
// time or is overtaken by a newer show, and for a banner once it is up. An ad on screen has no time limit.
Task<bool> ShowAd(std::string key, Platform platform, AdType type);
// On whichever platform has a unit of that kind.
Task<bool> ShowAd(std::string key, AdType type);

}
