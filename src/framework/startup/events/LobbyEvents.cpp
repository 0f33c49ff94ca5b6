/*
 * Turns the page's wishes about lobby, team and room into calls to SceneConnect, TeamConnect and
 * RoomConnect. Whether the player is in a team decides the way: joining a lobby then goes through
 * the team, and most team actions are dropped without one. HaveTeam makes a team on demand, shares
 * one running CreateTeam among its callers and also serves invitations. Outcomes come back through
 * life.Guard as messages; what happens in a room is told by RoomNotices, which isn't tied to this
 * page.
 */
#include "engine/run/Tasks.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"
#include "framework/client/logic/channels/TeamConnect.h"
#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/shell/device/AnalyticsManager.h"
#include "framework/startup/events/RoomNotices.h"
#include "framework/startup/events/SystemEvents.h"
#include "framework/ui/BasePage.h"

// How players find each other: lobby, team and room.
namespace Qel {

using namespace Corvane::Logic;

namespace {

struct LobbyWish
{
    std::string lobby;
    ValueMap options;
};

// Takes the lobby's name out of the wish; the rest are options.
LobbyWish ReadLobby(const Json& wish)
{
    // Read before Remove, which changes the caller's object although wish is const; a second
    // ReadLobby of the same wish would find no lobby.
    LobbyWish read{wish["lobby"].ToText(), {}};
    wish.Remove("lobby");
    for (size_t i = 0; i < wish.Count(); i++)
    {
        // A number becomes a whole number, a text stays, and anything else is passed as its JSON
        // text.
        const Json option = wish.At(i);
        read.options.emplace_back(
            wish.NameAt(i), option.IsNumber() ? Value(option.ToInt())
                                              : Value(option.IsText() ? option.ToText() : option.Write()));
    }
    return read;
}

// The task ends when the join is answered, not when the team is made; it gives false also when the
// time runs out.
Task<bool> CreateTeam()
{
    constexpr double limit = 60; // for two answers, one after the other
    const TaskSource<bool> joined;
    const int32_t people = Game::TeamMaxNum;
    SceneConnect::CreateTeam(people, [people, joined](const std::string& team) {
        LogTools::Action("Create team for {0}", people);
        // He may have agreed to join another one meanwhile.
        if (TeamConnect::IsInTeam())
            return joined.Finish(true);
        // A team connection that is already running keeps its own token; the new team's is used
        // only without one.
        TeamConnect::Join(TeamConnect::Running() ? TeamConnect::Token() : team,
                          [joined](bool success) { joined.Finish(success); });
    });
    return Tasks::ResultOr(Tasks::WithLimit(joined.GetTask(), limit), false);
}

}

void SystemEvents::BindLobby()
{
    const SystemEvent& ids = SystemEvent::Ids();
    const SystemMessage& answers = SystemMessage::Ids();
    const auto tellJoin = [this, &answers] {
        return life.Guard([this, &answers](bool ok) { Send(answers.SceneJoinLobby, ok); });
    };
    page.On(ids.SceneJoinLobby, [tellJoin](const Json& wish) {
        // Logged before ReadLobby takes the name out.
        LogTools::Info("System: {0}", wish);
        const LobbyWish read = ReadLobby(wish);
        AnalyticsParam param;
        for (const auto& [key, value] : read.options)
            param[key.ToText()] = value;
        AnalyticsManager::Event("joinLobby", param);
        if (TeamConnect::IsInTeam())
            TeamConnect::JoinLobby(read.lobby, read.options, tellJoin());
        else
            SceneConnect::JoinLobby(read.lobby, read.options, tellJoin());
    });
    page.On(ids.TeamJoinLobby, [tellJoin](const Json& wish) {
        if (!TeamConnect::IsInTeam())
            return;
        const LobbyWish read = ReadLobby(wish);
        TeamConnect::JoinLobby(read.lobby, read.options, tellJoin());
    });
    page.On(ids.SceneLeaveLobby, [this, &answers](bool isOfTeam) {
        // With isOfTeam the whole team leaves the lobby. Without it a member leaves the team
        // first, then the lobby for himself. Outside a team the flag makes no difference.
        const bool isInTeam = TeamConnect::IsInTeam();
        if (isInTeam && isOfTeam)
            return TeamConnect::LeaveLobby();
        if (isInTeam)
            TeamConnect::Leave();
        SceneConnect::LeaveLobby(
            life.Guard([this, &answers](bool ok) { Send(answers.SceneLeaveLobby, ok); }));
    });
    page.On(ids.SceneUpdateLeaderboard, [this, &answers](const Json& entry) {
        SceneConnect::UpdateLeaderboard(
            entry["identity"].ToText(), entry["value"].ToInt(),
            life.Guard([this, &answers](bool ok) { Send(answers.SceneUpdateLeaderboard, ok); }));
    });
    page.On(ids.SceneNumberLeaderboard, [this, &answers](const std::string& identity) {
        SceneConnect::NumberLeaderboard(identity, life.Guard([this, &answers](int32_t rank) {
            Send(answers.SceneNumberLeaderboard, rank);
        }));
    });
}

// A second wish that comes while the team is being made gets the same one.
Task<bool> SystemEvents::HaveTeam(std::string next)
{
    if (!TeamConnect::IsInTeam())
    {
        // Wishes "a" and "b" that come during one creation await the same task, and each then
        // sends TeamCreate with its own word. A task that is done, whether it failed or not, is
        // replaced.
        if (!newTeam || newTeam->IsDone())
            newTeam = CreateTeam();
        if (!co_await *newTeam)
            co_return false;
    }
    Send(SystemMessage::Ids().TeamCreate, next);
    co_return true;
}

Task<> SystemEvents::InviteIntoTeam(std::string targetId)
{
    // Inside a team no TeamCreate is sent; if one has to be made first, the page gets that message
    // with an empty text before the invitation.
    if (!TeamConnect::IsInTeam() && !co_await HaveTeam(""))
        co_return;
    TeamConnect::Invite(targetId,
                        life.Guard([this](bool ok) { Send(SystemMessage::Ids().TeamInvited, ok); }));
}

void SystemEvents::BindTeam()
{
    const SystemEvent& ids = SystemEvent::Ids();
    page.On(ids.TeamInvite, [this](const std::string& targetId) { InviteIntoTeam(targetId).Detach(); });
    page.On(ids.TeamCreate, [this](const std::string& next) { HaveTeam(next).Detach(); });
    page.On(ids.TeamJoinPlayer, [](const std::string& team) {
        // Two members may have invited him.
        if (!TeamConnect::IsInTeam() || team != TeamConnect::Token())
            TeamConnect::Join(team, {});
    });

    // These need a team.
    const auto inTeam = [](auto action) {
        // Runs the action at once or drops it without a message, so the lambdas below may capture
        // their arguments by reference.
        if (TeamConnect::IsInTeam())
            action();
    };
    page.On(ids.TeamKickPlayer,
            [inTeam](const std::string& targetId) { inTeam([&] { TeamConnect::KickPlayer(targetId); }); });
    page.On(ids.TeamLeavePlayer, [inTeam] { inTeam(TeamConnect::Leave); });
    page.On(ids.TeamLeaveLobby, [inTeam] { inTeam(TeamConnect::LeaveLobby); });
    page.On(ids.TeamRefresh, [inTeam] { inTeam(TeamConnect::Refresh); });
    page.On(ids.TeamReadyPlayer, [inTeam](const Json& state) {
        inTeam([&] { TeamConnect::ReadyPlayer(state["status"].ToBool(), state["location"].ToText()); });
    });
}

void SystemEvents::BindRoom()
{
    const SystemEvent& ids = SystemEvent::Ids();
    page.On(ids.RoomJoin, [](const std::string& token) {
        LogTools::Action("Join a room");
        AnalyticsManager::Event("joinRoom");
        // Before the game's scene a cut leads him to the hub, but not out of the room.
        RoomConnect::LeaveAtOnce();
        RoomConnect::ConnectGame(token, &RoomNotices::Get());
    });
    page.On(ids.RoomLeave, [this](bool exit) {
        // The page hears of it when LeaveGame calls back, with either value of exit.
        RoomConnect::LeaveGame(exit, life.Guard([this] { Send(SystemMessage::Ids().RoomLeave); }));
    });
}

}
