#pragma once

#include "framework/client/logic/GamePlayerFactory.h"
#include "framework/client/logic/channels/Channel.h"

#include <map>
#include <vector>

namespace Qel::Corvane::Logic {

// The real-name status of the account.
struct RealInfo
{
    bool NeedRefresh = false; // to be asked for again
    bool NeedReal = true;
    bool IsUnderAge = true;
    bool IsMoreTime = true;
    int32_t Duration = 0; // minutes of play
};

// What the server pushes to an account.
class AuthListener final : public Channel
{
public:
    Signal<> OnLogin;   // the account was signed in elsewhere
    Signal<> OnRefused; // after a cut the server takes the token no more
    // The token that has signed the player in, also after a cut. From now on only Token() does.
    Signal<std::string> OnNewToken;
    Signal<std::string, std::vector<int32_t>> OnEventNoticeEvent;
    Signal<std::string> OnInvitedFriend;
    Signal<std::string, bool> OnConfirmedFriend;

private:
    void OnPush(uint8_t event, const Value& parameters) override;
    void OnSessionBegin() override;
};

// The account of the player who sits here, on namespace 0. Main thread. A request on a channel that is not
// connected is dropped, with its callback.
namespace AuthConnect {

// Gets the player, or why the sign-in failed: the text of a refusal, "timeout" or "no connect".
using PlayerCallback = std::function<void(const Result<PlayerPtr>& player)>;
using TextCallback = std::function<void(const std::optional<std::string>& text)>;
using Preferences = std::map<std::string, Value>;

AuthListener& Listener();
void Init(Network::Namespace& ns);

bool IsLogin();
// Empty before the first sign-in, none after a logout.
const std::optional<std::string>& Token();
// For a player whom no server knows.
void SetToken(std::string token);
PlayerPtr Player();
GamePlayerFactoryExt& Factory();
void SetRealStatus(RealInfo info);

void App(std::function<void(bool)> result);
void Logout();
// Kept, and told again at each connect.
void Location(std::string language, int32_t hoursFromUtc);

void Auth(const std::string& token, PlayerCallback callback);
void Login(const std::string& userName, const std::string& password, PlayerCallback callback);
void Guest(PlayerCallback callback);
void Oauth(const std::string& channel, const std::string& code, const std::string& state,
           PlayerCallback callback);
void AppOauth(const std::string& channel, const std::string& openId, const std::string& accessToken,
              PlayerCallback callback);
void AppOfflineOauth(const std::string& channel, const std::string& info, PlayerCallback callback);
void OauthList(std::function<void(const std::vector<std::string>& names)> callback);

void Version(TextCallback callback);
void GenerateName(const std::string& language, TextCallback callback);
void Change(const std::string& nickName, const std::string& avatar,
            std::function<void(const Result<void>& result)> callback);
void InviteFriend(const std::string& openId);
void ConfirmFriend(const std::string& openId, bool ok);
void Stat(const std::string& event);
void Feedback(const std::string& message);

// From the cache once it is filled.
void GetPreference(std::function<void(const Preferences& preferences)> callback);
void UpdatePreference(const std::string& key, const Value& data);
void UpdatePreference(const Preferences& changes);

void GetRealStatus(std::function<void(const RealInfo& info)> callback);
void SetRealInfo(const std::string& idCard, const std::string& realName, std::function<void(bool)> callback);
// None on an error. A server may answer without any count.
void GetCount(const std::vector<std::string>& targets, bool autoRead,
              std::function<void(const std::optional<std::vector<int32_t>>& counts)> callback);

}

}
