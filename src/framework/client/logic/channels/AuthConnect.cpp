/*
 * Turns calls about the signed-in account into requests on one channel, and the server's pushes
 * into signals. Token, player, language, preferences and real-name status sit in a single
 * AuthState, which the answer callbacks read and change. When a session begins, the stored token
 * is tried again until it is accepted, the connection is lost or too many refusals have come.
 * Where the caller must hear back even without a connection the request goes through Call;
 * elsewhere it goes through Request, whose callback may not run. Init has to come before App,
 * which connects the namespace given there.
 */
#include "framework/client/logic/channels/AuthConnect.h"

#include "engine/base/Clock.h"
#include "engine/run/TimedCalls.h"
#include "framework/client/logic/channels/AuthState.h"
#include "framework/core/LogTools.h"

namespace Qel::Corvane::Logic {

namespace {

std::vector<int32_t> Numbers(std::span<const Value> values)
{
    std::vector<int32_t> numbers;
    for (const Value& value : values)
        numbers.push_back(value.ToInt32());
    return numbers;
}

// For answers whose absence the caller wants to hear of.
void AskOrNone(AuthEvent::Code event, ValueArray arguments, std::function<void(const Value* first)> callback)
{
    // An error and an answer without a first element both reach the callback as null. The pointer
    // reaches into the answer, so the callback must not keep it.
    AuthState::Get().listener.Request(event, std::move(arguments),
                                      [callback = std::move(callback)](const Result<Value>& answer) {
                                          callback(answer ? answer->Find(0) : nullptr);
                                      });
}

void AskText(AuthEvent::Code event, ValueArray arguments, AuthConnect::TextCallback callback)
{
    // The text is copied out of the answer here, so unlike the pointer from AskOrNone it may be
    // kept.
    AskOrNone(event, std::move(arguments), [callback = std::move(callback)](const Value* first) {
        callback(first ? std::optional(first->ToText()) : std::nullopt);
    });
}

void SendLocation()
{
    const AuthState& state = AuthState::Get();
    // Nothing is lost by returning here: Location has stored the values, and OnSessionBegin sends
    // them once there is a session.
    if (!state.listener.IsConnected())
        return;
    LogTools::Process("Send: {0}: {1}", state.language.value_or(""), state.timeZone);
    AuthState::Get().listener.Request(AuthEvent::Location,
                                      {state.language ? Value(*state.language) : Value(), state.timeZone});
}

// Nothing that the account holds comes back without it, so it is tried until the session ends, the server
// agrees or has refused it time and again.
void SignInAgain(const std::string& token)
{
    constexpr int mostRefusals = 5;
    AuthState& state = AuthState::Get();
    // A new session may begin while an earlier attempt still waits. Cancelling it first keeps a
    // single chain of attempts.
    TimedCalls::CancelAll(state.signIn);
    // The token may have changed while the timer ran, through a logout or another sign-in. The old
    // chain then ends here and cannot sign the former player in again.
    if (state.token != token || token.empty())
        return;
    // Success ends the chain, and so does a lost connection, since the next OnSessionBegin starts
    // a new one.
    AuthConnect::Auth(token, [token, &state](const Result<PlayerPtr>& player) {
        if (player || player.ErrorText() == "no connect")
            return;
        // A timeout is tried again without being counted, as the server has refused nothing.
        // Refusals one to four lead to another attempt; the fifth raises OnRefused and plans none.
        if (player.ErrorText() != "timeout" && ++state.refusals == mostRefusals)
            return state.listener.OnRefused.Raise();
        TimedCalls::Once(state.signIn, "SignIn", state.patience.OnFailed(Clock::RealMilliseconds()),
                         [token] { SignInAgain(token); });
    });
}

}

AuthState& AuthState::Get()
{
    static AuthState& state = *new AuthState;
    return state;
}

void AuthListener::OnSessionBegin()
{
    AuthState& state = AuthState::Get();
    if (state.language != "")
        SendLocation();
    // Reset before the attempt, so that refusals from an earlier session do not count towards the
    // limit of this one.
    state.refusals = 0;
    state.patience = {};
    SignInAgain(state.token.value_or(""));
}

void AuthListener::OnPush(uint8_t event, const Value& parameters)
{
    // The pushed codes start at 124, well above the request codes in the same enum. A code without
    // a case here is ignored.
    switch (event)
    {
    case AuthEvent::OnLogin:
        return OnLogin.Raise();
    case AuthEvent::EventNotice:
        // The first parameter is the text and the rest are numbers: ["gift", 3, 7] raises "gift"
        // with {3, 7}.
        return OnEventNoticeEvent.Raise(parameters.At(0).ToText(), Numbers(parameters.Items().subspan(1)));
    case AuthEvent::InvitedFriend:
        return OnInvitedFriend.Raise(parameters.At(0).ToText());
    case AuthEvent::ConfirmedFriend:
        return OnConfirmedFriend.Raise(parameters.At(0).ToText(), parameters.At(1).ToBool());
    }
}

AuthListener& AuthConnect::Listener()
{
    return AuthState::Get().listener;
}

void AuthConnect::Init(Network::Namespace& ns)
{
    Listener().Init(ns);
}

bool AuthConnect::IsLogin()
{
    // No value, as Logout leaves it, and an empty text both count as signed out.
    return Token() && !Token()->empty();
}

const std::optional<std::string>& AuthConnect::Token()
{
    return AuthState::Get().token;
}

void AuthConnect::SetToken(std::string token)
{
    // Changes the token alone. Player, preferences and real-name status stay as they are.
    AuthState::Get().token = std::move(token);
}

PlayerPtr AuthConnect::Player()
{
    return AuthState::Get().player;
}

GamePlayerFactoryExt& AuthConnect::Factory()
{
    return AuthState::Get().factory;
}

void AuthConnect::SetRealStatus(RealInfo info)
{
    // Replaces the whole record with its NeedRefresh, which decides whether the next GetRealStatus
    // asks the server.
    AuthState::Get().realInfo = info;
}

void AuthConnect::App(std::function<void(bool)> result)
{
    // No query is passed, because the token follows later through Auth, when the session has
    // begun.
    Listener().Connect({}, Channel::Again::Yes, std::move(result));
}

void AuthConnect::Location(std::string language, int32_t hoursFromUtc)
{
    AuthState::Get().language = std::move(language);
    AuthState::Get().timeZone = hoursFromUtc;
    SendLocation();
}

void AuthConnect::OauthList(std::function<void(const std::vector<std::string>& names)> callback)
{
    // Without a failure handler Ask goes through Request, so the callback stays silent on an
    // error, an empty answer or a channel that is not connected.
    Listener().Ask(AuthEvent::OauthList, {}, [callback = std::move(callback)](const Value& first) {
        std::vector<std::string> names;
        for (const Value& name : first.Items())
            names.push_back(name.ToText());
        callback(names);
    });
}

void AuthConnect::Version(TextCallback callback)
{
    AskText(AuthEvent::Version, {}, std::move(callback));
}

void AuthConnect::GenerateName(const std::string& language, TextCallback callback)
{
    AskText(AuthEvent::GenerateName, {language}, std::move(callback));
}

void AuthConnect::Change(const std::string& nickName, const std::string& avatar,
                         std::function<void(const Result<void>& result)> callback)
{
    // The player is captured when the request leaves. Logout puts a new object in his place, so a
    // late answer still changes the profile of the one who asked. An empty argument leaves its
    // field alone: ("Fox", "") sets nickName and keeps the avatar.
    Listener().Request(
        AuthEvent::ChangeNickName, {nickName, avatar},
        [nickName, avatar, player = Player(), callback = std::move(callback)](const Result<Value>& answer) {
            if (!answer)
                return callback(Error{answer.ErrorText()});
            // Team and chat show him with this profile.
            for (const auto& [name, value] : {std::pair("nickName", nickName), std::pair("avatar", avatar)})
                if (const Json profile = player->Instance(); !value.empty() && profile.IsObject())
                    profile.Set(name, value);
            callback({});
        });
}

void AuthConnect::InviteFriend(const std::string& openId)
{
    // Sent without a callback, like ConfirmFriend, Stat and Feedback below, so the caller hears
    // neither of a refusal nor of a dropped request.
    Listener().Request(AuthEvent::InviteFriend, {openId});
}

void AuthConnect::ConfirmFriend(const std::string& openId, bool ok)
{
    Listener().Request(AuthEvent::ConfirmFriend, {openId, ok});
}

void AuthConnect::Stat(const std::string& event)
{
    Listener().Request(AuthEvent::Stat, {event});
}

void AuthConnect::Feedback(const std::string& message)
{
    Listener().Request(AuthEvent::Feedback, {message});
}

void AuthConnect::GetPreference(std::function<void(const Preferences& preferences)> callback)
{
    // The answer's callback may hold this reference, because the AuthState is never destroyed.
    Preferences& cache = AuthState::Get().preferences;
    // With a filled cache the callback runs before GetPreference returns.
    if (!cache.empty())
        return callback(cache);
    Listener().Request(AuthEvent::GetPreference, {},
                       [&cache, callback = std::move(callback)](const Result<Value>& answer) {
                           // On an error the callback does not run and the cache stays as it was.
                           if (!answer)
                               return;
                           const Value pairs = answer->At(0);
                           // Keys and values alternate in one flat list: ["a", "1", "b", "2"]
                           // gives two entries, at i = 0 and i = 2. A last key without a value is
                           // left out, as i + 1 then equals the size.
                           for (size_t i = 0; i + 1 < pairs.Size(); i += 2)
                               cache[pairs.At(i).ToText()] = pairs.At(i + 1).ToText();
                           callback(cache);
                       });
}

void AuthConnect::UpdatePreference(const std::string& key, const Value& data)
{
    // The pair travels as one list argument, in the flat form that GetPreference reads.
    Listener().Request(AuthEvent::UpdatePreference, {Value(ValueArray{key, data.ToText()})});
}

void AuthConnect::UpdatePreference(const Preferences& changes)
{
    ValueArray pairs;
    for (const auto& [key, data] : changes)
    {
        pairs.insert(pairs.end(), {key, data.ToText()});
        AuthState::Get().preferences[key] = data;
    }
    Listener().Request(AuthEvent::UpdatePreference, {Value(std::move(pairs))});
}

void AuthConnect::GetRealStatus(std::function<void(const RealInfo& info)> callback)
{
    RealInfo& info = AuthState::Get().realInfo;
    // While no refresh is due the stored record is given at once, without a request.
    if (!info.NeedRefresh)
        return callback(info);
    // Call and not Request, so that the callback also runs when the channel is not connected, with
    // the stored record.
    Listener().Call(AuthEvent::GetRealStatus, {},
                    [&info, callback = std::move(callback)](const Result<Value>& answer) {
                        // [true, false, 90] sets NeedReal, clears IsUnderAge and gives 90 minutes.
                        // IsMoreTime is carried over, as the answer does not hold it. An error or
                        // a shorter answer changes nothing, so NeedRefresh stays true and the next
                        // call asks again.
                        if (answer && answer->Size() >= 3)
                            info = {.NeedRefresh = false,
                                    .NeedReal = answer->At(0).ToBool(),
                                    .IsUnderAge = answer->At(1).ToBool(),
                                    .IsMoreTime = info.IsMoreTime,
                                    .Duration = answer->At(2).ToInt32()};
                        callback(info);
                    });
}

void AuthConnect::SetRealInfo(const std::string& idCard, const std::string& realName,
                              std::function<void(bool)> callback)
{
    AskOrNone(AuthEvent::SetRealInfo, {idCard, realName},
              [callback = std::move(callback)](const Value* first) {
                  // Set whether or not the server agreed, and before the callback, so that a
                  // GetRealStatus called from there already asks the server.
                  AuthState::Get().realInfo.NeedRefresh = true;
                  // A failed request and an answer without a value both count as false.
                  callback(first && first->ToBool());
              });
}

void AuthConnect::GetCount(const std::vector<std::string>& targets, bool autoRead,
                           std::function<void(const std::optional<std::vector<int32_t>>& counts)> callback)
{
    Listener().Request(AuthEvent::GetCount, {ValueArray(targets.begin(), targets.end()), autoRead},
                       [callback = std::move(callback)](const Result<Value>& answer) {
                           if (!answer)
                               return callback(std::nullopt);
                           // An answer without a first element gives an empty list, which the
                           // caller can tell from the none of an error.
                           const Value* counts = answer->Find(0);
                           callback(counts ? Numbers(counts->Items()) : std::vector<int32_t>());
                       });
}

}
