#pragma once

#include "engine/base/Clock.h"
#include "engine/run/Routine.h"
#include "engine/tree/Component.h"

#include <optional>

namespace Qel::Corvane::Logic {

// Drives both connections: what came in, the sync tick, what goes out, once a frame; pings and time limits
// once a second.
class DispatchManager final : public Component
{
public:
    // Makes the hidden object that carries it through all scenes, unless it is there.
    static void Start();

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

    void BackgroundStep();

    int pingInterval = 10000;      // milliseconds, as those below
    int statInterval = 1000;       // between lines of statistics
    int backgroundTimeout = 60000; // until both connections rest in the background

private:
    Routine Background();
    void Frame(int64_t time);

    int64_t nextFrameTime = 0;
    int64_t nextStat = 0;
    std::optional<Stopwatch> background; // while the program is paused
};

}
