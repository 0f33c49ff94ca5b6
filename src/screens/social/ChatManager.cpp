/*
 * Carries lines between the chat service and the page that is shown, and keeps the talks apart
 * from the pages. A published line goes through Receive into the queue incoming; OnUpdate takes it
 * out once its sender's profile is there, and Deliver stores it, counts it and passes it on. In
 * the other direction the page's events, bound in OnPage, lead to Subscribe, Open, Say and Leave.
 * OnUpdate and Subscribe call FollowSignIn before they touch a talk, since a change of player
 * empties them all.
 */
#include "screens/social/ChatManager.h"

#include "engine/base/text/Text.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/ChatService.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/startup/link/Insist.h"
#include "framework/ui/BasePage.h"
#include "game/records/requests/InfoConnect.h"

namespace project::core {

using Qel::Corvane::Logic::ChatService;
namespace AuthConnect = Qel::Corvane::Logic::AuthConnect;
namespace TeamConnect = Qel::Corvane::Logic::TeamConnect;

ChatManager& ChatManager::Instance()
{
    // The root object keeps its managers for good.
    static ChatManager& instance = *new ChatManager;
    return instance;
}

void ChatManager::Register()
{
    // OnInit fills the connections, so once it has run a second call registers nothing.
    if (!Qel::Project::Single() && Instance().connections.empty())
        Qel::Game::single->RegisterManager(Instance());
}

void ChatManager::RefreshFriends()
{
    // Only a mark: OnUpdate fetches when a player is signed in, so several calls before it cost
    // one fetch.
    Instance().areFriendsStale = true;
}

std::string ChatManager::ReportedChannel(std::string channel)
{
    // Only the first: an id may hold more.
    if (const size_t colon = channel.find(':'); colon != channel.npos)
        channel[colon] = ',';
    return channel;
}

void ChatManager::OnInit()
{
    ChatService& service = ChatService::Listener();
    connections.push_back(
        service.OnPublish.Add([this](const std::string& channel, const std::string& content,
                                     const std::string& sender) { Receive(channel, content, sender); }));
    connections.push_back(service.OnReconnectEvent.Add([](bool success) {
        if (success)
            Qel::ProjectUpdate::Get().Send(Qel::SystemMessage::Ids().ReconnectChat);
    }));
    connections.push_back(
        AuthConnect::Listener().OnConfirmedFriend.Add([](const std::string&, bool accepted) {
            if (accepted)
                RefreshFriends();
        }));
    // The server tells it only once, perhaps while the line was away.
    connections.push_back(AuthConnect::Listener().OnReconnectEvent.Add([](bool success) {
        if (success)
            RefreshFriends();
    }));
    // It may end while no page shows it.
    connections.push_back(
        TeamConnect::Listener().OnLeaveEvent.Add([this] { Leave("team:" + TeamConnect::Token()); }));
}

void ChatManager::OnPage(Qel::BasePage* page)
{
    if (!page)
        return;
    pageNeedsConnect = true;
    const Qel::SystemEvent& ids = Qel::SystemEvent::Ids();
    page->On(ids.ConnectChat,
             [this, page](const std::string& channel) { SendUnread(*page, channel, Subscribe(channel)); });
    page->On(ids.ConnectOpenChat, [this](const std::string& channel) { Open(channel); });
    page->On(ids.OpenChat, [this](const std::string& channel) { Open(channel); });
    // A lookup, not the [] of the map, which would make a talk that was never subscribed to.
    page->On(ids.CloseChat, [this](const std::string& channel) {
        if (const auto talk = talks.find(channel); talk != talks.end())
            talk->second.isOpen = false;
    });
    // A page that ends leaves all its channels, but no talk ends with it.
    const auto isEnding = std::make_shared<bool>(false);
    // From here on new lines count as unread, and the flag, which these two handlers share, makes
    // each later LeaveChat of this page do nothing. The next page gets a flag of its own.
    page->On(ids.ResetChat, [this, isEnding] {
        *isEnding = true;
        for (auto& [channel, talk] : talks)
            talk.isOpen = false;
    });
    page->On(ids.LeaveChat, [this, isEnding](const std::string& channel) {
        if (!*isEnding)
            Leave(channel);
    });
    page->On(ids.GetUpdateFriendChat, [this] { SendFriendOrder(); });
    page->On(ids.SendChat, [this](const Json& message) {
        if (const std::string content = message["content"].ToText(); !content.empty())
            Say(message["channel"].ToText(), content);
    });
}

Task<> ChatManager::OnUpdate()
{
    FollowSignIn();
    if (token.empty())
        co_return;
    // Cleared before the fetch, so that a change reported meanwhile leads to another one.
    if (std::exchange(areFriendsStale, false))
        FetchFriends();
    // The page's own classes are made some time after OnPage.
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    Qel::BasePage* page = Qel::Project::CurrentPage();
    const bool hasChat = page && page->IsReceive(ids.ReceiveChat);
    // The order of the two tests matters: the mark is used up only when the page can hear. The
    // stored lines must go out before the loop below, or those delivered in this frame would be
    // sent twice.
    if (hasChat && std::exchange(pageNeedsConnect, false))
    {
        GiveTalks(*page);
        page->Send(ids.ConnectChat);
    }
    // A sender whose profile is late holds up nobody else.
    const auto isReady = [](const Incoming& message) { return message.line.sender->Instance().IsObject(); };
    constexpr int mostAFrame = 50;
    for (int i = 0; i < mostAFrame; i++)
    {
        const auto next = std::ranges::find_if(incoming, isReady);
        if (next == incoming.end())
            break;
        const Incoming message = std::move(*next);
        incoming.erase(next);
        Deliver(hasChat ? page : nullptr, message);
    }
}

// Compares the token with the last one seen. From "" to "a" it joins. From "a" to "b" with the
// same player it refreshes and joins again but keeps the talks. From "a" to "" the player becomes
// empty too, so all is cleared and nothing is joined.
void ChatManager::FollowSignIn()
{
    const std::string newest = AuthConnect::Token().value_or("");
    if (newest == token)
        return;
    const bool wasJoined = !std::exchange(token, newest).empty();
    const std::string player = token.empty() ? "" : AuthConnect::Player()->UserId();
    const bool isOtherPlayer = std::exchange(userId, player) != player;
    if (isOtherPlayer && wasJoined)
    {
        // The next player on this machine sees nothing of the last one.
        ChatService::Leave();
        // A list still under way belongs to the last player and must not subscribe to his friends.
        friendsAsked.Renew();
        talks.clear();
        lastSpoken.clear();
        incoming.clear();
    }
    if (token.empty())
        return;
    ChatService::RefreshToken(token);
    ChatService::Join();
    areFriendsStale = true;
}

void ChatManager::FetchFriends()
{
    friendsAsked.Renew();
    // Subscribe leaves a known channel as it is, so a repeated list adds only the new ones. The
    // friendId is what marks a talk as private for Deliver.
    const auto subscribe = [this](const JsonArray& friends) {
        for (size_t i = 0; i < friends.Count(); i++)
            Subscribe("friend:" + friends.At(i)["connectId"].ToText()).friendId =
                friends.At(i)["userId"].ToText();
    };
    namespace CoreConnect = Corvane::CoreConnect;
    Qel::Project::Insist(friendsAsked, CoreConnect::Instance(),
                         [this, subscribe](const Qel::Project::NoAnswer& again) {
                             CoreConnect::Friends({friendsAsked.Guard(subscribe), again});
                         });
}

ChatManager::Talk& ChatManager::Subscribe(const std::string& channel)
{
    // If it were noticed only later, a change of player would wipe out the talk that is made here.
    FollowSignIn();
    const auto [talk, isNew] = talks.try_emplace(channel);
    if (isNew)
        ChatService::Subscribe(channel, "");
    return talk->second;
}

void ChatManager::Leave(const std::string& channel)
{
    if (talks.erase(channel) > 0)
        ChatService::Listener().UnSubscribe(channel);
}

void ChatManager::Open(const std::string& channel)
{
    Talk& talk = Subscribe(channel);
    talk.isOpen = true;
    talk.unread = 0;
}

void ChatManager::Say(const std::string& channel, const std::string& content)
{
    ChatService::Listener().Publish(channel, content);
    const auto talk = talks.find(channel);
    if (talk == talks.end())
        return;
    // While returnsOwnLines is false, "hi" is noted as shown and queued at once. When the server
    // gives it back, StandsThere sets the flag and Receive drops the line. A later "yo" is noted
    // as not shown and appears only when it returns.
    talk->second.said.push_back({content, !returnsOwnLines});
    if (!returnsOwnLines)
        incoming.push_back({channel, {content, AuthConnect::Player()}});
}

void ChatManager::Receive(const std::string& channel, const std::string& content, const std::string& senderId)
{
    const bool isOwn = senderId == userId;
    if (isOwn && StandsThere(channel, content))
        return;
    const auto sender = isOwn ? AuthConnect::Player() : AuthConnect::Factory().GetPlayer(senderId);
    incoming.push_back({channel, {content, sender}});
}

bool ChatManager::StandsThere(const std::string& channel, const std::string& returned)
{
    returnsOwnLines = true;
    const auto talk = talks.find(channel);
    if (talk == talks.end() || talk->second.said.empty())
        return false;
    std::vector<Said>& said = talk->second.said;
    auto line = std::ranges::find(said, returned, &Said::content);
    // The server may have changed its words.
    if (line == said.end())
        line = said.begin();
    // Read before the erase, which ends the iterator. With a, b and c said, the return of b
    // removes a and b and leaves c.
    const bool isShown = line->isShown;
    // What was said before it does not come any more.
    said.erase(said.begin(), line + 1);
    return isShown;
}

void ChatManager::Deliver(Qel::BasePage* page, const Incoming& message)
{
    // The channel may have been left while the line waited for its sender.
    const auto found = talks.find(message.channel);
    if (found == talks.end())
        return;
    Talk& talk = found->second;
    constexpr size_t mostKept = 50;
    talk.lines.push_back(message.line);
    if (talk.lines.size() > mostKept)
        talk.lines.pop_front();
    // Moves the friend to the front: with the order a, b a line on b gives b, a.
    if (!talk.friendId.empty())
    {
        std::erase(lastSpoken, message.channel);
        lastSpoken.insert(lastSpoken.begin(), message.channel);
    }
    // The player's own lines and those of an open talk do not count. Without a page the number
    // waits in the talk for GiveTalks.
    const bool isUnread = !talk.isOpen && *message.line.sender != userId;
    talk.unread += isUnread;
    if (!page)
        return;
    SendLine(*page, message.channel, message.line);
    if (isUnread)
        page->Send(Qel::SystemMessage::Ids().UnReadNumberChat,
                   Json::Object({{"channel", ReportedChannel(message.channel)}}));
}

void ChatManager::GiveTalks(Qel::BasePage& page) const
{
    for (const auto& [channel, talk] : talks)
    {
        for (const Line& line : talk.lines)
            SendLine(page, channel, line);
        if (talk.unread > 0)
            SendUnread(page, channel, talk);
    }
}

// Only delivered lines reach this, so the sender's profile is there by now. The stored line keeps
// its breaks; they are replaced in what is sent.
void ChatManager::SendLine(Qel::BasePage& page, const std::string& channel, const Line& line) const
{
    // A line of 500 breaks would push those of all others away.
    page.Send(Qel::SystemMessage::Ids().ReceiveChat,
              Json::Object({{"channel", channel},
                            {"content", Text::Replace(line.content, "\n", " ")},
                            {"isSelf", *line.sender == userId},
                            {"user", line.sender->Instance()}}));
}

void ChatManager::SendUnread(Qel::BasePage& page, const std::string& channel, const Talk& talk)
{
    page.Send(Qel::SystemMessage::Ids().ConnectChatSuccess,
              Json::Object({{"channel", ReportedChannel(channel)}, {"number", talk.unread}}));
}

void ChatManager::SendFriendOrder() const
{
    const Json order = Json::Array();
    // Under openId stands the friend's userId, which RefreshFriend compares. Friends with no line
    // yet are absent, and it sorts them last.
    for (const std::string& channel : lastSpoken)
        order.Append(Json::Object({{"openId", talks.at(channel).friendId}}));
    Qel::ProjectUpdate::Get().Send(Qel::SystemMessage::Ids().UpdateFriendChat, order);
}

}
