#pragma once

#include "engine/base/calls/Payload.h"
#include "engine/base/calls/Signal.h"
#include "engine/base/json/Json.h"
#include "engine/run/Task.h"
#include "framework/bridges/social/SocialManager.h"
#include "framework/client/logic/GamePlayer.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/shell/device/ChannelSettings.h"

#include <optional>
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
    // The platform's name service, and a new sign-in with what it learned. False when either refuses.
    Task<bool> TellRealName(SocialManager::Player player, int32_t run);
    void Logout();
    Task<> Authorized();
    // The player is in a team, if need be in a new one. Then the page gets TeamCreate with what comes next.
    Task<bool> HaveTeam(std::string next);
    Task<> InviteIntoTeam(std::string targetId);

    BasePage& page;
    const ChannelInfo channel;
    std::optional<Task<bool>> newTeam;
    Connection refusal;
};

}
