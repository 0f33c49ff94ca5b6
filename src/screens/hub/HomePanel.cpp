/*
 * Ties the hub's simple clicks and messages to flags in the page's state, which show or hide pages
 * and the game's interface.
 */
#include "screens/hub/HomePanel.h"

#include "screens/PanelMessages.h"

void HomePanel::OnInit()
{
    BindShow("showUserPage", "userPage");
    BindShow("showUnitList", "unitListModal");
    OnOnlineClick("showFriendPage", [] {});
    for (const char* key : {"filterPropPage", "filterEquipPage", "filterUnitPage"})
        page.OnClick(key, [this] { page.RefreshUI(); });
    page.OnClick("showOther", [this] { Set("otherShow", !State()["otherShow"].ToBool()); });
    page.Receive(MainPageMessage::Ids().ShowUI, [this] { Set("gameUI", true); });
    page.Receive(MainPageMessage::Ids().HideUI, [this] { Set("gameUI", false); });
}

void HomePanel::BindShow(const std::string& eventKey, const std::string& flag)
{
    // The flag is captured by value, since the handler runs long after this call has returned.
    page.OnClick(eventKey, [this, flag] { Set(flag, true); });
    BindClose(eventKey, flag);
}
