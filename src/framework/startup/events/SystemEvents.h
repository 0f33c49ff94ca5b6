#pragma once

#include "engine/base/calls/Payload.h"
#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "framework/bridges/social/SocialManager.h"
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

    // Signs in on the platform and then at the game server, or with a message that the platform gave earlier.
    // Without a callback the player's token is kept and the page gets LoginSuccess. A failure sends
    // LoginFail.
    using Platform = SocialManager::Platform;
    using LoginCallback =
        std::function<void(const Corvane::Logic::PlayerPtr& player, const SocialManager::Message& message)>;
    Task<> AuthLogin(Platform platform, LoginCallback callback = {});
    Task<> AuthLoginIn(Platform platform, SocialManager::Message message, LoginCallback callback = {});

    Lifetime life;

private:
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
    // On the platform, then with what it tells on the game server. No player when either refuses.
    Task<Corvane::Logic::PlayerPtr> SignInAnew(Platform platform);
    void EndLogin(const Corvane::Logic::PlayerPtr& player, const SocialManager::Message& message,
                  const LoginCallback& callback);

    BasePage& page;
    const ChannelInfo channel;
};

}
