/*
 * Holds the sign-in settings of the platforms as plain values, each struct with a static field
 * table of its own. Everything starts out empty, false or zero.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"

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
    // A second id, token and domain beside the first three, so both sets can be filled at once.
    // WebUrl has no counterpart here.
    std::string IoClientId;
    std::string IoClientToken;
    std::string IoApiDomain;

    static const FieldTable& Fields();
};

}
