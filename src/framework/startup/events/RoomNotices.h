#pragma once

#include "framework/client/logic/RoomListeners.h"

#include <functional>
#include <memory>
#include <string>

namespace Qel {

// The way into a game room. Until one is plugged in there are no rooms: whoever wants to join is told so.
class RoomDoor
{
public:
    virtual ~RoomDoor() = default;

    virtual void ConnectGame(const std::string& token, Corvane::Logic::GameBeforeListener& listener);
    virtual void LeaveGame(bool exit, std::function<void()> callback);

    static RoomDoor& Get();
    static void Use(std::unique_ptr<RoomDoor> door);
};

// Tells the current page who is in the room that it joined. Any thread.
class RoomNotices final : public Corvane::Logic::GameBeforeListener
{
public:
    // One for all rooms: a room may outlast the page that joined it.
    static RoomNotices& Get();

    void OnEnterRoom(bool first) override;
    void OnFailConnect() override;
    void OnPlayerJoin(const Corvane::Logic::PlayerPtr& player) override;
    void OnPlayerLeave(const Corvane::Logic::PlayerPtr& player) override;
};

}
