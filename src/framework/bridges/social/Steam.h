#pragma once

#include "framework/bridges/social/PlatformAuth.h"
#include "framework/bridges/social/SocialSettings.h"

// Where a build for Steam would sign players in. This one never runs under Steam.
namespace Qel::Steam {

namespace Steam {

bool In();
// Only logs whether the channel is Steam's, and whether the settings are missing.
void Init(const std::string& channelId);

}

class User final : public SocialManager::PlatformAuth
{
public:
    Task<SocialManager::Answer> IsAuthorized() override { return SocialManager::Refused(); }
    Task<SocialManager::Answer> Authorize() override { return SocialManager::Refused(); }
    Task<> Logout() override;
};

}
