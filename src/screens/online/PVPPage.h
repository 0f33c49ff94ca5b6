#pragma once

#include "screens/online/OnlineBattlePage.h"

// A battle between players. It has no result of its own: at the end it goes back to the scene before.
class PVPPage final : public OnlineBattlePage
{
public:
    using OnlineBattlePage::OnlineBattlePage;
    static void RegisterRefData();

    void OnInit() override;
};
