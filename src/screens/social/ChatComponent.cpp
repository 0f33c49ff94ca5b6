/*
 * Keeps the player's conversations and connects the chat's back end with the panels that show
 * them. Channels are named "kind:id"; the keys of the component remember them, and the state says
 * which one each view shows. Messages from the back end are stored by channel, and only the views
 * that show the channel are refreshed. Unread ones go to a badge for the kinds that have one,
 * otherwise to the counter of the modal panel. Choosing a tab closes the old conversation before
 * the new one opens.
 */
#include "screens/social/ChatComponent.h"

#include "engine/base/Log.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/messages/UIKey.h"
#include "framework/startup/scenes/History.h"
#include "game/records/common/PageRecords.h"
#include "game/records/players/Users.h"
#include "game/records/schema/Define.h"
#include "screens/dialogs/GuideComponent.h"
#include "screens/social/ChatManager.h"

namespace project::core::Component {

namespace {

// Used by both the constructor and RegisterRefData, so that the registered keys and the panel's
// first state cannot differ. The list is built at the first call.
const StateKeys& ChatKeys()
{
    static const StateKeys keys = {{"data", "数据", Json::Object()},
                                   {"chooseTab", "选择Tab", "global"},
                                   {"friendList", "好友列表", {}, Corvane::OtherUser::fields},
                                   {"friendIndex", "好友索引"},
                                   {"isFriendAway", "好友是否离线"},
                                   {"content", "内容"},
                                   {"channel", "频道"},
                                   {"teamChannel", "组队频道"},
                                   {"roomChannel", "房间频道"},
                                   {"modalContent", "弹框内容"},
                                   {"modalChannel", "弹框频道"},
                                   {"modalUnread", "弹框未读"},
                                   {"globalChannel", "全局频道", "global:public"}};
    return keys;
}

// Of a report on "kind,id". Only this is logged: players pass their logs on, and whoever knows the id of a
// team can join it.
std::string KindOf(const Json& report)
{
    const std::string channel = report["channel"].ToText();
    // "team,42" gives "team". Without a comma the search finds nothing and the whole text is the
    // kind.
    return channel.substr(0, channel.find(','));
}

// Empty for the kinds that have no badge.
std::string BadgeOf(const Json& report)
{
    const std::string channel = report["channel"].ToText(), kind = KindOf(report);
    // "friend,17" gives "message-friend-17". The limit is for a report without an id: "friend" has
    // 6 characters, and substr throws when it is asked to begin at 7.
    if (kind == "friend")
        return "message-friend-" + channel.substr(std::min(kind.size() + 1, channel.size()));
    return kind == "global" || kind == "identity" || kind == "legion" ? "message-" + kind : "";
}

}

ChatComponent::ChatComponent(Qel::BasePage& page) : PagePanel(page, "chat", ChatKeys())
{
}

void ChatComponent::RegisterRefData()
{
    PageKeys::AddPanel("chat", "Chat组件", ChatKeys());
    // Each view has a refresh key of its own, so that a message redraws only the views it appears
    // in.
    for (const auto& [view, label] :
         {std::pair("team_chat", "ChatTeam组件"), std::pair("room_chat", "ChatRoom组件"),
          std::pair("modal_chat", "ChatModal组件"), std::pair("friend_chat", "ChatFriend组件")})
        Qel::RefData::AddRef(Qel::UIKey::REFRESH_KEY, view, label);
    PageKeys::AddEvents("聊天", {{"switchChatTab", "切换消息Tab"},
                                 {"selectFriend", "选择好友"},
                                 {"sendMessage", "发送消息"},
                                 {"sendModalMessage", "发送弹框消息"}});
    Define::AddRef(Corvane::ChatInfo::fields());
}

void ChatComponent::OnInit()
{
    HearBackEnd();
    HearPanels();
    HearClicks();
}

void ChatComponent::OnDestroy()
{
    PagePanel::OnDestroy();
    page.Trigger(Qel::SystemEvent::Ids().ResetChat);
    // An empty key names no channel, so there is nothing to leave.
    for (const std::string& channel : {globalKey, identityKey, teamKey, roomKey})
        if (!channel.empty())
            page.Trigger(Qel::SystemEvent::Ids().LeaveChat, channel);
}

void ChatComponent::HearBackEnd()
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    // Connections made in other scenes are ignored. From here on a legion or an identity that
    // becomes known is joined at once, and the panel starts with the global channel.
    page.Receive(ids.ConnectChat, [this] {
        if (Qel::History::CurrentScene() != "Main")
            return;
        connect = true;
        state.Set("channel", globalKey);
        JoinChannels("ConnectChat: {0}");
    });
    // The channels are joined again, but the shown one stays, so the player keeps his place.
    page.Receive(ids.ReconnectChat, [this] {
        if (Qel::History::CurrentScene() == "Main")
            JoinChannels("ReconnectChat: {0}");
    });
    page.Receive(ids.UpdateFriendChat, [this](const JsonArray& order) { OnFriendOrder(order); });
    page.Receive(ids.ConnectChatSuccess, [this](const Json& report) { Joined(report); });
    page.Receive(ids.UnReadNumberChat, [this](const Json& report) { Unread(report); });
    page.Receive(ids.ReceiveChat, [this](const Json& message) { Receive(message); });
}

