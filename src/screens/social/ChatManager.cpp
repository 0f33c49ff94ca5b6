#include "screens/social/ChatManager.h"

#include "engine/base/Clock.h"
#include "engine/run/Tasks.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/ChatService.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/startup/Project.h"
#include "framework/startup/ProjectUpdate.h"
#include "framework/ui/BasePage.h"
#include "game/records/requests/InfoConnect.h"

namespace project::core {

using Qel::Corvane::Logic::ChatService;
namespace AuthConnect = Qel::Corvane::Logic::AuthConnect;

namespace {

// The reports on a channel name it "friend,42" in place of "friend:42".
std::string ReportedChannel(std::string channel)
{
    if (const size_t colon = channel.find(':'); colon != channel.npos)
        channel[colon] = ',';
    return channel;
}

}

ChatManager& ChatManager::Instance()
{
    // The root object keeps its managers for good.
    static ChatManager& instance = *new ChatManager;
    return instance;
}

void ChatManager::Register()
{
    if (!Qel::Project::Single() && Instance().connections.empty())
        Qel::Game::single->RegisterManager(Instance());
}

void ChatManager::RefreshFriends()
{
    Instance().friendsDue = 0;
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
}

void ChatManager::OnPage(Qel::BasePage* page)
{
    if (!page)
        return;
    pageNeedsConnect = true;
    const Qel::SystemEvent& ids = Qel::SystemEvent::Ids();
    page->On(ids.ConnectChat, [this](const std::string& channel) { Join(channel); });
    page->On(ids.ConnectOpenChat, [this](const std::string& channel) { Open(channel); });
    page->On(ids.OpenChat, [this](const std::string& channel) { Open(channel); });
    page->On(ids.CloseChat, [this](const std::string& channel) { open.erase(channel); });
    page->On(ids.LeaveChat, [this](const std::string& channel) { Leave(channel); });
    page->On(ids.GetUpdateFriendChat, [this] { SendFriendOrder(); });
    page->On(ids.ResetChat, [this] {
        open.clear();
        unread.clear();
    });
    page->On(ids.SendChat, [](const Json& message) {
        if (const std::string content = message["content"].ToText(); !content.empty())
            ChatService::Listener().Publish(message["channel"].ToText(), content);
    });
}

Task<> ChatManager::OnUpdate()
{
    FollowSignIn();
    if (token.empty())
        co_return;
    if (friendsDue && Clock::RealTime() >= *friendsDue)
        FetchFriends();
    // The page's own classes are made some time after OnPage.
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    Qel::BasePage* page = Qel::Project::CurrentPage();
    const bool hasChat = page && page->IsReceive(ids.ReceiveChat);
    if (hasChat && std::exchange(pageNeedsConnect, false))
        page->Send(ids.ConnectChat);
    constexpr int mostAFrame = 50;
    for (int i = 0; i < mostAFrame && !incoming.empty() && incoming.front().profile.IsDone(); i++)
    {
        const Incoming message = std::move(incoming.front());
        incoming.pop_front();
        if (hasChat)
            Deliver(*page, message);
    }
}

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
        session.Renew();
        subscribed.clear();
        friendIds.clear();
        lastSpoken.clear();
        incoming.clear();
    }
    if (token.empty())
        return;
    ChatService::RefreshToken(token);
    ChatService::Join();
    friendsDue = 0;
}

void ChatManager::FetchFriends()
{
    constexpr double retrySeconds = 2;
    friendsDue.reset();
    const auto subscribe = [this](const JsonArray& friends) {
        for (size_t i = 0; i < friends.Count(); i++)
        {
            const std::string channel = "friend:" + friends.At(i)["connectId"].ToText();
            friendIds[channel] = friends.At(i)["userId"].ToText();
            Subscribe(channel);
        }
    };
    Corvane::CoreConnect::Friends(
        {session.Guard(subscribe), session.Guard([this] { friendsDue = Clock::RealTime() + retrySeconds; })});
}

void ChatManager::Subscribe(const std::string& channel)
{
    FollowSignIn();
    if (subscribed.insert(channel).second)
        ChatService::Subscribe(channel, "");
}

void ChatManager::Join(const std::string& channel)
{
    Subscribe(channel);
    Qel::ProjectUpdate::Get().Send(
        Qel::SystemMessage::Ids().ConnectChatSuccess,
        Json::Object({{"channel", ReportedChannel(channel)}, {"number", unread[channel]}}));
}

void ChatManager::Leave(const std::string& channel)
{
    open.erase(channel);
    unread.erase(channel);
    if (subscribed.erase(channel) > 0)
        ChatService::Listener().UnSubscribe(channel);
}

void ChatManager::Open(const std::string& channel)
{
    Subscribe(channel);
    open.insert(channel);
    unread.erase(channel);
}

void ChatManager::Receive(const std::string& channel, const std::string& content, const std::string& senderId)
{
    constexpr double profileLimit = 5;
    const auto sender =
        senderId == userId ? AuthConnect::Player() : AuthConnect::Factory().GetPlayer(senderId);
    incoming.push_back(
        {channel, content, sender,
         sender->Instance().IsObject() ? Tasks::Done() : Tasks::WithLimit(sender->Load(), profileLimit)});
}

void ChatManager::Deliver(Qel::BasePage& page, const Incoming& message)
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    const bool isSelf = *message.sender == userId;
    if (friendIds.contains(message.channel))
    {
        std::erase(lastSpoken, message.channel);
        lastSpoken.insert(lastSpoken.begin(), message.channel);
    }
    page.Send(ids.ReceiveChat, Json::Object({{"channel", message.channel},
                                             {"content", message.content},
                                             {"isSelf", isSelf},
                                             {"user", message.sender->Instance()}}));
    if (isSelf || open.contains(message.channel))
        return;
    unread[message.channel]++;
    page.Send(ids.UnReadNumberChat, Json::Object({{"channel", ReportedChannel(message.channel)}}));
}

void ChatManager::SendFriendOrder() const
{
    const Json order = Json::Array();
    for (const std::string& channel : lastSpoken)
        order.Append(Json::Object({{"openId", friendIds.at(channel)}}));
    Qel::ProjectUpdate::Get().Send(Qel::SystemMessage::Ids().UpdateFriendChat, order);
}

}
