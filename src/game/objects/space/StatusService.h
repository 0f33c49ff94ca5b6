#pragma once

#include "framework/core/interfaces/GameServices.h"

namespace Qel {

// How far the start of a room game has come. Each registration begins with a new instance, so write the flags
// only after the last one.
class StatusService final : public SceneService<StatusService>
{
public:
    bool init = false; // the space is in a room, and the definitions may be loaded
    bool sync = false; // the sync service has joined
    bool isMaster = false;
    bool readyAll = false;
    bool startInitGame = false;
    bool finishInitGame = false;
    bool uiFinish = false;
    bool dataEnd = false;
    bool mapEnd = false;
    int32_t dataProcess = 0; // percent
    int32_t mapProcess = 0;

    void OnInit() override { OnDestroy(); }
    void OnUpdate() override {}
};

}
