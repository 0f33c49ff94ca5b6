/*
 * Checks that a request to show an ad ends with one answer and the right analytics events,
 * whatever the ad kit does. AdRun starts the program's frame with ad settings and a scripted
 * Android class, then starts AdManager. The test sets the kit's outcome in KitSettings, calls
 * ShowAd and runs frames until the task is done. The analytics events meanwhile gather in one
 * string, which TakeCounted hands over and empties.
 */
#include "framework/bridges/ads/AdManager.h"

#include "framework/shell/device/AnalyticsManager.h"
#include "tests/framework/bridges/BridgesTest.h"

using namespace Qel;
using AdManager::AdType;
using AdManager::Platform;
using Ad = KitSettings::Ad;

namespace {

// Global, because the counter that fills it is registered once and outlives each AdRun.
std::string counted;

struct Counter : AnalyticsAdapt
{
    void Event(const std::string& type, const AnalyticsParam& param) override
    {
        // Other analytics events are left out, so that the expected strings hold ad events only.
        if (type.starts_with("ad"))
            counted += Format("{0}:{1} ", type, param.at("plane").ToText());
    }
    void Purchase(const std::string&, float, const AnalyticsParam&) override {}
};

// Events wait in a queue until they are sent, so they are sent first. Emptying the string keeps
// one case's events out of the next.
std::string TakeCounted()
{
    AnalyticsManager::Send();
    return std::exchange(counted, "");
}

class AdRun : public KitRun
{
public:
    explicit AdRun(std::string_view miShow = "{}")
        : KitRun({{"AdSettings", Settings()}},
                 Format(R"({"com.tavrix.ad.AdSDK": {"register": {"calls": {"onRegister": ["$0", true]}},
                     "setDebugMode": {}, "bindCallback": {}, "preload": {}, "isLoaded": {"returns": true},
                     "show": {0} } })",
                        miShow))
    {
        // A static initializer runs once per process, so the counter is registered a single time
        // however many runs are made. The comma expression only gives that call a value to store.
        static const bool isCounting =
            (AnalyticsManager::Register(AnalyticsProvider(7), std::make_unique<Counter>()), true);
        EXPECT_TRUE(isCounting);
        Await(AdManager::Init());
        // Drops what the start itself may have counted, so that a test sees the events of its own
        // shows alone.
        TakeCounted();
    }

private:
    static std::string Settings()
    {
        const Json settings = Json::Object(
            {{"ironAndroidAppKey", "secret-key"}, {"platforms", Json::Array()}, {"units", Json::Array()}});
        // One platform twice, and one without an adapter.
        for (const char* platform :
             {"GoogleMobile", "GoogleMobile", "Huawei", "Iron", "YomobGoogle", "Mi", "TapADN"})
        {
            settings["platforms"].Append(Json::Object({{"platform", platform}}));
            for (const char* type : {"Banner", "Interstitial", "Reward"})
                settings["units"].Append(Json::Object(
                    {{"key", "1"}, {"type", type}, {"platform", platform}, {"android", "spot"}}));
        }
        return settings.Write();
    }
};

}

