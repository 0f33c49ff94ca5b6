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
    void RefreshFriend();

private:
    void RefreshRequests();
    void Answer(const std::string& userId, bool accepted);

    CommonComponent& common;
    PanelRequests requests{page, life};
};

}
