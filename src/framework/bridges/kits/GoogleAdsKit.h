#pragma once

#include "framework/bridges/ads/AdSettings.h"

#include <functional>
#include <memory>
#include <string>

namespace Qel {

// What the game calls of Google Mobile Ads. Callbacks come on any thread.
class GoogleAdsKit
{
public:
    enum class Event
    {
        Loaded,     // text: the response
        LoadFailed, // text: the error
        Paid,       // amount, and the currency as text
        Impression,
        Clicked,
        Opened,
        Closed,
        OpenFailed, // text: the error
        Earned      // amount, and the type of the reward as text
    };
    struct Report
    {
        Event event;
        std::string text = {};
        int64_t amount = 0;
    };
    // Destroying it takes a banner off the screen.
    class Ad
    {
    public:
        virtual ~Ad() = default;
        virtual bool CanShow() const = 0;
        virtual void Show() = 0;
    };

    virtual ~GoogleAdsKit() = default;

    virtual void Initialize(std::function<void(std::string status)> done) = 0;
    // A banner has the standard size and stands at the bottom of the screen.
    virtual std::unique_ptr<Ad> Load(AdManager::AdType type, const std::string& unit,
                                     const std::string& keyword, std::function<void(Report)> report) = 0;

    // On this machine, the stand-in.
    static GoogleAdsKit& Get();
};

}
