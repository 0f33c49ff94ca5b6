#pragma once

#include "screens/PagePanel.h"
#include "screens/PanelMessages.h"
#include "screens/PanelRequests.h"

namespace project::core::Component {

class CommonComponent;

// The player's friends, those who are online first, and the requests that others have sent.
class FriendComponent final : public PagePanel
{
public:
    using Message = FriendComponentMessage;

    FriendComponent(Qel::BasePage& page, CommonComponent& common);
    static void RegisterRefData();

    void OnInit() override;

private:
    bool IsOpen(const char* dialog) const { return page.state["modal"][dialog].ToBool(); }
    bool ShowsRequests() const { return IsOpen("friendShow") && state["chooseTab"].TextView() == "apply"; }
    // Asks every few seconds while the page shows a list of friends, the card of a player or a team.
    void Follow();
    void RefreshFriend();
    void RefreshRequests();
    // Those that the player sees already have no badge.
    void CountRequests(size_t count);
    void Answer(const std::string& userId, bool accepted);

    CommonComponent& common;
    PanelRequests requests{page, life};
};

}
