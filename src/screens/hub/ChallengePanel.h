#pragma once

#include "screens/hub/HubPanel.h"

// The page of maps and the current challenge. Offline it starts the battle itself; online BattleEntry does.
class ChallengePanel final : public HubPanel
{
public:
    using HubPanel::HubPanel;

    void OnInit() override;
    void OnUserRefresh() override { FindCurrentChallenge(); }

private:
    void OpenMaps();
    // A second click on the chosen map drops the choice.
    void Choose(int32_t row);
    void ListCampaign(const Json& bestTimes);
    void ListOnlineMaps();
    void FindCurrentChallenge();

    // Online it asks a member of a team first.
    void Start(const Json& map);

    double chosenAt = 0;
};
