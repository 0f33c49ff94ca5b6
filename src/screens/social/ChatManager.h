#pragma once

#include "engine/base/Lifetime.h"
#include "engine/base/calls/Signal.h"
#include "engine/run/Task.h"
#include "framework/client/logic/GamePlayer.h"
#include "framework/core/interfaces/GameServices.h"

#include <deque>
#include <map>

namespace project::core {

// The chat's back end: it carries out the chat events of each page on ChatService, where a channel's key is
// its topic. No server keeps what was said. So the last lines of each talk stay here until the player signs
// out, with the number of those that he has not read, and each new page gets them.
class ChatManager final : public Qel::GameManager
{
public:
    // Once, and only online.
    static void Register();
    // Subscribes to the conversations of new friends.
    static void RefreshFriends();
    // How the reports on a channel name it: "friend,42" in place of "friend:42".
    static std::string ReportedChannel(std::string channel);

    void OnInit() override;
    Task<> OnUpdate() override;
    void OnDestroy() override {}
    void OnPage(Qel::BasePage* page) override;

private:
    struct Line
    {
        std::string content;
        Qel::Corvane::Logic::PlayerPtr sender;
    };
    // One of the player's own that the server has not given back.
    struct Said
    {
        std::string content;
        bool isShown;
    };
    // Waits for its sender's profile.
    struct Incoming
    {
        std::string channel;
        Line line;
    };
    struct Talk
    {
        std::deque<Line> lines;
        std::vector<Said> said;
        int32_t unread = 0;
        bool isOpen = false;
        std::string friendId; // whom it is with; empty for a public one
    };

    static ChatManager& Instance();
    void FollowSignIn();
    void FetchFriends();
    Talk& Subscribe(const std::string& channel);
    void Leave(const std::string& channel);
    void Open(const std::string& channel);
    void Say(const std::string& channel, const std::string& content);
    void Receive(const std::string& channel, const std::string& content, const std::string& senderId);
    // Of a line that the server gives back to the player who said it.
    bool StandsThere(const std::string& channel, const std::string& returned);
    // Without a page that shows talk, the next one gets it.
    void Deliver(Qel::BasePage* page, const Incoming& message);
    void GiveTalks(Qel::BasePage& page) const;
    void SendLine(Qel::BasePage& page, const std::string& channel, const Line& line) const;
    static void SendUnread(Qel::BasePage& page, const std::string& channel, const Talk& talk);
    void SendFriendOrder() const;

    std::string token;
    std::string userId;
    bool pageNeedsConnect = false;
    bool areFriendsStale = false;
    std::map<std::string, Talk> talks;   // those subscribed to, by channel
    std::vector<std::string> lastSpoken; // channels of friends, the newest first
    std::deque<Incoming> incoming;
    // Some servers give a line only to the others. Until one of the player's own has come back, each is shown
    // at once; from then on only what comes back, so that no lost one looks sent.
    bool returnsOwnLines = false;
    std::vector<Connection> connections;
    Lifetime friendsAsked; // ends with the sign-in
};

}
