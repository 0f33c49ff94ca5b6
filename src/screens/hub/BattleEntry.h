#pragma once

#include "screens/hub/HubPanel.h"

// The way from the hub into an online battle: one that the server makes at the player's wish, or one that he
// is still in after a cut or a restart. There is no other way back in: a cut sends every page to the hub,
// which asks the server for the running battle and enters it like a new one.
//
// A duel waits for a rival. Servers may forget the wish with the connection, so it is sent again after a cut.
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
    // How a battle ended. The hub tells it, since a notice on the battle's page would go with that page.
    enum class News
    {
        None,
        NotEntered,
        Over,
        DuelWon,
        DuelLost
    };

    using HubPanel::HubPanel;

    // The namespaces "info" and "map" are connected, and the map session has the player's account.
    static bool AreServersReady();
    // The player has left the battle, and the hub will not send him back by itself: the server may not know
    // it yet.
    static void GiveUp(News news = News::None);
    // The battle shows, so the vain tries before count no more.
    static void Arrive();
    // The server names the battle no longer in which the player is. The hub asks once more before it gives it
    // up.
    static void Doubt();
    // The battle that the player was last led into; "" for none.
    static std::string Entered();

    void OnInit() override;
    void OnServerReady() override;
    // Asks the server for a battle on that map.
    void Join(const Json& map);

private:
    std::optional<project::core::Reply<bool>> JoinReply(const std::string& name);
    void SeekRival(int32_t mapId);
    void StopSeeking();
    void ShowWait(int32_t since) { Set("rivalSince", since); }
    void TellNews();
    void Enter(const Json& map);

    int32_t soughtMap = 0;
    bool isStopping = false;
};
