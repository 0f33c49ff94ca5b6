/*
 * Holds the data that the ad code works from: which networks to start, which units exist on them
 * and how long a show waits for its ad.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"
#include "framework/core/settings/Platforms.h"

#include <string>
#include <vector>

namespace Qel {

namespace AdManager {

enum class AdType : int32_t
{
    Banner,
    Interstitial,
    Reward
};
std::span<const EnumName> NamesOf(AdType);

struct AdPlatformInfo
{
    AdManager::Platform platform = AdManager::Platform::GoogleMobile;
    bool isTest = false;

    static const FieldTable& Fields();
};

// One place in the game that shows ads, on one network.
struct AdUnit
{
    std::string key;
    AdType type = AdType::Banner;
    AdManager::Platform platform = AdManager::Platform::GoogleMobile;
    std::string ios;
    std::string android;
    bool isPre = false;

    static const FieldTable& Fields();
};

}

struct AdSettings
{
    std::string engineIosGameId;
    std::string engineAndroidGameId;
    std::string ironIosAppKey;
    std::string ironAndroidAppKey;
    std::string yomobIosGameId;
    std::string yomobAndroidGameId;
    std::string miAndroidGameId;
    std::vector<AdManager::AdPlatformInfo> platforms;
    std::vector<AdManager::AdUnit> units;
    float loadSeconds = 15;

    static const FieldTable& Fields();
};

}
