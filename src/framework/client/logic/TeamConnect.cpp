/*
 * Keeps this client's picture of its team in one shared state. The TeamConnect functions send
 * requests, and the listener turns the server's pushes into changes of the member list and events
 * for the game. Invites made while the connection is being set up wait in the state until it
 * stands. The member list is emptied on leaving and on a disconnect, while the token stays until
 * the next join.
 */
#include "framework/client/logic/TeamConnect.h"

#include "engine/base/MessagePack.h"
#include "framework/client/logic/AuthConnect.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/SceneConnect.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

namespace {

// A push of these codes tells of the same.
enum TeamEvent : uint8_t
{
    // These values go out with requests and come in with pushes, so the order is part of the
    // protocol.
    ReadyPlayer,
    InvitePlayer,
    JoinPlayer,
    LeavePlayer,
    KickPlayer,
    JoinLobby,
    LeaveLobby,
    InfoPlayer = 126,
    Info
};

struct State
{
    TeamListener listener;
    std::string token;
    std::vector<TeamPlayerPtr> members; // in the order in which they came
    // Invites made while connecting, by target id; a second one to the same target replaces the
    // first callback.
    std::map<std::string, std::function<void(bool)>> waitPlayers;
};

State& Team()
{
    // Never destroyed: the network thread may still hand over work.
    static State& state = *new State;
    return state;
}

// Compares pointers, so only this very object goes. Callers pass a pointer of their own, not a
// reference into the list that is being changed.
void Remove(const TeamPlayerPtr& member)
{
    std::erase(Team().members, member);
}

// This client's own member, made when it is missing: the server may tell of others first.
TeamPlayerPtr InitLocal()
{
    const PlayerPtr player = AuthConnect::Player();
    TeamPlayerPtr own = TeamConnect::Get(player->UserId());
    if (!own)
    {
        own = std::make_shared<TeamPlayer>(player);
        // A first value from what the scene connection knows of this team; a later state push for
        // the own id overwrites it.
        own->Master = SceneConnect::TeamMaster(Team().token);
        Team().members.push_back(own);
    }
    return own;
}

bool IsMaster()
{
    // Also false while the own member is not in the list, and then the requests reserved for the
    // master are not sent.
    const TeamPlayerPtr own = TeamConnect::Get(AuthConnect::Player()->UserId());
    return own && own->Master;
}

Value Unpack(const Value& packed)
{
    // The value arrives as a byte string that is itself MessagePack, so it is read a second time
    // here; broken bytes end in a DataError.
    const auto bytes = packed.BytesView();
    auto value = MessagePack::Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    if (!value)
        throw DataError(value.ErrorText());
    return *std::move(value);
}

void TakeInfo(const TeamPlayerPtr& member, const Value* packed)
{
    // Null means that the message carried no info, and the member keeps what it had.
    if (packed)
        ConnectManager::OnTeamChangeInfoPlayer().Raise(member, Unpack(*packed));
}

void Clear()
{
    // The token is needed here and is not cleared, so Token() still gives the last team's name
    // afterwards.
    SceneConnect::ForgetTeam(Team().token);
    Team().members.clear();
}

// The server reads the name as a part of an address.
bool IsName(const std::string& team)
{
    // The cast keeps the bytes of non-ASCII letters, negative where char is signed, from passing
    // for control characters. An empty name is accepted.
    return std::ranges::none_of(team,
                                [](char c) { return c == '&' || c == '#' || uint8_t(c) < ' ' || c == 127; });
}

}

void TeamListener::OnConnected(bool success)
{
    if (!success)
        return;
    // The map is emptied before the loop, so a callback or a new invite cannot change what is
    // being walked.
    for (auto& [target, callback] : std::exchange(Team().waitPlayers, {}))
        TeamConnect::Invite(target, std::move(callback));
    OnJoinPlayerEvent.Raise(InitLocal());
}

void TeamListener::OnDisconnect()
{
    // Comes before the base call, so whatever that sets off finds no members left.
    Clear();
    Channel::OnDisconnect();
}

void TeamListener::OnPush(uint8_t event, const Value& parameters)
{
    switch (event)
    {
    // Both codes carry the same fields; whether it counts as a join is decided by the member list,
    // not by the code.
    case ReadyPlayer:
    case JoinPlayer:
        return OnMemberState(parameters);
    case LeavePlayer:
        if (const TeamPlayerPtr member = TeamConnect::Get(parameters.At(0).ToText()))
        {
            // Removed before the event, so handlers no longer find the member in the team; the
            // local pointer keeps the object alive for them.
            Remove(member);
            OnLeavePlayerEvent.Raise(member);
        }
        return;
    case KickPlayer:
        return OnKick(parameters.At(0).ToText());
    case JoinLobby:
        return OnJoinLobbyEvent.Raise(parameters.At(0).ToInt32());
    case LeaveLobby:
        return OnLeaveLobbyEvent.Raise();
    case InfoPlayer:
        // The info may be about this client before its own member exists, and the lookup below
        // would then find nothing.
        InitLocal();
        if (const TeamPlayerPtr member = TeamConnect::Get(parameters.At(0).ToText()))
        {
            TakeInfo(member, &parameters.At(1));
            OnChangeInfoPlayerEvent.Raise(member);
        }
        return;
    case Info:
        // The event gets what the game's handler made of the unpacked value, not the value itself.
        return OnChangeInfoEvent.Raise(ConnectManager::OnTeamChangeInfo().Raise(Unpack(parameters.At(0))));
    }
}

