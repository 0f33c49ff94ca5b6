/*
 * Keeps the player's topic subscriptions and passes the texts published on them to OnPublish. The
 * topics are remembered here and sent again whenever a session begins, so Subscribe may be called
 * before there is one. Register sets the proxy that the other methods use, and so must come first.
 */
#include "framework/client/logic/channels/ChatService.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "framework/client/logic/streams/StreamWriter.h"
#include "framework/client/network/Lumbrel.h"

namespace Qel::Corvane::Logic {

namespace { namespace ChatEvent {

enum Code : uint8_t
{
    // Publish follows as 3. OnAcceptAsync tests the range from Subscribe to Publish, so the codes
    // have to stay next to each other.
    Subscribe = 1,
    UnSubscribe,
    Publish
};

}}

ChatService& ChatService::Listener()
{
    // Never destroyed: the network thread may still hand over work.
    static ChatService& service = *new ChatService;
    return service;
}

void ChatService::Register(Network::Lumbrel& center, uint8_t no)
{
    Listener().proxy = &center.Register(no, Listener());
    // Its token is that of the sign-in, which must not travel over plain TCP.
    Listener().proxy->SetProtocolType(Network::ProtocolType::Safe);
}

void ChatService::Join()
{
    Listener().proxy->Join();
}

void ChatService::RefreshToken(std::string token)
{
    Listener().proxy->Auth(std::move(token));
}

void ChatService::Leave()
{
    // Cleared first, so that a later session has nothing of the old subscriptions to send.
    Listener().topics.clear();
    Listener().aliasList.clear();
    Listener().proxy->Leave();
}

void ChatService::Subscribe(const std::string& topic, const std::string& alias)
{
    ChatService& chat = Listener();
    chat.topics[topic] = alias;
    if (!alias.empty())
        chat.aliasList[alias] = topic;
    // Each session begins with all of them.
    if (chat.proxy->HasSession())
        chat.proxy->Send(ChatEvent::Subscribe, topic);
}

std::optional<std::string> ChatService::TopicOf(const std::string& name) const
{
    // An alias wins over a topic of the same name. With topic "room-7" under the alias "team",
    // both names give "room-7".
    if (const auto aliased = aliasList.find(name); aliased != aliasList.end())
        return aliased->second;
    return topics.contains(name) ? std::optional(name) : std::nullopt;
}

void ChatService::UnSubscribe(const std::string& topicOrAlias)
{
    const std::optional<std::string> topic = TopicOf(topicOrAlias);
    if (!topic)
        return;
    topics.erase(*topic);
    // A topic subscribed more than once may have several aliases, so all that point to it go.
    std::erase_if(aliasList, [&](const auto& entry) { return entry.second == *topic; });
    proxy->Send(ChatEvent::UnSubscribe, *topic);
}

void ChatService::Publish(const std::string& topicOrAlias, const std::string& message)
{
    const std::optional<std::string> topic = TopicOf(topicOrAlias);
    if (!topic)
        return;
    StreamWriter packet;
    // The topic goes before the text, the order in which OnAcceptSync reads a publication.
    packet.SendNext(*topic);
    packet.SendNext(message);
    proxy->SendObject(ChatEvent::Publish, packet);
}

void ChatService::OnSessionBegin()
{
    for (const auto& [topic, alias] : topics)
        proxy->Send(ChatEvent::Subscribe, topic);
}

bool ChatService::OnAcceptAsync(uint8_t event, Network::MessageReader&)
{
    // The other two known events only confirm.
    if (event < ChatEvent::Subscribe || event > ChatEvent::Publish)
        ::Log::Error("Chat code is error:{0}", event);
    // False for Publish alone, the event whose data OnAcceptSync reads; that method does not look
    // at the code.
    return event != ChatEvent::Publish;
}

void ChatService::OnAcceptSync(uint8_t, const Value& data)
{
    // A text may still arrive after its topic was given up, and is then dropped.
    const auto subscribed = topics.find(data.At(0).ToText());
    if (subscribed == topics.end())
        return;
    const auto& [topic, alias] = *subscribed;
    // The game's own field takes 200. Every character costs time and memory in each frame that shows it.
    constexpr size_t mostCharacters = 500;
    // A text of 620 characters is passed on with its first 500.
    const std::string text = data.At(1).ToText();
    OnPublish.Raise(alias.empty() ? topic : alias, std::string(Text::Head(text, mostCharacters)),
                    data.At(2).ToText());
}

}
