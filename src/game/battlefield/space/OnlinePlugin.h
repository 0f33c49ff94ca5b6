#pragma once

#include "game/objects/space/GamePlugin.h"

namespace Qel {

// In a room: the master places as many boxes as the room has asked for, once, when the map is loaded.
// Register it after all plugins that require the StatusService.
class OnlinePlugin final : public GamePlugin
{
public:
    void OnInit(BaseGameSpace& space) override;
    ServiceList GetRequireService() const override;
    void OnUpdate() override;
    void OnProcessRoom(const Value& data) override { OnProcess(data); }

    // Reads the number of boxes from the room's process stream.
    void OnProcess(const Value& data);

private:
    int32_t boxNumber = 0;
    bool makeEnd = false;
};

}
