#pragma once

#include "screens/online/OnlineBattlePage.h"

// A battle between players. It has no result of its own: at the end it goes back to the scene before, which
// tells who has won.
class PVPPage final : public OnlineBattlePage
{
public:
    using OnlineBattlePage::OnlineBattlePage;
    static void RegisterRefData();

    void OnInit() override;

private:
    // The server's record names no winner, so it is the player whose keep still stands.
    static BattleEntry::News FindWinner();
};