void ChatComponent::HearPanels()
{
    const Message& ids = Message::Ids();
    const Qel::SystemEvent& events = Qel::SystemEvent::Ids();
    page.Receive(ids.Open, [this] {
        open = true;
        OpenTab();
    });
    page.Receive(ids.Close, [this] {
        open = false;
        CloseTab();
    });
    page.Receive(ids.OpenModal, [this] { OpenPanel(); });
    // The handlers may hold events by reference, since it refers to the shared ids and not to a
    // local object.
    page.Receive(ids.CloseModal, [this, &events] {
        if (!PanelKey().empty())
            page.Trigger(events.CloseChat, PanelKey());
    });
    page.Receive(ids.ToFriend, [this](const std::string& userId) { ToFriend(userId); });
    // Without an array in friendList, OpenTab knows that the list is still to come and opens no
    // conversation from the old one.
    page.Receive(ids.UpdateFriend, [this] {
        state.Set("friendList", nullptr);
        FriendsChanged();
    });
    page.Receive(ids.Create, [](const std::string&) {});

    // For the channels of the modal panel: id 42 of a team becomes "team:42", is stored in
    // teamChannel and connected at once. If the panel is already on screen, it is opened anew for
    // the new channel. The parameter channel refers to a key of the component, so the handler may
    // keep using it after this method has returned.
    const auto joinPanel = [&](Qel::SystemValue message, const std::string& kind, std::string& channel) {
        page.Receive(message, [this, kind, &channel, &events](const std::string& id) {
            state.Set(kind + "Channel", channel = kind + ":" + id);
            page.Trigger(events.ConnectChat, channel);
            if (page.state["modal"]["chatShow"].ToBool())
                OpenPanel();
        });
    };
    // Here the id may come before the chat is connected. The key is then only remembered, and
    // JoinChannels connects it later.
    const auto join = [&](Qel::SystemValue message, const std::string& kind, std::string& channel) {
        page.Receive(message, [this, kind, &channel, &events](const std::string& id) {
            channel = kind + ":" + id;
            if (connect)
                page.Trigger(events.ConnectChat, channel);
        });
    };
    joinPanel(ids.JoinTeam, "team", teamKey);
    joinPanel(ids.JoinRoom, "room", roomKey);
    join(ids.JoinLegion, "legion", legionKey);
    join(ids.JoinIdentity, "identity", identityKey);
    page.Receive(ids.LeaveTeam, [this, &events] { page.Trigger(events.LeaveChat, teamKey); });
    page.Receive(ids.LeaveRoom, [this, &events] { page.Trigger(events.LeaveChat, roomKey); });
    page.Receive(ids.LeaveLegion, [this, &events] { page.Trigger(events.LeaveChat, legionKey); });
}