void TeamListener::OnMemberState(const Value& parameters)
{
    const std::string userId = parameters.At(0).ToText();
    // Without this the own id could count as new and get a second player object marked as not
    // local.
    if (userId == AuthConnect::Player()->UserId())
        InitLocal();
    TeamPlayerPtr member = TeamConnect::Get(userId);
    const bool isNew = !member;
    if (isNew)
        member = std::make_shared<TeamPlayer>(std::make_shared<GamePlayer>(false, userId));
    member->Status = parameters.At(1).ToBool();
    member->Active = parameters.At(2).ToBool();
    member->Location = parameters.At(3).ToText();
    member->Master = parameters.At(4).ToBool();
    if (!isNew)
    {
        TakeInfo(member, parameters.Find(5));
        return OnReadyPlayerEvent.Raise(member);
    }
    // Listed before the profile is there, so another push in the meantime finds this member and
    // raises the ready event, possibly ahead of the join event.
    Team().members.push_back(member);
    // The player keeps this callback, so the join event comes again with each later answer for the
    // profile.
    member->player->Init([this, member, parameters] {
        TakeInfo(member, parameters.Find(5));
        OnJoinPlayerEvent.Raise(member);
    });
}

void TeamListener::OnKick(const std::string& userId)
{
    const TeamPlayerPtr member = TeamConnect::Get(userId);
    if (!member)
        return;
    // Others are removed before the event. The own member stays until the handlers have run, and
    // then Leave clears the whole team.
    const bool isOwn = userId == AuthConnect::Player()->UserId();
    if (!isOwn)
        Remove(member);
    OnKickPlayerEvent.Raise(member);
    if (isOwn)
        TeamConnect::Leave();
}

TeamListener& TeamConnect::Listener()
{
    return Team().listener;
}

void TeamConnect::Init(Network::Namespace& ns)
{
    Listener().Init(ns);
}

bool TeamConnect::IsConnected()
{
    return Listener().IsConnected();
}

bool TeamConnect::Running()
{
    return Listener().Ns().NeedConnect();
}

const std::string& TeamConnect::Token()
{
    return Team().token;
}

void TeamConnect::Join(const std::string& teamName, std::function<void(bool)> result)
{
    if (!IsName(teamName))
    {
        ::Log::Error("This is no name of a team: {0}", teamName);
        // Called without a check, so the caller must pass a real function.
        return result(false);
    }
    if (IsConnected())
    {
        Leave();
        Listener().Ns().Disconnect();
    }
    // Set after Leave, which forgets the team under the old token, and before Connect, since
    // InitLocal looks up the master flag by the new one.
    Team().token = teamName;
    Listener().Connect("token=" + teamName, Channel::Again::No, std::move(result));
}

void TeamConnect::Leave()
{
    // The members go first, so handlers of the leave event see an empty team. The connection stays
    // open here; Join closes it itself.
    Clear();
    Listener().Request(LeavePlayer);
    Listener().OnLeaveEvent.Raise();
}

void TeamConnect::ReadyPlayer(bool status, const std::string& location)
{
    // The bare name would mean this function, so the event code has to be qualified.
    Listener().Request(TeamEvent::ReadyPlayer, {status, location});
}

void TeamConnect::Invite(const std::string& targetId, std::function<void(bool)> callback)
{
    // With no connection and none being set up, nothing is sent and the callback is not kept.
    if (IsConnected())
        Listener().Ask(InvitePlayer, {targetId},
                       [callback = std::move(callback)](const Value& first) { callback(first.ToBool()); });
    else if (Listener().Ns().State() == Network::ConnectionState::Connecting)
        Team().waitPlayers[targetId] = std::move(callback);
}

void TeamConnect::KickPlayer(const std::string& targetId)
{
    if (IsMaster())
        Listener().Request(TeamEvent::KickPlayer, {targetId});
}

void TeamConnect::JoinLobby(const std::string& lobby, const ValueMap& options,
                            std::function<void(bool)> callback)
{
    // For anyone but the master nothing is sent, and the callback does not run.
    if (IsMaster())
        Listener().Ask(TeamEvent::JoinLobby, {lobby, Value::Map(options)},
                       [callback = std::move(callback)](const Value& first) { callback(first.ToBool()); });
}

void TeamConnect::LeaveLobby()
{
    if (IsMaster())
        Listener().Request(TeamEvent::LeaveLobby);
}

const std::vector<TeamPlayerPtr>& TeamConnect::TeamPlayers()
{
    // This is the live list, which pushes change; copy it before doing anything that may alter the
    // team.
    return Team().members;
}

TeamPlayerPtr TeamConnect::Get(const std::string& userId)
{
    const auto& members = Team().members;
    const auto found = std::ranges::find(members, userId, &TeamPlayer::UserId);
    return found == members.end() ? nullptr : *found;
}

void TeamConnect::Refresh()
{
    // A copy, because a handler may change the team during the loop.
    const auto members = Team().members;
    for (const TeamPlayerPtr& member : members)
        Listener().OnJoinPlayerEvent.Raise(member);
}

}
