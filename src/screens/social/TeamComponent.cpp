/*
 * Keeps the "team" panel in step with the session's messages and turns clicks and panel messages
 * into requests. A request leaves as a SystemEvent or a MapConnect call; for joining, leaving,
 * kicking and readiness the state changes when the answer comes back as a SystemMessage. The
 * member handlers write the slots of "list", then CountReady derives "isAllReady" and "isWaiting",
 * and UpdateInfo hands the result to other panels. That order matters, since UpdateInfo reads what
 * CountReady has written. A free slot is an object without "userId".
 */
#include "screens/social/TeamComponent.h"

#include "engine/base/Clock.h"
#include "engine/base/text/Text.h"
#include "engine/run/Tasks.h"
#include "engine/tree/ProcessWide.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/texts/LocalText.h"
#include "game/records/maps/MapRows.h"
#include "game/records/maps/MapTeams.h"
#include "game/records/requests/MapConnect.h"
#include "game/records/schema/Define.h"
#include "game/records/schema/FieldKinds.h"
#include "screens/PanelMessages.h"
#include "screens/TypedName.h"
#include "screens/dialogs/CommonComponent.h"

namespace project::core::Component {

namespace {

// Built at the first call and returned by reference, so the panel's keys and RegisterRefData
// describe a member by the same schema. The nested "info" takes its fields from UserTeamData.
const Schema& TeamMemberFields()
{
    static const Schema schema("TeamInfo", "Team用户结构",
                               {String("userId", "用户Id"), String("showId", "展示Id"),
                                String("nickName", "昵称"), String("avatar", "头像"), String("title", "称号"),
                                String("lastTime", "最后登录时间"), Boolean("online", "在线"),
                                Boolean("isReady", "准备"), Boolean("isMaster", "队长"),
                                Struct("info", "信息", Corvane::UserTeamData::fields)});
    return schema;
}

// The defaults describe a player without a team: three free slots, captain of himself, nobody to
// wait for but anybody who may join. ResetRole sets the same values when a team ends, so change
// both together.
const StateKeys& TeamKeys()
{
    static const StateKeys keys = {
        {"list", "列表", Json::Array({Json::Object(), Json::Object(), Json::Object()}), TeamMemberFields},
        {"isCaptain", "是否队长", true},
        {"isSolo", "是否单人", true},
        {"isReady", "是否准备", false},
        {"isAllReady", "是否全都准备", true},
        {"isWaiting", "是否等待队员", true},
        {"allowEdit", "允许修改", true}};
    return keys;
}

// The second argument fills {0} of the text. It is mostly a user id, but TeamChangeInfo passes the
// whole record as text.
void LogTeam(std::string_view text, const std::string& userId = {})
{
    Qel::LogTools::Action("Team", text, {userId});
}

// Pass the slot first: a free slot has no "userId" and so matches nobody, not even a record that
// lacks the id as well.
bool IsSameMember(const Json& a, const Json& b)
{
    return a.Has("userId") && a["userId"].ToText() == b["userId"].ToText();
}

// Of a member whose game is gone, the server still tells that he was ready.
bool IsOffline(const Json& member)
{
    // A record that does not tell "online" counts as present.
    return member.Has("online") && !member["online"].ToBool();
}

// On one line, and short enough to leave room, whatever he has typed. A text that begins with a key and a
// colon is looked up; with a letter of no width before the colon there is no such key.
std::string NameOf(const Json& player)
{
    // The cut comes before the trimming, so a name whose first 32 letters trim to nothing is
    // replaced by the "nameless" text.
    constexpr size_t mostLetters = 32;
    const std::string name = TrimName(Text::Head(player["nickName"].ToText(), mostLetters));
    return name.empty() ? Qel::LookUp("nameless", Qel::TextGroup::Language)
                        : Text::Replace(Text::Replace(name, "\n", " "), ":", "\u200B:");
}

// The text with the player's name as {0}.
std::string WithName(std::string_view text, const Json& player)
{
    // The text is looked up before the name goes in, so the name is never part of what is looked
    // up.
    return Format(Qel::LookUp(text, Qel::TextGroup::Language), NameOf(player));
}

struct KeptInvitations
{
    std::string player; // whom they are for
    std::vector<Json> list;
};

// Of the player who is signed in now.
std::vector<Json>& Invitations()
{
    // The list outlives the page, so what one page has kept can be handed out by the next.
    KeptInvitations& kept = ProcessWide<KeptInvitations>::Get();
    const std::string player = Qel::Corvane::Logic::AuthConnect::Player()->UserId();
    // After a change of account the former player's invitations are dropped, so that nobody is
    // asked about those of another.
    if (kept.player != player)
        kept = {player, {}};
    return kept.list;
}

bool IsOwnMember(const Json& member)
{
    return member["userId"].ToText() == Qel::Corvane::Logic::AuthConnect::Player()->UserId();
}

}

// One instance is built at the first call, so whoever triggers an event and whoever listens for it
// use the same ids.
const TeamComponent::Event& TeamComponent::Event::Ids()
{
    static const Event ids;
    return ids;
}

const TeamComponent::Message& TeamComponent::Message::Ids()
{
    static const Message ids;
    return ids;
}

TeamComponent::TeamComponent(Qel::BasePage& page, CommonComponent& common)
    : PagePanel(page, "team", TeamKeys()), common(common)
{
}

void TeamComponent::RegisterRefData()
{
    PageKeys::AddPanel("team", "Team组件", TeamKeys());
    PageKeys::AddEvents("组队", {{"teamReady", "准备"},
                                 {"teamUnReady", "取消准备"},
                                 {"teamInvite", "组队邀请"},
                                 {"teamKick", "踢出队伍"},
                                 {"teamLeave", "离开队伍"}});
    for (const auto fields :
         {TeamMemberFields, Corvane::TeamData::fields, Corvane::UserTeamData::fields,
          Corvane::PlayerUnitMap::fields, Corvane::TeamRecruit::fields, Corvane::MapBaseInfo::fields})
        Define::AddRef(fields());
}

// The handler holds no component, only the process-wide list. OnInit of the next TeamComponent
// sends these again under the same message id.
void TeamComponent::KeepInvitations(Qel::BasePage& page)
{
    page.Receive(Qel::SystemMessage::Ids().SceneInvitedTeam,
                 [](const Json& invitation) { Invitations().push_back(invitation); });
}

void TeamComponent::OnInit()
{
    // The handlers must be in place before the kept invitations are sent again below, as HearTeam
    // is what answers them.
    HearTeam();
    HearMembers();
    HearClicks();
    HearPanels();
    // The team outlives a battle. In the next frame, when the page has all its components.
    page.Sync(life.Guard([this] {
        namespace TeamConnect = Qel::Corvane::Logic::TeamConnect;
        // The exchange empties the list before the first one is sent, so each is handed out once
        // and nothing can change the list under the loop.
        for (const Json& invitation : std::exchange(Invitations(), {}))
            page.Send(Qel::SystemMessage::Ids().SceneInvitedTeam, invitation);
        // The new page starts with free slots although the team exists, so it asks for the team
        // again.
        if (TeamConnect::IsInTeam())
            page.Trigger(Qel::SystemEvent::Ids().TeamRefresh);
    }));
}

void TeamComponent::HearTeam()
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    // The chat gets the token to join the team's channel; the other panels learn only that there
    // is a team.
    page.Receive(ids.TeamConnectSuccess, [this](const std::string& token) {
        LogTeam("TeamConnectSuccess");
        page.Send(ChatComponentMessage::Ids().JoinTeam, token);
        page.Trigger(Event::Ids().JoinTeam);
    });
    page.Receive(ids.TeamConnectFail, [this] {
        LogTeam("TeamConnectFail");
        common.Error("teamGone");
    });
    page.Receive(ids.TeamCreate, [this](const std::string& next) { Created(next); });
    page.Receive(ids.TeamLeave, [this] { Left(); });
    // An invitation names its sender "user_id", whereas member records say "userId".
    page.Receive(ids.SceneInvitedTeam, [this](const Json& invitation) {
        LogTeam("SceneInvitedTeam");
        AskToJoin(life, invitation["user_id"].ToText(), invitation["token"].ToText()).Detach();
    });
    page.Receive(ids.TeamInvited, [this](bool isSent) {
        LogTeam("TeamInvited");
        if (isSent)
            common.Toast("组队邀请消息");
        else
            common.Error("teamInviteFailed");
        Refresh();
    });
    // The record is kept, since UpdateInfo sends it again whenever readiness or the role changes.
    page.Receive(ids.TeamChangeInfo, [this](const Json& info) {
        teamInfo = info;
        LogTeam("TeamChangeInfo {0}", info.Write());
        UpdateInfo();
    });
}

