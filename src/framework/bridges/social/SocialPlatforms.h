#pragma once

#include "framework/core/settings/Platforms.h"

#include <optional>
#include <span>
#include <string_view>

// The names of the sign-in platforms, and how the game server takes each.
namespace Qel::SocialManager {

enum class AuthType : int32_t
{
    Oauth,          // it exchanges a code
    AppOauth,       // an open id and an access token
    AppOfflineOauth // the whole message
};

// In the order in which a silent sign-in tries them.
struct LocalPlatform
{
    std::string_view word;
    Platform platform;
};
std::span<const LocalPlatform> LocalPlatforms();
std::optional<Platform> FindLocal(std::string_view word);
// How the game server calls the platform.
std::string_view ChannelName(Platform platform);
// Empty for the token platform: it never signs in by itself.
std::optional<AuthType> AuthTypeOf(Platform platform);

}
