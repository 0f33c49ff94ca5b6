#pragma once

#include "engine/base/values/Value.h"
#include "framework/bridges/social/PlatformAuth.h"

#include <functional>
#include <optional>
#include <vector>

namespace Qel::SocialManager {

using ProfileData = std::vector<std::pair<std::string, std::optional<std::string>>>;

// A platform that the game's own Android class SocialSDK serves. A call that fails fails its task.
class AndroidSocial final : public PlatformAuth
{
public:
    explicit AndroidSocial(Platform platform) : platform(platform) {}

    // Done at the first answer. Each answer, also a late one, goes to the handler.
    Task<> Register(const std::string& appId, std::function<void(Platform, Capabilities)> handler) const;
    // The SDK reports a logout that it started itself.
    static void Bind(std::function<void(Platform)> onLogout);
    void UpdateData(const ProfileData& info) const;

    Task<Answer> IsAuthorized() override;
    Task<Answer> Authorize() override;
    Task<Answer> Real() override;
    Task<Answer> SubmitLeaderboard(std::string key, int32_t value) override;
    Task<Answer> AddAchievement(std::string key, int32_t value) override;
    Task<Answer> DirectShare(Share share) override;
    Task<> Logout() override;

private:
    // Calls the method with the platform, the arguments and a listener; the task gives what that is called
    // with.
    Task<ValueArray> Ask(std::string method, ValueArray arguments, const std::string& listener,
                         std::string callback, std::function<void(const ValueArray&)> each = {}) const;

    const Platform platform;
};

}
