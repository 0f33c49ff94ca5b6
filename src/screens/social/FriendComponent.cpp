/*
 * Fills the page's lists of friends and of friend requests, and sends the player's own requests
 * and answers. The list of friends lives by asking: Follow waits, RefreshFriend asks, and its
 * answer writes the list and starts Follow again, so a slow answer delays the next round and does
 * not pile up with it. The badges "friend-all" and "friend-apply" are changed through messages to
 * GuideComponent.
 */
#include "screens/social/FriendComponent.h"

#include "engine/run/TimedCalls.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "game/records/players/Users.h"
#include "game/records/requests/InfoConnect.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/social/ChatManager.h"

namespace project::core::Component {

namespace {

const StateKeys& FriendKeys()
{
    // The two keys that begin with "has" tell an empty list from one that has not come yet.
    static const StateKeys keys = {{"chooseTab", "选择TAB", "friend"},
                                   {"friendList", "好友列表", {}, Corvane::OtherUser::fields},
                                   {"applyList", "申请列表", {}, Corvane::OtherUser::fields},
                                   {"hasFriendList", "好友列表已到"},
                                   {"hasApplyList", "申请列表已到"}};
    return keys;
}

}

FriendComponent::FriendComponent(Qel::BasePage& page, CommonComponent& common)
    : PagePanel(page, "friend", FriendKeys()), common(common)
{
}

void FriendComponent::RegisterRefData()
{
    PageKeys::AddPanel("friend", "Friend组件", FriendKeys());
    PageKeys::AddEvents("好友", {{"addFriend", "添加好友"},
                                 {"agreeFriend", "同意好友申请"},
                                 {"refuseFriend", "拒绝好友申请"},
                                 {"switchFriendTab", "切换好友Tab"}});
}

void FriendComponent::OnInit()
{
    page.Receive(Message::Ids().FriendList, [this] {
        page.Send(GuideComponent::Message::Ids().Clear, "friend-all");
        RefreshFriend();
        if (ShowsRequests())
            RefreshRequests();
    });
    page.Receive(Message::Ids().ApplyList, [this] { RefreshRequests(); });
    page.OnEvent("switchFriendTab", Qel::UIEvent::Select, [this](const std::string& tab) {
        // Stored before anything else, since ShowsRequests reads it when the requests arrive. For
        // a tab other than these two nothing more happens.
        state.Set("chooseTab", tab);
        if (tab != "friend" && tab != "apply")
            return;
        page.RefreshUI();
        if (tab == "friend")
            return RefreshFriend();
        RefreshRequests();
        page.Send(GuideComponent::Message::Ids().Clear, "friend-apply");
    });
    page.OnClick("addFriend", [this](const std::string& userId) {
        if (!common.HasLine())
            return;
        common.Toast("好友申请消息");
        Qel::Corvane::Logic::AuthConnect::InviteFriend(userId);
    });
    page.OnClick("agreeFriend", [this](const std::string& userId) { Answer(userId, true); });
    page.OnClick("refuseFriend", [this](const std::string& userId) { Answer(userId, false); });
    Follow();
}

// No server tells when a friend comes, leaves, fights or changes his name.
void FriendComponent::Follow()
{
    constexpr double pause = 4;
    TimedCalls::Cancel(life, "follow");
    // An open dialog goes through the FriendList message, which also clears a badge and may ask
    // for the requests; a player's card or a team needs the friends alone. Otherwise the next
    // round is only a timer, with no request.
    TimedCalls::Once(life, "follow", pause, [this] {
        if (IsOpen("friendShow") || IsOpen("inviteShow"))
            page.Send(Message::Ids().FriendList);
        else if (page.state["modal"]["userInfo"].Has("userId") || !page.state["team"]["isSolo"].ToBool())
            RefreshFriend();
        else
            Follow();
    });
}

void FriendComponent::RefreshFriend()
{
    requests.Insist<JsonArray>("friends", Corvane::CoreConnect::Friends, [this](const JsonArray& friends) {
        state.Set("hasFriendList", true);
        const Json list = state.Set("friendList", Json::Array());
        // Two passes keep the server's sequence within each group: A offline, B online, C online
        // gives B, C, A.
        for (const bool online : {true, false})
            for (size_t i = 0; i < friends.Count(); i++)
                if (friends.At(i)["status"]["online"].ToBool() == online)
                    list.Append(friends.At(i));
        page.RefreshUI();
        Follow();
    });
}

void FriendComponent::RefreshRequests()
{
    const auto show = [this](const JsonArray& players) {
        state.Set("hasApplyList", true);
        state.Set("applyList", players);
        page.RefreshUI();
        CountRequests(players.Count());
    };
    requests.Insist<JsonArray>("requests", Corvane::CoreConnect::InvitedFriends, show);
}

// By the list, since one player may ask twice.
void FriendComponent::CountRequests(size_t count)
{
    const GuideComponent::Message& badge = GuideComponent::Message::Ids();
    // Two requests give a badge of 2 while the dialog is closed, and none while the tab "apply" is
    // seen.
    if (count == 0 || ShowsRequests())
        page.Send(badge.Clear, "friend-apply");
    else
        page.Send(badge.Set, Json::Object({{"key", "friend-apply"}, {"value", count}}));
}

void FriendComponent::Answer(const std::string& userId, bool accepted)
{
    if (!common.HasLine())
        return;
    Qel::Corvane::Logic::AuthConnect::ConfirmFriend(userId, accepted);
    // The row is not taken out here; the list that is asked for anew replaces the old one.
    RefreshRequests();
    if (!accepted)
        return;
    // The server reports the new friendship only to the one who asked for it.
    ChatManager::RefreshFriends();
    // ChatManager subscribes to the new conversation on its next update, while this message is for
    // the chat panel. The list of this panel gets the friend with a later round of Follow.
    page.Send(ChatComponentMessage::Ids().UpdateFriend);
}

}
