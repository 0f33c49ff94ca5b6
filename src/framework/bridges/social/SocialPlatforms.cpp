/*
 * Keeps two separate tables of sign-in platforms: one maps the program's own words to Platform
 * values, the other gives each Platform the game server's channel name and way of signing in. A
 * local word goes through FindLocal to a Platform, whose number then indexes the second table.
 * Both tables are constant, so no call depends on an earlier one.
 */
#include "framework/bridges/social/SocialPlatforms.h"

#include <algorithm>
#include <array>

namespace Qel::SocialManager {

namespace {

struct PlatformNames
{
    std::string_view channel;
    std::optional<AuthType> type;
};

// By the number of the platform.
constexpr std::array<PlatformNames, 11> platformNames = {{
    {"token", std::nullopt},
    {"apple_game_center", AuthType::AppOfflineOauth},
    {"wechat_app", AuthType::Oauth},
    {"facebook_app", AuthType::AppOfflineOauth},
    {"google_game_play", AuthType::AppOfflineOauth},
    {"mi_game", AuthType::Oauth},
    {"huawei_app", AuthType::AppOfflineOauth},
    {"uc_game", AuthType::AppOfflineOauth},
    {"tapcn_app", AuthType::AppOfflineOauth},
    {"tapio_app", AuthType::AppOfflineOauth},
    {"steam_pc", AuthType::Oauth},
}};

}

std::span<const LocalPlatform> LocalPlatforms()
{
    // The words differ in part from the channel names: "steam" stands for the channel "steam_pc",
    // and "huawei" for "huawei_app". WeChat and Facebook have no word here, so FindLocal never
    // returns them.
    static constexpr LocalPlatform list[] = {{"apple_game_center", Platform::GameCenter},
                                             {"google_game_play", Platform::GooglePlay},
                                             {"steam", Platform::Steam},
                                             {"mi_game", Platform::Mi},
                                             {"huawei", Platform::Huawei},
                                             {"uc_game", Platform::Uc},
                                             {"tapcn", Platform::TapCn},
                                             {"tapio", Platform::TapIo},
                                             {"token", Platform::Token}};
    return list;
}

std::optional<Platform> FindLocal(std::string_view word)
{
    // Exact, case-sensitive match; an unknown or empty word gives no platform.
    const auto found = std::ranges::find(LocalPlatforms(), word, &LocalPlatform::word);
    return found == LocalPlatforms().end() ? std::nullopt : std::optional(found->platform);
}

std::string_view ChannelName(Platform platform)
{
    // The position in the array is the key, so its rows must follow the enum's numbers; a number
    // above 10 throws std::out_of_range.
    return platformNames.at(size_t(platform)).channel;
}

std::optional<AuthType> AuthTypeOf(Platform platform)
{
    return platformNames.at(size_t(platform)).type;
}

}
