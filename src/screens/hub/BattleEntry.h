#pragma once

#include "screens/hub/HubPanel.h"

// The way from the hub into an online battle: one that the server has just made, or one that the player is
// still in after a cut or a restart. There is no other way back in: a cut sends every page to the hub, which
// asks the server for the running battle and enters it like a new one.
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
    // The player has left the battle, and the hub will not send him back by itself: the server may not know
    // it yet.
    static void GiveUp();
    // The same for a battle whose map could not be entered. The hub tells the player.
    static void Lose();

    void OnInit() override;
    void OnServerReady() override;

private:
    void Enter(const Json& map);
};
