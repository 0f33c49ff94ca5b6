#pragma once

#include "game/records/requests/Reply.h"
#include "screens/hub/HubPanel.h"

// The page of maps and the current challenge. Offline it starts the battle itself. Online it asks to join,
// and BattleEntry enters the battle when the server has made it.
class ChallengePanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;

private:
    void OpenMaps();
    void ListCampaign(const Json& bestTimes);
    void ListOnlineMaps();
    void FindCurrentChallenge();

    void StartCurrentChallenge();
    void StartOffline(const Json& map);
    // Asks a member of a team first.
    void StartOnline(const Json& map);
    void JoinOnline(const Json& map);
    project::core::Reply<bool> JoinReply(const char* accepted);
};
