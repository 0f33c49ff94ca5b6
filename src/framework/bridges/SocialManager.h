#pragma once

#include "engine/run/Task.h"
#include "framework/core/settings/Platforms.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// The accounts of other platforms that players sign in with. Each platform that this machine offers brings a
// provider; all others answer that they are not installed. Main thread.
namespace Qel::SocialManager {

constexpr int32_t SUCCESS = 200;

// What a platform tells of the player. It may hold secrets and never reaches a log.
using Message = std::map<std::string, std::string>;
struct Answer
{
    int32_t code = 0;
    Message message = {};
};

class PlatformAuth
{
public:
    virtual ~PlatformAuth() = default;

    // Whether the player is signed in already; asked without any screen.
    virtual Task<Answer> IsAuthorized() = 0;
    virtual Task<Answer> Authorize() = 0;
    virtual Task<> Logout() = 0;
    // Services that a platform need not have.
    virtual bool HasReal() const { return false; }
    virtual Task<Answer> Real();
    virtual Task<Answer> SubmitLeaderboard(std::string key, int32_t value);
    virtual Task<Answer> AddAchievement(std::string key, int32_t value);
};

// How the game server takes a platform's answer.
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
// None for the token platform: it never signs in by itself.
std::optional<AuthType> AuthTypeOf(Platform platform);

// Without a list every platform is allowed.
void BindAllow(std::vector<Platform> include);
void Register(Platform platform, std::unique_ptr<PlatformAuth> provider);
// Done when all platforms have told whether they are there.
Task<> Init();
// Told when a platform signs the player out by itself.
void Bind(std::function<void(Platform)> onLogout);

bool IsInstall(Platform platform);
bool CanAuth(Platform platform);
bool IsReal(Platform platform);

// Who signed in last; none at first.
struct Player
{
    SocialManager::Platform Platform;
    Message message;
};
const std::optional<Player>& LocalPlayer();
void SaveLocal(Platform platform, Message message);

// A platform that is not installed answers with code 0.
Task<Answer> Authorize(Platform platform);
// None unless the player is still signed in there; then that is the local player.
Task<std::optional<Message>> SilenceLogin(Platform platform);
Task<Answer> Real(Platform platform);
Task<Answer> SubmitLeaderboard(std::string key, int32_t value, Platform platform);
Task<Answer> AddAchievement(std::string key, int32_t value, Platform platform);
Task<> Logout(Platform platform);

}
