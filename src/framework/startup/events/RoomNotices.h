#pragma once

#include "framework/client/logic/RoomListeners.h"

namespace Qel {

// Tells the current page who is in the room that it joined.
class RoomNotices final : public Referable, public Corvane::Logic::GameBeforeListener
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
