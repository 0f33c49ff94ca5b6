#pragma once

#include "engine/run/Task.h"
#include "screens/PagePanel.h"

#include <map>

namespace project::core::Component {

class CommonComponent;

// The player's team of up to three, and the player's role in it. Slot 0 of "list" is the player. All traffic
// goes through the page's events and messages.
class TeamComponent final : public PagePanel
{
public:
    // For other parts of a page that show or drive the team.
    struct Event
    {
        static const Event& Ids();

        Qel::NewId JoinTeam;          // none
        Qel::NewId LeaveTeam;         // none
        Qel::NewId UpdateTeam;        // JSON object: the team's information
        Qel::NewId UpdateTeamPlayers; // JSON array: the slots
    };
    struct Message
    {
        static const Message& Ids();

        Qel::NewId In;
        Qel::NewId Out;
        Qel::NewId Join; // string: team token
        Qel::NewId Ready;
        Qel::NewId Cancel;
        Qel::NewId Open;
        Qel::NewId Close;
    };

    TeamComponent(Qel::BasePage& page, CommonComponent& common);
    static void RegisterRefData();
    // For a page without a team: invitations wait for the next page that has one.
    static void KeepInvitations(Qel::BasePage& page);

    void OnInit() override;
    void Ready(bool status);
    void Invite(const std::string& userId);
    void Kick(const std::string& userId);
    void Leave();
    // For a battle that takes the captain's team along. Tells him who is not ready.
    bool HasReadyTeam();
    // For what the player does without his team. A captain's team follows him; a member is asked first, with
    // the hint as the text, and then counts as not ready.
    void GoAlone(std::string_view hint, std::function<void()> action);
    void Create() { ResetRole(false); }
    void Out() { ResetRole(true); }
    void UpdateInfo();

private:
    void HearTeam();
    void HearMembers();
    void HearClicks();
    void HearPanels();

    // With the name of whoever invites, which may have to be fetched.
    Task<> AskToJoin(const Lifetime& owner, std::string userId, std::string token);
    // Whoever goes on inviting is not asked about for 30 seconds after the second refusal, then for 60, and
    // so on, until he has been quiet for a minute.
    bool MayAsk(const std::string& userId);
    void Refuse(const std::string& userId);
    // Into the team of whoever has invited, unless he is in this one by now.
    Task<> Follow(const Lifetime& owner, std::string userId, std::string token);
    // A team begins with its captain alone.
    bool HasMates() const;
    // One of the others; missing for anybody else.
    Json FindMember(const std::string& userId) const;
    void AskToKick(const std::string& userId);
    void AskToLeave();
    void Created(const std::string& next);
    void Left();
    void MemberJoined(const Json& member);
    void MemberGone(const Json& member);
    // Returns whether the member is shown.
    bool ShowMember(const Json& member);
    void ResetRole(bool solo);
    void CountReady();
    bool IsSolo() const { return state["isSolo"].ToBool(); }

    struct Inviter
    {
        int refusals = 0;
        double refusedUntil = 0;
        double quietSince = 0; // his last invitation, or the end of the time in which he was not heard
    };

    CommonComponent& common;
    Json teamInfo;
    std::map<std::string, Inviter> inviters; // by user id
};

}