void TeamComponent::HearMembers()
{
    const Qel::SystemMessage& ids = Qel::SystemMessage::Ids();
    // The log names a member by the id: the record holds personal data.
    const auto hear = [this](Qel::SystemValue message, std::string_view logged,
                             std::function<void(const Json&)> handler) {
        // The logged text is held as a view, so callers must pass a literal. Refresh comes last
        // and shows whatever the handler has changed.
        page.Receive(message, [this, logged, handler](const Json& member) {
            LogTeam(logged, member["userId"].ToText());
            handler(member);
            Refresh();
        });
    };
    hear(ids.TeamJoinPlayer, "TeamJoinPlayer {0}", [this](const Json& member) { MemberJoined(member); });
    hear(ids.TeamKickPlayer, "TeamKickPlayer {0}", [this](const Json& member) {
        // The warning is all that happens to the player's own slot here, because MemberGone clears
        // only slots 1 and 2. The rest is reset when TeamLeave arrives.
        if (IsOwnMember(member))
            common.Warning("teamKicked");
        MemberGone(member);
    });
    hear(ids.TeamLeavePlayer, "TeamLeavePlayer {0}", [this](const Json& member) { MemberGone(member); });
    hear(ids.TeamChangeInfoPlayer, "TeamChangeInfoPlayer {0}", [this](const Json& member) {
        ShowMember(member);
        // Nobody waits for the one who has just become captain.
        if (!IsSolo() && member["isMaster"].ToBool())
            CountReady();
        page.Trigger(Event::Ids().UpdateTeamPlayers, state["list"]);
    });
    hear(ids.TeamReadyPlayer, "TeamReadyPlayer {0}", [this](const Json& member) {
        // The new flag must be in the slot before the count, and the count done before the
        // information goes out.
        ShowMember(member);
        CountReady();
        UpdateInfo();
    });
}

