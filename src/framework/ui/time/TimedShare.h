#pragma once

#include "framework/core/geometry/EaseType.h"

#include <optional>

namespace Qel {

// How much of a span of game time is over, from 0 to 1. It is 1 for an empty span.
float TimeShare(double start, double end);

// A value that runs from 0 to exactly 1 along an ease curve, and ends one step later.
class TimedShare
{
public:
    void Start(double endTime);
    void Stop() { running = false; }
    bool IsRunning() const { return running; }
    // The value of this frame; none when the run ends.
    std::optional<float> Step(EaseType ease);

private:
    double start = 0;
    double end = 0;
    bool running = false;
    bool arrived = false;
};

}