void ChatComponent::HearClicks()
{
    page.OnClick("selectFriend", [this](int32_t index) {
        // Has to come first, while the state still names the friend whose conversation is being
        // closed.
        CloseFriend();
        // Whom he wanted to write to before may only just come with a late list.
        state.Set("friendKey", Json());
        OpenFriend(index);
    });
    page.OnClick("switchChatTab", [this](const std::string& tab) { SwitchTab(tab); });
    page.OnChange("sendMessage", [this](const std::string& text) {
        isToFriend = Tab() == "friend";
        Set("content", text);
    });
    page.OnClick("sendMessage", [this] {
        // Never the text: players pass their logs on.
        Log::NotAnError("{0}", state["channel"].ToText());
        Send("channel", "content", "chat");
        Qel::LogTools::Log("SendMessage: {0}", Json::Object({{"channel", state["channel"]}}));
    });
    page.OnChange("sendModalMessage", [this](const std::string& text) {
        state.Set("modalContent", text);
        page.RefreshChildUI("modal_chat");
    });
    // The same way as for the chat itself, with the modal panel's own channel, text and view.
    page.OnClick("sendModalMessage", [this] { Send("modalChannel", "modalContent", "modal_chat"); });
}

// Serves the first connection and each later one. The parameter is the format of the log line,
// which gets the global channel.
void ChatComponent::JoinChannels(std::string_view logged)
{
    for (const std::string& channel : {globalKey, identityKey, legionKey})
        if (!channel.empty())
            page.Trigger(Qel::SystemEvent::Ids().ConnectChat, channel);
    // Conversations with friends have no key in the list above; their order is asked for instead
    // and arrives at OnFriendOrder.
    page.Trigger(Qel::SystemEvent::Ids().GetUpdateFriendChat);
    Qel::LogTools::Log(logged, globalKey);
}

// The report brings the full number of unread messages, so it replaces the badge or the counter.
// Unread, in contrast, adds one for each report.
void ChatComponent::Joined(const Json& report)
{
    Qel::LogTools::Log("ConnectChatSuccess: {0}",
                       Json::Object({{"channel", KindOf(report)}, {"number", report["number"]}}));
    if (const std::string badge = BadgeOf(report); !badge.empty())
        page.Send(GuideComponent::Message::Ids().Set,
                  Json::Object({{"key", badge}, {"value", report["number"].ToInt()}}));
    else
        MarkPanel(report, report["number"].ToInt());
}

void ChatComponent::Unread(const Json& report)
{
    Qel::LogTools::Log("UnReadNumberChat: {0}", Json::Object({{"channel", KindOf(report)}}));
    const std::string badge = BadgeOf(report);
    // With 3 unread messages this passes 4. MarkPanel drops it if the report is about another
    // channel than the panel's, so the counter is not raised by mistake.
    if (badge.empty())
        return MarkPanel(report, state["modalUnread"].ToInt() + 1);
    page.Send(GuideComponent::Message::Ids().Add, badge);
    Refresh();
    // A prefix is compared because the friend's id follows it.
    if (badge.starts_with("message-friend-"))
        FriendsChanged();
}

// Opening makes the panel's messages read, hence the 0. It also runs when a team or room is joined
// while the panel is on screen, which moves the panel to that channel. With no such channel
// nothing happens.
void ChatComponent::OpenPanel()
{
    if (PanelKey().empty())
        return;
    Set({{"modalChannel", PanelKey()}, {"modalUnread", 0}});
    page.Trigger(Qel::SystemEvent::Ids().OpenChat, PanelKey());
    page.RefreshUI();
}

void ChatComponent::MarkPanel(const Json& report, int32_t unread)
{
    // Reports write a channel in another form than the keys do, so the key is converted before the
    // two are compared.
    if (report["channel"].ToText() != ChatManager::ReportedChannel(PanelKey()))
        return;
    state.Set("modalUnread", unread);
    page.RefreshUI();
}