void TeamComponent::HearClicks()
{
    // Three cases: somebody already in the team only needs a fresh list of friends; without a
    // team, one is created first and the id travels along in the text that Created takes apart;
    // otherwise the invitation goes out at once.
    page.OnClick("teamInvite", [this](const std::string& userId) {
        LogTeam("TEAM_INVITE {0}", userId);
        if (!common.HasLine())
            return;
        if (FindMember(userId).IsObject())
            // The list of friends is older than the team.
            page.Send(FriendComponentMessage::Ids().FriendList);
        else if (IsSolo())
            page.Trigger(Qel::SystemEvent::Ids().TeamCreate, "Invite-" + userId);
        else
            Invite(userId);
    });
    page.OnClick("teamKick", [this](const std::string& userId) {
        LogTeam("TEAM_KICK {0}", userId);
        if (common.HasLine())
            AskToKick(userId);
    });
    page.OnClick("teamLeave", [this] {
        LogTeam("TEAM_LEAVE");
        if (common.HasLine())
            AskToLeave();
    });
    page.OnClick("teamReady", [this] {
        LogTeam("TEAM_READY");
        if (common.HasLine())
            Ready(true);
    });
    page.OnClick("teamUnReady", [this] {
        LogTeam("TEAM_UN_READY");
        if (common.HasLine())
            Ready(false);
    });
}

