/*
 * Describes the ad settings as field tables, which pair a text name with a pointer to the member
 * and a note on its meaning. AdSettings holds lists of platforms and units, whose element types
 * have tables of their own here. Callers share these tables, as they get them by reference.
 */
#include "framework/bridges/ads/AdSettings.h"

namespace Qel {

namespace AdManager {

// The argument only selects the overload by its type; its value is not used.
std::span<const EnumName> NamesOf(AdType)
{
    // The numbers must match the values of AdType, so Reward is 2 in both places. Static storage
    // keeps the span valid after the return.
    static constexpr EnumName names[] = {{0, "Banner"}, {1, "Interstitial"}, {2, "Reward"}};
    return names;
}

const FieldTable& AdPlatformInfo::Fields()
{
    static const FieldTable table = FieldTable::Of<AdPlatformInfo>("AdPlatformInfo")
                                        .Add("platform", &AdPlatformInfo::platform, "The ad network")
                                        .Add("isTest", &AdPlatformInfo::isTest, "It shows test ads only");
    return table;
}

const FieldTable& AdUnit::Fields()
{
    static const FieldTable table = FieldTable::Of<AdUnit>("AdUnit")
                                        .Add("key", &AdUnit::key, "The name that pages ask for")
                                        .Add("type", &AdUnit::type, "The kind of ad")
                                        .Add("platform", &AdUnit::platform, "The ad network")
                                        .Add("ios", &AdUnit::ios, "The network's id of the unit on iOS")
                                        .Add("android", &AdUnit::android, "The network's id of it on Android")
                                        .Add("isPre", &AdUnit::isPre, "Loaded ahead");
    return table;
}

}

const FieldTable& AdSettings::Fields()
{
    using S = AdSettings;
    // Built on the first call and then kept, so the reference stays valid. A new member of
    // AdSettings needs an entry here to be part of the table.
    static const FieldTable table =
        FieldTable::Of<S>("AdSettings")
            .Add("engineIosGameId", &S::engineIosGameId, "The program does not read it")
            .Add("engineAndroidGameId", &S::engineAndroidGameId, "The program does not read it")
            .Add("ironIosAppKey", &S::ironIosAppKey, "The program does not read it")
            .Add("ironAndroidAppKey", &S::ironAndroidAppKey, "App key of IronSource")
            .Add("yomobIosGameId", &S::yomobIosGameId, "The program does not read it")
            .Add("yomobAndroidGameId", &S::yomobAndroidGameId, "The program does not read it")
            .Add("miAndroidGameId", &S::miAndroidGameId, "App id of Xiaomi's ads")
            .Add("platforms", &S::platforms, "The ad networks to start")
            .Add("units", &S::units, "What may be shown; of equal ones the last counts")
            .Add("loadSeconds", &S::loadSeconds, "A show fails when its ad is not loaded in this time");
    return table;
}

}
