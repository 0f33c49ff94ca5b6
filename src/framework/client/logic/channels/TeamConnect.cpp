/*
 * Keeps the player's team membership and sends the team's requests. Join and Leave change the
 * shared TeamState and the namespace together, while the listener's handlers fill the roster from
 * what the server reports. Some requests made before the session stands are stored in waiting and
 * run when it begins. A join also remembers the team to go back to in case the new one refuses.
 */
#include "framework/client/logic/channels/TeamConnect.h"

#include "engine/base/Log.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/logic/channels/TeamState.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

namespace {

bool IsMaster()
{
    const TeamPlayerPtr own = TeamConnect::Get(AuthConnect::Player()->UserId());
    return own && own->Master;
}

// Waits while the team's session is on its way: that begins with what the player was before.
void InTeam(const std::string& name, std::function<void()> deed)
{
    // A deed waits under its name, so a later one replaces an earlier one: ReadyPlayer(true)
    // followed by ReadyPlayer(false) leaves just the second. Invites carry the target's id and so
    // wait side by side. With no connection under way the deed is dropped.
    if (TeamConnect::IsConnected())
        deed();
    else if (TeamConnect::Running())
        TeamState::Get().waiting[name] = std::move(deed);
}

// The server reads the name as a part of an address.
bool IsName(const std::string& team)
{
    // The cast matters where char is signed: a UTF-8 byte such as 0xC3 would be negative and be
    // refused as a control character.
    return std::ranges::none_of(team,
                                [](char c) { return c == '&' || c == '#' || uint8_t(c) < ' ' || c == 127; });
}

}

TeamState& TeamState::Get()
{
    static TeamState& state = *new TeamState;
    return state;
}

TeamPlayerPtr TeamState::InitLocal()
{
    const PlayerPtr player = AuthConnect::Player();
    TeamPlayerPtr own = TeamConnect::Get(player->UserId());
    if (!own)
    {
        own = std::make_shared<TeamPlayer>(player);
        // A first assumption, which OnMemberState overwrites with the server's word.
        own->Master = SceneConnect::TeamMaster(token);
        members.push_back(own);
    }
    return own;
}

void TeamState::Clear()
{
    // The token itself stays, so Token still names the last team afterwards.
    SceneConnect::ForgetTeam(token);
    members.clear();
    waiting.clear();
    before.clear();
    chances = 0;
}

void TeamState::End()
{
    // Read before Clear empties the roster. A join refused before anybody was listed raises no
    // OnLeaveEvent.
    const bool wasMember = !members.empty();
    Clear();
    if (wasMember)
        listener.OnLeaveEvent.Raise();
}

TeamListener& TeamConnect::Listener()
{
    return TeamState::Get().listener;
}

void TeamConnect::Init(Network::Namespace& ns)
{
    Listener().Init(ns);
    ns.isVital = true;
}

bool TeamConnect::IsConnected()
{
    return Listener().IsConnected();
}

bool TeamConnect::IsInTeam()
{
    return Get(AuthConnect::Player()->UserId()) != nullptr;
}

bool TeamConnect::Running()
{
    return Listener().Ns().NeedConnect();
}

const std::string& TeamConnect::Token()
{
    return TeamState::Get().token;
}

void TeamConnect::Join(const std::string& teamName, std::function<void(bool)> result)
{
    // Checked before anything changes, so a refused name leaves the present team alone.
    if (!IsName(teamName))
    {
        ::Log::Error("A team was to be joined by what is no name");
        if (result)
            result(false);
        return;
    }
    TeamState& state = TeamState::Get();
    // A fresh join has 1 chance, while a team that took the player, or one he is returning to,
    // starts with 4.
    const bool isOnTheWayBack = state.chances > 1;
    // Taken now because leaving clears state.before. From A, joining B keeps A; joining C while B
    // has not answered still keeps A, not B.
    const std::string before = IsInTeam() || isOnTheWayBack ? Token() : state.before;
    if (IsInTeam())
        Leave();
    else if (Running() && teamName != Token())
    {
        Listener().Ns().Disconnect();
        state.End();
    }
    // Set only after leaving: Clear needs the old token to forget that team, and it resets the
    // other two fields.
    state.token = teamName;
    state.before = before;
    state.chances = 1;
    Listener().Connect(std::string(teamQuery) + teamName, Channel::Again::No, std::move(result));
}

void TeamConnect::Leave()
{
    // Cleared first, so that a session end caused by the disconnect finds no members and does not
    // raise OnLeaveEvent a second time.
    TeamState::Get().Clear();
    Listener().Request(TeamEvent::LeavePlayer);
    Listener().Ns().Disconnect();
    Listener().OnLeaveEvent.Raise();
}

void TeamConnect::ReadyPlayer(bool status, const std::string& location)
{
    // Captured by value, since the deed may run long after this call has returned.
    InTeam("ready", [=] { Listener().Request(TeamEvent::ReadyPlayer, {status, location}); });
}

void TeamConnect::Invite(const std::string& targetId, std::function<void(bool)> callback)
{
    InTeam("invite " + targetId, [=] {
        Listener().AskOrReport(TeamEvent::InvitePlayer, {targetId},
                               [=](const Value& first) { callback(first.ToBool()); });
    });
}

void TeamConnect::KickPlayer(const std::string& targetId)
{
    if (IsMaster())
        InTeam("kick " + targetId, [=] { Listener().Request(TeamEvent::KickPlayer, {targetId}); });
}

void TeamConnect::JoinLobby(const std::string& lobby, const ValueMap& options,
                            std::function<void(bool)> callback)
{
    // For anyone but the master the callback is not called at all.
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
    return TeamState::Get().members;
}

TeamPlayerPtr TeamConnect::Get(const std::string& userId)
{
    const auto& members = TeamState::Get().members;
    const auto found = std::ranges::find(members, userId, &TeamPlayer::UserId);
    return found == members.end() ? nullptr : *found;
}

void TeamConnect::Refresh()
{
    // Loops over a copy, because a handler may join or leave a team and so change the roster.
    for (const TeamPlayerPtr& member : std::vector(TeamState::Get().members))
        Listener().OnJoinPlayerEvent.Raise(member);
}

}
