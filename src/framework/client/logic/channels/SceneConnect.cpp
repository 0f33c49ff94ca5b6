/*
 * Sends the lobby's requests through one shared channel and turns two kinds of server push into
 * signals. Answers come back as a Value, which is converted to the type the caller's callback
 * expects. The name of the team made last is kept here, and the team code uses it to decide
 * whether the player starts as master.
 */
#include "framework/client/logic/channels/SceneConnect.h"

namespace Qel::Corvane::Logic {

namespace {

// The values are the codes sent and received, so a new entry must not shift those after it: the
// requests count from 0, the pushes are 126 and 127.
enum SceneEvent : uint8_t
{
    LobbyJoin,
    LobbyLeave,
    TeamCreate,
    LeaderboardUpdate,
    LeaderboardNumber,
    RoomJoined = 126,
    TeamInvite
};

// Holds one name at a time: a newly made team replaces the one before, and empty means none.
std::string& CreatedTeam()
{
    static auto& name = *new std::string;
    return name;
}

std::function<void(const Value&)> AsBool(std::function<void(bool)> callback)
{
    return [callback = std::move(callback)](const Value& first) { callback(first.ToBool()); };
}

}

void SceneListener::OnPush(uint8_t event, const Value& parameters)
{
    if (event == RoomJoined)
        OnJoinedRoomEvent.Raise(parameters.At(0).ToText(), parameters.At(1).ToInt32());
    else if (event == TeamInvite)
        OnInvitedTeamEvent.Raise(parameters.At(0).ToText(), parameters.At(1).ToText());
}

SceneListener& SceneConnect::Listener()
{
    // Never destroyed: the network thread may still hand over work.
    static SceneListener& listener = *new SceneListener;
    return listener;
}

void SceneConnect::Init(Network::Namespace& ns)
{
    Listener().Init(ns);
    ns.isVital = true;
}

void SceneConnect::Connect(std::function<void(bool)> result)
{
    Listener().Connect({}, Channel::Again::No, std::move(result));
}

void SceneConnect::Disconnect()
{
    Listener().Ns().Disconnect();
}

void SceneConnect::JoinLobby(const std::string& lobby, const ValueMap& options,
                             std::function<void(bool)> callback)
{
    Listener().Ask(LobbyJoin, {lobby, Value::Map(options)}, AsBool(std::move(callback)));
}

void SceneConnect::LeaveLobby(std::function<void(bool)> callback)
{
    Listener().Ask(LobbyLeave, {}, AsBool(std::move(callback)));
}

void SceneConnect::CreateTeam(int32_t people, std::function<void(const std::string& team)> callback)
{
    auto created = [callback = std::move(callback)](const Value& first) {
        // Stored before the callback runs, so a callback that joins the team at once already
        // counts as its master. The callback gets a copy, which stays intact if ForgetTeam clears
        // the stored name.
        const std::string team = CreatedTeam() = first.ToText();
        callback(team);
    };
    Listener().AskOrReport(TeamCreate, {people}, std::move(created));
}

void SceneConnect::UpdateLeaderboard(const std::string& identity, int32_t value,
                                     std::function<void(bool)> callback)
{
    Listener().Ask(LeaderboardUpdate, {identity, value}, AsBool(std::move(callback)));
}

void SceneConnect::NumberLeaderboard(const std::string& identity, std::function<void(int32_t)> callback)
{
    Listener().Ask(LeaderboardNumber, {identity},
                   [callback = std::move(callback)](const Value& first) { callback(first.ToInt32()); });
}

bool SceneConnect::TeamMaster(const std::string& team)
{
    // Without the first test an empty name would match the cleared store.
    return !team.empty() && team == CreatedTeam();
}

void SceneConnect::ForgetTeam(const std::string& team)
{
    // Only a matching name is cleared. A player in team A who makes B and joins it leaves A on the
    // way; that forgets A, and B stays known as his own.
    if (TeamMaster(team))
        CreatedTeam().clear();
}

}
