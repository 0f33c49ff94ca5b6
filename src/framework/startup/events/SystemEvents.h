#pragma once

#include "engine/base/calls/Payload.h"
#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "framework/bridges/SocialManager.h"
#include "framework/client/logic/GamePlayer.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/shell/device/ChannelSettings.h"

#include <string>

namespace Qel {

class BasePage;

// What the program does when a page asks for it, with the answers that the page gets. One for each page; it
// ends with its scene.
class SystemEvents
{
public:
    explicit SystemEvents(BasePage& page);
    ~SystemEvents();

    // The player's session on another platform, beside that with the game server.
    static void RenewSocialLogin();

    Lifetime life;

private:
    using Platform = SocialManager::Platform;

    void BindScenes();
    void BindAccount();
    void BindProfile();
    void BindDevice();
    void BindSocial();
    void BindLogin();
    void BindLobby();
    void BindTeam();
    void BindRoom();

    void Send(SystemValue message, const Payload& payload = {});

    Task<> ShowAd(std::string text);
    Task<> TellRealStatus();
    Task<> Logout();
    Task<> Authorized();
    Task<> AuthLogin(Platform platform);
    // On the platform, then with what it tells on the game server. No player when either refuses.
    Task<Corvane::Logic::PlayerPtr> SignInAnew(Platform platform);
    void EndLogin(const Corvane::Logic::PlayerPtr& player);

    BasePage& page;
    const ChannelInfo channel;
};

}
