/*
 * Passes on to the page what the account, lobby and team listeners raise. Most handlers pack their
 * arguments into a payload, often a JSON object, and give it to ProjectUpdate through one small
 * helper. A login elsewhere, a refusal and a new token go to the login code instead. The handlers
 * are stored in the caller's Subscriptions and run later, whenever the server's news comes in.
 */
#include "framework/startup/link/ServerPushes.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/link/Login.h"

namespace Qel::Project {

using namespace Corvane::Logic;

namespace {

void Send(SystemValue message, Payload payload = {})
{
    ProjectUpdate::Get().Send(message, std::move(payload));
}

// The shared profile, with what only the team knows of the player.
Json MemberProfile(const TeamPlayer& player)
{
    Json profile = player.Instance();
    // A player without a profile object gets a new one that holds just the id, so that the fields
    // below have something to go into.
    if (!profile.IsObject())
        profile = Json::Object({{"userId", player.UserId()}});
    profile.Set("isMaster", player.Master);
    profile.Set("isReady", player.Status);
    profile.Set("online", player.Active);
    profile.Set("info", player.Info);
    return profile;
}

void BindAccount(Subscriptions& heard)
{
    // The handlers below keep this reference after the function has returned, so it must come from
    // an object that outlives them, never from a local copy.
    const SystemMessage& ids = SystemMessage::Ids();
    AuthListener& account = AuthConnect::Listener();
    heard.Add(account.OnLogin, [] {
        LogTools::Info("[ SOCKET ] Other Login");
        YieldToOtherDevice();
    });
    heard.Add(account.OnRefused, LeaveAccount);
    heard.Add(account.OnNewToken, RenewToken);
    heard.Add(account.OnInvitedFriend, [&ids](const std::string& userId) {
        LogTools::Info("[ SOCKET ] Friend Invited:{0}", userId);
        Send(ids.AuthInvitedFriend, userId);
    });
    heard.Add(account.OnConfirmedFriend, [&ids](const std::string& userId, bool ok) {
        LogTools::Info("[ SOCKET ] Friend Confirmed:{0} {1}", userId, ok);
        // One event becomes one of two messages: a yes is AuthConfirmedFriend, a no is
        // AuthRefuseFriend, both with the friend's id.
        Send(ok ? ids.AuthConfirmedFriend : ids.AuthRefuseFriend, userId);
    });
    heard.Add(account.OnEventNoticeEvent,
              [&ids](const std::string& target, const std::vector<int32_t>& values) {
                  LogTools::Info("[ SOCKET ] Event Notice: {0}", target);
                  const Json list = Json::Array();
                  for (const int32_t value : values)
                      list.Append(value);
                  // Target "a" with the values 3 and 5 goes out as {"target":"a","values":[3,5]};
                  // without values the list is an empty array.
                  Send(ids.EventNotice, Json::Object({{"target", target}, {"values", list}}));
              });
}

void BindLobby(Subscriptions& heard)
{
    const SystemMessage& ids = SystemMessage::Ids();
    SceneListener& lobby = SceneConnect::Listener();
    heard.Add(lobby.OnInvitedTeamEvent, [&ids](const std::string& userId, const std::string& team) {
        // Who knows the team's id can join it.
        LogTools::Info("[ SOCKET ] Team Invited by:{0}", userId);
        // The key is user_id here, while MemberProfile writes userId; a rename on one side alone
        // would leave its readers without the id.
        Send(ids.SceneInvitedTeam, Json::Object({{"user_id", userId}, {"token", team}}));
    });
    heard.Add(lobby.OnJoinedRoomEvent, [&ids](const std::string& token, int32_t number) {
        LogTools::Info("[ SOCKET ] Room Joined:{0}", number);
        Send(ids.SceneJoinRoom, Json::Object({{"number", number}, {"token", token}}));
    });
}

void BindMember(Subscriptions& heard, Signal<TeamPlayerPtr>& signal, SystemValue message)
{
    // The profile is put together when the signal comes, so it shows the player as he is then. The
    // message is captured by value, since the parameter is gone by that time.
    heard.Add(signal, [message](const TeamPlayerPtr& player) { Send(message, MemberProfile(*player)); });
}

void BindTeam(Subscriptions& heard)
{
    const SystemMessage& ids = SystemMessage::Ids();
    TeamListener& team = TeamConnect::Listener();
    // Serves the first connection and each reconnection alike, so the page can get
    // TeamConnectSuccess more than once, each time with the token that is valid by then.
    const auto tell = [&ids](bool success) {
        if (success)
            Send(ids.TeamConnectSuccess, TeamConnect::Token());
        else if (!TeamConnect::Running()) // otherwise the server is asked once more
            Send(ids.TeamConnectFail);
    };
    heard.Add(team.OnConnectEvent, tell);
    heard.Add(team.OnReconnectEvent, tell);
    BindMember(heard, team.OnKickPlayerEvent, ids.TeamKickPlayer);
    BindMember(heard, team.OnJoinPlayerEvent, ids.TeamJoinPlayer);
    // A second handler on the same signal, for the log alone; the page gets its message from the
    // one above.
    heard.Add(team.OnJoinPlayerEvent,
              [](const TeamPlayerPtr& player) { Log::Info("Team Join last:{0}", player->UserId()); });
    BindMember(heard, team.OnLeavePlayerEvent, ids.TeamLeavePlayer);
    BindMember(heard, team.OnReadyPlayerEvent, ids.TeamReadyPlayer);
    BindMember(heard, team.OnChangeInfoPlayerEvent, ids.TeamChangeInfoPlayer);
    heard.Add(team.OnJoinLobbyEvent, [&ids](int32_t people) { Send(ids.TeamJoinLobby, people); });
    heard.Add(team.OnLeaveLobbyEvent, [&ids] { Send(ids.TeamLeaveLobby); });
    heard.Add(team.OnChangeInfoEvent, [&ids](const Json& info) { Send(ids.TeamChangeInfo, info); });
    heard.Add(team.OnLeaveEvent, [&ids] { Send(ids.TeamLeave); });
}

}

void BindServerPushes(Subscriptions& heard)
{
    // Nothing here looks for handlers that are already bound: a second call would make the page
    // hear each event twice.
    BindAccount(heard);
    BindLobby(heard);
    BindTeam(heard);
}

}
