/*
 * Signs a player in by any of six ways and signs him out again. Each way passes its event and
 * arguments to SignIn, which sends them with Call, so its callback also hears of a missing
 * connection. ParseUser turns a good answer into the stored token and the player's profile; an
 * error passes through and leaves both alone. Logout puts a new player in place and resets the
 * token, the factory's players and the preferences.
 */
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthState.h"
#include "framework/core/LogTools.h"

// How the player gets in, and out again.
namespace Qel::Corvane::Logic {

namespace {

// Turns each value of the record into text and follows nested maps downwards, so a userId of 7
// becomes "7". Lists and bytes are given in their masked form.
Json TextsOf(const Value& record)
{
    Json object = Json::Object();
    for (const auto& [key, value] : record.Entries())
    {
        const bool hasText = !value.IsArray() && value.GetKind() != Value::Kind::Bytes;
        if (value.GetKind() == Value::Kind::Map)
            object.Set(key.ToText(), TextsOf(value));
        else
            object.Set(key.ToText(), hasText ? value.ToText() : value.MaskedText());
    }
    return object;
}

Result<PlayerPtr> ParseUser(const Result<Value>& answer)
{
    if (!answer)
        return Error{answer.ErrorText()};
    const Value* record = answer->Find(0);
    // Checked before anything is stored, so an unfit answer leaves the present token and player as
    // they were.
    if (!record || record->GetKind() != Value::Kind::Map)
        return Error{"the answer to a sign-in holds no user"};
    const Json user = TextsOf(*record);
    // Read before the token is removed from the object, which then goes to the log and the player.
    const std::string token = user["token"].ToText();
    // Pages, chat and team show the profile, where a secret has no place.
    user.Remove("token");
    // The record is personal data.
    if (ConnectManager::IsDebug())
        LogTools::Info("Parse User:{0}", user);
    AuthState& state = AuthState::Get();
    // What is known of the last player's identity says nothing of this one.
    if (!AuthConnect::IsLogin())
        state.realInfo.NeedRefresh = true;
    // Stored after the IsLogin test above, which would otherwise see the new token and miss that
    // nobody was signed in.
    state.token = token;
    state.player->SetUserId(user["userId"].ToText());
    // The player object itself stays the same through a sign-in, so those who hold it see the new
    // id and profile.
    state.player->Inited(user);
    return state.player;
}

void SignIn(AuthEvent::Code event, ValueArray arguments, AuthConnect::PlayerCallback callback)
{
    AuthState::Get().listener.Call(event, std::move(arguments),
                                   [event, callback = std::move(callback)](const Result<Value>& answer) {
                                       AuthState& state = AuthState::Get();
                                       if (event == AuthEvent::AppOauth)
                                           LogTools::Info("app oauth: {0}", answer ? answer->Size() : 0);
                                       else if (event == AuthEvent::AppOfflineOauth)
                                           LogTools::Info("app offline oauth: ");
                                       // Rests on the order of the enum: Oauth, AppOauth and
                                       // AppOfflineOauth are 8 to 10, while Auth, Login and Guest
                                       // are 2, 3 and 5. A new way to sign in has to be placed on
                                       // the right side.
                                       const bool isByPlatform = event >= AuthEvent::Oauth;
                                       if (!isByPlatform)
                                           state.realInfo.NeedRefresh = true;
                                       const Result<PlayerPtr> player = ParseUser(answer);
                                       // The namespace is told before the caller, whose callback
                                       // may already send requests.
                                       if (player)
                                           state.listener.Ns().OnAuthSuccess();
                                       if (callback)
                                           callback(player);
                                   });
}

}

void AuthConnect::Auth(const std::string& token, PlayerCallback callback)
{
    const auto answered = [token, callback = std::move(callback)](const Result<PlayerPtr>& player) {
        // ParseUser has stored the answer's token by now. If "a" was sent and the answer held an
        // empty one, "a" is put back. If it held "b", the signal carries "a", and Token() gives
        // "b".
        if (player && !IsLogin())
            SetToken(token); // the answer names no other
        else if (player && Token() != token)
            Listener().OnNewToken.Raise(token);
        if (callback)
            callback(player);
    };
    SignIn(AuthEvent::Auth, {token}, answered);
}

void AuthConnect::Login(const std::string& userName, const std::string& password, PlayerCallback callback)
{
    SignIn(AuthEvent::Login, {userName, password}, std::move(callback));
}

void AuthConnect::Guest(PlayerCallback callback)
{
    SignIn(AuthEvent::Guest, {}, std::move(callback));
}

void AuthConnect::Oauth(const std::string& channel, const std::string& code, const std::string& state,
                        PlayerCallback callback)
{
    SignIn(AuthEvent::Oauth, {channel, code, state}, std::move(callback));
}

void AuthConnect::AppOauth(const std::string& channel, const std::string& openId,
                           const std::string& accessToken, PlayerCallback callback)
{
    SignIn(AuthEvent::AppOauth, {channel, openId, accessToken}, std::move(callback));
}

void AuthConnect::AppOfflineOauth(const std::string& channel, const std::string& info,
                                  PlayerCallback callback)
{
    SignIn(AuthEvent::AppOfflineOauth, {channel, info}, std::move(callback));
}

void AuthConnect::Logout()
{
    AuthState& state = AuthState::Get();
    state.listener.Ns().Disconnect();
    // A second Logout ends here, after the disconnect, and keeps the player that the first one
    // made.
    if (!state.token)
        return;
    // This also ends a waiting SignInAgain, which compares its token with this one.
    state.token.reset();
    state.player = std::make_shared<GamePlayer>(true, "");
    state.factory.SetLocalPlayer(state.player);
    // Their profiles say what they are to the one who has left: a friend, or with which conversation.
    state.factory.Clear();
    state.preferences.clear();
    // Until the next sign-in GetRealStatus answers from this record without a request. That
    // sign-in finds no token and sets NeedRefresh again.
    state.realInfo.NeedRefresh = state.realInfo.NeedReal = state.realInfo.IsUnderAge = false;
}

}
