#pragma once

#include "framework/client/logic/GamePlayer.h"
#include "framework/client/logic/channels/Channel.h"

#include <map>
#include <vector>

namespace Qel::Corvane::Logic {

struct TeamPlayer
{
    PlayerPtr player;
    Json Info = {};      // written by the game's OnTeamChangeInfoPlayer
    bool Status = false; // ready
    bool Active = true;
    std::string Location = {};
    bool Master = false;

    std::string UserId() const { return player->UserId(); }
    Json Instance() const { return player->Instance(); }
};

using TeamPlayerPtr = std::shared_ptr<TeamPlayer>;

// What happens in the team. The roster is already up to date.
class TeamListener final : public Channel
{
public:
    Signal<TeamPlayerPtr> OnReadyPlayerEvent;
    Signal<TeamPlayerPtr> OnJoinPlayerEvent; // the profile is there
    Signal<TeamPlayerPtr> OnLeavePlayerEvent;
    Signal<TeamPlayerPtr> OnKickPlayerEvent;
    Signal<int32_t> OnJoinLobbyEvent; // the number of people there
    Signal<> OnLeaveLobbyEvent;
    Signal<> OnLeaveEvent; // this client is in no team any more
    Signal<Json> OnChangeInfoEvent;
    Signal<TeamPlayerPtr> OnChangeInfoPlayerEvent;

private:
    void OnPush(uint8_t event, const Value& parameters) override;
    void OnSessionBegin() override;
    void OnSessionEnd() override;
    void OnOvertaken(const std::string& query) override;
    void OnConnected(bool success) override;
    void OnReconnect(bool success) override;

    void OnMemberState(const Value& parameters);
    void OnKick(const std::string& userId);
};

// The player's team, on namespace 3. Main thread.
namespace TeamConnect {

TeamListener& Listener();
void Init(Network::Namespace& ns);

bool IsConnected();
// A member, also while the line is lost.
bool IsInTeam();
// Whether it is connected or about to be.
bool Running();
// The name of the team last joined.
const std::string& Token();

// Leaves the team that this client is in. When the new one refuses, it goes back to the last that took it.
void Join(const std::string& teamName, std::function<void(bool)> result);
// The namespace is left too: each new line would bring the player back into the team.
void Leave();
void ReadyPlayer(bool status, const std::string& location);
// Waits for the connection, as ReadyPlayer and KickPlayer do. An error goes to ConnectManager::OnError.
void Invite(const std::string& targetId, std::function<void(bool)> callback);

// Nothing happens unless this client is master.
void KickPlayer(const std::string& targetId);
void JoinLobby(const std::string& lobby, const ValueMap& options, std::function<void(bool)> callback);
void LeaveLobby();

const std::vector<TeamPlayerPtr>& TeamPlayers();
TeamPlayerPtr Get(const std::string& userId);
// Tells OnJoinPlayerEvent of every member.
void Refresh();

}

}
