#pragma once

#include "screens/hub/HubPanel.h"

// The way from the hub into an online battle: one that the server has just made, or one that the player is
// still in after a cut or a restart.
class BattleEntry final : public HubPanel
{
public:
    // The "mode" of a map's row, and of a running battle.
    enum Mode : int32_t
    {
        PVE = 3,
        PVP = 4,
        Challenge = 5,
        Endless = 6
    };

    using HubPanel::HubPanel;

    // The namespaces "info" and "map" are connected, and the map session has the player's account.
    static bool AreServersReady();
    // For a battle scene that could not enter its map: the hub will not send the player there again.
    static void GiveUp(std::string mapNoId);

    void OnInit() override;
    void OnServerReady() override;

private:
    void Enter(const Json& map);
};
