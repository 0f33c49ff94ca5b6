#pragma once

#include "screens/PagePanel.h"
#include "screens/PanelMessages.h"
#include "screens/PanelRequests.h"

namespace project::core::Component {

// The chat of a page: its channels, the last that was said on them while the page lived, and the friends'
// conversations. It reaches its back end, ChatManager, only through the page's events and messages.
class ChatComponent final : public PagePanel
{
public:
    using Message = ChatComponentMessage;

    explicit ChatComponent(Qel::BasePage& page);
    static void RegisterRefData();

    void OnInit() override;
    void OnDestroy() override;

private:
    void HearBackEnd();
    void HearPanels();
    void HearClicks();

    void JoinChannels(std::string_view logged);
    void Joined(const Json& report);
    void Unread(const Json& report);
    void Receive(const Json& message);
    void Send(const std::string& channelKey, const std::string& contentKey, const std::string& refreshKey);

    // The talk of a team, and in a battle that of all who fight there, share a panel. It has no badge, so its
    // mark is on the button that opens it.
    const std::string& PanelKey() const { return roomKey.empty() ? teamKey : roomKey; }
    void OpenPanel();
    void MarkPanel(const Json& report, int32_t unread);

    std::string Tab() const { return state["chooseTab"].ToText(); }
    // Of the tabs "global", "identity" and "legion"; null for any other.
    const std::string* ChannelOf(std::string_view tab) const;
    void OpenTab();
    void CloseTab();
    void SwitchTab(const std::string& tab);

    void FriendsChanged();
    void OnFriendOrder(const Json& order);
    void RefreshFriend(const Json& friends, const Json& order);
    // -1 when no friend has that value.
    int32_t FindFriend(std::string_view member, std::string_view value) const;
    void OpenFriend(int32_t index);
    // While the player sees them: who has come, gone or changed his name.
    void FollowFriends();
    void ShowFriends();
    void CloseFriend();
    void ToFriend(const std::string& userId);

    PanelRequests requests{page, life};
    // Empty while it was never joined. Leaving keeps the key.
    const std::string globalKey = "global:public";
    std::string identityKey;
    std::string legionKey;
    std::string teamKey;
    std::string roomKey;
    std::string friendKey;
    bool connect = false;
    bool updateFriend = false; // the order of the friends is stale
    bool open = false;
    bool isToFriend = false; // what stands in the field was written on the friends' tab
};

}
