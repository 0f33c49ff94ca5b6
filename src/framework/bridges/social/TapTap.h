#pragma once

#include "framework/bridges/social/PlatformAuth.h"
#include "framework/bridges/social/SocialSettings.h"

// The platform that also updates the program and keeps minors to their playing times. Main thread.
namespace Qel::TapTap {

namespace TapTap {

const TapTapSettings& Settings();
// Init does nothing until a platform of TapTap was registered.
void SetNeedInit();
void Init(bool isChina);
// After the sign-in at the game server: the play time is counted from now on, but not during a pause.
void Login();

}

namespace Update {

// Opens the store, or else the web page. Returns the kit's answer.
Task<bool> NeedUpdate(bool isChina);

}

// Serves both the China and the global platform.
class User final : public SocialManager::PlatformAuth
{
public:
    Task<SocialManager::Answer> IsAuthorized() override;
    Task<SocialManager::Answer> Authorize() override;
    // Also writes the account's real-name record, at this and at every later answer of the kit.
    Task<SocialManager::Answer> Real() override;
    Task<> Logout() override;
};

}