TEST(AdManager, EveryShowIsAnswered)
{
    // The 1 is the unit's key, passed on as the plane. Only a full reward counts adReward and
    // adComplete; a show that fails leaves adShow alone.
    const std::string rewarded = "adShow:1 adReward:1 adComplete:1 ", skipped = "adShow:1 adSkip:1 ",
                      failed = "adShow:1 ";
    const struct
    {
        Platform platform;
        AdType type;
        Ad outcome;
        std::string events;
        // For Mi the outcome is played by this script of the Android class's show call, and the Ad
        // value beside it mainly labels the case. The other platforms leave the script empty.
        std::string miShow = "{}";
    } cases[] = {
        {Platform::GoogleMobile, AdType::Reward, Ad::Reward, rewarded},
        {Platform::GoogleMobile, AdType::Reward, Ad::Skip, skipped},
        {Platform::GoogleMobile, AdType::Reward, Ad::LoadFails, failed},
        {Platform::GoogleMobile, AdType::Reward, Ad::ShowFails, failed},
        {Platform::GoogleMobile, AdType::Reward, Ad::Silent, failed},
        {Platform::GoogleMobile, AdType::Interstitial, Ad::Reward, skipped},
        {Platform::GoogleMobile, AdType::Banner, Ad::Reward, failed},
        {Platform::Iron, AdType::Reward, Ad::Reward, rewarded},
        {Platform::Iron, AdType::Reward, Ad::Skip, skipped},
        {Platform::Iron, AdType::Reward, Ad::LoadFails, skipped},
        {Platform::Iron, AdType::Reward, Ad::ShowFails, failed},
        {Platform::Iron, AdType::Reward, Ad::Silent, failed},
        {Platform::Iron, AdType::Interstitial, Ad::LoadFails, failed},
        {Platform::Iron, AdType::Banner, Ad::Reward, failed},
        {Platform::Mi, AdType::Reward, Ad::Reward, rewarded, R"({"calls": {"OnAdClose": ["", "", true]}})"},
        {Platform::Mi, AdType::Reward, Ad::Skip, skipped, R"({"calls": {"OnAdClose": ["", "", false]}})"},
        {Platform::Mi, AdType::Reward, Ad::ShowFails, failed,
         R"({"calls": {"OnAdShowFailed": ["", "", "no"]}})"},
        {Platform::Mi, AdType::Reward, Ad::ShowFails, failed, R"({"fails": "no"})"},
        {Platform::YomobGoogle, AdType::Reward, Ad::Silent, failed},
        {Platform::TapADN, AdType::Reward, Ad::Reward, failed},
        {Platform::Huawei, AdType::Reward, Ad::Reward, failed},
        {Platform::Uc, AdType::Reward, Ad::Reward, ""},
    };
    // Some rows are easy to misread. An interstitial watched to its end still counts as skipped,
    // as it has no reward to give. Iron counts a reward ad that fails to load as skipped, where
    // GoogleMobile counts only the show. Uc is not in the settings, so not even adShow is counted.
    for (const auto& one : cases)
    {
        SCOPED_TRACE(Format("{0} {1} {2}", one.platform, one.type, one.outcome));
        const AdRun run(one.miShow);
        KitSettings::Get().ad = one.outcome;
        const Task<bool> show = AdManager::ShowAd("1", one.platform, one.type);
        // A silent kit is ended by a time limit alone, so the clock must run. The other outcomes
        // have to answer by themselves, with the clock nearly still. Only the rewarded sequence
        // may return true.
        EXPECT_EQ(one.outcome == Ad::Silent ? run.RunOut(show) : run.Await(show), one.events == rewarded);
        EXPECT_EQ(TakeCounted(), one.events);
        EXPECT_FALSE(run.Await(AdManager::ShowAd("unknown", one.platform, one.type)));
        // The app key comes from the settings and must not reach the log.
        EXPECT_EQ(run.log.Count("secret-key"), 0u);
    }
}

TEST(AdManager, ANewShowEndsTheOlderOneWhoseAdThenStaysAway)
{
    const AdRun run;
    KitSettings::Get().ad = Ad::Reward;
    // Both shows are requested before a frame runs, so the second one overtakes the first before
    // its panel can open. The log line counted below is written by that panel.
    const Task<bool> older = AdManager::ShowAd("1", Platform::GoogleMobile, AdType::Reward);
    const Task<bool> newer = AdManager::ShowAd("1", Platform::Iron, AdType::Reward);
    EXPECT_TRUE(run.Await(newer));
    EXPECT_FALSE(run.Await(older));
    EXPECT_EQ(run.log.Count("Google Mobile Ads is a stand-in"), 0u);
}

TEST(AdManager, ThePanelRewardsWhoWatchesItToItsEndHoweverLong)
{
    const AdRun run;
    KitSettings::Get().adSeconds = 100;
    const Task<bool> show = AdManager::ShowAd("1", Platform::GoogleMobile, AdType::Reward);
    // The clock still creeps from the Await in the constructor, so no time limit can end while the
    // panel is on its way. RunOut then takes half a second a frame, which makes at least 200
    // frames for the 100 seconds.
    while (run.log.Count("is a stand-in") == 0)
        Frame::Run();
    EXPECT_TRUE(run.RunOut(show));
    EXPECT_GE(Clock::RealTime(), 100);
}

TEST(AdManager, AWordNamesAnAllowedPlatform)
{
    const AdRun run;
    // The answer depends on state set between the calls: the same word gives Iron at first and Mi
    // once the allowed platforms are bound. Upper and lower case are both accepted.
    EXPECT_EQ(AdManager::GetPlatform("Google"), Platform::Iron);
    AdManager::SetChina(true);
    EXPECT_EQ(AdManager::GetPlatform("yomob"), Platform::YomobChina);
    AdManager::BindAllow({Platform::Mi, Platform::Iron});
    EXPECT_EQ(AdManager::GetPlatform("google"), Platform::Mi);
    EXPECT_EQ(AdManager::GetPlatform("iron"), Platform::Iron);
}
