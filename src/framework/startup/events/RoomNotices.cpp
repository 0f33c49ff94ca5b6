/*
 * Passes room callbacks on as messages through ProjectUpdate, so they may come on any thread and
 * reach the page that is current when the queue is drained.
 */
#include "framework/startup/events/RoomNotices.h"

#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/ProjectUpdate.h"

namespace Qel {

RoomNotices& RoomNotices::Get()
{
    // Never destroyed, so the address given to ConnectGame stays good.
    static auto& notices = *new RoomNotices;
    return notices;
}

void RoomNotices::OnEnterRoom(bool first)
{
    ProjectUpdate::Get().Send(SystemMessage::Ids().RoomJoin, first);
}

void RoomNotices::OnFailConnect()
{
    ProjectUpdate::Get().Send(SystemMessage::Ids().RoomFail);
}

// Compares the players themselves, not the pointers to them.
void RoomNotices::OnPlayerJoin(const Corvane::Logic::PlayerPtr& player)
{
    // The page has seated the local player already.
    if (*player != *Corvane::Logic::AuthConnect::Player())
        ProjectUpdate::Get().Send(SystemMessage::Ids().RoomJoinPlayer,
                                  Json::Object({{"User_id", player->UserId()}}));
}

void RoomNotices::OnPlayerLeave(const Corvane::Logic::PlayerPtr& player)
{
    // Leaving is told for the local player too.
    ProjectUpdate::Get().Send(SystemMessage::Ids().RoomLeavePlayer,
                              Json::Object({{"User_id", player->UserId()}}));
}

}
