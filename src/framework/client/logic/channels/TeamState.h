#pragma once

#include "framework/client/logic/channels/TeamConnect.h"

namespace Qel::Corvane::Logic {

// The events of the team's namespace.
namespace TeamEvent {

enum Code : uint8_t
{
    ReadyPlayer,
    InvitePlayer,
    JoinPlayer,
    LeavePlayer,
    KickPlayer,
    JoinLobby,
    LeaveLobby,
    InfoPlayer = 126,
    Info
};

}

constexpr std::string_view teamQuery = "token="; // and the team's name

// What TeamConnect.cpp and TeamListener.cpp share.
struct TeamState
{
    TeamListener listener;
    std::string token;
    std::vector<TeamPlayerPtr> members;                   // in the order in which they came
    std::map<std::string, std::function<void()>> waiting; // for the namespace, by what is to be done
    int chances = 0;                                      // how often the team may refuse before he gives up
    std::string before;                                   // to which he goes back then

    // This client's own member, made when it is missing: the server may tell of others first. Nothing that
    // was under way when the player left gets here, since the namespace was left too.
    TeamPlayerPtr InitLocal();
    void Remove(const TeamPlayerPtr& member) { std::erase(members, member); }
    void Clear();
    // The team has ended for this client, who did not leave it by himself.
    void End();

    // Never destroyed: the network thread may still hand over work.
    static TeamState& Get();
};

}
