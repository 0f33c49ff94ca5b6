#include "framework/startup/events/RoomNotices.h"

#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/startup/ProjectUpdate.h"

namespace Qel {

namespace {

std::unique_ptr<RoomDoor>& Current()
{
    static std::unique_ptr<RoomDoor> door = std::make_unique<RoomDoor>();
    return door;
}

}

void RoomDoor::ConnectGame(const std::string& /*token*/, Corvane::Logic::GameBeforeListener& listener)
{
    LogTools::Warn("There are no rooms to join yet");
    listener.OnFailConnect();
}

void RoomDoor::LeaveGame(bool /*exit*/, std::function<void()> callback)
{
    callback();
}

RoomDoor& RoomDoor::Get()
{
    return *Current();
}

void RoomDoor::Use(std::unique_ptr<RoomDoor> door)
{
    Current() = std::move(door);
}

RoomNotices& RoomNotices::Get()
{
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

void RoomNotices::OnPlayerJoin(const Corvane::Logic::PlayerPtr& player)
{
    ProjectUpdate::Get().Send(SystemMessage::Ids().RoomJoinPlayer, player->Instance());
}

void RoomNotices::OnPlayerLeave(const Corvane::Logic::PlayerPtr& player)
{
    ProjectUpdate::Get().Send(SystemMessage::Ids().RoomLeavePlayer, player->Instance());
}

}
