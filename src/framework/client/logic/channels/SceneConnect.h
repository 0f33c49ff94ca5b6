#pragma once

#include "framework/client/logic/channels/Channel.h"

namespace Qel::Corvane::Logic {

// What the server pushes to a player in the lobby.
class SceneListener final : public Channel
{
public:
    Signal<std::string, int32_t> OnJoinedRoomEvent;      // the room's token and number
    Signal<std::string, std::string> OnInvitedTeamEvent; // who invites, and the team's name

private:
    void OnPush(uint8_t event, const Value& parameters) override;
};

// The matchmaking lobby, on namespace 1. Main thread. No callback hears of errors.
namespace SceneConnect {

SceneListener& Listener();
void Init(Network::Namespace& ns);
void Connect(std::function<void(bool)> result);
void Disconnect();

void JoinLobby(const std::string& lobby, const ValueMap& options, std::function<void(bool)> callback);
void LeaveLobby(std::function<void(bool)> callback);
// The callback gets the team's name, by which it is joined. An error goes to ConnectManager::OnError.
void CreateTeam(int32_t people, std::function<void(const std::string& team)> callback);
void UpdateLeaderboard(const std::string& identity, int32_t value, std::function<void(bool)> callback);
void NumberLeaderboard(const std::string& identity, std::function<void(int32_t)> callback);

// Whether this client has made the team, until it leaves it.
bool TeamMaster(const std::string& team);
void ForgetTeam(const std::string& team);

}

}
