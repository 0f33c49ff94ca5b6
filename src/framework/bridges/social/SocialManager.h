#pragma once

#include "framework/bridges/social/AndroidSocial.h"
#include "framework/bridges/social/SocialPlatforms.h"

#include <memory>

// The accounts of other platforms that players sign in with. A call goes to the platform's own provider, or
// else to the game's Android class. Each is answered: a platform that is not installed, fails or stays silent
// gives code 0. Main thread.
namespace Qel::SocialManager {

// Before Init. Without it every platform is allowed.
void BindAllow(std::vector<Platform> include);
// Done when every platform has said what it offers, after 5 seconds at the latest. Without force, a second
// call throws once Android platforms were registered.
Task<> Init(bool force = true);
Task<> Register(Platform platform, const std::string& appId);
void RegisterHandler(Platform platform, Capabilities capabilities);
void RegisterProvider(Platform platform, Capabilities capabilities, std::shared_ptr<PlatformAuth> provider);
// Called when a platform signs the player out by itself. It replaces the earlier handler.
void Bind(std::function<void(Platform)> onLogout);

bool IsInstall(Platform platform);
bool CanAuth(Platform platform);
bool IsShare(Platform platform);
bool IsLeaderboard(Platform platform);
bool IsAchievement(Platform platform);
bool IsReal(Platform platform);

// Who is signed in; empty at first.
struct Player
{
    SocialManager::Platform Platform;
    Message message;
};
const std::optional<Player>& LocalPlayer();
void SaveLocal(Platform platform, Message message);
// Returns who it was. What platforms still answer to earlier questions makes nobody the local player again.
std::optional<Player> ForgetLocal();

Task<Answer> IsAuthorized(Platform platform);
Task<Answer> Authorize(Platform platform);
// Empty unless the player is still signed in there; then that is the local player.
Task<std::optional<Message>> SilenceLogin(Platform platform);
Task<Answer> Real(Platform platform);
Task<Answer> SubmitLeaderboard(std::string key, int32_t value, Platform platform);
Task<Answer> AddAchievement(std::string key, int32_t value, Platform platform);
Task<Answer> DirectShare(Platform platform, Share share);
Task<> Logout(Platform platform);
void UpdateData(const ProfileData& info, Platform platform);

}
