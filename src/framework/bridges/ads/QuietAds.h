#pragma once

#include "framework/bridges/ads/PlatformAdapt.h"

// The two adapters that have no ad network behind them.
namespace Qel {

// Always ready, and each show fails at once.
class TapADNAd final : public AdManager::PlatformAdapt
{
public:
    TapADNAd();

    bool IsLoaded() override { return true; }
    Task<> Show() override;
    Task<> Load(AdManager::AdType type, std::string unit) override;
};

// The handlers that the listeners of Yomob and of the game's Android ad SDK have in common.
class ListeningAd : public AdManager::PlatformAdapt
{
public:
    static void OnPreloadAdSuccess(const std::string& ret);
    static void OnPreloadAdFailed(const std::string& error);
    static void OnAwardVideoLoadedCallback(const std::string& ret);
    static void OnAdShowSuccess(const std::string& scene, const std::string& name);
    static void OnAdClick(const std::string& scene, const std::string& name);
    void OnAdShowFailed() const { outcomes.fail(); }
    void OnAdClose(bool award) const;
};

// Never ready, so each show runs into the time limit.
class YomobAd final : public ListeningAd
{
public:
    bool IsLoaded() override { return false; }
    Task<> Show() override;
    Task<> Load(AdManager::AdType type, std::string unit) override;

    static void OnInterstitialVideoLoadedCallback(const std::string& ret);
    static void OnInterstitialLoadedCallback(const std::string& ret);
};

}
