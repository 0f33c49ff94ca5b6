/*
 * Describes the fields of the three social settings structs, so that generic code can fill them by
 * name. Each table is built at the first call of its Fields and then shared for the rest of the
 * run. LoadSocialAsset takes the class name from the table and uses it as the name of the asset to
 * load.
 */
#include "framework/bridges/social/SocialSettings.h"

namespace Qel {

const FieldTable& SocialSettings::Fields()
{
    using S = SocialSettings;
    // A static local is initialised once even when several threads call at the same time, and the
    // returned reference stays valid until the program ends.
    static const FieldTable table =
        FieldTable::Of<S>("SocialSettings")
            .Add("WechatAppKey", &S::WechatAppKey, "App key of WeChat")
            .Add("WechatLink", &S::WechatLink, "The program does not read it")
            .Add("QQAppKey", &S::QQAppKey, "The program does not read it")
            .Add("QQDisplayName", &S::QQDisplayName, "The program does not read it")
            .Add("FacebookAppKey", &S::FacebookAppKey, "App key of Facebook")
            .Add("FacebookDisplayName", &S::FacebookDisplayName, "The program does not read it")
            .Add("GameCenter", &S::GameCenter, "The program does not read it")
            .Add("TapTap", &S::TapTap, "The program does not read it")
            .Add("GoogleAppId", &S::GoogleAppId, "App id of Google Play")
            .Add("MiAppId", &S::MiAppId, "The program does not read it");
    return table;
}

const FieldTable& SteamSettings::Fields()
{
    // This text is also the asset's name in LoadSocialAsset; renaming it alone would make the load
    // miss the asset and hand back AppId 0.
    static const FieldTable table = FieldTable::Of<SteamSettings>("SteamSettings")
                                        .Add("AppId", &SteamSettings::AppId, "The program does not read it");
    return table;
}

const FieldTable& TapTapSettings::Fields()
{
    using S = TapTapSettings;
    // The plain names belong to the service for China and those with Io to the global one;
    // TapTap::Init picks between ClientId and IoClientId.
    static const FieldTable table =
        FieldTable::Of<S>("TapTapSettings")
            .Add("ClientId", &S::ClientId, "Client id of the service for China")
            .Add("ClientToken", &S::ClientToken, "The program does not read it")
            .Add("ApiDomain", &S::ApiDomain, "The program does not read it")
            .Add("WebUrl", &S::WebUrl, "Page to open when the update check fails")
            .Add("IoClientId", &S::IoClientId, "Client id of the global service")
            .Add("IoClientToken", &S::IoClientToken, "The program does not read it")
            .Add("IoApiDomain", &S::IoApiDomain, "The program does not read it");
    return table;
}

}