// Messages from other panels act at once: unlike the clicks, they neither check the line nor ask
// the player for a confirmation.
void TeamComponent::HearPanels()
{
    const Message& ids = Message::Ids();
    const auto hear = [this](Qel::SystemValue message, std::string_view logged,
                             std::function<void()> handler) {
        page.Receive(message, [logged, handler] {
            LogTeam(logged);
            handler();
        });
    };
    hear(ids.In, "InTeam", [] { Corvane::MapConnect::TeamUnit({}); });
    hear(ids.Out, "OutTeam", [this] {
        if (!IsSolo())
            Leave();
    });
    hear(ids.Ready, "ReadyTeam", [this] { Ready(true); });
    hear(ids.Cancel, "CancelTeam", [this] { Ready(false); });
    // Recruiting needs a team. Without one, "Open" goes along with the request, and Created starts
    // recruiting once the team exists.
    hear(ids.Open, "OpenTeam", [this] {
        if (IsSolo())
            page.Trigger(Qel::SystemEvent::Ids().TeamCreate, "Open");
        else
            Corvane::MapConnect::Recruit(true, {});
    });
    hear(ids.Close, "CloseTeam", [] { Corvane::MapConnect::Recruit(false, {}); });
    // This one carries a token, so it does not go through the local helper; the log gets no token.
    page.Receive(ids.Join, [this](const std::string& token) {
        LogTeam("JoinTeam");
        page.Trigger(Qel::SystemEvent::Ids().TeamJoinPlayer, token);
    });
}

// Only asks. "isReady" changes when TeamReadyPlayer brings the player's own record to ShowMember.
void TeamComponent::Ready(bool status)
{
    page.Trigger(Qel::SystemEvent::Ids().TeamReadyPlayer, Json::Object({{"status", status}}));
}

void TeamComponent::Invite(const std::string& userId)
{
    page.Trigger(Qel::SystemEvent::Ids().TeamInvite, userId);
}

void TeamComponent::Kick(const std::string& userId)
{
    page.Trigger(Qel::SystemEvent::Ids().TeamKickPlayer, userId);
}

// Only asks; the slots and the role are reset in Left, when TeamLeave arrives.
void TeamComponent::Leave()
{
    page.Trigger(Qel::SystemEvent::Ids().TeamLeavePlayer);
}

bool TeamComponent::HasReadyTeam()
{
    // Slot 0 is left out, since the captain need not be ready. A mate who is offline is listed
    // even if his record still says ready.
    std::vector<std::string> names;
    const Json list = state["list"];
    for (size_t slot = 1; slot < list.Count(); slot++)
        if (const Json member = list.At(slot);
            member.Has("userId") && (!member["isReady"].ToBool() || IsOffline(member)))
            names.push_back(NameOf(member));
    // Only a captain is held back; a mere member gets true whatever the others do.
    if (names.empty() || !state["isCaptain"].ToBool())
        return true;
    const std::string text =
        Qel::LookUp(names.size() == 1 ? "memberNotReady" : "membersNotReady", Qel::TextGroup::Language);
    // There are at most two mates, so the first and the last name cover them all. With one name
    // both arguments are the same.
    common.Warning(Format(text, names.front(), names.back()));
    return false;
}

void TeamComponent::GoAlone(std::string_view hint, std::function<void()> action)
{
    // Alone or as captain the action runs within this call. Otherwise it waits for the answer, so
    // whatever it captures must live until then, and after a no it never runs.
    if (IsSolo() || state["isCaptain"].ToBool())
        return action();
    common.Modal("goAloneTitle", hint, [this, action = std::move(action)](bool yes) {
        if (!yes)
            return;
        // Readiness is withdrawn before the action starts, so the captain does not count on a
        // member who is elsewhere.
        Ready(false);
        action();
    });
}

Task<> TeamComponent::AskToJoin(const Lifetime& /*owner*/, std::string userId, std::string token)
{
    // The ids are taken by value because the task goes on after the caller's message is gone. The
    // player's record is loaded first, as the question shows his name.
    const auto captain = Qel::Corvane::Logic::AuthConnect::Factory().GetPlayer(userId);
    co_await captain->Load().Ended();
    // Asked once per invitation, since MayAsk also notes the time of it.
    if (!MayAsk(userId))
        co_return;
    common.ModalInTurn(userId, "组队邀请标题", WithName("组队邀请描述", captain->Instance()),
                       [this, userId, token](bool yes) {
                           if (yes)
                               Follow(life, userId, token).Detach();
                           else
                               Refuse(userId);
                       });
}

