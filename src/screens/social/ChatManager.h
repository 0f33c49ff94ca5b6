#pragma once

#include "engine/base/Lifetime.h"
#include "engine/base/calls/Signal.h"
#include "engine/run/Task.h"
#include "framework/client/logic/GamePlayer.h"
#include "framework/core/interfaces/GameServices.h"

#include <deque>
#include <map>
#include <set>

namespace project::core {

// The chat's back end: it carries out the chat events of each page on ChatService, where a channel's key is
// its topic. It keeps no history, so unread messages are counted for the current page only.
class ChatManager final : public Qel::GameManager
{
public:
    // Once, and only online.
    static void Register();
    // Subscribes to the conversations of new friends.
    static void RefreshFriends();

    void OnInit() override;
    Task<> OnUpdate() override;
    void OnDestroy() override {}
    void OnPage(Qel::BasePage* page) override;

private:
    // Waits for its sender's profile.
    struct Incoming
    {
        std::string channel;
        std::string content;
        Qel::Corvane::Logic::PlayerPtr sender;
        Task<> profile;
    };

    static ChatManager& Instance();
    void FollowSignIn();
    void FetchFriends();
    void Subscribe(const std::string& channel);
    void Join(const std::string& channel);
    void Leave(const std::string& channel);
    void Open(const std::string& channel);
    void Receive(const std::string& channel, const std::string& content, const std::string& senderId);
    void Deliver(Qel::BasePage& page, const Incoming& message);
    void SendFriendOrder() const;

    std::string token;
    std::string userId;
    bool pageNeedsConnect = false;
    std::optional<double> friendsDue; // when to ask for them next
    std::set<std::string> subscribed;
    std::set<std::string> open;
    std::map<std::string, int32_t> unread;
    std::map<std::string, std::string> friendIds; // by channel
    std::vector<std::string> lastSpoken;          // channels of friends, the newest first
    std::deque<Incoming> incoming;
    std::vector<Connection> connections;
    Lifetime session; // ends with the sign-in
};

}
