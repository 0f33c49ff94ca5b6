#pragma once

#include "framework/client/network/LumbrelProxy.h"
#include "framework/client/network/NetworkListener.h"

#include <map>

namespace Qel::Corvane::Logic {

// Service 1 of the center server: texts on named topics. Subscriptions outlast a lost link. Main thread.
class ChatService final : public Network::NetworkListener, public Network::ServiceListener
{
public:
    static constexpr std::string_view PrivateMessage = "private";

    static ChatService& Listener();
    static void Register(Network::Lumbrel& center, uint8_t no);
    static void Join();
    static void RefreshToken(std::string token);
    // Forgets all subscriptions.
    static void Leave();
    // The alias, unless it is empty, stands for the topic from now on.
    static void Subscribe(const std::string& topic, const std::string& alias);

    // Both do nothing for a name that is not subscribed.
    void UnSubscribe(const std::string& topicOrAlias);
    void Publish(const std::string& topicOrAlias, const std::string& message);

    // The topic's alias, or else its name; the text; its sender.
    Signal<std::string, std::string, std::string> OnPublish;

private:
    ChatService() = default;

    bool OnAcceptAsync(uint8_t event, Network::MessageReader& message) override;
    void OnAcceptSync(uint8_t event, const Value& data) override;
    void OnSessionBegin() override;

    std::optional<std::string> TopicOf(const std::string& name) const;

    Network::LumbrelProxy* proxy = nullptr;
    std::map<std::string, std::string> topics;    // topic to alias
    std::map<std::string, std::string> aliasList; // alias to topic
};

}