// Example: refused at 105, he may be asked about again at once, as the pause is 30 * 0. Refused
// again at 112, he is silenced until 142. An invitation at 120 is dropped, one at 150 is shown,
// and a refusal then silences him until 210. Had he stayed away until 203, more than 60 seconds
// after 142, the count would have begun anew.
bool TeamComponent::MayAsk(const std::string& userId)
{
    constexpr double longQuiet = 60;
    Inviter& inviter = inviters[userId];
    const double now = Clock::GameTime();
    if (now - inviter.quietSince > longQuiet)
        inviter.refusals = 0;
    // An invitation during the pause must not pull the mark back: at 120 with a mark of 142 it
    // stays 142, so the quiet minute runs from the end of the pause.
    inviter.quietSince = std::max(inviter.quietSince, now);
    return now >= inviter.refusedUntil;
}

void TeamComponent::Refuse(const std::string& userId)
{
    constexpr double pause = 30;
    Inviter& inviter = inviters[userId];
    // The count is raised after it is used, so the pauses are 0, 30, 60 seconds and so on.
    inviter.refusedUntil = inviter.quietSince = Clock::GameTime() + pause * inviter.refusals++;
}

Task<> TeamComponent::Follow(const Lifetime& /*owner*/, std::string userId, std::string token)
{
    // Two who have invited each other may agree in the same moment. Their teams would end if both left, so
    // one of them lets the other come.
    constexpr double secondsToCome = 1;
    // The ids are compared as text, so the two sides decide differently: of "a1" and "b2", "a1"
    // waits a second while "b2" goes at once. A player without a team has none to lose and does
    // not wait.
    if (!IsSolo() && Qel::Corvane::Logic::AuthConnect::Player()->UserId() < userId)
        co_await Tasks::Delay(secondsToCome);
    // Looked up after the wait: if the other has come in the meantime, leaving would break up the
    // team just formed.
    if (!FindMember(userId).IsObject())
        page.Trigger(Qel::SystemEvent::Ids().TeamJoinPlayer, token);
}

void TeamComponent::AskToKick(const std::string& userId)
{
    // An id that is not among the mates opens no dialog. The answer looks the member up again by
    // id instead of keeping the record.
    if (const Json member = FindMember(userId); member.IsObject())
        common.Modal("kickTitle", WithName("kickHint", member), [this, userId](bool yes) {
            // He may have left meanwhile.
            if (!yes || !FindMember(userId).IsObject() || !common.HasLine())
                return;
            Kick(userId);
            common.Toast("踢出玩家消息");
        });
}

void TeamComponent::AskToLeave()
{
    // A captain still on his own gets another hint, as there is nobody he would leave behind.
    common.Modal("leaveTeamTitle", HasMates() ? "leaveTeamHint" : "leaveTeamAlone", [this](bool yes) {
        // The team may have ended meanwhile.
        if (!yes || IsSolo() || !common.HasLine())
            return;
        Leave();
        common.Toast("离开组队消息");
    });
}

bool TeamComponent::HasMates() const
{
    const Json list = state["list"];
    return list.At(1).Has("userId") || list.At(2).Has("userId");
}

Json TeamComponent::FindMember(const std::string& userId) const
{
    const Json list = state["list"];
    for (size_t slot = 1; slot < list.Count(); slot++)
        if (list.At(slot)["userId"].ToText() == userId)
            return list.At(slot);
    return {};
}

void TeamComponent::UpdateInfo()
{
    // Until the first TeamChangeInfo there is no record to send.
    if (!teamInfo.IsObject())
        return;
    // Both members are written into the kept record. The next TeamChangeInfo replaces it, so they
    // are set anew before each event.
    teamInfo.Set("solo", IsSolo());
    teamInfo.Set("ok", state["isAllReady"]);
    page.Trigger(Event::Ids().UpdateTeam, teamInfo);
}

void TeamComponent::Created(const std::string& next)
{
    LogTeam("TeamCreate");
    // The role is reset before anything else, so that "isSolo" is false by the time the next step
    // is carried out.
    Create();
    CountReady();
    // Only at the first "-": an id may hold more.
    const std::string step = next.substr(0, next.find('-'));
    // Example: "Invite-a-7" gives the step "Invite" and the id "a-7". A bare "Invite" has no id
    // behind it and invites nobody.
    if (step == "Open")
        Corvane::MapConnect::Recruit(true, {});
    else if (step == "Invite" && next.size() > step.size())
        Invite(next.substr(step.size() + 1));
}

