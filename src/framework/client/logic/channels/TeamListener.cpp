#include "engine/run/MainThread.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/TeamState.h"
#include "framework/client/logic/streams/Packed.h"

// What happens in the team.
namespace Qel::Corvane::Logic {

namespace {

// A team that has gone refuses time and again; one that he was in may do so once in a bad moment.
constexpr int chancesOfMember = 4;

void TakeInfo(const TeamPlayerPtr& member, const Value* packed)
{
    if (packed)
        ConnectManager::OnTeamChangeInfoPlayer().Raise(member, Packed::Read(*packed));
}

}

// The server names the other members again: who is not named has left. To ReadyPlayer it answers with this
// client's own state, and so with who is captain now.
void TeamListener::OnSessionBegin()
{
    TeamState& state = TeamState::Get();
    state.chances = chancesOfMember;
    state.before.clear();
    const TeamPlayerPtr own = TeamConnect::Get(AuthConnect::Player()->UserId());
    for (const TeamPlayerPtr& member : std::exchange(state.members, {}))
        if (member != own)
            OnLeavePlayerEvent.Raise(member);
    if (own)
    {
        state.members = {own};
        TeamConnect::ReadyPlayer(own->Status, own->Location);
    }
    // Also for a page that opened meanwhile.
    OnJoinPlayerEvent.Raise(state.InitLocal());
    for (const auto& [name, deed] : std::exchange(state.waiting, {}))
        deed();
}

void TeamListener::OnConnected(bool success)
{
    TeamState& state = TeamState::Get();
    if (success || --state.chances > 0)
        return;
    const std::string before = state.before;
    Ns().Disconnect();
    state.End();
    // Once everybody has heard of the refusal.
    if (!before.empty())
        MainThread::Post([before, &state] {
            if (TeamConnect::Running())
                return;
            TeamConnect::Join(before, {});
            state.chances = chancesOfMember;
        });
}

void TeamListener::OnOvertaken(const std::string& query)
{
    TeamState::Get().before = query.substr(teamQuery.size());
}

void TeamListener::OnReconnect(bool success)
{
    OnConnected(success);
    Channel::OnReconnect(success);
}

void TeamListener::OnSessionEnd()
{
    // Otherwise the server is asked for it again.
    if (!IsWanted())
        TeamState::Get().End();
}

void TeamListener::OnPush(uint8_t event, const Value& parameters)
{
    switch (event)
    {
    case TeamEvent::ReadyPlayer:
    case TeamEvent::JoinPlayer:
        return OnMemberState(parameters);
    case TeamEvent::LeavePlayer:
        if (const TeamPlayerPtr member = TeamConnect::Get(parameters.At(0).ToText()))
        {
            TeamState::Get().Remove(member);
            OnLeavePlayerEvent.Raise(member);
        }
        return;
    case TeamEvent::KickPlayer:
        return OnKick(parameters.At(0).ToText());
    case TeamEvent::JoinLobby:
        return OnJoinLobbyEvent.Raise(parameters.At(0).ToInt32());
    case TeamEvent::LeaveLobby:
        return OnLeaveLobbyEvent.Raise();
    case TeamEvent::InfoPlayer:
        TeamState::Get().InitLocal();
        if (const TeamPlayerPtr member = TeamConnect::Get(parameters.At(0).ToText()))
        {
            TakeInfo(member, &parameters.At(1));
            OnChangeInfoPlayerEvent.Raise(member);
        }
        return;
    case TeamEvent::Info:
        return OnChangeInfoEvent.Raise(
            ConnectManager::OnTeamChangeInfo().Raise(Packed::Read(parameters.At(0))));
    }
}

void TeamListener::OnMemberState(const Value& parameters)
{
    const std::string userId = parameters.At(0).ToText();
    if (userId == AuthConnect::Player()->UserId())
        TeamState::Get().InitLocal();
    TeamPlayerPtr member = TeamConnect::Get(userId);
    const bool isNew = !member;
    if (isNew)
        member = std::make_shared<TeamPlayer>(std::make_shared<GamePlayer>(false, userId));
    member->Status = parameters.At(1).ToBool();
    member->Active = parameters.At(2).ToBool();
    member->Location = parameters.At(3).ToText();
    member->Master = parameters.At(4).ToBool();
    TakeInfo(member, parameters.Find(5));
    if (!isNew)
        return OnReadyPlayerEvent.Raise(member);
    TeamState::Get().members.push_back(member);
    // The player keeps the callback, so it must not keep the member.
    member->player->Init([this, weak = std::weak_ptr(member)] {
        if (const TeamPlayerPtr joined = weak.lock())
            OnJoinPlayerEvent.Raise(joined);
    });
}

void TeamListener::OnKick(const std::string& userId)
{
    const TeamPlayerPtr member = TeamConnect::Get(userId);
    if (!member)
        return;
    const bool isOwn = userId == AuthConnect::Player()->UserId();
    if (!isOwn)
        TeamState::Get().Remove(member);
    OnKickPlayerEvent.Raise(member);
    if (isOwn)
        TeamConnect::Leave();
}

}
