/*
 * Puts the friends' conversations in the order of the last talk, opens one of them and keeps the
 * rows fresh while the tab is shown. GetUpdateFriendChat asks for the order, OnFriendOrder takes
 * the answer, and RefreshFriend sorts the list and hands a row to OpenFriend, which starts the
 * rounds of FollowFriends. Two keys share a name: the member friendKey is the open channel, while
 * the state's friendKey is the userId that ToFriend wants opened.
 */
#include "engine/run/TimedCalls.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "game/records/requests/InfoConnect.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/social/ChatComponent.h"

// The chat's tab of private conversations.
namespace project::core::Component {

namespace {

constexpr std::string_view friendPrefix = "friend:";

}

void ChatComponent::FriendsChanged()
{
    if (open && Tab() == "friend")
        page.Trigger(Qel::SystemEvent::Ids().GetUpdateFriendChat);
    else
        updateFriend = true;
}

void ChatComponent::OnFriendOrder(const Json& order)
{
    Qel::LogTools::Log("UpdateFriendChat: {0}", order);
    updateFriend = false;
    if (state["friendList"].IsArray())
        return RefreshFriend(state["friendList"], order);
    requests.Insist<JsonArray>("friends", Corvane::CoreConnect::Friends,
                               [this, order](const JsonArray& friends) { RefreshFriend(friends, order); });
}

void ChatComponent::RefreshFriend(const Json& friends, const Json& order)
{
    std::vector<Json> sorted;
    for (size_t i = 0; i < friends.Count(); i++)
        sorted.push_back(friends.At(i));
    // Whoever is not in the order gets order.Count() as his place and comes last, in the sequence
    // he had. With the order 7, 3 and the friends 3, 5, 7, 9 the places are 1, 2, 0, 2, which
    // gives 7, 3, 5, 9.
    std::ranges::stable_sort(sorted, {}, [&order](const Json& one) {
        size_t place = 0;
        while (place < order.Count() && order.At(place)["openId"].ToText() != one["userId"].ToText())
            place++;
        return place;
    });
    const Json list = state.Set("friendList", Json::Array());
    for (const Json& one : sorted)
        list.Append(one);

    // The conversation that the player writes in must not change under their hands.
    const int32_t current =
        friendKey.empty() ? -1 : FindFriend("connectId", friendKey.substr(friendPrefix.size()));
    if (current >= 0)
        state.Set("friendIndex", current);
    else if (!friendKey.empty() && isToFriend)
        Set("content", ""); // he is no friend any more, and it is for nobody else
    if (!open || Tab() != "friend")
        return;
    // Taken out before use, so that a later order does not go back to it. Without a wish the
    // current friend stays open, or else the first row; a wished one who is no friend gives -1 and
    // opens nobody.
    const std::string wanted = state["friendKey"].ToText();
    state.Set("friendKey", Json());
    OpenFriend(wanted.empty() ? std::max(current, 0) : FindFriend("userId", wanted));
}

int32_t ChatComponent::FindFriend(std::string_view member, std::string_view value) const
{
    const Json list = state["friendList"];
    for (size_t i = 0; i < list.Count(); i++)
        if (list.At(i)[member].ToText() == value)
            return int32_t(i);
    return -1;
}

void ChatComponent::OpenFriend(int32_t index)
{
    // As a size_t, -1 lies past the end of the list, and the code counts on a missing row giving
    // an empty id. The channel is then cleared too, so nobody is addressed.
    const std::string id = state["friendList"].At(size_t(index))["connectId"].ToText();
    friendKey = id.empty() ? "" : std::string(friendPrefix) + id;
    Set({{"friendIndex", index}, {"channel", friendKey}});
    if (id.empty())
        return;
    Log::NotAnError("OpenFriend: {0}", friendKey);
    page.Trigger(Qel::SystemEvent::Ids().OpenChat, friendKey);
    page.Send(GuideComponent::Message::Ids().Clear, "message-friend-" + id);
    ShowFriends();
    FollowFriends();
}

void ChatComponent::FollowFriends()
{
    const auto show = [this](const JsonArray& friends) {
        // Not a new list: the player may be writing to one of them.
        for (size_t i = 0; i < friends.Count(); i++)
            if (const int32_t row = FindFriend("userId", friends.At(i)["userId"].ToText()); row >= 0)
                state["friendList"].SetAt(size_t(row), friends.At(i));
        // The records just put in replaced the rows that held the unread numbers, so these are
        // written again.
        ShowFriends();
        constexpr double pause = 4;
        // OpenFriend may start a round while another waits; cancelling first leaves one timer. The
        // test of the tab below ends the rounds.
        TimedCalls::Cancel(life, "follow");
        TimedCalls::Once(life, "follow", pause, [this] { FollowFriends(); });
    };
    if (open && Tab() == "friend")
        requests.Insist<JsonArray>("status", Corvane::CoreConnect::Friends, show);
}

void ChatComponent::ShowFriends()
{
    // A row of the list knows only its own record.
    const Json list = state["friendList"];
    for (size_t i = 0; i < list.Count(); i++)
        list.At(i).Set(
            "unread",
            page.state["guide"]["badge"]["message-friend-" + list.At(i)["connectId"].ToText()].ToInt());
    const Json status = list[state["friendIndex"].ToInt()]["status"];
    Set("isFriendAway", Tab() == "friend" && status.IsObject() && !status["online"].ToBool());
}

// friendKey stays, so that RefreshFriend can find the same conversation later.
void ChatComponent::CloseFriend()
{
    state.Set("isFriendAway", false);
    if (!friendKey.empty())
        page.Trigger(Qel::SystemEvent::Ids().CloseChat, friendKey);
}

void ChatComponent::ToFriend(const std::string& userId)
{
    CloseTab();
    open = true;
    friendKey.clear();
    Set({{"chooseTab", "friend"}, {"friendIndex", -1}, {"channel", ""}});
    if (!updateFriend && state["friendList"].IsArray())
        return OpenFriend(FindFriend("userId", userId));
    // Set before the event goes out, because RefreshFriend reads it when the answer comes.
    state.Set("friendKey", userId);
    page.Trigger(Qel::SystemEvent::Ids().GetUpdateFriendChat);
}

}