void TeamComponent::Left()
{
    LogTeam("TeamLeave");
    // The role goes first, so that UpdateTeam already says "solo". Slot 0 keeps the player's
    // record. Panels are told by LeaveTeam; UpdateTeamPlayers is not sent here.
    Out();
    state["list"].SetAt(1, Json::Object());
    state["list"].SetAt(2, Json::Object());
    Corvane::MapConnect::TeamUnit({});
    page.Send(ChatComponentMessage::Ids().LeaveTeam);
    page.Trigger(Event::Ids().LeaveTeam);
}

void TeamComponent::MemberJoined(const Json& member)
{
    // The page may be younger than the team.
    if (IsOwnMember(member))
        page.Send(ChatComponentMessage::Ids().JoinTeam, Qel::Corvane::Logic::TeamConnect::Token());
    // This code relies on Json sharing its content: writing to this list changes the panel's
    // state.
    const Json list = state["list"];
    // Must come before ShowMember, which makes the player captain while he is solo; from here on
    // "isMaster" decides.
    state.Set("isSolo", false);
    // A member already shown is updated in his slot. A new one takes slot 1, or slot 2 if 1 is
    // taken; with both taken he is not shown.
    if (!ShowMember(member))
        if (const size_t slot = list.At(1).Has("userId") ? 2 : 1; !list.At(slot).Has("userId"))
            list.SetAt(slot, member);
    CountReady();
    page.Trigger(Event::Ids().UpdateTeamPlayers, list);
    UpdateInfo();
}

// The player's own departure comes as TeamLeave.
void TeamComponent::MemberGone(const Json& member)
{
    const Json list = state["list"];
    // The slot is emptied in place and the other mate does not move up, so slot 2 may be taken
    // while slot 1 is free.
    for (const size_t slot : {1, 2})
        if (IsSameMember(list.At(slot), member))
            list.SetAt(slot, Json::Object());
    // Once the team has ended, the flags that ResetRole has set must stand.
    if (!IsSolo())
        CountReady();
    page.Trigger(Event::Ids().UpdateTeamPlayers, list);
}

bool TeamComponent::ShowMember(const Json& member)
{
    const Json list = state["list"];
    if (IsOwnMember(member))
    {
        // While solo the player is captain whatever the record says. A captain may edit even when
        // ready; a member with "isReady" true may not until he withdraws it.
        const bool isCaptain = IsSolo() || member["isMaster"].ToBool(), isReady = member["isReady"].ToBool();
        Set({{"isCaptain", isCaptain}, {"isReady", isReady}, {"allowEdit", isCaptain || !isReady}});
        // Written even if the slot was free, so that the loop below finds the player and the
        // result is true.
        list.SetAt(0, member);
    }
    // Replaces the record where it stands, so members keep their places.
    for (size_t slot = 0; slot < list.Count(); slot++)
        if (IsSameMember(list.At(slot), member))
        {
            list.SetAt(slot, member);
            return true;
        }
    return false;
}

void TeamComponent::ResetRole(bool solo)
{
    // His record of the last team stays.
    if (const Json own = state["list"].At(0); own.Has("userId"))
        own.Set("isReady", false);
    Set({{"isSolo", solo},
         {"isCaptain", true},
         {"isReady", false},
         {"isAllReady", true},
         {"isWaiting", true},
         {"allowEdit", true}});
    // After the Set, because the information carries "isSolo" and "isAllReady".
    UpdateInfo();
}

void TeamComponent::CountReady()
{
    const Json list = state["list"];
    bool isAllReady = true, isAnyOffline = false;
    for (size_t slot = 0; slot < list.Count(); slot++)
        if (const Json member = list.At(slot); member.Has("userId"))
        {
            // The captain counts as ready without the flag. Being offline is kept apart: with a
            // captain and one ready but offline mate, "isAllReady" is true and "isWaiting" is true
            // as well.
            isAllReady &= member["isMaster"].ToBool() || member["isReady"].ToBool();
            isAnyOffline |= IsOffline(member);
        }
    state.Set("isAllReady", isAllReady);
    // A captain who is alone waits for somebody to join.
    state.Set("isWaiting", !isAllReady || isAnyOffline || !HasMates());
}

}