// Stores a message under its channel, whether or not a view shows it, so that it is there when the
// channel is opened.
void ChatComponent::Receive(const Json& message)
{
    const std::string channel = message["channel"].ToText();
    const Json data = state["data"];
    // The array belongs to the state, and what is appended to it below is stored there. A
    // channel's first message creates it.
    const Json said = data.Has(channel) ? data[channel] : data.Set(channel, Json::Array());
    said.Append(Json::Object({{"channel", channel},
                              {"content", message["content"]},
                              {"self", message["isSelf"]},
                              {"user", message["user"]}}));
    constexpr size_t mostKept = 200;
    // One message is added per call, so removing one is enough to stay at 200: the 201st pushes
    // out the oldest.
    if (said.Count() > mostKept)
        said.RemoveAt(0);
    // All four are checked, since the modal panel may show the same channel as the view of the
    // team or the room.
    for (const auto& [shown, view] :
         {std::pair("channel", "chat"), std::pair("teamChannel", "team_chat"),
          std::pair("roomChannel", "room_chat"), std::pair("modalChannel", "modal_chat")})
        if (state[shown].ToText() == channel)
            page.RefreshChildUI(view);
}

void ChatComponent::Send(const std::string& channelKey, const std::string& contentKey,
                         const std::string& refreshKey)
{
    const std::string channel = state[channelKey].ToText();
    // With no conversation open the typed text is kept, not lost.
    if (channel.empty())
        return;
    // Takes the text before the next line empties the field. Nothing is added to the conversation
    // here; that is done by Receive.
    const Json message = Json::Object({{"channel", channel}, {"content", state[contentKey].ToText()}});
    state.Set(contentKey, "");
    page.RefreshChildUI(refreshKey);
    page.Trigger(Qel::SystemEvent::Ids().SendChat, message);
}

// Points to the component's own key, which may still be empty, so callers check both the pointer
// and the text. A tab without one fixed channel, such as "friend", gives null.
const std::string* ChatComponent::ChannelOf(std::string_view tab) const
{
    return tab == "global"     ? &globalKey
           : tab == "identity" ? &identityKey
           : tab == "legion"   ? &legionKey
                               : nullptr;
}

// Opens what the chosen tab shows. Among friends there are three cases: the order is out of date
// and asked for again, the list has not come yet, or the conversation at friendIndex opens. In the
// first two the channel is emptied, and Send refuses to write until a conversation is open.
void ChatComponent::OpenTab()
{
    if (const std::string* channel = ChannelOf(Tab()))
    {
        // Set even when the key is empty, or a text would still go to the channel of the tab
        // before.
        state.Set("channel", *channel);
        if (!channel->empty())
            page.Trigger(Qel::SystemEvent::Ids().OpenChat, *channel);
        // The name has to match the one that BadgeOf builds, as "message-global".
        page.Send(GuideComponent::Message::Ids().Clear, "message-" + Tab());
    }
    else if (Tab() == "friend" && updateFriend)
    {
        state.Set("channel", "");
        page.Trigger(Qel::SystemEvent::Ids().GetUpdateFriendChat);
    }
    else if (Tab() == "friend" && !state["friendList"].IsArray())
        state.Set("channel", ""); // the list is on its way, and then the last conversation goes on
    else if (Tab() == "friend")
        OpenFriend(state["friendIndex"].ToInt());
}

// An empty key was not opened by OpenTab either, so there is nothing to close.
void ChatComponent::CloseTab()
{
    if (Tab() == "friend")
        CloseFriend();
    else if (const std::string* channel = ChannelOf(Tab()); channel && !channel->empty())
        page.Trigger(Qel::SystemEvent::Ids().CloseChat, *channel);
}

void ChatComponent::SwitchTab(const std::string& tab)
{
    // Has to come before chooseTab changes, for closing acts on the tab that is still chosen and
    // opening on the new one.
    CloseTab();
    state.Set("chooseTab", tab);
    OpenTab();
    Qel::LogTools::Log("{0} {1}", state["channel"].ToText(), tab);
    Refresh();
}

}
