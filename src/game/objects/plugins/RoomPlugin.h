#pragma once

#include "engine/base/calls/Signal.h"
#include "game/objects/plugins/PagePlugin.h"

#include <optional>

namespace Qel {

// Walks the room through join, ready, init and start, and confirms the server's waits as this client gets
// there.
// Register it after TaskPlugin: the wait "init" puts the watched data in force, and may come in one message
// with the tasks that name that data.
class RoomPlugin : public PagePlugin
{
public:
    void OnInit(BaseGameSpace& gameSpace) override;
    ServiceList GetRequireService() const override;
    void OnUpdate() override;
    // Leaves the room too, or the other players would go on waiting for this one.
    void OnDestroy() override;

    void JoinGame(bool online);

    void OnEnterRoom(bool first) override;
    void OnReadyAll() override;
    void OnProcessRoom(const Value& data) override;
    void OnStart() override;
    void OnFinish(const Value& result) override;

private:
    void Begin();
    void OnWait(const Value& payload);

    Connection uiFinished;
    bool hasBegun = false;
    // RoomConnect::Visit of the scene's room. A later one belongs to the next scene.
    std::optional<uint32_t> visit;
    // The ids of the waits that are not confirmed yet.
    std::optional<Value> initWait;
    std::optional<Value> startWait;
};

}
