#include "framework/bridges/social/SocialPlatforms.h"

#include <algorithm>
#include <array>

namespace Qel::SocialManager {

namespace {

struct PlatformNames
{
    std::string_view channel;
    std::string_view define;
    std::optional<AuthType> type;
};

// By the number of the platform.
constexpr std::array<PlatformNames, 11> platformNames = {{
    {"token", "token", std::nullopt},
    {"apple_game_center", "apple_game_center", AuthType::AppOfflineOauth},
    {"wechat_app", "wechat", AuthType::Oauth},
    {"facebook_app", "facebook", AuthType::AppOfflineOauth},
    {"google_game_play", "google_game_play", AuthType::AppOfflineOauth},
    {"mi_game", "mi", AuthType::Oauth},
    {"huawei_app", "huawei", AuthType::AppOfflineOauth},
    {"uc_game", "uc", AuthType::AppOfflineOauth},
    {"tapcn_app", "tapcn", AuthType::AppOfflineOauth},
    {"tapio_app", "tapio", AuthType::AppOfflineOauth},
    {"steam_pc", "steam", AuthType::Oauth},
}};

}

std::span<const LocalPlatform> LocalPlatforms()
{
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
    const auto found = std::ranges::find(LocalPlatforms(), word, &LocalPlatform::word);
    return found == LocalPlatforms().end() ? std::nullopt : std::optional(found->platform);
}

std::string_view ChannelName(Platform platform)
{
    return platformNames.at(size_t(platform)).channel;
}

std::string_view DefinePlatform(Platform platform)
{
    return platformNames.at(size_t(platform)).define;
}

std::optional<AuthType> AuthTypeOf(Platform platform)
{
    return platformNames.at(size_t(platform)).type;
}

}
