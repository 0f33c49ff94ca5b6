#pragma once

#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/base/files/Resources.h"

#include <string>

namespace Qel {

// The platforms to sign in with. One without a key is not offered.
struct SocialSettings
{
    std::string WechatAppKey;
    std::string WechatLink;
    std::string QQAppKey;
    std::string QQDisplayName;
    std::string FacebookAppKey;
    std::string FacebookDisplayName;
    bool GameCenter = false;
    bool TapTap = false;
    std::string GoogleAppId;
    std::string MiAppId;

    static const FieldTable& Fields();
};

struct SteamSettings
{
    int64_t AppId = 0;

    static const FieldTable& Fields();
};

struct TapTapSettings
{
    std::string ClientId;
    std::string ClientToken;
    std::string ApiDomain;
    std::string WebUrl;
    std::string IoClientId;
    std::string IoClientToken;
    std::string IoApiDomain;

    static const FieldTable& Fields();
};

// One of these three; an empty one when the asset is missing.
template <class Settings>
Settings LoadSocialAsset()
{
    const std::string_view name = Settings::Fields().ClassName();
    const auto found = Resources::Settings<Settings>(name);
    if (!found)
        Log::Error("{0} is not exist (Resources)", name);
    return found ? *found : Settings();
}

}
