#pragma once

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/network/Patience.h"

namespace Qel::Corvane::Logic {

// The events of the account's namespace.
namespace AuthEvent {

enum Code : uint8_t
{
    Location,
    Version,
    Auth,
    Login,
    ChangeNickName,
    Guest,
    InviteFriend,
    ConfirmFriend,
    Oauth,
    AppOauth,
    AppOfflineOauth,
    Stat,
    Feedback,
    OauthList,
    GetPreference,
    UpdatePreference,
    GetRealStatus,
    SetRealInfo,
    GetCount,
    GenerateName,
    OnLogin = 124,
    EventNotice,
    InvitedFriend,
    ConfirmedFriend
};

}

// What AuthConnect.cpp and AuthSignIn.cpp share.
struct AuthState
{
    AuthListener listener;
    std::optional<std::string> language;
    int32_t timeZone = 0;
    std::optional<std::string> token = "";
    PlayerPtr player = std::make_shared<GamePlayer>(true, "");
    GamePlayerFactoryExt factory{player};
    AuthConnect::Preferences preferences;
    RealInfo realInfo;
    Lifetime signIn;  // holds the next attempt after a cut
    int refusals = 0; // since the cut
    Network::Patience patience;

    // Never destroyed: the network thread may still hand over work.
    static AuthState& Get();
};

}
