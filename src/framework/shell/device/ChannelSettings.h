/*
 * Describes the game's channels as plain data, from which ChannelManager picks the record whose
 * channel equals the device's answer.
 */
#pragma once

#include "engine/base/fields/FieldTable.h"
#include "framework/core/settings/Platforms.h"

#include <string>
#include <vector>

namespace Qel {

// One way in which the game reaches its players.
struct ChannelInfo
{
    // Empty in a record made by default, which is how ChannelManager tells that no channel
    // matched.
    std::string channel;
    std::string id;
    std::string suffix;
    bool needReal = false;
    bool isChina = false;
    bool single = false;
    bool needPrivacy = false;
    bool needPrivacyDialog = false;
    std::vector<SocialManager::Platform> social;
    std::vector<AdManager::Platform> ad;

    static const FieldTable& Fields();
};

struct ChannelSettings
{
    std::vector<ChannelInfo> channels;
    std::string privacy;

    static const FieldTable& Fields();
};

}
